using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Scoring;

/// <summary>
/// The show of a style shot: a rainbow or flames along the ball's way, for some a moment in which the ball stands still,
/// then a picture that flies to the cannon, where it hides nothing that the ball may hit.
/// </summary>
public sealed partial class StyleShotsManager
{
    private const string SlowdownTween = "style-shot-slowdown";

    // Settings

    /// <summary>The picture's frame with its texts; each kind has a drawing of its own.</summary>
    public Template splashTemplate = null!;

    public Template rainbowWipeTemplate = null!;
    public Template superRainbowWipeTemplate = null!;
    public Template extremeSlideTrailEffectTemplate = null!;
    public Template megaExtremeSlideTrailEffectTemplate = null!;
    public Template wallSkillzTrailEffectTemplate = null!;

    /// <summary>Springs from the bucket after a lucky bounce.</summary>
    public Template shamrockSpewTemplate = null!;

    /// <summary>Seconds in which a wipe travels, after which the picture comes. In slow motion they last longer.</summary>
    [Within(0.1, 5)]
    public float extremeSlideFireDuration = 1f;

    [Within(0.1, 5)]
    public float wallSkillzDuration = 0.5f;

    /// <summary>Speed of the game in slow motion, and the seconds in which it gets back to normal.</summary>
    [Within(0.05, 1)]
    public float slowdownFactor = 0.25f;

    [Within(0.05, 5)]
    public float speedUpTweenDuration = 1f;

    /// <summary>How close the camera comes to a slide: a factor, in spite of its name.</summary>
    [Within(1, 5)]
    public float cameraZoomInDuration = 1.3f;

    [Within(0.05, 5)]
    public float cameraZoomOutDuration = 0.5f;

    public Color dramaticOverlayColor = Color.FromUnit(1f, 1f, 1f, 0.5f);

    [Within(0, 4)]
    public float dramaticSaturationLevel = 1.5f;

    [Within(0, 2)]
    public float flashDuration = 0.15f;

    public Color flashColor = Color.White;

    [Within(0, 1)]
    public float flashIntensity = 0.7f;

    [Within(0, 5)]
    public float twompShakeStartAmount = 0.3f;

    [Within(0, 5)]
    public float twompShakeEndAmount;

    [Within(0, 5)]
    public float twompShakeDuration = 0.8f;

    // State

    private bool _didSlowdownThisShot;
    private bool _didSuperLongShotThisShot;
    private bool _didExtremeSlideThisShot;

    // Wipes and flames

    private void DoLongShotChoreography(StyleShot shot, Peg peg, Ball ball)
    {
        DoRainbowWipe(rainbowWipeTemplate, [.. ball.GetRecordedPositions(), ball.Node.Position]);
        DoDramaticMoment(shot, peg.Node.Position, doSlowdown: false, doDarken: true);
    }

    private void DoSuperLongShotChoreography(Peg peg, Ball ball)
    {
        DoRainbowWipe(superRainbowWipeTemplate, [.. ball.GetRecordedPositions(), ball.Node.Position]);
        DoDramaticMoment(StyleShot.SuperLongShot, peg.Node.Position, doSlowdown: !_didSuperLongShotThisShot, doDarken: true);
        _didSuperLongShotThisShot = true;
    }

    private void DoExtremeSlideChoreography(StyleShot shot, Peg peg, Ball ball)
    {
        bool isFirst = !_didExtremeSlideThisShot;
        _didExtremeSlideThisShot = true;
        PlayFlames(ball.pegsInSlide, delay: 0f);
        DoRainbowWipe(shot == StyleShot.MegaExtremeSlide ? megaExtremeSlideTrailEffectTemplate : extremeSlideTrailEffectTemplate, [.. ball.slidingBallPositions]);
        DoDramaticMoment(shot, peg.Node.Position, doSlowdown: isFirst, doDarken: isFirst);
        if (isFirst) DoDramaticZoom(peg);
    }

    private void DoOrangeAttackChoreography(Peg peg)
    {
        PlayFlames(_orangePegsHitThisBall, delay: 1f);
        DoDramaticMoment(StyleShot.OrangeAttack, peg.Node.Position, doSlowdown: true, doDarken: true);
    }

    private void DoOffTheWallChoreography(Peg peg, Ball ball)
    {
        if (ball.wallBallPositions.Count > 0) Managers.effectManager.DoParticleWipe(wallSkillzTrailEffectTemplate, ball.wallBallPositions, wallSkillzDuration);
        ball.wallBallPositions = [];
        DoDramaticMoment(StyleShot.OffTheWall, peg.Node.Position, doSlowdown: true, doDarken: true);
    }

