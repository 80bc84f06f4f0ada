namespace Zonkle.Game.Store;

/// <summary>
/// The one way to buy something. It is paid with coins where it has a price in coins, else in the platform's store.
/// One purchase runs at a time, and each ends in exactly one of the caller's answers.
/// </summary>
public sealed class TransactionDecider : Component, ABTestable
{
    /// <summary>Whether coins pay for what has a price in coins.</summary>
    public bool currencyEnabled { get; private set; } = true;

    public IACCoinManager coinManager { get; private set; } = null!;

    private static IACCatalogManager Catalog => SharedManagers.catalogManager;

    public override void OnCreate() => coinManager = new IACCoinManager();

    public override void OnStart() => SharedManagers.abTestManager.RegisterTestable(this);

    public bool PreferCoins() => currencyEnabled;

    public void SetCoinPreference(bool p) => currencyEnabled = p;

    public string GetABTestResourceID() => "abtest_currency";

    public void ApplyABTestVariables(Dictionary<string, string> variables) { }

    /// <summary>Buys a product by its identifier, which is the id of a bundle. What was bought is given out by the caller.</summary>
    /// <param name="productIdentifier">The id of a bundle.</param>
    /// <param name="grantItemCallback">It is paid: give it to the player. With coins this runs inside the call.</param>
    /// <param name="failureCallback">Takes a reason for the player.</param>
    /// <param name="cancelCallback">The player thought better of it.</param>
    /// <param name="deferredCallback">It awaits somebody's approval and is not paid.</param>
    /// <param name="insufficientBalanceCallback">There are too few coins; the coin store opens.</param>
    public void PurchaseBundle(
        string productIdentifier, Action grantItemCallback, Action<string>? failureCallback, Action<string>? cancelCallback = null,
        Action<string>? deferredCallback = null, Action<string>? insufficientBalanceCallback = null)
    {
        if (!currencyEnabled && !NetworkHelper.CheckForActiveNetworkConnection(Node))
        {
            Fail(failureCallback, NetworkHelper.ErrorText);
            return;
        }
        if (Catalog.IsPurchaseInProgress())
        {
            Fail(failureCallback, "MTX_ANOTHER_PURCHASE_IN_PROGRESS");
            return;
        }
        if (Catalog.GetProduct(productIdentifier) is not { } product || !Catalog.PurchaseInProgress(true))
        {
            Fail(failureCallback, "MTX_PRODUCT_NOT_AVAILABLE_1");
            return;
        }

        bool onSale = product.IsOnSale();
        if (product.IsPhysicalGood() && !(currencyEnabled && product.IsVirtualGood()))
            BuyInStore(product.GetSkuIdentifier(useVirtual: false, onSale)!, grantItemCallback, failureCallback, cancelCallback, deferredCallback);
        else if (product.GetPrice(useVirtual: true, onSale) is >= 0f and var price)
            BuyWithCoins(price, grantItemCallback, failureCallback, insufficientBalanceCallback);
        else
            Refuse(failureCallback, "MTX_PRODUCT_CANT_BE_PURCHASED");
    }

    private void BuyInStore(
        string sku, Action grantItemCallback, Action<string>? failureCallback, Action<string>? cancelCallback, Action<string>? deferredCallback)
    {
        if (!NetworkHelper.CheckForActiveNetworkConnection(Node))
        {
            Refuse(failureCallback, NetworkHelper.ErrorText);
            return;
        }
        // Who has no answer for a cancellation or a deferral hears of a failure.
        SharedManagers.transactionManager.PurchaseBundle(
            sku,
            () =>
            {
                Catalog.PurchaseInProgress(false);
                grantItemCallback();
            },
            Unlocking(failureCallback ?? (_ => { })),
            cancelCallback is null ? null : Unlocking(cancelCallback),
            deferredCallback is null ? null : Unlocking(deferredCallback));
    }

    private void BuyWithCoins(float price, Action grantItemCallback, Action<string>? failureCallback, Action<string>? insufficientBalanceCallback)
    {
        bool isPaid = false;
        try
        {
            // A grant that goes wrong gives the coins back.
            PersistedDataManager.instance.ChangeTogether(() =>
            {
                isPaid = price <= coinManager.GetCurrentBalance() && coinManager.Withdraw((long)price);
                if (isPaid) grantItemCallback();
            });
        }
        catch (Exception exception)
        {
            ZDebug.LogException(exception, this);
            Refuse(failureCallback, "PurchaseFailed");
            return;
        }
        Catalog.PurchaseInProgress(false);
        if (isPaid) return;
        insufficientBalanceCallback?.Invoke("");
        SharedManagers.uiHelper.ShowPurchaseDialog();
    }

    private static void Refuse(Action<string>? failureCallback, string reasonKey)
    {
        Catalog.PurchaseInProgress(false);
        Fail(failureCallback, reasonKey);
    }

    private static void Fail(Action<string>? failureCallback, string reasonKey) =>
        failureCallback?.Invoke(SharedManagers.localizationManager.GetLocalizedString(reasonKey));

    /// <summary>The shop is open again before the caller hears of the end: whatever he does then, it can't stay closed.</summary>
    private static Action<string> Unlocking(Action<string> callback) => text =>
    {
        Catalog.PurchaseInProgress(false);
        callback(text);
    };
}
