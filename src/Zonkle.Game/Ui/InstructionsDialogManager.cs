/*
 * Shows the dialogs of the list in order by chaining: dismissing one calls ShowDialog with the
 * next index, and the index past the last raises OnInstructionsDialogsComplete.
 */
namespace Zonkle.Game.Ui;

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
        // With an empty list this holds at once, so completion is raised without a dialog.
        if (index == dialogList.Count)
        {
            OnInstructionsDialogsComplete.Raise();
            return;
        }
        InstructionsDialog dialog = DialogManager.SpawnDialog(instructionsDialogPrefab).Require<InstructionsDialog>();
        dialog.InitializeFrom(dialogList[index]);
        dialog.SetDismissAction(() => ShowDialog(index + 1));
    }
}
