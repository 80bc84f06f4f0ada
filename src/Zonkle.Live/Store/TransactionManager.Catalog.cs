using Zonkle.Game.Masters;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Live.Store;

/// <summary>What the platform's store sells, by its last answer.</summary>
public sealed partial class TransactionManager
{
    private TavrinBridge_MTXCatalogItem[] _catalogItems = [];

    public string? TryGetCatalogItemTitle(MTXBundle bundle) => FindCatalogItem(bundle.sku)?.GetTitle();

    public string? TryGetCatalogItemDescription(MTXBundle bundle) => FindCatalogItem(bundle.sku)?.GetDescription();

    /// <summary>In the store's currency; 0 when the store doesn't sell it.</summary>
    public float TryGetCatalogItemPrice(MTXBundle bundle) => FindCatalogItem(bundle.sku)?.GetPriceDecimal() ?? 0f;

    /// <summary>As the player reads it.</summary>
    public string? TryGetCatalogItemPriceWithCurrencyAndFormat(MTXBundle bundle) => FindCatalogItem(bundle.sku)?.GetPriceWithCurrencyAndFormat();

    public int TryGetCatalogItemPriceInCents(MTXBundle bundle) => (int)MathF.Round(TryGetCatalogItemPrice(bundle) * 100f);

    // The same for the bundle that sells one kind of item and nothing else

    public string? TryGetCatalogItemTitle(StoreItemID itemID) => Single(itemID) is { } bundle ? TryGetCatalogItemTitle(bundle) : null;

    public string? TryGetCatalogItemDescription(StoreItemID itemID) => Single(itemID) is { } bundle ? TryGetCatalogItemDescription(bundle) : null;

    public float TryGetCatalogItemPrice(StoreItemID itemID) => Single(itemID) is { } bundle ? TryGetCatalogItemPrice(bundle) : 0f;

    public int TryGetCatalogItemPriceInCents(StoreItemID itemID) => Single(itemID) is { } bundle ? TryGetCatalogItemPriceInCents(bundle) : 0;

    public int TryGetCatalogItemPriceInCoins(StoreItemID itemID) => TryGetCatalogItemPriceInCoins(Single(itemID)?.bundleID);

    /// <summary>The price now, on sale or not; 0 for what isn't in the catalog, -1 for what coins can't buy.</summary>
    public int TryGetCatalogItemPriceInCoins(string? productID) =>
        SharedManagers.catalogManager.GetProduct(productID) is { } product ? (int)product.GetPrice(useVirtual: true, product.IsOnSale()) : 0;

    private static MTXBundle? Single(StoreItemID itemID) => SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(itemID);

    private void RefreshCatalog()
    {
        _catalogRefreshInProgress = true;
        _store.RefreshAvailableCatalogItems();
    }

    private void TakeCatalogSnapshot() => _catalogItems = _store.GetAvailableCatalogItems();

    private void MTXNotificationCallback(string name, Dictionary<string, object?> userData, TavrinBridge_NotificationListener listener)
    {
        TakeCatalogSnapshot();
        SharedManagers.catalogManager.isStoreAway = userData.ContainsKey("error");
        if (!userData.ContainsKey("error") && _catalogItems.Length > 0) SharedManagers.catalogManager.StoreCatalogIsReady(true);
        _catalogRefreshInProgress = false;
    }

    private TavrinBridge_MTXCatalogItem? FindCatalogItem(string sku) => Array.Find(_catalogItems, item => item.GetSku() == sku);
}
