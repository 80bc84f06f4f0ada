namespace Zonkle.Game.Board.Speeches;

/// <summary>Closes a dialog that a level shows in place of a Master's usual one.</summary>
public sealed class GUIFUEDialogHandler : Component
{
    public Action? OnRelease { get; set; }

    // Named by the template

    public void OnCloseRelease() => OnRelease.Raise();

    public void OnBackButtonClicked() => Managers.boardManager.LeaveTalk();
}
