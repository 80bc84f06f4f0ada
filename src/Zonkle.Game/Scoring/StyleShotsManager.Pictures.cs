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

    /// <summary>When the last picture was shown, or will be.</summary>
    private double _lastDisplayStyleShotTime;
    private float _lastDisplayStyleShotDuration;

    /// <summary>In the order in which they were shown.</summary>
    public List<StyleShotSplash> activeSplashes { get; } = [];

    private static Vector3 AboveBucket => BucketPlace + OverBucket;

    /// <summary>Loads the texture that all pictures share: doing so for the first one would hold up a ball in flight.</summary>
    private void LoadPictures() => _ = Host.Service<SpriteLibrary>().Get(PictureOf(StyleShot.LongShot)).Texture;

    /// <summary>A picture that comes while another one is up takes its place a little later, and the other one sinks.</summary>
    private void DisplayStyleShotImage(StyleShot shot, Vector3 position, float duration, int? points = null)
    {
        int score = points ?? PointsFor(shot);
        double now = Clock.Time;
        if (now >= _lastDisplayStyleShotTime + _lastDisplayStyleShotDuration)
        {
            (_lastDisplayStyleShotTime, _lastDisplayStyleShotDuration) = (now, duration);
            Show(shot, score, position, duration);
            return;
        }
        if (activeSplashes is [.., var before])
        {
            float left = MathF.Max((float)(_lastDisplayStyleShotTime + minDisplayStyleShotTime - now), 0f);
            float fadeTime = MathF.Min(left, minDisplayStyleShotTime * fadeTimePercentage);
            before.DelayedFadeOut(left - fadeTime, fadeTime, downTweenDistance);
        }
        _lastDisplayStyleShotTime += minDisplayStyleShotTime - overlapStyleShotTime;
        _lastDisplayStyleShotDuration = duration;
        double due = _lastDisplayStyleShotTime;
        this.InvokeAsync((float)(due - now), () =>
        {
            bool isFollowed = _lastDisplayStyleShotTime > due;
            Show(shot, score, null, isFollowed ? minDisplayStyleShotTime : duration, isFollowed ? downTweenDistance : null);
        });
    }

    /// <param name="position">Without one the picture is where others fly to.</param>
    private void Show(StyleShot shot, int points, Vector3? position, float duration, float? sinkBy = null)
    {
        float scale = shot == StyleShot.ZonkleTwomp ? 2f / 3f : 1f;
        Node picture = Managers.effectManager.DisplayFeedbackImage(splashTemplate, position, duration, moveToShooter: position is not null, scale);
        if (position is null) picture.LocalPosition = Managers.effectManager.feedbackImageLocation;
        StyleShotSplash splash = picture.Require<StyleShotSplash>();
        splash.image.Sprite = PictureOf(shot);
        splash.SetText(GetStyleShotName(shot, false), (int)(points * Managers.bossBattleManager.GetStyleShotMultiplier()));
        splash.DelayedFadeOut(duration * (1f - fadeTimePercentage), duration * fadeTimePercentage, sinkBy);
    }

    private static string PictureOf(StyleShot shot) =>
        "splash-" + (shot is StyleShot.DoubleLongShot or StyleShot.TripleLongShot ? StyleShot.LongShot : shot);
}
