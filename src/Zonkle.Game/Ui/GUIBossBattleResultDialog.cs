/*
 * Raises OnNext when its button is clicked; closing the dialog is left to the listener.
 */
namespace Zonkle.Game.Ui;

/// <summary>Who won a duel.</summary>
public sealed class GUIBossBattleResultDialog : Component
{
    public event Action? OnNext;

    public void SetBossBattleResult(bool playerWon, int playerPoints, int bossPoints) { }

    public void OnNextClicked() => OnNext.Raise();
}
