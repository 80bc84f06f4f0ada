using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Messages;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Map;

/// <summary>The displays over the map: lives, coins, friends, settings, and the hints at its ends.</summary>
public sealed class MetaMapHUD : Component
{
    public SpriteRenderer overscrollIndicatorTop = null!;
    public SpriteRenderer overscrollIndicatorBottom = null!;
    public HeartUIHelper heartUIHelper = null!;

    /// <summary>The coins, unless everything is sold for money.</summary>
    public Node currencyUI = null!;

    /// <summary>Leads to the friends, until the player is connected with them.</summary>
    public Node messagesFacebookButton = null!;

    /// <summary>Takes that button's place once the player is connected: the mail from friends, and how much there is.</summary>
    public Node messagesButton = null!;
    public Node messageBadge = null!;
    public Label messageCountText = null!;

    private static FacebookManager Friends => SharedManagers.facebookManager;

    private static MessageManager Mail => MessageManager.instance!;

    public override void OnCreate()
    {
        Friends.OnLoggedSuccess += OnLoginChanged;
        Friends.OnFacebookInit += UpdateMessageButtonUI;
        Mail.OnMessageCountUpdated += UpdateMessageButtonUI;
        ZibRevSDKManager.Instance.OnUpdateConsent += UpdateMessageButtonUI;
        UpdateMessageButtonUI();
    }

    public override void OnUpdate() => currencyUI.SetActive(SharedManagers.transactionDecider.currencyEnabled);

    public override void OnDestroy()
    {
        Friends.OnLoggedSuccess -= OnLoginChanged;
        Friends.OnFacebookInit -= UpdateMessageButtonUI;
        Mail.OnMessageCountUpdated -= UpdateMessageButtonUI;
        ZibRevSDKManager.Instance.OnUpdateConsent -= UpdateMessageButtonUI;
    }

    /// <summary>Called by the settings button, and by the back key.</summary>
    public void OnSettingsButtonRelease() => MetaMapManager.instance?.uiController.ShowPauseMenuDialog();

    /// <summary>Called by both buttons.</summary>
    public void OnMessageButtonRelease()
    {
        if (FacebookManager.IsFBLoggedIn()) Mail.ShowMessageCenter(Place.Map);
        else MetaMapManager.instance?.uiController.FacebookLogin();
        SharedManagers.uiHelper.Tell(ScreenChoice.Mail);
    }

    private void OnLoginChanged(bool isLoggedIn) => UpdateMessageButtonUI();

    /// <summary>Children have no friends here, nor has a player for whom somebody else decides about tracking.</summary>
    private void UpdateMessageButtonUI()
    {
        ZibRevSDKManager privacy = ZibRevSDKManager.Instance;
        bool isLoggedIn = FacebookManager.IsFBLoggedIn();
        messagesFacebookButton.SetActive(privacy.IsAgeCompliant() && privacy.IsInternalTargetedAdsUIInteractable() && !isLoggedIn);
        messagesButton.SetActive(privacy.IsAgeCompliant() && isLoggedIn);
        messageBadge.SetActive(Mail.GetIncomingMessageCount() > 0);
        messageCountText.Text = Mail.GetMessageCountForDisplay();
    }
}
