using Zonkle.Engine.Tweens;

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

    /// <summary>In the order in which they were shown.</summary>
    public List<StyleShotSplash> activeSplashes { get; } = [];

    private static Vector3 AboveBucket => BucketPlace + OverBucket;

    /// <summary>Loads the texture that all pictures share: doing so for the first one would hold up a ball in flight.</summary>
    private void LoadPictures() => _ = Host.Service<SpriteLibrary>().Get(PictureOf(StyleShot.LongShot)).Texture;

    private void DisplayStyleShotImage(StyleShot shot, Vector3 position, float duration, int? points = null, float delay = 0f) =>
        Managers.gameTextManager.Say(minDisplayStyleShotTime - overlapStyleShotTime, () => Show(shot, points ?? PointsFor(shot), position, duration), delay);

    private Node Show(StyleShot shot, int points, Vector3 position, float duration)
    {
        float fadeTime = minDisplayStyleShotTime * fadeTimePercentage;
        bool isAlone = activeSplashes.Count == 0;
        if (!isAlone) activeSplashes[^1].FadeOut(fadeTime, downTweenDistance);
        float scale = shot == StyleShot.ZonkleTwomp ? 2f / 3f : 1f;
        Node picture = Managers.effectManager.DisplayFeedbackImage(splashTemplate, position, duration, moveToShooter: isAlone, scale);
        if (!isAlone) picture.LocalPosition = Managers.effectManager.feedbackImageLocation;
        StyleShotSplash splash = picture.Require<StyleShotSplash>();
        Managers.soundManager.StylePicture();
        splash.Show(PictureOf(shot), GetStyleShotName(shot, false), (int)(points * Managers.bossBattleManager.GetStyleShotMultiplier()));
        // If another picture is waiting, this one must be gone when it comes.
        splash.InvokeAsync(minDisplayStyleShotTime - overlapStyleShotTime - fadeTime, () =>
        {
            if (Managers.gameTextManager.IsSomebodyWaiting) splash.FadeOut(fadeTime);
        });
        splash.DelayedFadeOut(duration * (1f - fadeTimePercentage), duration * fadeTimePercentage);
        return picture;
    }

    private static string PictureOf(StyleShot shot) =>
        "splash-" + (shot is StyleShot.DoubleLongShot or StyleShot.TripleLongShot ? StyleShot.LongShot : shot);
}
