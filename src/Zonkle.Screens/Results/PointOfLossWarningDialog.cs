using Zonkle.Game.Board;

namespace Zonkle.Screens.Results;

/// <summary>Warns that a series starts over.</summary>
public sealed class PointOfLossWarningDialog : Component, ISeriesWarningDialog
{
    public Node loseLifeLabel = null!;

    /// <summary>Run when the player gives up all the same.</summary>
    public Action? declineWawrningCallback { get; set; }

    public Action? dlgCloseCallback { get; set; }

    public void ShowLoseLifeText() => loseLifeLabel.SetActive(true);

    // Called by the dialog's buttons

    public void OnGiveUpButtonClicked() => DialogManager.Answer(this, declineWawrningCallback);

    public void OnCloseButtonClicked() => DialogManager.Answer(this, dlgCloseCallback);
}
