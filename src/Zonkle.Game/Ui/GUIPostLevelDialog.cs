/*
 * Turns the clicks on its buttons into events and does nothing more with them: closing the dialog
 * is up to whoever listens.
 */
namespace Zonkle.Game.Ui;

/// <summary>The result of a level.</summary>
public sealed class GUIPostLevelDialog : Component
{
    public event Action? OnRetry;

    public event Action? OnNext;

    public event Action? OnClose;

    public void SetOutcome(bool success) { }

    public void SetScores(int bestScorePoints, int newScorePoints, int newStars) { }

    public void OnRetryClicked() => OnRetry?.Invoke();

    public void OnNextClicked() => OnNext?.Invoke();

    public void OnCloseClicked() => OnClose?.Invoke();
}
