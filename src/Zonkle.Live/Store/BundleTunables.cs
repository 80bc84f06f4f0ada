using Zonkle.Engine.Json;
using Zonkle.Game.Masters;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Store;

/// <summary>What the tunables sell: bundles, and the offers at a point of loss.</summary>
public static class BundleTunables
{
    extension(GameDataTunables)
    {
        /// <summary>The bundles that the tunables define, without those that can't be read.</summary>
        public static List<MTXBundle>? GetBundleSKUDefinitions()
        {
            if (GameDataTunables.QueryDictionaryByPath("/gameData/mtxBundles") is not { } definitions) return null;
            var bundles = new List<MTXBundle>();
            foreach ((string id, object? value) in definitions)
            {
                if (value is JsonMap entry && !entry.ContainsKey("sku_android")) continue;
                if (value is not JsonMap { } bundle || bundle["sku_android"] is not string sku || bundle.GetValueOrDefault("contents") is not string contents)
                {
                    ZDebug.LogError("Uncaught error reading mtx bundles");
                    return bundles;
                }
                if (ReadItems(contents) is { } items) bundles.Add(new MTXBundle { bundleID = id, sku = sku, primaryOffer = items[0], bonusOffers = items[1..] });
                else ZDebug.LogError($"Unparseable bundle def for bundleID {id}: {contents}");
            }
            return bundles;
        }

        /// <summary>
        /// Fills in the offers at a point of loss: by the level's place in the level list, which
        /// <paramref name="getLevelIndex"/> tells, the steps in the order of the text.
        /// </summary>
        public static void GetBundleOffers(
            StoreItemID itemID, bool useAlternateSKUs, Func<string, int> getLevelIndex, SortedDictionary<int, List<MTXBundleOfferDefinition>> offersByLevel)
        {
            string? name = itemID switch
            {
                StoreItemID.TimeBombExtender => "timeBombBundleOfferFlow",
                StoreItemID.MoreBallsPointOfLoss => "moreBallsBundleOfferFlow",
                StoreItemID.EggNet => "eggNetBundleOfferFlow",
                _ => null,
            };
            if (name is null || GameDataTunables.QueryDictionaryByPath($"/gameData/{name}{(useAlternateSKUs ? "Alternate" : "")}") is not { } flow) return;
            foreach ((string level, object? value) in flow)
            {
                if (value is not string text)
                {
                    ZDebug.LogError("Uncaught error reading mtx bundle offers");
                    return;
                }
                if (ReadOffers(text) is not { } offers)
                {
                    ZDebug.LogError($"Unparseable bundle offer for level {level}: {text}");
                    continue;
                }
                if (offersByLevel.TryAdd(getLevelIndex(level), offers)) continue;
                ZDebug.LogError("Uncaught error reading mtx bundle offers");
                return;
            }
        }
    }

    /// <summary>"Coins:100,SuperGuide:2", or null when any of it is wrong.</summary>
    private static MTXBundleItem[]? ReadItems(string contents)
    {
        string[] parts = contents.Split(',');
        MTXBundleItem[] items = [.. parts.Select(MTXBundleItem.Read).OfType<MTXBundleItem>()];
        return items.Length == parts.Length ? items : null;
    }

    /// <summary>"1:MoreBallsPOL_Tier1,3:MoreBallsPOL_Tier2": each bundle stands behind the number of losses after which it is offered. Null when any of it is wrong.</summary>
    private static List<MTXBundleOfferDefinition>? ReadOffers(string text)
    {
        var offers = new List<MTXBundleOfferDefinition>();
        foreach (string part in text.Split(','))
        {
            string[] halves = part.Split(':');
            if (halves.Length != 2 || GameDataTunables.TryToConvertStringToInt(halves[0]) is not { } losses) return null;
            offers.Add(new MTXBundleOfferDefinition(losses, halves[1]));
        }
        return offers;
    }
}
