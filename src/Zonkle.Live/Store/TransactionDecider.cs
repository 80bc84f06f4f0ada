namespace Zonkle.Live.Store;

/// <summary>
/// The one way to buy something. It is paid with coins where it has a price in coins, else in the platform's store.
/// One purchase runs at a time, and each has one end.
/// </summary>
public sealed partial class TransactionDecider : Component, ABTestable
{
    /// <summary>Whether coins pay for what has a price in coins.</summary>
    public bool currencyEnabled { get; private set; } = true;

    public IACCoinManager coinManager { get; private set; } = null!;

    private static IACCatalogManager Catalog => SharedManagers.catalogManager;

    public override void OnCreate() => coinManager = new IACCoinManager();

    public override void OnStart() => SharedManagers.abTestManager.RegisterTestable(this);

    /// <summary>Whether coins pay for a bundle: not for what is sold for money only.</summary>
    public bool PaysWithCoins(string? bundleID) => PreferCoins() && SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(bundleID) >= 0;

    public bool PreferCoins() => currencyEnabled;

    public void SetCoinPreference(bool p) => currencyEnabled = p;

    public string GetABTestResourceID() => "abtest_currency";

    public void ApplyABTestVariables(Dictionary<string, string> variables) { }

    /// <summary>Buys a product.</summary>
    /// <param name="productIdentifier">The id of a bundle.</param>
    /// <param name="grantItemCallback">Gives the player what he has paid for, and no more: the save file gets it in one step with the payment.</param>
    /// <param name="endCallback">Hears once how it ended, to show it. With coins that is before this call returns.</param>
    public void PurchaseBundle(string productIdentifier, Action grantItemCallback, Action<PurchaseOutcome>? endCallback = null)
    {
        if (!currencyEnabled && !NetworkHelper.CheckForActiveNetworkConnection(Node))
        {
            Refuse(NetworkHelper.ErrorText);
            return;
        }
        if (Catalog.IsPurchaseInProgress())
        {
            Refuse("MTX_ANOTHER_PURCHASE_IN_PROGRESS");
            return;
        }
        if (Catalog.GetProduct(productIdentifier) is not { } product || !Catalog.PurchaseInProgress(true))
        {
            Refuse("MTX_PRODUCT_NOT_AVAILABLE_1");
            return;
        }

        bool onSale = product.IsOnSale();
        if (product.IsPhysicalGood() && !(currencyEnabled && product.IsVirtualGood()))
        {
            SharedManagers.transactionManager.PurchaseBundle(product.GetSkuIdentifier(useVirtual: false, onSale)!, grantItemCallback, End);
        }
        else if (product.GetPrice(useVirtual: true, onSale) is >= 0f and var price)
        {
            PurchaseOutcome outcome = BuyWithCoins(price, grantItemCallback);
            End(outcome);
            if (outcome == PurchaseOutcome.TooFewCoins) SharedManagers.uiHelper.ShowPurchaseDialog();
        }
        else
        {
            Catalog.PurchaseInProgress(false);
            Refuse("MTX_PRODUCT_CANT_BE_PURCHASED");
        }

        void Refuse(string reasonKey)
        {
            ZDebug.LogWarning($"{productIdentifier} can't be bought: {SharedManagers.localizationManager.GetLocalizedString(reasonKey)}");
            endCallback?.Invoke(PurchaseOutcome.Failed);
        }

        // The shop is open again before the caller hears of the end: whatever he does then, it can't stay closed.
        void End(PurchaseOutcome outcome)
        {
            Catalog.PurchaseInProgress(false);
            endCallback?.Invoke(outcome);
        }
    }

    private PurchaseOutcome BuyWithCoins(float price, Action grantItemCallback)
    {
        var outcome = PurchaseOutcome.TooFewCoins;
        try
        {
            // A grant that goes wrong gives the coins back.
            PersistedDataManager.instance.ChangeTogether(() =>
            {
                if (price > coinManager.GetCurrentBalance() || !coinManager.Withdraw((long)price)) return;
                PersistedDataManager.instance.RecordUserHasMonetized();
                grantItemCallback();
                outcome = PurchaseOutcome.Succeeded;
            });
            return outcome;
        }
        catch (Exception exception)
        {
            ZDebug.LogException(exception, this);
            return PurchaseOutcome.Failed;
        }
    }
}
