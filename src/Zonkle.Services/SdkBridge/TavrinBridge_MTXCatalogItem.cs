/*
 * Reads one article of the store's catalogue through its handle, asking the library anew for each
 * value. TavrinBridge_MTX.GetAvailableCatalogItems makes these objects, and GetSku gives the name
 * that PurchaseItem takes.
 */
namespace Zonkle.Services.SdkBridge;

/// <summary>Something that the platform's store sells.</summary>
public sealed class TavrinBridge_MTXCatalogItem(nint handle) : OwningHandle(handle)
{
    public enum Type { UNKNOWN = 0, NONCONSUMABLE = 1, CONSUMABLE = 2, SUBSCRIPTION = 3 }

    /// <summary>
    /// Null becomes an empty string, so test for empty.
    /// </summary>
    public string GetSku() => Ask<string?>("getSku") ?? "";

    public string? GetTitle() => Ask<string?>("getTitle");

    public string? GetDescription() => Ask<string?>("getDescription");

    /// <summary>
    /// A float holds 9.99 as roughly 9.9899998, so show the player GetPriceWithCurrencyAndFormat
    /// instead.
    /// </summary>
    public float GetPriceDecimal() => Ask<float>("getPriceDecimal");

    public string? GetPriceWithCurrencyAndFormat() => Ask<string?>("getPriceWithCurrencyAndFormat");

    public Type GetItemType() => (Type)Ask<int>("getItemType");

    public string? GetMetaDataUrl() => Ask<string?>("getMetaDataUrl");

    /// <summary>Whatever else the store says of it, as JSON.</summary>
    public string? GetAdditionalInfo() => Ask<string?>("getAdditionalInfo");

    /// <summary>
    /// Asks for the JSON and parses it at every call; keep the result if several entries are
    /// needed.
    /// </summary>
    public Dictionary<string, object?> GetAdditionalInfoDictionary() => MarshalUtility.ConvertTextToDictionary(GetAdditionalInfo());
}
