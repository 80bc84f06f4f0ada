namespace Zonkle.Game.Scoring;

/// <summary>The pictures of style shots. Several in quick succession follow each other.</summary>
public sealed partial class StyleShotsManager
{
    private static readonly Vector3 OverBucket = new(0f, 1.5f, 0f);

    // Settings

    /// <summary>Seconds that the picture of a dramatic moment stays.</summary>
    [Within(0.1, 10)]
    public float extremeSlideTextTweenDuration = 1.25f;

    /// <summary>Seconds that a picture stays at least when another one follows, and those in which both are there.</summary>
    [Within(0.1, 10)]
    public float minDisplayStyleShotTime = 1f;

    [Within(0, 5)]
    public float overlapStyleShotTime = 0.2f;

    /// <summary>The part of its time in which a picture fades.</summary>
    [Within(0, 1)]
    public float fadeTimePercentage = 0.5f;

    /// <summary>How far a picture sinks that makes room for the next.</summary>
    [Within(0, 20)]
    public float downTweenDistance = 4f;

    // State

    private float _lastDisplayStyleShotTime;
    private float _lastDisplayStyleShotDuration;
    private float _praiseHeldUntil;

    /// <summary>In the order in which they were shown.</summary>
    public List<StyleShotSplash> activeSplashes { get; } = [];

    private static Vector3 AboveBucket => BucketPlace + OverBucket;

    /// <summary>All lie on one texture, which would hold up the first picture in mid-flight.</summary>
    private void LoadPictures() => _ = Host.Service<SpriteLibrary>().Get(PictureOf(StyleShot.LongShot)).Texture;

    private void DisplayStyleShotImage(StyleShot shot, Vector3 position, float duration, int? points = null)
    {
        float now = Clock.Time;
        bool isAlone = now >= _lastDisplayStyleShotTime + _lastDisplayStyleShotDuration;
        if (isAlone)
        {
            _lastDisplayStyleShotTime = now;
        }
        else
        {
            position = Managers.effectManager.feedbackImageLocation;
            float fadeStart = _lastDisplayStyleShotTime + minDisplayStyleShotTime * (1f - fadeTimePercentage);
            if (activeSplashes.Count > 0)
                activeSplashes[^1].DelayedFadeOut(MathF.Max(0f, fadeStart - now), minDisplayStyleShotTime * fadeTimePercentage, true, downTweenDistance);
            _lastDisplayStyleShotTime = MathF.Max(now, _lastDisplayStyleShotTime + minDisplayStyleShotTime - overlapStyleShotTime);
        }
        _lastDisplayStyleShotDuration = duration;
        HoldPraise(_lastDisplayStyleShotTime + duration - now);
        this.InvokeAsync(_lastDisplayStyleShotTime - now, () => Show(shot, points ?? PointsFor(shot), position, duration, isAlone));
    }

    private void Show(StyleShot shot, int points, Vector3 position, float duration, bool moveToShooter)
    {
        // Another one has queued up meanwhile.
        bool makesRoom = Clock.Time < _lastDisplayStyleShotTime;
        if (makesRoom) duration = minDisplayStyleShotTime;
        Node picture = Managers.effectManager.DisplayFeedbackImage(splashTemplate, position, duration, moveToShooter);
        StyleShotSplash splash = picture.Require<StyleShotSplash>();
        splash.Show(PictureOf(shot), GetStyleShotName(shot, false), (int)(points * Managers.bossBattleManager.GetStyleShotMultiplier()));
        splash.DelayedFadeOut(duration * (1f - fadeTimePercentage), duration * fadeTimePercentage, makesRoom, downTweenDistance);
    }

    private static string PictureOf(StyleShot shot) =>
        "splash-" + (shot is StyleShot.DoubleLongShot or StyleShot.TripleLongShot ? StyleShot.LongShot : shot);

    /// <summary>The praise for the whole shot would lie over the picture.</summary>
    private void HoldPraise(float seconds)
    {
        _praiseHeldUntil = MathF.Max(_praiseHeldUntil, Clock.Time + seconds);
        Managers.scoreFeedbackManager.DelayFeedbackUntil(() => Clock.Time >= _praiseHeldUntil);
    }
}
