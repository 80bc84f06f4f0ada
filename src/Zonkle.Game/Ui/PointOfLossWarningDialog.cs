namespace Zonkle.Game.Ui;

/// <summary>Warns that a series starts over.</summary>
public sealed class PointOfLossWarningDialog : Component
{
    private bool _hasResult;

    public Node loseLifeLabel = null!;

    /// <summary>Run when the player gives up all the same.</summary>
    public Action? declineWawrningCallback { get; set; }

    public Action? dlgCloseCallback { get; set; }

    public void ShowLoseLifeText() => loseLifeLabel.SetActive(true);

    // Named by the dialog's buttons

    public void OnGiveUpButtonClicked() => Answer(declineWawrningCallback);

    public void OnCloseButtonClicked() => Answer(dlgCloseCallback);

    private void Answer(Action? callback)
    {
        if (_hasResult) return;
        _hasResult = true;
        callback?.Invoke();
        DialogManager.Close(this);
    }
}
