/*
 * One button serves two states: while the player is logged in, a press logs him out and turns this
 * same dialog into an offer to reconnect; otherwise the press answers the dialog with a login. The
 * login state is asked anew at each press and not kept here.
 */
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Dialogs;

/// <summary>Disconnects the player from his friends, and then offers to connect him again.</summary>
public sealed class GUIFacbookWarningDialog : Component
{
    private const string MapEvent = "2646";

    /// <summary>Leaves with the friends.</summary>
    public Node title = null!;
    public Label content = null!;
    public Label buttonText = null!;

    public override void OnStart()
    {
        content.Text = DialogManager.Localized("FBLoginBenefitID");
        buttonText.Text = DialogManager.Localized("FacebookDisconnectButton");
    }

    public void OnDisconnectRelease()
    {
        FacebookManager friends = SharedManagers.facebookManager;
        if (!FacebookManager.IsFBLoggedIn())
        {
            DialogManager.Answer(this, () => friends.FBLogin(MetricsManager.LocationFBDisconnectWarning));
            return;
        }
        // The dialog is not answered here, so that the next press can reach the login branch
        // above.
        friends.FBLogout();
        title.SetActive(false);
        content.Text = DialogManager.Localized("FBConnectReconnectTitleID");
        buttonText.Text = DialogManager.Localized("FBConnectReconnectButtonID");
        Report("DISCONNECT", "+1_Life");
    }

    public void OnCloseRelease()
    {
        // Closing counts as a cancel only while still logged in; after a logout, DISCONNECT has
        // already been reported.
        if (FacebookManager.IsFBLoggedIn()) Report("CANCEL", "");
        DialogManager.Answer(this, null);
    }

    private static void Report(string answer, string lost) =>
        MetricsManager.SendQZDPCustomEvents(MapEvent, "SETTINGS", "FB_LOGOUT", "CONTINUE", answer, lost, "", false);
}
