using Zonkle.Screens.Friends;

namespace Zonkle.Screens.Messages;

/// <summary>The player's mail: gifts to take, and requests that he answers by accepting them.</summary>
public sealed class MessageCenterDialog : TickListDialog<MessageCenterRow>
{
    /// <summary>Closes the dialog after the text, since there is nothing more to see.</summary>
    private bool _forceDialogCloseFromResult;

    public event Action? OnDialogClose;

    private static MessageManager Mail => MessageManager.instance!;

    public override void OnStart() => ShowMessagesState();

    public void ShowMessagesState()
    {
        List<MessageData>? messages = Mail.GetFilteredMessages();
        if (messages is null) ZDebug.LogWarning("Trying to show message center dialog before messages are retrieved.");
        if (messages is not { Count: > 0 })
        {
            _forceDialogCloseFromResult = true;
            ShowResultState("MessageCenterHitLimit");
            return;
        }
        foreach (MessageCenterRow row in _rows) Host.Destroy(row.Node);
        _rows.Clear();
        foreach (MessageData message in messages) AddRow(isSelected: false).SetMessageData(message);
        ShowList();
    }

    public override void ShowResultState(string resultText)
    {
        base.ShowResultState(resultText);
        closeButton.Node.SetActive(true);
    }

    // Called by its buttons

    public void OnAcceptButtonRelease()
    {
        if (Mail.BulkAcceptMessages([.. SelectedRows.Select(static row => row.messageData)])) ShowSendingState();
        else if (Mail.GetIncomingMessageCount() == 0) DoDialogClose();
        else ShowMessagesState();
    }

    public void OnConfirmButtonRelease()
    {
        if (_forceDialogCloseFromResult || Mail.GetIncomingMessageCount() == 0) DoDialogClose();
        else ShowMessagesState();
    }

    /// <summary>Closes the dialog, but not while answers are on their way.</summary>
    public void OnCloseButtonRelease()
    {
        if (closeButton.Node.ActiveSelf) DoDialogClose();
    }

    private void DoDialogClose() => DialogManager.Answer(this, OnDialogClose);
}
