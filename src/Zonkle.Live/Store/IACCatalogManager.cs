using Zonkle.Engine.Logging;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Store;

/// <summary>
/// Everything that can be bought and what it costs, gathered step by step: which products there are, the platform
/// store's prices, the coin prices, the sales. It also knows whether a purchase is under way.
/// </summary>
public sealed partial class IACCatalogManager : Component, ABTestable
{
    public enum State
    {
        Unknown = 0,
        Started = 1,
        Initialized = 2,
        NeedToRestart = 3,
        RefreshSkuTable = 4,
        RefreshPhysicalProducts = 5,
        RefreshVirtualProducts = 6,
        RefreshSaleItems = 7,
        ReadyForSale = 8,
        PurchaseInProgress = 9,

        /// <summary>The tunables name no products.</summary>
        UnrecoverableError = 10,

        /// <summary>Suspended.</summary>
        Idle = 11,
    }

    private readonly IACProductCatalog _productCatalog = new();
    private readonly Dictionary<string, string> _skuToProductId = [];
    private readonly Dictionary<string, string> _productIdToSku = [];

    /// <summary>Products whose coin price an A/B test has chosen for all that share their coin SKU.</summary>
    private readonly List<string> _abTestVirtualProductIDs = [];

    private State _preState;
    private bool _skuTableReady;
    private bool _isPhysicalProductsRefreshed;

    public State state { get; private set; }

    /// <summary>The platform's store has told what it sells.</summary>
    public bool tavrinCatalogReady { get; private set; }

    /// <summary>The platform's store can't be reached, even if there is a network. Coins pay all the same.</summary>
    public bool isStoreAway { get; set; }

    /// <summary>Buttons show coin prices wherever coins pay.</summary>
    public bool showCoinPriceOnButtons => true;

    public override void OnCreate()
    {
        Enter(State.Started);
        SharedManagers.abTestManager.RegisterTestable(this);
    }

    /// <summary>One step a frame.</summary>
    public override void OnUpdate()
    {
        switch (state)
        {
            case State.Started or State.NeedToRestart:
                Initialize();
                break;
            case State.Initialized when GameDataTunables.IsGameDataTunablesEnabled():
                Enter(State.RefreshSkuTable);
                break;
            case State.RefreshSkuTable when !_skuTableReady:
                PopulateSKUTables();
                break;
            case State.RefreshSkuTable when isStoreAway || !NetworkHelper.CheckForActiveNetworkConnection(Node, showWarning: false):
                Enter(State.RefreshVirtualProducts);
                break;
            case State.RefreshSkuTable when tavrinCatalogReady:
                Enter(State.RefreshPhysicalProducts);
                break;
            case State.RefreshPhysicalProducts:
                PopulatePhysicalProducts();
                Enter(State.RefreshVirtualProducts);
                break;
            case State.RefreshVirtualProducts:
                PopulateVirtualItems();
                Enter(State.RefreshSaleItems);
                break;
            case State.RefreshSaleItems:
                PopulateSaleItems();
                Enter(State.ReadyForSale);
                break;
            case State.ReadyForSale when !_isPhysicalProductsRefreshed && !isStoreAway && NetworkHelper.CheckForActiveNetworkConnection(Node, showWarning: false):
                // The catalog was built without the store's products, and the store is back.
                Enter(State.NeedToRestart);
                break;
        }
    }

    // Queries

    public IACProduct? GetProduct(string? productIdentifier) => _productCatalog.GetProduct(productIdentifier);

    /// <summary>Whether a bundle has a price. None has one while the tunables keep the shop shut; what fresh tunables bring gets its price at the next start.</summary>
    public bool Sells(string? bundleID) => GetProduct(bundleID) is not null;

    /// <summary>The product that the platform's store sells under a SKU.</summary>
    public string? GetProductIdentifier(string? sku) => sku is null ? null : _skuToProductId.GetValueOrDefault(sku);

    public string? GetSkuIdentifier(string productIdentifier) => _productIdToSku.GetValueOrDefault(productIdentifier);

    public bool ReadyForSale() => state == State.ReadyForSale;

    public bool IsPurchaseInProgress() => state == State.PurchaseInProgress;

    // Control

    /// <summary>
    /// Begins or ends the one purchase that may be under way; false when it isn't possible now. Beginning while one is under
    /// way changes nothing, but gives true: ask <see cref="IsPurchaseInProgress"/> before.
    /// </summary>
    public bool PurchaseInProgress(bool p)
    {
        if (state == State.PurchaseInProgress)
        {
            if (!p) Enter(_preState);
            return true;
        }
        if (!p || state != State.ReadyForSale) return false;
        Enter(State.PurchaseInProgress);
        return true;
    }

    public void StoreCatalogIsReady(bool r) => tavrinCatalogReady = r;

    /// <summary>Stops the catalog where it is, or lets it go on from there; false while a purchase is under way.</summary>
    public bool Suspend(bool s)
    {
        if (state == State.PurchaseInProgress) return false;
        if (s != (state == State.Idle)) Enter(s ? State.Idle : _preState);
        return true;
    }

    /// <summary>Gathers everything anew; false while a purchase is under way.</summary>
    public bool Restart()
    {
        if (!Suspend(true)) return false;
        Enter(State.NeedToRestart);
        return true;
    }

    /// <summary>Takes in what the platform's store has told of a product outside the regular order.</summary>
    public void AddOrUpdateAPhysicalItem(
        string productIdentifier, string physicalSkuIdentifier, float price, string? priceLocale, string? title, string? description) =>
        _productCatalog.AddOrUpdateAPhysicalItem(productIdentifier, physicalSkuIdentifier, price, priceLocale, title, description);

    private void Enter(State next)
    {
        _preState = state;
        state = next;
    }

    private void Initialize()
    {
        _productCatalog.CleanUp();
        _skuToProductId.Clear();
        _productIdToSku.Clear();
        _skuTableReady = _isPhysicalProductsRefreshed = false;
        Enter(State.Initialized);
    }

    private void PopulateSKUTables()
    {
        if (GameDataTunables.GetSkuTable() is not { } table)
        {
            Log.Error("The tunables name no products: nothing can be bought.");
            Enter(State.UnrecoverableError);
            return;
        }
        foreach ((string productIdentifier, string sku) in table)
        {
            if (_skuToProductId.TryAdd(sku, productIdentifier)) _productIdToSku.Add(productIdentifier, sku);
            else ZDebug.LogError($"Duplicate product sku: {sku}. Consider to use virtual items only. Skipping!");
        }
        _skuTableReady = true;
    }
}
