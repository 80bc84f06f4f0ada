using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;

namespace Zonkle.Screens.Pause;

/// <summary>Asks before the player leaves a level that has begun.</summary>
public sealed class GUIQuitConfirmationDialog : Component, IQuitConfirmationDialog
{
    public Label headerText = null!;

    /// <summary>Says that a life will be lost, where one is at stake.</summary>
    public Label subHeaderText = null!;

    public Label playText = null!;
    public Label quitText = null!;

    private Action? _resumeCallback;
    private Action? _quitCallback;

    public void Activate(bool isRestart, Action resumeCallback, Action quitCallback)
    {
        _resumeCallback = resumeCallback;
        _quitCallback = quitCallback;
        headerText.Text = DialogManager.Localized(isRestart ? "RestartDlgTitleID" : "QuitDlgTitleID");
        subHeaderText.Text = DialogManager.Localized("QuitDlgTextID");
        subHeaderText.Node.SetActive(LifeManager.instance.LossCostsLife());
        playText.Text = DialogManager.Localized("PlayOnBtnID");
        quitText.Text = DialogManager.Localized(isRestart ? "RestartBtnID" : "EndGameBtnID");
    }

    // Called by the dialog's buttons

    public void OnQuitButtonRelease() => DialogManager.Answer(this, _quitCallback);

    public void OnPlayButtonRelease() => DialogManager.Answer(this, _resumeCallback);
}
