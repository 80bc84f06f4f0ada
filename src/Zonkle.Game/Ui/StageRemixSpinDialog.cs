namespace Zonkle.Game.Ui;

/// <summary>Draws the Master for a remixed level.</summary>
public sealed class StageRemixSpinDialog : Component
{
    public event Action? OnPlay;

    public void OnPlayClicked() => OnPlay.Raise();
}
