using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;

namespace Zonkle.Screens.Pause;

/// <summary>Asks before the player leaves a level that has begun.</summary>
public sealed class GUIQuitConfirmationDialog : Component, IQuitConfirmationDialog
{
    public Label headerText = null!;

    /// <summary>Says what it costs.</summary>
    public Label subHeaderText = null!;

    /// <summary>Seen only where a life is at stake.</summary>
    public Node lifeCounter = null!;

    public Label playText = null!;
    public Label quitText = null!;

    private Action? _resumeCallback;
    private Action? _quitCallback;

    public void Activate(bool isRestart, Action resumeCallback, Action quitCallback)
    {
        _resumeCallback = resumeCallback;
        _quitCallback = quitCallback;
        // Without lives the way leads to the map, whatever was asked for.
        bool endsOnMap = isRestart && LifeManager.instance.HasOneLife();
        headerText.Text = DialogManager.Localized(isRestart ? "RestartDlgTitleID" : "QuitDlgTitleID");
        subHeaderText.Text = DialogManager.Localized(endsOnMap ? "RestartLastLifeTextID" : "QuitDlgTextID");
        bool costsLife = LifeManager.instance.LossCostsLife();
        subHeaderText.Node.SetActive(costsLife);
        lifeCounter.SetActive(costsLife);
        playText.Text = DialogManager.Localized("PlayOnBtnID");
        quitText.Text = DialogManager.Localized(isRestart && !endsOnMap ? "RestartBtnID" : "EndGameBtnID");
    }

    // Called by the dialog's buttons

    public void OnQuitButtonRelease() => DialogManager.Answer(this, _quitCallback);

    public void OnPlayButtonRelease() => DialogManager.Answer(this, _resumeCallback);
}
