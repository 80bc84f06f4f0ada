/*
 * Keeps a friend's id for sending and name for searching, and passes both to TickRow, whose
 * OnStart loads the picture by that id.
 */
namespace Zonkle.Screens.Friends;

/// <summary>A friend who may be written to.</summary>
public sealed class FriendSelectorRow : TickRow
{
    public string friendID { get; private set; } = "";

    public string friendName { get; private set; } = "";

    public void SetFriend(string id)
    {
        friendID = id;
        friendName = SharedManagers.facebookManager.GetFBFriendName(id) ?? "";
        ShowFriend(id, friendName);
    }
}
