using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;
using static Zonkle.Services.MessageData;

namespace Zonkle.Screens.Friends;

/// <summary>Whom the player writes to: everybody, unless he unticks some.</summary>
public sealed class FriendSelectorDialog : TickListDialog<FriendSelectorRow>
{
    public Label titleText = null!;

    /// <summary>Null where only a few friends are offered.</summary>
    public TextField? searchInput;

    public RequestType requestType { get; private set; }

    /// <summary>The ids of those who are ticked.</summary>
    public event Action<string[]>? OnFriendsSelected;

    public void ShowFriends(List<string> friendIDs, RequestType type, string titleLocalizationID)
    {
        requestType = type;
        titleText.Text = DialogManager.Localized(titleLocalizationID);
        foreach (string id in friendIDs) AddRow(isSelected: true).SetFriend(id);
        ShowList();
    }

    // Called by its parts

    public void OnSearchTextChanged()
    {
        // A friend who is hidden stays ticked.
        foreach (FriendSelectorRow row in _rows) row.Node.SetActive(row.friendName.Contains(searchInput!.Text, StringComparison.CurrentCultureIgnoreCase));
        ResetGrid();
    }

    public override void OnSelectAllButtonRelease()
    {
        Tell(SelectedRows.Count() < _rows.Count ? FacebookManager.RequestStep.SelectedAll : FacebookManager.RequestStep.SelectedNone);
        base.OnSelectAllButtonRelease();
    }

    public void OnSendButtonRelease()
    {
        string[] friends = [.. SelectedRows.Select(static row => row.friendID)];
        ZDebug.Log($"Friends selected: {friends.Length}");
        OnFriendsSelected.Raise(friends);
    }

    public void OnConfirmButtonRelease() => DialogManager.Answer(this, null);

    public void OnCloseButtonRelease()
    {
        if (closeButton.Node.ActiveSelf) Tell(FacebookManager.RequestStep.Declined);
        // The back key closes nothing while the message is on its way.
        else if (!confirmButton.Node.ActiveSelf) return;
        DialogManager.Answer(this, null);
    }

    private void Tell(FacebookManager.RequestStep step) => SharedManagers.facebookManager.Tell(step, new(telemetryLocation, requestType));
}
