using Zonkle.Game.Masters;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Store;

/// <summary>
/// Knows every bundle for sale: one of each kind of item, and those of the tunables. At a point of loss it chooses
/// what to offer, by the level and by how often the player has lost there.
/// </summary>
public sealed class MTXBundleManager : Component, ABTestable
{
    private static readonly (string BundleID, string Sku, string? AlternateSku, StoreItemID Item, int Quantity)[] SingleItems =
    [
        ("MoreLives_Single", "869112", "869848", StoreItemID.MoreLives, 1),
        ("RingOfFire_Single", "869101", "869833", StoreItemID.RingOfFire, 3),
        ("ExtraGreenPeg_Single", "869115", null, StoreItemID.ExtraGreenPeg, 3),
        ("ExtraPurplePeg_Single", "869114", null, StoreItemID.ExtraPurplePeg, 3),
        ("MoreBalls_Single", "869655", null, StoreItemID.MoreBalls, 3),
        ("TimeBombExtender_Single", "869099", null, StoreItemID.TimeBombExtender, 1),
        ("SuperGuide_Single", "869100", null, StoreItemID.SuperGuide, 3),
        ("SuperMaster_Single", "869116", null, StoreItemID.SuperMaster, 3),
        ("RainbowBall_Single", "869102", null, StoreItemID.RainbowBall, 3),
        ("CrewGateA_Single", "869117", null, StoreItemID.CrewGateA, 1),
        ("CrewGateB_Single", "869642", null, StoreItemID.CrewGateB, 1),
        ("BossRebattle_Single", "869643", null, StoreItemID.BossRebattle, 1),
        ("MoreBallsPOL_Single", "869113", null, StoreItemID.MoreBallsPointOfLoss, 1),
        ("EggNet_Single", "869710", null, StoreItemID.EggNet, 1),
        ("Unlimited_Lives_Next_World", "869825", null, StoreItemID.UnlimitedLives, 1),
        ("PyroBall_Single", "null", null, StoreItemID.PyroBall, 1),
        ("LightningStrike_Single", "870199", null, StoreItemID.LightningStrike, 1),
    ];

    private readonly Dictionary<string, MTXBundle> _bundlesBySKU = [];
    private readonly Dictionary<string, MTXBundle> _bundlesByBundleID = [];
    private readonly Dictionary<StoreItemID, MTXBundle> _singleItemBundlesByItemID = [];

    // By the index of the first level that a list of offers is for.
    private readonly SortedDictionary<int, List<MTXBundleOfferDefinition>> _moreBallsBundleOfferFlow = [];
    private readonly SortedDictionary<int, List<MTXBundleOfferDefinition>> _timeBombBundleOfferFlow = [];
    private readonly SortedDictionary<int, List<MTXBundleOfferDefinition>> _eggNetBundleOfferFlow = [];

    private bool _bundlesAvailable;

    /// <summary>An A/B test sells some items under other SKUs.</summary>
    public bool useAlternateSKUs { get; private set; }

    /// <summary>What is sold at the gate where the player stands.</summary>
    public StoreItemID crewGatePass { get; set; } = StoreItemID.CrewGateA;

    public override void OnStart()
    {
        SharedManagers.abTestManager.RegisterTestable(this);
        SharedManagers.serverTunablesManager.OnTunablesLoaded += OnNewTunables;
        RefreshBundles();
    }

    // Queries

    public MTXBundle? GetMTXBundle(string? bundleID) => bundleID is null ? null : _bundlesByBundleID.GetValueOrDefault(bundleID);

    public MTXBundle? GetMTXBundleForSKU(string? sku) => sku is null ? null : _bundlesBySKU.GetValueOrDefault(sku);

    /// <summary>The bundle of one kind of item and nothing else; null for coins and Master credits.</summary>
    public MTXBundle? GetSingleItemMTXBundle(StoreItemID itemID) => _singleItemBundlesByItemID.GetValueOrDefault(itemID);

    /// <summary>Whether the tunables have defined bundles.</summary>
    public bool AreBundlesAvailable() => _bundlesAvailable;

    /// <summary>What to offer when a level is about to be lost; without a better offer the single item that helps.</summary>
    public MTXBundle? GetPointOfLossBundleOffer(StoreItemID itemID, string levelName)
    {
        SortedDictionary<int, List<MTXBundleOfferDefinition>>? flow = itemID switch
        {
            StoreItemID.TimeBombExtender => _timeBombBundleOfferFlow,
            StoreItemID.MoreBallsPointOfLoss => _moreBallsBundleOfferFlow,
            StoreItemID.EggNet => _eggNetBundleOfferFlow,
            _ => null,
        };
        MTXBundle? offer = flow is null ? null : ChooseBundleOffer(levelName, flow) ?? GetSingleItemMTXBundle(itemID);
        if (offer is null) ZDebug.LogError($"Tried to get bundle for non-POL item ID {itemID}");
        return offer;
    }

