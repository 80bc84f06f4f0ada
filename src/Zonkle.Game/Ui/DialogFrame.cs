using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>What all dialogs have in common: a window over the dimmed screen, which shrinks away at the end.</summary>
public sealed class DialogFrame : Component
{
    public Node window = null!;
    public SpriteWidget shade = null!;

    [Within(0.01, 5)]
    public float closingSeconds = 0.2f;

    /// <summary>A window as wide as the screen drops out of it, by so many pixels, instead of shrinking.</summary>
    [Within(0, 4000)]
    public float drop;

    /// <summary>Ends a dialog that has answered. The picture that is left of it keeps nobody from the screen beneath.</summary>
    public void Close(Component dialog)
    {
        Host.Destroy(dialog);
        Node.Require<InputBlocker>().Enabled = false;
        if (Node.Get<BackButton>() is { } back) back.Enabled = false;
        window.StopTweens();
        Tween leaving = drop > 0f
            ? window.TweenMoveTo(window.LocalPosition - drop * Vector3.UnitY, closingSeconds).Eased(Ease.InQuad)
            : window.TweenScaleTo(new Vector3(0f, 0f, 1f), closingSeconds).Eased(Ease.InBack);
        leaving.IgnoringTimeScale().OnComplete(() =>
        {
            Node.Get<DialogCharacter>()?.Restore();
            Host.Destroy(Node);
        });
        shade.Node.StopTweens();
        float dark = shade.Alpha;
        shade.Node.TweenValue(dark, 0f, closingSeconds, alpha => shade.Alpha = alpha).Eased(Ease.Linear).IgnoringTimeScale();
    }
}
