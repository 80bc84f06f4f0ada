namespace Zonkle.Game.Ui;

/// <summary>Offers the rocket after an event.</summary>
public sealed class BoostUpsellDialog : Component
{
    public Action? OnDialogClosed { get; set; }
}
