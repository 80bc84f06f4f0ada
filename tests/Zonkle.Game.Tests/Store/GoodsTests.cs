/*
 * Compares the lists that describe the goods: the sku table, the store's price file, the bundles,
 * the prices in coins and the offers. The map is loaded first, so that the managers work with the
 * real content. The sku table leads: its entries are looked up in the other lists, and those lists
 * are then checked back against it.
 */
using Zonkle.Engine.Json;
using Zonkle.Game.Masters;
using Zonkle.Live;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Tests.Store;

public sealed class GoodsTests
{
    /// <summary>A thing for sale stands in up to five lists, which must agree.</summary>
    [Fact]
    public void Everything_for_sale_is_known_wherever_it_must_be()
    {
        using var game = new TestGame();
        game.Load("metamap");
        game.Run(1f);
        IACCatalogManager catalog = SharedManagers.catalogManager;
        MTXBundleManager bundles = SharedManagers.mtxBundleManager;
        Assert.True(catalog.ReadyForSale());

        Dictionary<string, string> skus = GameDataTunables.GetSkuTable()!;
        JsonMap store = (JsonMap)JsonText.Parse(game.Host.Content.ReadText("tunables/store.json")!)!;
        // Both sides are sorted but not made distinct, so two ids that share one sku fail as
        // surely as a sku without a price.
        Assert.Equal(skus.Values.Order(), store.Keys.Order());
        foreach ((string id, string sku) in skus)
        {
            MTXBundle bundle = bundles.GetMTXBundle(id) ?? throw new Xunit.Sdk.XunitException($"{id} has no bundle.");
            Assert.Equal(sku, bundle.sku);
            Assert.Same(bundle, bundles.GetMTXBundleForSKU(sku));
            Assert.DoesNotContain("{", SharedManagers.transactionManager.TryGetCatalogItemTitle(bundle));
        }
        foreach (MTXBundle bundle in GameDataTunables.GetBundleSKUDefinitions()!) Assert.Contains(bundle.bundleID, skus.Keys);

        // Coins cost money, everything else costs coins.
        string[] priced = [.. GameDataTunables.GetVSkuItems()!.Select(item => ((JsonMap)item!).GetText("id")!)];
        string[] coins = [.. skus.Keys.Where(id => bundles.GetMTXBundle(id)!.primaryOffer.itemID == StoreItemID.Coins)];
        Assert.Empty(priced.Intersect(coins));
        // With the line above this splits the sku table in two: an id is either a pack of coins or
        // has a price in coins, never both and never neither.
        Assert.Empty(skus.Keys.Except(coins).Except(priced));
        foreach (string id in priced)
        {
            Assert.NotNull(bundles.GetMTXBundle(id));
            Assert.InRange(catalog.GetProduct(id)!.GetPrice(useVirtual: true, onSale: false), 1f, 100f);
        }
        // Each kind of item but Unknown must be the main content of at least one bundle on sale.
        foreach (StoreItemID item in Enum.GetValues<StoreItemID>())
            if (item != StoreItemID.Unknown) Assert.Contains(priced.Concat(coins), id => bundles.GetMTXBundle(id)!.primaryOffer.itemID == item);

        foreach (object? pack in GameDataTunables.GetCoinStoreItems()!) Assert.Contains(((JsonMap)pack!).GetText("pid")!, coins);
        foreach (StoreItemID item in (StoreItemID[])[StoreItemID.MoreBallsPointOfLoss, StoreItemID.TimeBombExtender, StoreItemID.EggNet])
        {
            var offers = new SortedDictionary<int, List<MTXBundleOfferDefinition>>();
            GameDataTunables.GetBundleOffers(item, useAlternateSKUs: false, SharedManagers.levelManager.GetLevelIndex, offers);
            Assert.All(offers.Values.SelectMany(steps => steps), step => Assert.Equal(item, bundles.GetMTXBundle(step.bundleID)!.primaryOffer.itemID));
            // Assert.All passes on an empty list, so this line makes sure that the check above had
            // offers to look at.
            Assert.NotEmpty(offers);
        }
    }
}
