/*
 * Keeps dollar prices by sku and puts them into the purchase reports sent to analytics.
 * FetchIAPSkus fills the mapping, from the packed file when there are no central services and
 * otherwise from what the tag request hands to its callback. LogInAppPurchaseInUsd then looks the
 * sku up, so a purchase logged before its price is known goes out with the caller's price.
 */
using Zonkle.Engine.Json;

namespace Zonkle.Services.ZibSdk;

/// <summary>What each store item costs in US dollars, for reports of purchases in any currency.</summary>
public sealed partial class ZibRevSDKManager
{
    /// <summary>
    /// Names both the requested tag and the packed file, so the two must be renamed together.
    /// </summary>
    private const string SkuMappingTag = "iap_sku_mapping";

    /// <summary>
    /// Holds dollars, not cents, under the sku_android text of each entry.
    /// </summary>
    private readonly Dictionary<string, decimal> _iapPriceMapping = [];

    /// <summary>Reports a purchase. A price that the mapping knows counts instead of the given one.</summary>
    public void LogInAppPurchaseInUsd(
        string sku, decimal price, string? missionId, string? missionType, string? missionTier,
        long? hcBalance, long? scBalance, long? secondsInGame, IReadOnlyDictionary<string, object?>? userData)
    {
        if (_revSDK.Alive()?.ZibAnalytics is not { } analytics) return;
        // With 4.99 stored for the sku, a given price of 5.49 is reported as 4.99.
        price = _iapPriceMapping.GetValueOrDefault(sku, price);
        analytics.LogInAppPurchaseInUsd(price, sku, missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData);
        ZDebug.Log($"[REVSDK] LogInAppPurchaseInUsd Sku: {sku} Price in USD: {price}");
    }

    /// <summary>Asks for the mapping; the packed one counts until another is known.</summary>
    public void FetchIAPSkus()
    {
        string packed = LoadTagFromResources(SkuMappingTag);
        if (_revSDK.Alive()?.ZibCentralServices is not { } services)
        {
            DeserializeIAPSkuMapping(packed);
            return;
        }
        services.Tags.GetTag(SkuMappingTag, packed, (newTag, tagMetadata) =>
        {
            ZDebug.Log($"[REVSDK] FetchIAPSkus Tag Name: {SkuMappingTag} newTag: {newTag} tagMetadata: {tagMetadata}");
            DeserializeIAPSkuMapping(newTag);
        }, static _ => { });
    }

    /// <exception cref="FormatException">The mapping is malformed. What stood before the fault counts.</exception>
    private void DeserializeIAPSkuMapping(string? jsonString)
    {
        ZDebug.Log("[REVSDK] DeserializeIAPSkuMapping ");
        if (!JsonText.TryParseMap(jsonString, out JsonMap? mapping) || mapping.GetList("skus") is not { } skus) throw new FormatException("The mapping has no list of skus.");
        foreach (object? entry in skus)
        {
            if (entry is not JsonMap item) throw new FormatException("A sku is no object.");
            // An entry without an Android sku or without a price is passed over, while a price
            // that is there but is no long throws below.
            if (item.GetText("sku_android") is not { } sku || !item.TryGetValue("usdPriceInCents", out object? cents)) continue;
            // The cast from float to decimal rounds to about 7 significant digits, which removes
            // the binary error: 499 cents give 4.99 and not 4.98999977.
            decimal price = cents is long whole ? (decimal)(whole / 100f) : throw new FormatException($"The price of {sku} is no whole number of cents.");
            // Entries are merged in: of doubles the last counts, and skus missing from this list
            // keep the price they had.
            _iapPriceMapping[sku] = price;
            ZDebug.Log($"[REVSDK] DeserializeIAPSkuMapping (skuId : {sku} USD price : {price})");
        }
    }

    private string LoadTagFromResources(string tagName)
    {
        string path = $"{REVSDK_CONFIG_FOLDER}/{tagName}";
        string? text = _host.Content.ReadText(path + ".json");
        ZDebug.Log(text is null ? $"[REVSDK]loadTagFromResources ({path}) failed: there is no such file" : $"[REVSDK]loadTagFromResources({path}) loaded: {text}");
        // Callers get an empty object instead of null when there is no file.
        return text ?? "{}";
    }
}
