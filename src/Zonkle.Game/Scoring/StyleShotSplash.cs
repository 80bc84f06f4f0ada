/*
 * Shows one style shot's name and points on a picture that stays listed in the manager's
 * activeSplashes for as long as it exists. The manager fills it through SetText and then schedules
 * its end with DelayedFadeOut. When another picture follows, the latest entry can get a second,
 * earlier fade that also sinks it.
 */
using Zonkle.Engine.Tweens;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Scoring;

/// <summary>The picture of one style shot, with its name and points.</summary>
public sealed class StyleShotSplash : Component
{
    /// <summary>
    /// True once the sinking has begun. A later FadeOut then only fades, so the node is neither
    /// moved nor destroyed twice.
    /// </summary>
    private bool _isTweening;

    public SpriteRenderer image = null!;

    /// <summary>Carries the rims of the letters as further texts below it.</summary>
    public TextRenderer nameText = null!;

    public TextRenderer points = null!;

    public override void OnCreate() => Managers.styleShotsManager.activeSplashes.Add(this);

    public override void OnDestroy()
    {
        // At shutdown the managers may go first, and then there is no list to leave.
        if (Managers.InstanceInitialized()) Managers.styleShotsManager.activeSplashes.Remove(this);
    }

    public void SetText(string name, int score)
    {
        LocalizationManager texts = SharedManagers.localizationManager;
        SetText(nameText, texts.GetLocalizedString("FeedbackStyleShotName").Replace("{SHOT_NAME}", name));
        SetText(points, texts.GetLocalizedString("FeedbackStyleShotPoints").Replace("{SCORE}", ScoreUIController.FormatScoreString(score)));
    }

    /// <summary>A picture that makes room for the next one also sinks.</summary>
    public void FadeOut(float duration, float? sinkBy = null)
    {
        EffectManager.FadeAway(Node, duration);
        if (sinkBy is not { } distance || _isTweening) return;
        _isTweening = true;
        Node.TweenMoveBy(new Vector3(0f, -distance, 0f), duration).OnComplete(() => Host.Destroy(Node));
    }

    public void DelayedFadeOut(float delay, float duration, float? sinkBy = null) => this.InvokeAsync(delay, () => FadeOut(duration, sinkBy));

    private static void SetText(TextRenderer text, string value)
    {
        foreach (TextRenderer layer in text.Node.GetAllBelow<TextRenderer>()) layer.Text = value;
    }
}