    private void ShowLuckyBounce()
    {
        DoDramaticMoment(StyleShot.LuckyBounce, AboveBucket, doSlowdown: false, doDarken: false);
        double praiseTime = Clock.Time + extremeSlideTextTweenDuration;
        Managers.scoreFeedbackManager.DelayFeedbackUntil(() => Clock.Time > praiseTime);
        this.InvokeAsync(extremeSlideFireDuration, () =>
        {
            if (Managers.objectRegistry.bucket.Alive() is { } bucket)
                Managers.effectManager.PlayParticleEffect(shamrockSpewTemplate, (bucket.coverSprite ?? bucket.Node).Position, parent: bucket.Node);
        });
    }

    private void ShowTwomp()
    {
        DisplayStyleShotImage(StyleShot.ZonkleTwomp, Vector3.Zero, 2f);
        Managers.cameraFXManager.DoCameraShake(twompShakeStartAmount, twompShakeEndAmount, twompShakeDuration);
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.ZonkleTwomp, Vector3.Zero);
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.FeverFireworksEffect, Vector3.Zero);
    }

    private void DoRainbowWipe(Template template, IReadOnlyList<Vector3> way) => Managers.effectManager.DoParticleWipe(template, way, extremeSlideFireDuration);

    /// <summary>One peg after the other flares up.</summary>
    private void PlayFlames(IReadOnlyList<Peg> pegs, float delay)
    {
        for (int i = 0; i < pegs.Count; i++)
        {
            if (pegs[i].Alive() is not { } peg) continue;
            Vector3 known = peg.Node.Position;
            this.InvokeAsync(delay + extremeSlideFireDuration * i / pegs.Count,
                () => PlayFlame(ObjectPoolManager.PoolType.ExtremeSlideEffect, peg.Alive()?.Node.Position ?? known));
        }
    }

    private static void PlayFlame(string effect, Vector3 position) =>
        Managers.effectManager.PlayPooledParticleEffect(effect, position - new Vector3(0f, 0f, 0.2f));

    // The dramatic moment

    /// <summary>Colours glow and the board dims; then flash, shake and picture, from which the game speeds up again. The ball stands still at most once a shot.</summary>
    private void DoDramaticMoment(StyleShot shot, Vector3 position, bool doSlowdown, bool doDarken)
    {
        CameraFXManager camera = Managers.cameraFXManager;
        if (doSlowdown && !_didSlowdownThisShot)
        {
            _didSlowdownThisShot = true;
            ChangeSpeed(1f, 0f, 0.01f);
            Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        }
        camera.EaseSaturation(dramaticSaturationLevel, extremeSlideFireDuration);
        if (doDarken) camera.ShadeLevel(extremeSlideFireDuration, dramaticOverlayColor);
        this.InvokeAsync(extremeSlideFireDuration, () =>
        {
            DisplayStyleShotImage(shot, position, extremeSlideTextTweenDuration);
            this.InvokeAsync(extremeSlideFireDuration * 0.02f, () =>
            {
                camera.DoCameraShake(0.2f, 0f, 0.2f);
                camera.Flash(flashDuration, flashColor, flashIntensity);
            });
            if (doSlowdown)
            {
                ChangeSpeed(0.3f, 1f, speedUpTweenDuration);
                Managers.physLibManager.UseDefaultTimeStep(this);
            }
            camera.EaseSaturation(1f, 0.2f);
            if (doDarken) camera.UnshadeLevel(1.5f);
        });
    }

    /// <summary>From slow motion (0) to the usual speed (1).</summary>
    private void ChangeSpeed(float from, float to, float seconds)
    {
        Node.StopTweens(SlowdownTween);
        Node.TweenValue(from, to, seconds, value =>
        {
            if (Clock.TimeScale > 0f) Clock.TimeScale = float.Lerp(slowdownFactor, 1f, Math.Clamp(value, 0f, 1f));
        }).Named(SlowdownTween);
    }

    private void DoDramaticZoom(Peg peg)
    {
        // The close-up of the last shot and the way back from it have the camera to themselves.
        if (Managers.feverManager.state is not (FeverManager.State.Default or FeverManager.State.Fevering)) return;
        Vector3 known = peg.Node.Position;
        CameraFXManager camera = Managers.cameraFXManager;
        camera.DoCameraZoom(cameraZoomInDuration, extremeSlideFireDuration * 0.5f, () => peg.Alive()?.Node.Position ?? known);
        this.InvokeAsync(extremeSlideFireDuration, () => camera.DoCameraZoomToDefault(cameraZoomOutDuration));
    }
}
