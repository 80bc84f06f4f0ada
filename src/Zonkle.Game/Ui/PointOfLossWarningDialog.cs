namespace Zonkle.Game.Ui;

/// <summary>Warns that a series starts over.</summary>
public sealed class PointOfLossWarningDialog : Component
{
    public Action? declineWawrningCallback { get; set; }

    public Action? dlgCloseCallback { get; set; }

    public void ShowLoseLifeText() { }
}