    /// <summary>The offer for the lives lost so far, on the level or on all levels of its series.</summary>
    private MTXBundle? ChooseBundleOffer(string levelName, SortedDictionary<int, List<MTXBundleOfferDefinition>> offerFlow)
    {
        if (!_bundlesAvailable) return null;
        LevelManager levels = SharedManagers.levelManager;
        int levelIndex = levels.GetLevelIndex(levelName);
        // Levels before the first list, and those that aren't listed, take the list of the first level.
        int firstLevel = offerFlow.Keys.LastOrDefault(first => first <= levelIndex);
        int losses = levels.isLevelInSeries(levelName)
            ? levels.GetAllLevelsInSeries(levelName).Sum(PersistedDataManager.instance.GetLivesLostOnLevel)
            : PersistedDataManager.instance.GetLivesLostOnLevel(levelName);
        string? chosen = offerFlow.GetValueOrDefault(firstLevel)?.TakeWhile(offer => offer.numberOfLosses <= losses).LastOrDefault()?.bundleID;
        return SharedManagers.catalogManager.Sells(chosen) ? GetMTXBundle(chosen) : null;
    }

    // Refreshing

    public void RefreshBundles()
    {
        _bundlesBySKU.Clear();
        _bundlesByBundleID.Clear();
        _singleItemBundlesByItemID.Clear();
        foreach (var (bundleID, sku, alternateSku, item, quantity) in SingleItems)
            AddSingleItemBundle(bundleID, useAlternateSKUs && alternateSku is not null ? alternateSku : sku, new MTXBundleItem(item, quantity));
        // Test variables may come before there is a catalog to change.
        if (useAlternateSKUs) this.InvokeWhenConditionIsTrue(UpdateIACCatalog, SharedManagers.catalogManager.ReadyForSale);

        foreach (var flow in (SortedDictionary<int, List<MTXBundleOfferDefinition>>[])[_moreBallsBundleOfferFlow, _timeBombBundleOfferFlow, _eggNetBundleOfferFlow])
            flow.Clear();
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return;
        if (GameDataTunables.GetBundleSKUDefinitions() is { } definitions)
        {
            // A bundle with the id or the SKU of a default takes its place there.
            foreach (MTXBundle bundle in definitions) _bundlesBySKU[bundle.sku] = _bundlesByBundleID[bundle.bundleID] = bundle;
            _bundlesAvailable = definitions.Count > 0;
        }
        FillOffers(StoreItemID.MoreBallsPointOfLoss, _moreBallsBundleOfferFlow);
        FillOffers(StoreItemID.TimeBombExtender, _timeBombBundleOfferFlow);
        FillOffers(StoreItemID.EggNet, _eggNetBundleOfferFlow);
    }

    public void OnNewTunables(ServerTunablesManager.TunablesSource source) => RefreshBundles();

    // A/B tests

    public string GetABTestResourceID() => "pricing_test";

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (!variables.TryGetValue("sku_price", out string? value)) return;
        bool alternate = useAlternateSKUs;
        ABTestManager.TryConvertValueAbsolute(value, ref alternate);
        useAlternateSKUs = alternate;
        RefreshBundles();
    }

    /// <summary>Tells the catalog, which only knows the regular SKUs, what the store says of bundles that are sold under others.</summary>
    private void UpdateIACCatalog()
    {
        TransactionManager store = SharedManagers.transactionManager;
        foreach (var (bundleID, _, alternateSku, _, _) in SingleItems)
        {
            if (alternateSku is null || GetMTXBundle(bundleID) is not { } bundle) continue;
            SharedManagers.catalogManager.AddOrUpdateAPhysicalItem(
                bundleID, bundle.sku, store.TryGetCatalogItemPrice(bundle), store.TryGetCatalogItemPriceWithCurrencyAndFormat(bundle),
                store.TryGetCatalogItemTitle(bundle), store.TryGetCatalogItemDescription(bundle));
        }
    }

    private void AddSingleItemBundle(string bundleID, string sku, MTXBundleItem item)
    {
        string message = SharedManagers.boostManager.GetDeferredGrantMessage(item.GetItemAsBoost());
        var bundle = new MTXBundle { bundleID = bundleID, sku = sku, primaryOffer = item, deferredGrantMessage = message };
        _bundlesBySKU[sku] = _bundlesByBundleID[bundleID] = _singleItemBundlesByItemID[item.itemID] = bundle;
    }

    private void FillOffers(StoreItemID itemID, SortedDictionary<int, List<MTXBundleOfferDefinition>> flow) =>
        GameDataTunables.GetBundleOffers(itemID, useAlternateSKUs, SharedManagers.levelManager.GetLevelIndex, flow);
}
