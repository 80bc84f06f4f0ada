/*
 * Puts prices into the catalog, as steps that OnUpdate runs in a fixed order: store products, coin
 * prices, sales. Store products come first because adding one replaces the whole product, its coin
 * price included. Sales come last because they copy the prices that other products have at that
 * moment, A/B test prices among them. When the store can't be reached, the first step is left out
 * and coin prices alone fill the catalog.
 */
using System.Globalization;
using Zonkle.Engine.Json;
using Zonkle.Progress.Tunables;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Live.Store;

/// <summary>What things cost: in the platform's store, in coins, on sale, and for players who take part in an A/B test.</summary>
public sealed partial class IACCatalogManager
{
    /// <summary>Test variables. Each names a product, whose coin price then holds for all products with the same coin SKU.</summary>
    private static readonly string[] PriceVariables =
    [
        "timebomb_tier", "moreballs_tier", "ringoffire_tier", "superguide_tier", "greenpeg_currency_price", "purplepeg_currency_price",
        "morelives_currency_price", "eggnet_currency_price", "moreballs_currency_price", "crewgatea_currency_price",
        "bossrebattle_currency_price", "rainbowball_currency_price",
    ];

    public string GetABTestResourceID() => "abtest_hard_currency";

    /// <summary>
    /// The identifiers outlive a restart, since Initialize doesn't clear them; a catalog that is
    /// gathered anew gets the test's prices again.
    /// </summary>
    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        foreach (string variable in PriceVariables)
            if (variables.TryGetValue(variable, out string? productIdentifier)) _abTestVirtualProductIDs.Add(productIdentifier);
        // If the catalog has no coin prices yet, the test is applied as soon as it has.
        if (_abTestVirtualProductIDs.Count > 0 && GetProduct(_abTestVirtualProductIDs[0]) is not null) ApplyABTestPricing();
    }

    /// <summary>
    /// Where two chosen products share a coin SKU, the first in the list wins: with A at 100 and B
    /// at 80, A sets both to 100, and B then only repeats the 100.
    /// </summary>
    private void ApplyABTestPricing()
    {
        foreach (string productIdentifier in _abTestVirtualProductIDs)
        {
            if (GetProduct(productIdentifier) is not { virtualSkuIdentifier: { } sku } chosen) continue;
            // The list can't be missing: AddOrUpdateAVirtualItem sets a product's coin SKU and
            // files the product under it in the same call.
            foreach (string other in _productCatalog.GetProductIdsWithSameVirtualSku(sku)!) GetProduct(other)!.virtualPrice = chosen.virtualPrice;
        }
    }

    private void PopulatePhysicalProducts()
    {
        TavrinBridge_MTXCatalogItem[] items = TavrinBridge_MTX.GetComponent().GetAvailableCatalogItems();
        foreach (TavrinBridge_MTXCatalogItem item in items)
        {
            string sku = item.GetSku();
            // Relies on PopulateSKUTables having run, as it fills the table that is searched here.
            if (GetProductIdentifier(sku) is { } productIdentifier)
                AddOrUpdateAPhysicalItem(productIdentifier, sku, item.GetPriceDecimal(), item.GetPriceWithCurrencyAndFormat(), item.GetTitle(), item.GetDescription());
            else ZDebug.LogWarning($"Identifer: {sku} doesn't exist in SKU table; skip.");
        }
        // With nothing from the store the refreshed flag stays false, so OnUpdate restarts the
        // catalog from ReadyForSale as long as the store and the network can be reached.
        if (items.Length == 0) return;
        SharedManagers.uiHelper.canShowPurchaseDialog = true;
        _isPhysicalProductsRefreshed = true;
    }

    private void PopulateVirtualItems()
    {
        if (GameDataTunables.GetVSkuItems() is not { } items) return;
        string locale = SharedManagers.localizationManager.currentLocal;
        foreach (JsonMap item in items.OfType<JsonMap>())
        {
            if (item.GetText("id") is not { } id || item.GetText("sku") is not { } sku) continue;
            // A price that can't be read becomes -1. The product is still added with its coin SKU,
            // so it can be found, but counts as not for sale.
            float price = GameDataTunables.TryToConvertStringToFloat(item.GetText("price")) ?? IACProduct.NoPrice;
            if (price < 0f) ZDebug.LogError($"{id} has no good coin price and is not for sale: {item.GetText("price")}");
            _productCatalog.AddOrUpdateAVirtualItem(id, sku, price, item.GetMap("title")?.GetText(locale), item.GetMap("description")?.GetText(locale));
        }
        // The loop has just written the tunables' prices over those of the test, so the test's go
        // on top again.
        ApplyABTestPricing();
    }

    private void PopulateSaleItems()
    {
        foreach (JsonMap sale in GameDataTunables.GetSaleItems()?.OfType<JsonMap>() ?? [])
        {
            string? id = sale.GetText("id");
            if (GetProduct(id) is not { } product)
            {
                ZDebug.LogError($"Trying to apply sale information on non-existing item: {id}");
                continue;
            }
            // "android:com.qz.mtx.869691": only the part behind the colon is the SKU.
            if (sale.GetText("sale_sku")?.Split(':') is [_, var physicalSku]) SetPhysicalSale(product, physicalSku, sale.GetText("sale_sku")!);
            if (sale.GetText("sale_vsku") is { Length: > 0 } virtualSku) SetVirtualSale(product, virtualSku);
            // Without a start time the sale has begun already (0), without an end time it never
            // ends (-1). An unreadable time keeps the former value; for a new product's start that
            // is -1, which means no sale.
            product.saleStartTimestamp = ReadSaleTime(sale, "start_time", absent: 0, product.saleStartTimestamp, $"Sale item {id} has invalid start time");
            product.saleEndTimestamp = ReadSaleTime(sale, "end_time", absent: -1, product.saleEndTimestamp, $"Sale item {id} has invalid end time");
        }
    }

    private void SetPhysicalSale(IACProduct product, string sku, string written)
    {
        string? saleIdentifier = GetProductIdentifier(sku);
        if (GetProduct(saleIdentifier) is not { } saleProduct)
        {
            ZDebug.LogWarning($"Sale item {saleIdentifier} sku {written}doesn't exist");
            return;
        }
        product.physicalSkuIdentifierOnSale = sku;
        // The sale SKU belongs to a product of its own, whose regular price is copied: if that one
        // costs 2.99, this product costs 2.99 while on sale. A later change there doesn't reach
        // this copy.
        product.priceOnSale = saleProduct.GetPrice(useVirtual: false, onSale: false);
    }

    private void SetVirtualSale(IACProduct product, string sku)
    {
        if (_productCatalog.LocateVirtualProduct(sku) is not { } saleProduct)
        {
            ZDebug.LogError($"Sale virtual sku {sku} doesn't exist");
            return;
        }
        product.virtualSkuIdentifierOnSale = sku;
        // Several products may share the coin SKU; LocateVirtualProduct settles which one's price
        // is taken.
        product.virtualPriceOnSale = saleProduct.GetPrice(useVirtual: true, onSale: false);
    }

    /// <summary>Seconds since 1970 of a time that is written in UTC.</summary>
    private static long ReadSaleTime(JsonMap sale, string key, long absent, long current, string complaint)
    {
        if (!sale.ContainsKey(key)) return absent;
        const DateTimeStyles Utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        // "1970-01-02 00:00" gives 86400. A time with an offset is converted to UTC first, so
        // "1970-01-01T02:00:00+02:00" gives 0.
        if (DateTime.TryParse(sale.GetText(key), CultureInfo.InvariantCulture, Utc, out DateTime time)) return (long)(time - DateTime.UnixEpoch).TotalSeconds;
        ZDebug.LogError(complaint);
        return current;
    }
}
