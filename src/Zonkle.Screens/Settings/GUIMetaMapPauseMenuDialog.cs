using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation.Audio;
using Zonkle.Live.Social;
using Zonkle.Progress.Save;
using Zonkle.Screens.Map;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Settings;

/// <summary>The settings, as the map opens them: the player's switches, and the ways to what he may decide about himself.</summary>
public sealed class GUIMetaMapPauseMenuDialog : Component
{
    // Settings

    public CheckBox musicBtn = null!;
    public CheckBox sfxBtn = null!;
    public Label userIdText = null!;

    // What holds now, below the name of each choice

    public Label usageSharingStatusText = null!;
    public Label qzPlayerTarggetingText = null!;
    public Label thirdPartyText = null!;

    public Button usageSharingButton = null!;
    public Button playerQZTargetingLabel = null!;
    public Button playerTargetingLabel = null!;

    /// <summary>Shown only where the law asks for a legal notice, and there is a page with one.</summary>
    public Node legalNotice = null!;

    public Template notificationsDialogPrefab = null!;
    public Template usageSharingDialogPrefab = null!;
    public Template playerQZTargetingDialogPrefab = null!;
    public Template setttingAccountInfoPrefab = null!;
    public Template deleteWarningDialogPrefab = null!;

    /// <summary>The entries, one below the other; the panel is as high as those that are shown.</summary>
    public Grid rows = null!;
    public SpriteWidget panel = null!;
    public Color lockedColor = new(166, 166, 166);

    // State

    private string _playerID = "";

    /// <summary>By how much the panel is lower than designed, for rows that aren't there.</summary>
    private float _missingHeight;

    /// <summary>The colours that entries had before they were greyed out.</summary>
    private readonly Dictionary<IColored, Color> _ownColors = [];

    private static ZibRevSDKManager Privacy => ZibRevSDKManager.Instance;

    // Life cycle

    public override void OnCreate()
    {
        Privacy.OnQZPlayerFlagUpdated += UI_UpdateStatusForFlagButtons;
        Privacy.OnThirdPartyFlagUpdated += UI_UpdateStatusForFlagButtons;
        Privacy.OnUsageSharingFlagUpdated += UI_UpdateStatusForFlagButtons;
        Privacy.OnUpdateConsent += UI_UpdateStatusForFlagButtons;
        if (WebPages.Impressum.Length == 0) legalNotice.SetActive(false);
        UI_UpdateStatusForFlagButtons();
        FacebookManager.GetInstance().OnLoginChanged += OnFBLoginChanged;
        UpdatePlayerID();
    }

    /// <summary>Another program's music wins: the game's own stays off whatever the switches say.</summary>
    public override void OnUpdate() => musicBtn.Interactable = sfxBtn.Interactable = !Platform.IsOtherAudioPlaying();

    public override void OnDestroy()
    {
        Privacy.OnQZPlayerFlagUpdated -= UI_UpdateStatusForFlagButtons;
        Privacy.OnThirdPartyFlagUpdated -= UI_UpdateStatusForFlagButtons;
        Privacy.OnUsageSharingFlagUpdated -= UI_UpdateStatusForFlagButtons;
        Privacy.OnUpdateConsent -= UI_UpdateStatusForFlagButtons;
        FacebookManager.GetInstance().OnLoginChanged -= OnFBLoginChanged;
    }

    /// <summary>Shows the switches as they are set, and keeps the map still meanwhile.</summary>
    public void Activate()
    {
        MetaMapManager.instance?.uiController.BlockInput(true);
        ShowSwitches();
    }

    /// <summary>Shows what the player has chosen, and what he may choose at his age.</summary>
    public void UI_UpdateStatusForFlagButtons()
    {
        SetOpen(playerQZTargetingLabel, Privacy.IsInternalTargetedAdsUIInteractable());
        SetOpen(playerTargetingLabel, Privacy.IsSettingsUIInteractable());
        ShowStatus(usageSharingStatusText, Privacy.GetUsageSharingEnabled());
        ShowStatus(qzPlayerTarggetingText, Privacy.GetInternalTargetedAdsEnabled());
        ShowStatus(thirdPartyText, Privacy.GetThirdPartyTargetedAdsEnabled());
        usageSharingButton.Node.SetActive(Privacy.IsAgeCompliant());
        Arrange();
    }

