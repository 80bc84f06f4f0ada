/*
 * Shows the entries of dialogList one at a time: each dialog's dismiss action calls ShowDialog
 * with the next index, and the call past the last entry raises OnInstructionsDialogsComplete.
 */
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Board.Speeches;

/// <summary>Texts that a level brings itself, shown as they are.</summary>
public sealed record InstructionsDialogData
{
    public string instructionsText = "";
    public string buttonText = "OK";
}

/// <summary>The level's instructions, one dialog after the other.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class InstructionsDialogManager : Component
{
    public Template instructionsDialogPrefab = null!;
    public List<InstructionsDialogData> dialogList = [];

    public event Action? OnInstructionsDialogsComplete;

    public void ShowInstructionsDialogs() => ShowDialog(0);

    private void ShowDialog(int index)
    {
        // Two entries give the indexes 0, 1 and 2, the last of which only completes; an empty list
        // completes at 0 without any dialog.
        if (index == dialogList.Count)
        {
            OnInstructionsDialogsComplete.Raise();
            return;
        }
        var dialog = DialogManager.SpawnDialog(instructionsDialogPrefab).Require<IInstructionsDialog>();
        dialog.InitializeFrom(dialogList[index]);
        dialog.SetDismissAction(() => ShowDialog(index + 1));
    }
}
