namespace Zonkle.Game.App.Map;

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

    private static FacebookManager Friends => SharedManagers.facebookManager;

    public override void OnCreate()
    {
        Friends.OnLoggedSuccess += OnLoginChanged;
        Friends.OnFacebookInit += UpdateMessageButtonUI;
        UpdateMessageButtonUI();
    }

    public override void OnUpdate() => currencyUI.SetActive(SharedManagers.transactionDecider.currencyEnabled);

    public override void OnDestroy()
    {
        Friends.OnLoggedSuccess -= OnLoginChanged;
        Friends.OnFacebookInit -= UpdateMessageButtonUI;
    }

    /// <summary>Named by the settings button, and by the back key.</summary>
    public void OnSettingsButtonRelease() => MetaMapManager.instance?.uiController.ShowPauseMenuDialog();

    public void OnMessageButtonRelease() => MetaMapManager.instance?.uiController.FacebookLogin();

    private void OnLoginChanged(bool isLoggedIn) => UpdateMessageButtonUI();

    /// <summary>Children have no friends here, nor has a player for whom somebody else decides about tracking.</summary>
    private void UpdateMessageButtonUI()
    {
        ZibRevSDKManager privacy = ZibRevSDKManager.Instance;
        messagesFacebookButton.SetActive(privacy.IsAgeCompliant() && privacy.IsInternalTargetedAdsUIInteractable() && !FacebookManager.IsFBLoggedIn());
    }
}
