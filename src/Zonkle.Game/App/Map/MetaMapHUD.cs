namespace Zonkle.Game.App.Map;

/// <summary>The displays over the map: lives, coins, settings, and the hints at its ends.</summary>
public sealed class MetaMapHUD : Component
{
    public SpriteRenderer overscrollIndicatorTop = null!;
    public SpriteRenderer overscrollIndicatorBottom = null!;
    public HeartUIHelper heartUIHelper = null!;

    /// <summary>The coins, unless everything is sold for money.</summary>
    public Node currencyUI = null!;

    public override void OnUpdate() => currencyUI.SetActive(SharedManagers.transactionDecider.currencyEnabled);

    /// <summary>Named by the settings button, and by the back key.</summary>
    public void OnSettingsButtonRelease() => MetaMapManager.instance?.uiController.ShowPauseMenuDialog();
}
