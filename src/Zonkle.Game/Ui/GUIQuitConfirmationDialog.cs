namespace Zonkle.Game.Ui;

/// <summary>Asks before a life is lost by leaving.</summary>
public sealed class GUIQuitConfirmationDialog : Component
{
    public void Activate(bool isRestart, Action resumeCallback, Action quitCallback) { }
}
