namespace Zonkle.Game.Ui;

/// <summary>The talks of the Masters before a level.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class MasterDialogManager : Component
{
    public event Action? OnMasterDialogsComplete;

    public void ShowMasterDialogs() => OnMasterDialogsComplete.Raise();

    public void ShowMasterDialogList(IReadOnlyList<Template> customDialogList, Action completeCallback) => completeCallback();
}
