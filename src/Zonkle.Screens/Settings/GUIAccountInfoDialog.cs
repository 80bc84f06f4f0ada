using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;
using Zonkle.Screens.Practice;
using Zonkle.Services.ZibSdk;
using static Zonkle.Live.Social.GameServiceCenter;

namespace Zonkle.Screens.Settings;

/// <summary>The player's year of birth, which he can correct, and his accounts: the crew of friends, and the games services. Children find no button to sign in.</summary>
public sealed class GUIAccountInfoDialog : Component
{
    public Button facebookButton = null!;
    public Label facebookButtonText = null!;

    /// <summary>Asks before the player leaves his friends.</summary>
    public Template? fbLogOutDialogPrefab;

    public Node googlePlayGamesButton = null!;
    public Label googlePlayGamesText = null!;

    /// <summary>Opens the list of achievements; there while the player is signed in.</summary>
    public Node achievementsButton = null!;
    public Label achievementsText = null!;

    public Label yearOfBirthText = null!;

    /// <summary>The panel is shorter by what isn't there: the achievements, or all buttons and their headline.</summary>
    public SpriteWidget panel = null!;
    public Label headline = null!;

    [Within(0, 1000)]
    public float buttonsHeight = 494f;

    [Within(0, 1000)]
    public float achievementsHeight = 134f;

    /// <summary>What the panel holds below the year of birth; all of it when it opens.</summary>
    private float _room;

    private static FacebookManager Friends => SharedManagers.facebookManager;

    private static GameServiceCenter Games => SharedManagers.gameServiceCenter;

    public override void OnStart()
    {
        _room = buttonsHeight + achievementsHeight;
        Friends.OnLoggedSuccess += OnFBLoginChanged;
        ZibRevSDKManager.Instance.OnUpdateConsent += ShowButtons;
        ShowButtons();
    }

    public override void OnDestroy()
    {
        Friends.OnLoggedSuccess -= OnFBLoginChanged;
        ZibRevSDKManager.Instance.OnUpdateConsent -= ShowButtons;
        Games.gameServiceCenterCallback -= AuthenticationCallback;
    }

    public void OnFBButtonRelease()
    {
        if (!FacebookManager.IsFBLoggedIn())
        {
            Friends.FBLogin(Place.Map);
            return;
        }
        if (fbLogOutDialogPrefab is null) return;
        DialogManager.SpawnDialog(fbLogOutDialogPrefab);
        SharedManagers.uiHelper.Tell(ScreenChoice.LeaveFriends);
    }

    public void OnGooglePlayButtonRelease()
    {
        if (Games.IsAuthenticated()) OnGooglePlayLogoutButtonRelease();
        else OnGooglePlayLoginButtonRelease();
    }

    public void OnYearOfBirthRelease() => ZibRevSDKManager.Instance.ShowYearOfBirthPopup();

    public void OnAchievementsRelease() => Games.Show(ViewType.ACHIEVEMENTS_VIEW);

    public void OnCloseRelease() => DialogManager.Answer(this, null);

    private void OnGooglePlayLoginButtonRelease()
    {
        if (!NetworkHelper.CheckForActiveNetworkConnection(Node))
        {
            ZDebug.LogError("[Custom]: No Interenet for Google Sign in to happen !");
            return;
        }
        Games.gameServiceCenterCallback -= AuthenticationCallback;
        Games.gameServiceCenterCallback += AuthenticationCallback;
        Games.Authenticate();
    }

    private void OnGooglePlayLogoutButtonRelease()
    {
        Games.SignOut();
        ShowButtons();
    }

    private void OnFBLoginChanged(bool loggedIn) => ShowButtons();

    private void AuthenticationCallback(GameCenterCallBackCode code)
    {
        if (code == GameCenterCallBackCode.AUTHENTICATING) return;
        Games.gameServiceCenterCallback -= AuthenticationCallback;
        ShowButtons();
    }

    private void ShowButtons()
    {
        bool isCompliant = ZibRevSDKManager.Instance.IsAgeCompliant(), hasAchievements = isCompliant && Games.IsAuthenticated();
        LeaveRoom((isCompliant ? buttonsHeight : 0f) + (hasAchievements ? achievementsHeight : 0f));
        yearOfBirthText.Text = $"{PlayerConsent.Current.YearOfBirth}";
        headline.Node.SetActive(isCompliant);
        facebookButton.Node.SetActive(isCompliant);
        googlePlayGamesButton.SetActive(isCompliant);
        achievementsButton.SetActive(hasAchievements);
        achievementsText.Text = PennantSheet.Count;
        // Only the way to the friends has an inviting colour, not the way out.
        string look = FacebookManager.IsFBLoggedIn() ? "button-violet" : "button-coral";
        facebookButton.SetSprites(look, look + "-pressed");
        facebookButtonText.Text = DialogManager.Localized(FacebookManager.IsFBLoggedIn() ? "FacebookDisconnectButton" : "FacebookConnectButton");
        googlePlayGamesText.Text = DialogManager.Localized(Games.IsAuthenticated() ? "AccountSignOutID" : "AccountSignInID");
    }

    /// <summary>Makes the panel as high as it must be.</summary>
    private void LeaveRoom(float room)
    {
        Node.Require<DialogFrame>().Shorten(panel, _room - room);
        _room = room;
    }
}
