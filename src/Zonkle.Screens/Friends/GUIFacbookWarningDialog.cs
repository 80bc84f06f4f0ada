/*
 * Logs the player out on the first press and stays open, its button now offering a new login. No
 * flag of its own records this: each press asks for the login state, so a player who is already
 * logged out goes straight to the login.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;

namespace Zonkle.Screens.Friends;

/// <summary>Disconnects the player from his friends, and then offers to connect him again.</summary>
public sealed class GUIFacbookWarningDialog : Component
{
    /// <summary>Hidden once the player is disconnected.</summary>
    public Node title = null!;
    public Label content = null!;
    public Label buttonText = null!;

    public override void OnStart()
    {
        content.Text = DialogManager.Localized("FBDisconnectWarningID");
        buttonText.Text = DialogManager.Localized("FacebookDisconnectButton");
    }

    public void OnDisconnectRelease()
    {
        FacebookManager friends = SharedManagers.facebookManager;
        if (!FacebookManager.IsFBLoggedIn())
        {
            // The login is handed over as the dialog's answer, so this dialog doesn't wait for its
            // result.
            DialogManager.Answer(this, () => friends.FBLogin(Place.FBDisconnectWarning));
            return;
        }
        friends.FBLogout();
        title.SetActive(false);
        content.Text = DialogManager.Localized("FBConnectReconnectTitleID");
        buttonText.Text = DialogManager.Localized("FBConnectReconnectButtonID");
        SharedManagers.uiHelper.Tell(ScreenChoice.LeaveFriendsForGood);
    }

    public void OnCloseRelease()
    {
        // After a logout here LeaveFriendsForGood has been told already, so closing adds no second
        // choice.
        if (FacebookManager.IsFBLoggedIn()) SharedManagers.uiHelper.Tell(ScreenChoice.KeepFriends);
        DialogManager.Answer(this, null);
    }
}
