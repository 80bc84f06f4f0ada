namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>Something that the platform's store sells.</summary>
public sealed class TavrinBridge_MTXCatalogItem(nint handle) : OwningHandle(handle)
{
    public enum Type { UNKNOWN = 0, NONCONSUMABLE = 1, CONSUMABLE = 2, SUBSCRIPTION = 3 }

    public string GetSku() => AskText("getSku") ?? "";

    public string? GetTitle() => AskText("getTitle");

    public string? GetDescription() => AskText("getDescription");

    public float GetPriceDecimal() => Ask<float>("getPriceDecimal");

    public string? GetPriceWithCurrencyAndFormat() => AskText("getPriceWithCurrencyAndFormat");
}
