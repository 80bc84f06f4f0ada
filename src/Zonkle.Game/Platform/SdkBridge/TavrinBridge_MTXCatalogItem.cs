/*
 * Reads a store item through the native handle it is given, one named operation per question; the
 * additional info can be had as raw text or as a dictionary converted from it.
 */
namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>Something that the platform's store sells.</summary>
public sealed class TavrinBridge_MTXCatalogItem(nint handle) : OwningHandle(handle)
{
    public enum Type { UNKNOWN = 0, NONCONSUMABLE = 1, CONSUMABLE = 2, SUBSCRIPTION = 3 }

    /// <summary>
    /// A missing SKU becomes "", while the other texts can be null.
    /// </summary>
    public string GetSku() => AskText("getSku") ?? "";

    public string? GetTitle() => AskText("getTitle");

    public string? GetDescription() => AskText("getDescription");

    public float GetPriceDecimal() => Ask<float>("getPriceDecimal");

    public string? GetPriceWithCurrencyAndFormat() => AskText("getPriceWithCurrencyAndFormat");

    /// <summary>
    /// The cast checks nothing: a number outside 0 to 3 comes out as an unnamed Type.
    /// </summary>
    public Type GetItemType() => (Type)Ask<int>("getItemType");

    public string? GetMetaDataUrl() => AskText("getMetaDataUrl");

    /// <summary>Whatever else the store says of it, as JSON.</summary>
    public string? GetAdditionalInfo() => AskText("getAdditionalInfo");

    public Dictionary<string, object?> GetAdditionalInfoDictionary() => MarshalUtility.ConvertTextToDictionary(GetAdditionalInfo());
}
