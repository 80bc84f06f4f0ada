using System.Globalization;
using Zonkle.Engine.Json;

namespace Zonkle.Game.Platform.Local;

/// <summary>Something that the practice store sells, with the texts of the player's language.</summary>
internal sealed record LocalStoreItem(string Sku, string Title, double Price, string? Picture)
{
    public string Description => "";

    public string PriceText => "$" + Price.ToString("0.00", CultureInfo.InvariantCulture);

    /// <summary>An entry of tunables/store.json: a price, the key of a title, and what stands in it.</summary>
    public static LocalStoreItem Read(string sku, JsonMap entry)
    {
        LocalizationManager texts = LocalizationManager.GetInstance();
        var parts = new Dictionary<string, string> { [LocalizationManager.TOKEN_COUNT] = entry.GetText("count") ?? "" };
        if (entry.GetText("master") is { } master) parts[LocalizationManager.TOKEN_MASTER_NAME] = texts.GetLocalizedString(master);
        return new LocalStoreItem(sku, texts.GetLocalizedString(entry.GetText("title")!, parts), Convert.ToDouble(entry["price"]), entry.GetText("picture"));
    }
}
