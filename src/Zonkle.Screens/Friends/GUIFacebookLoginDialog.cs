using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;

namespace Zonkle.Screens.Friends;

/// <summary>Offers to connect the player with his friends, and waits for the login.</summary>
public sealed class GUIFacebookLoginDialog : Component
{
    public Label dialogTitle = null!;

    /// <summary>What promises the life that a login earns, in words and in the picture.</summary>
    public Node[] incentives = [];

    public Button fbButton = null!;
    public Button closeButton = null!;

    /// <summary>Closes the dialog when the login fails, instead of offering a second try.</summary>
    public bool closeOnFailure;

    /// <summary>From where it was opened.</summary>
    public string telemetryLocation = Place.Map;

    private static FacebookManager Network => SharedManagers.facebookManager;

    public override void OnCreate()
    {
        Network.OnLoggedSuccess += OnFBLoginChanged;
        Network.OnLoginFailed += OnFBLoginFailed;
    }

    public override void OnStart()
    {
        foreach (Node promise in incentives) promise.SetActive(LifeManager.GetFBLifeReward() > 0);
        // A link may have begun the login already.
        if (fbButton.Interactable) SetDialogTitle("FBLoginTitleID");
    }

    public override void OnDestroy()
    {
        Network.OnLoggedSuccess -= OnFBLoginChanged;
        Network.OnLoginFailed -= OnFBLoginFailed;
    }

    // Called by the dialog's buttons

    public void OnFacebookButtonRelease()
    {
        Network.Tell(FacebookManager.LoginStep.Chosen, telemetryLocation);
        if (FacebookManager.IsFBLoggedIn()) return;
        Wait(true);
        Network.FBLogin(telemetryLocation);
    }

    public void OnCloseButtonRelease()
    {
        // The back key closes as well, but nobody leaves in the middle of a login.
        if (!closeButton.Interactable) return;
        Network.Tell(FacebookManager.LoginStep.Declined, telemetryLocation);
        DialogManager.Answer(this, null);
    }

    // The login

    private void OnFBLoginChanged(bool loggedIn)
    {
        if (loggedIn) DialogManager.Answer(this, null);
    }

    private void OnFBLoginFailed()
    {
        if (closeOnFailure) DialogManager.Answer(this, null);
        else Wait(false);
    }

    private void Wait(bool isConnecting)
    {
        fbButton.Interactable = closeButton.Interactable = !isConnecting;
        SetDialogTitle(isConnecting ? "FBConnectMessageTitleID" : "FBLoginTitleID");
    }

    private void SetDialogTitle(string key) => dialogTitle.Text = DialogManager.Localized(key);
}
