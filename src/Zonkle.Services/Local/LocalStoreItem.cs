using System.Globalization;
using Zonkle.Engine.Json;

namespace Zonkle.Services.Local;

/// <summary>Something that the practice store sells, with the texts of the player's language.</summary>
internal sealed record LocalStoreItem(string Sku, string Title, double Price, string? Picture)
{
    public string Description => "";

    public string PriceText => "$" + Price.ToString("0.00", CultureInfo.InvariantCulture);

    /// <summary>
    /// Reads an entry of tunables/store.json: a price, the key of a title, what is put into the title, and
    /// maybe a picture.
    /// </summary>
    public static LocalStoreItem Read(string sku, JsonMap entry)
    {
        IGameSide game = IGameSide.Current;
        var parts = new Dictionary<string, string> { ["{COUNT}"] = entry.GetValueOrDefault("count") is { } count ? Platform.FormatNumber(Convert.ToDouble(count)) : "" };
        if (entry.GetText("master") is { } master) parts["{MASTER}"] = game.GetText(master);
        if (entry.GetText("text") is { } text) parts["{TEXT}"] = game.GetText(text);
        return new LocalStoreItem(sku, game.GetText(entry.GetText("title")!, parts), Convert.ToDouble(entry["price"]), entry.GetText("picture"));
    }
}
