using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Texts;

namespace Zonkle.Screens.Dialogs;

/// <summary>Shows the alerts that wait for the player, one after the other, above everything else.</summary>
public sealed class AlertDialog : Component
{
    /// <summary>What is drawn and touched; switched off while no alert waits.</summary>
    public Node screen = null!;

    /// <summary>The panel with all that stands on it, which hops in.</summary>
    public Node card = null!;

    public SpriteWidget frame = null!;

    /// <summary>The figure that brings the news. It stands on the frame, or on the frame's ribbon.</summary>
    public Node messenger = null!;
    public float ribbonRise = 56f;

    public Node ribbon = null!;
    public Label title = null!;
    public Label text = null!;
    public Button button = null!;

    /// <summary>There for questions only.</summary>
    public Button noButton = null!;

    /// <summary>Design pixels that the frame has above and below the text.</summary>
    public float headRoom = 130f;
    public float footRoom = 170f;

    /// <summary>From the middle of one button to that of the other.</summary>
    public float buttonsApart = 390f;

    public float hopSeconds = 0.3f;

    private AlertQueue _alerts = null!;
    private Alert? _shown;

    public override void OnCreate()
    {
        _alerts = AlertQueue.Instance;
        _alerts.Changed += ShowNext;
        ShowNext();
    }

    /// <summary>A dialog that opens meanwhile puts itself in front of all others.</summary>
    public override void OnLateUpdate()
    {
        if (_shown is not null) Host.Service<PanelStack>().BringForward(screen);
    }

    public override void OnDestroy() => _alerts.Changed -= ShowNext;

    public void Accept()
    {
        if (_shown is not null) _alerts.Accept(_shown);
    }

    public void Cancel()
    {
        if (_shown is not null) _alerts.Cancel(_shown);
    }

    private void ShowNext()
    {
        Alert? next = _alerts.Open.Count > 0 ? _alerts.Open[0] : null;
        if (next == _shown) return;
        _shown = next;
        screen.SetActive(next is not null);
        if (next is null) return;
        Host.Service<TouchRouter>().GiveTimeToSee();

        // A text that begins with its title needs none above it.
        ribbon.SetActive(next.Title.Length > 0 && !next.Text.StartsWith(next.Title, StringComparison.Ordinal));
        title.Text = next.Title;
        text.Text = next.Text;
        button.Caption!.Text = next.YesText ?? LocalizationManager.GetInstance().GetLocalizedString("OK");
        noButton.Caption!.Text = next.NoText ?? "";
        noButton.Node.SetActive(next.NoText is not null);
        Arrange();
        card.StopTweens();
        card.LocalScale = Vector3.One;
        card.TweenScaleFrom(new Vector3(0.7f, 0.7f, 1f), hopSeconds).Eased(Ease.OutBack).IgnoringTimeScale();
    }

    /// <summary>The frame is as high as its text wants.</summary>
    private void Arrange()
    {
        float height = text.DrawnBounds.Size.Y + headRoom + footRoom;
        frame.Size = frame.Size with { Y = height };
        ribbon.LocalPosition = new Vector3(0f, height / 2f, 0f);
        messenger.LocalPosition = new Vector3(0f, height / 2f + (ribbon.ActiveSelf ? ribbonRise : 0f), 0f);
        text.Node.LocalPosition = new Vector3(0f, (footRoom - headRoom) / 2f, 0f);
        float aside = noButton.Node.ActiveSelf ? buttonsApart / 2f : 0f;
        button.Node.LocalPosition = new Vector3(-aside, -height / 2f + 10f, 0f);
        noButton.Node.LocalPosition = new Vector3(aside, -height / 2f + 10f, 0f);
    }
}