    public void UpdatePlayerID()
    {
        _playerID = PersistedDataManager.instance.GetKnownID();
        userIdText.Text = $"{DialogManager.Localized("PlayerIDTextID")} {_playerID} · {DialogManager.Localized("VersionTextID")} {Platform.GetBundleVersion()}";
    }

    // Called by the dialog's buttons

    public void OnToggleMusicRelease()
    {
        MixManager.GetInstance().ToggleMusicMute();
        ShowSwitches();
        SharedManagers.uiHelper.Tell(ScreenChoice.Music);
    }

    public void OnToggleSoundFXRelease()
    {
        MixManager.GetInstance().ToggleSFXMute();
        ShowSwitches();
        SharedManagers.uiHelper.Tell(ScreenChoice.Sounds);
    }

    public void OnHelpButtonRelease()
    {
        Pages.ShowHelp(_playerID);
        SharedManagers.uiHelper.Tell(ScreenChoice.Help);
    }

    public void OnTermsOfServiceRelease()
    {
        Pages.ShowTerms();
        SharedManagers.uiHelper.Tell(ScreenChoice.TermsOfService);
    }

    public void OnPrivacyPolicyRelease()
    {
        Pages.ShowPrivacy();
        SharedManagers.uiHelper.Tell(ScreenChoice.PrivacyPolicy);
    }

    public void OnEULARelease()
    {
        Platform.OpenAddress(WebPages.Impressum);
        SharedManagers.uiHelper.Tell(ScreenChoice.Impressum);
    }

    public void OnPlayerTargetingButtonRelease() => Privacy.ShowThirdPartyAdsConsentPopup();

    public void OnQZPlayerTargetingButtonRelease() => DialogManager.SpawnDialog(playerQZTargetingDialogPrefab);

    public void OnUsageSharingButtonRelease() => DialogManager.SpawnDialog(usageSharingDialogPrefab);

    public void OnNotificationsButtonRelease() => DialogManager.SpawnDialog(notificationsDialogPrefab);

    public void OnAccountSettingButtonRelease() => DialogManager.SpawnDialog(setttingAccountInfoPrefab);

    public void OnAccountDeleteButtonRelease()
    {
        if (NetworkHelper.CheckForActiveNetworkConnection(Node)) DialogManager.SpawnDialog(deleteWarningDialogPrefab);
    }

    public void OnResumeRelease() => DialogManager.Answer(this, static () =>
    {
        MetaMapManager.instance?.uiController.BlockInput(false);
        SharedManagers.uiHelper.Tell(ScreenChoice.BackToMap);
    });

    /// <summary>The save data learns the new id only after all listeners have heard of the login.</summary>
    private void OnFBLoginChanged(bool loggedIn) => Host.Post(UpdatePlayerID);

    /// <summary>As the player has set them, perhaps on another computer while the dialog was open.</summary>
    private void ShowSwitches()
    {
        musicBtn.SetSilently(Preferences.GetPreference(Preferences.enableMusic));
        sfxBtn.SetSilently(Preferences.GetPreference(Preferences.enableSound));
    }

    private static void ShowStatus(Label label, bool isOn) =>
        label.Text = $"{DialogManager.Localized("STATUS")}: {DialogManager.Localized(isOn ? "ButtonYes" : "ButtonNo")}";

    /// <summary>Greys an entry out where somebody else decides for the player.</summary>
    private void SetOpen(Button entry, bool isOpen)
    {
        entry.Interactable = isOpen;
        foreach (IColored part in entry.Node.GetAllBelow<IColored>())
        {
            _ownColors.TryAdd(part, part.Color);
            part.Color = isOpen ? _ownColors[part] : lockedColor;
        }
    }

    private void Arrange()
    {
        rows.Arrange();
        float missing = rows.Node.Children.Count(row => !row.ActiveSelf) * rows.Cell.Y;
        Node.Require<DialogFrame>().Shorten(panel, missing - _missingHeight);
        _missingHeight = missing;
    }
}
