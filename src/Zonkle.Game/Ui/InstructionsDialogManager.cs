namespace Zonkle.Game.Ui;

/// <summary>The level's instructions.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class InstructionsDialogManager : Component
{
    public event Action? OnInstructionsDialogsComplete;

    public void ShowInstructionsDialogs() => OnInstructionsDialogsComplete.Raise();
}
