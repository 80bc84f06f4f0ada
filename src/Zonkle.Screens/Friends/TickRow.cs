using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;
using Zonkle.Screens.Messages;

namespace Zonkle.Screens.Friends;

/// <summary>A friend in a list, who can be ticked anywhere on his row: paper when he is, sunk in when he isn't.</summary>
public abstract class TickRow : Component
{
    public CheckBox checkbox = null!;
    public SpriteWidget friendPic = null!;

    /// <summary>One for each look of the row.</summary>
    public Label[] titles = [];

    private string _friendID = MessageManager.FakeFriendID;

    /// <summary>Asks for the friend's picture only now, since a row that is still switched off can't wait for it.</summary>
    public override void OnStart()
    {
        if (_friendID == MessageManager.FakeFriendID) return;
        // Mail may come before the friends are known.
        FacebookManager social = SharedManagers.facebookManager;
        this.InvokeWhenConditionIsTrue(() => social.LoadFriendPicture(_friendID, (_, picture) => friendPic.Sprite = picture), () => social.fbUserFriendsReady);
    }

    protected void ShowFriend(string friendID, string title)
    {
        foreach (Label label in titles) label.Text = title;
        _friendID = friendID;
    }
}
