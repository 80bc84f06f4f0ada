using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>The big words of the finale. They belong to the screen, so they keep their size and place while the camera zooms.</summary>
public sealed class UltraExtremeFeverText : Component
{
    private bool _activated;

    // Settings

    public TextRenderer line1 = null!;
    public TextRenderer line2 = null!;
    public TextRenderer line3 = null!;

    /// <summary>Holds the lines and pops.</summary>
    public Node textParentObject = null!;

    /// <summary>Seconds in which the words pop up, and in which they leave: they must be gone before the first bonus ball flies.</summary>
    [Within(0.05, 5)]
    public float tweenTime = 0.5f;

    [Within(0, 10)]
    public float holdTime = 0.35f;

    public override void OnStart()
    {
        Node.LocalPosition = new Vector3(0f, 0f, Node.LocalPosition.Z);
        if (!_activated) Node.SetActive(false);
    }

    /// <summary>Pops up once a level; later calls only change the words.</summary>
    public void Activate(FeverManager.Mode feverMode)
    {
        switch (feverMode)
        {
            case FeverManager.Mode.UltraExtreme:
                Show(line1, "UltraExtremeFeverLine1");
                Show(line2, "UltraExtremeFeverLine2");
                Show(line3, "UltraExtremeFeverLine3");
                break;
            case FeverManager.Mode.Extreme:
                line1.Node.SetActive(false);
                Show(line2, "ExtremeFeverLine1");
                Show(line3, "ExtremeFeverLine2");
                break;
            default:
                foreach (TextRenderer line in (ReadOnlySpan<TextRenderer>)[line1, line2, line3]) line.Node.SetActive(false);
                return;
        }
        if (_activated) return;
        _activated = true;
        Node.SetActive(true);
        textParentObject.LocalScale = new Vector3(0f, 0f, 1f);
        textParentObject.TweenScaleTo(Vector3.One, tweenTime).Eased(Ease.OutBack).OnComplete(() =>
            textParentObject.TweenScaleTo(new Vector3(0f, 0f, 1f), tweenTime).After(holdTime).Eased(Ease.InBack).OnComplete(() => Node.SetActive(false)));
    }

    private static void Show(TextRenderer line, string key)
    {
        line.Node.SetActive(true);
        // Copies below a line draw its rims.
        foreach (TextRenderer text in line.Node.GetAllBelow<TextRenderer>(includeInactive: true)) text.Text = SharedManagers.localizationManager.GetLocalizedString(key);
    }
}
