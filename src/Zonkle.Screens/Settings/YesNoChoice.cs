using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Settings;

/// <summary>Yes and no, side by side. The one that holds is lit and ticked, the other one dimmed.</summary>
public sealed class YesNoChoice : Component
{
    private const float DimmedAlpha = 0.6f;

    public Button yes = null!;
    public Button no = null!;
    public Node yesTick = null!;
    public Node noTick = null!;

    /// <summary>The player pressed one of them; showing it is up to whoever asked.</summary>
    public event Action<bool>? Chosen;

    public void UpdateButtonsState(bool state)
    {
        Show(yes, yesTick, state);
        Show(no, noTick, !state);
    }

    public void OnYesButtonRelease() => Chosen.Raise(true);

    public void OnNoButtonRelease() => Chosen.Raise(false);

    private static void Show(Button button, Node tick, bool holds)
    {
        string sprite = holds ? "button-teal" : "button-violet";
        button.SetSprites(sprite, sprite + "-pressed");
        button.Node.Require<SpriteWidget>().Alpha = button.Caption!.Alpha = holds ? 1f : DimmedAlpha;
        tick.SetActive(holds);
    }
}
