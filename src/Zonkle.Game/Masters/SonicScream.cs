using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;

namespace Zonkle.Game.Masters;

/// <summary>A scream strikes all along the guide, from the cannon to the first contact and on to the bucket's microphone. Then the ball flies.</summary>
public sealed class SonicScream : MasterPower
{
    private const string CrackFadeTween = "screenCrackFade";
    private const float ShadeSeconds = 0.1f;
    private const int HitsPerPeg = 3;

    private static readonly Color ShadeColor = Color.FromUnit(0.1f, 0.1f, 0.1f, 0.5f);

    // Settings

    /// <summary>How the line looks after the shot, and for how many seconds.</summary>
    public GuideParams ballShotGuideParams = new();
    [Within(0, 20)] public float ballShotEffectDuration = 3f;

    /// <summary>World units from one side of the line to the other.</summary>
    [Within(0, 20)] public float screamWidth = 1.3f;

    /// <summary>Seconds of the slowed game for which the ball stands still.</summary>
    [Within(0, 5)] public float freezeDuration = 0.2f;

    public Template screenCrackTemplate = null!;
    [Within(0.01, 20)] public float screenCrackDuration = 2f;

    /// <summary>The bucket's picture while the cannon is loaded.</summary>
    public string microphoneSprite = "";

    /// <summary>Height of the microphone while the bucket stands below the floor.</summary>
    public float hiddenBucketMicrophoneYPosition;

    // State

    private SpriteRenderer? _screenCrackSprite;
    private bool _isMicrophoneShown;

    public override void OnStart() => Managers.masterPowersManager.OnMasterPowerDeactivate += () =>
    {
        if (Managers.masterPowersManager.currentMasterPower == this) Managers.soundManager.TavelaBreathGuide(false);
    };

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        bool isActive = IsActive();
        ShowMicrophone(isActive);
        if (isActive) Managers.soundManager.TavelaBreathGuide(true);
    }

    public override void OnBallShot(bool fromPrimaryShooter)
    {
        base.OnBallShot(fromPrimaryShooter);
        if (!fromPrimaryShooter || !IsActive() || Managers.feverManager.IsFeverModeActive()) return;
        ShowMicrophone(false);
        Scream();
    }

    /// <summary>Another Master may take over while the microphone waits.</summary>
    public override void DeactivatePower() => ShowMicrophone(false);

    public override void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay)
    {
        if (!isOverlay) guide.DrawNormalGuide(path.Points, path.Offset);
        guide.DrawSonicWaveGuide(this, path, isOverlay);
    }

    // The microphone

    private void ShowMicrophone(bool isShown)
    {
        if (_isMicrophoneShown == isShown || Managers.objectRegistry.bucket.Alive() is not { } bucket) return;
        _isMicrophoneShown = isShown;
        if (!isShown)
        {
            bucket.RestoreOriginalSprite();
            return;
        }
        bucket.ShowCustomSprite(microphoneSprite);
        if (bucket.masterPowerCustomSprite?.Node is not { } microphone || !IsHidden(bucket)) return;
        microphone.Position = microphone.Position with { Y = hiddenBucketMicrophoneYPosition };
        // Only the microphone appears, without a tub that could catch the ball.
        foreach (Node tub in microphone.Children) tub.SetActive(false);
    }

    /// <summary>The end of the line.</summary>
    public Vector3 MicrophonePlace(Bucket bucket) =>
        IsHidden(bucket) ? bucket.Node.Position with { Y = hiddenBucketMicrophoneYPosition } : bucket.Node.Position;

    private static bool IsHidden(Bucket bucket) => bucket.Node.Position.Y < Managers.boardManager.floorY;

    // The scream

    private void Scream()
    {
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        Vector3 start = cannon.firePoint.Position;
        if (cannon.GetCollisionPoints() is [var contact, ..])
        {
            var corner = new Vector3(contact.x, contact.y, 0f);
            Strike(start, corner);
            if (Managers.objectRegistry.bucket.Alive() is { } bucket) Strike(corner, MicrophonePlace(bucket));
        }
        else if (cannon.GetSimulationPath() is [.., var last])
        {
            Strike(start, new Vector3(last.x, last.y, 0f));
        }
        else
        {
            // Without a guide there is no line to strike along: the turn comes back.
            ActivateForAdditionalTurns(1);
            return;
        }
        StartTask(HoldTheBoard(cannon));
    }

    private void Strike(Vector3 start, Vector3 end)
    {
        foreach (ZonklePhysicsComponent thing in Managers.physLibManager.GetPhysicsComponentsAlongLine(screamWidth / 2f, start, end))
        {
            if (thing.Alive() is null) continue;
            if (thing is Peg)
                for (int hit = 0; hit < HitsPerPeg; hit++) thing.OnCollision(null);
            else if (!thing.TakeHits(ZonklePhysicsComponent.AllCountedHits)) thing.OnCollision(null);
        }
    }

    private IEnumerator<Wait> HoldTheBoard(Shooter cannon)
    {
        // The finale has a light of its own, also if this very strike began it.
        bool isDark = !Managers.feverManager.IsFeverModeActive();
        if (isDark) Managers.cameraFXManager.ShadeLevel(ShadeSeconds, ShadeColor);
        TweenTimeScale(1f, 0f, 0.01f);
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        yield return Wait.Seconds(freezeDuration);
        TweenTimeScale(0.3f, 1f, 1f);
        Managers.physLibManager.UseDefaultTimeStep(this);
        if (isDark) Managers.cameraFXManager.UnshadeLevel(ShadeSeconds);
        cannon.Node.GetBelow<GuideRenderer>()?.ActivateSonicBallShot(ballShotGuideParams, ballShotEffectDuration);
        CrackScreen();
    }

    private void CrackScreen()
    {
        SpriteRenderer crack = _screenCrackSprite ??= screenCrackTemplate.Instantiate<SpriteRenderer>(Managers.objectRegistry.levelObjects);
        crack.Node.StopTweens(CrackFadeTween);
        crack.Node.SetActive(true);
        crack.Node.TweenValue(1f, 0f, screenCrackDuration, alpha => crack.Alpha = alpha).Named(CrackFadeTween).OnComplete(() => crack.Node.SetActive(false));
    }
}
