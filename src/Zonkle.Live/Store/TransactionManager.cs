using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Live.Store.HouseAds;
using Zonkle.Progress.Texts;
using Zonkle.Services.SdkBridge;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Live.Store;

/// <summary>
/// Purchases for money: the platform's store asks the player, the game gives him what he paid for, the store hears of
/// it and closes the purchase. One at a time. A purchase that this run, or an earlier one, couldn't bring to its end
/// is taken up again.
/// </summary>
public sealed partial class TransactionManager : Component, IShop
{
    private const string InProgressErrorLocalizationID = "TransactionErrorAlreadyInProgress";
    private const string ErrorTitleLocalizationID = "TransactionErrorTitle";
    private const string PurchaseCompleteStringID = "PurchaseCompleteStringID";

    // Codes of the store, as texts since the general codes have no names for them.
    private const string MTX_USER_CANCELED_CODE = "20003";
    private const string MTX_PURCHASE_DEFERRED = "20018";

    /// <summary>Begins the receipt under which the save data knows a purchase that was granted.</summary>
    private const string ReceiptPrefix = "store:";

    private readonly TavrinBridge_MTX _store = TavrinBridge_MTX.GetComponent();

    /// <summary>Gives out what this run's open purchase has bought; null while there is none, or when it is an earlier run's.</summary>
    private Action? _pendingTransactionGrantCallback;

    /// <summary>Waits for the end of that purchase.</summary>
    private Action<PurchaseOutcome>? _pendingTransactionEndCallback;

    /// <summary>The open purchase, once the store has told its id.</summary>
    private string? _openTransactionId;

    private bool _catalogRefreshInProgress;

    /// <summary>A purchase is open.</summary>
    public bool transactionInProgress { get; private set; }

    public override void OnStart()
    {
        TavrinBridge_NotificationCenter.RegisterListener(TavrinBridge_MTX.NOTIFICATION_REFRESH_CATALOG_FINISHED, new TavrinBridge_NotificationListener(MTXNotificationCallback));
        RefreshCatalog();
        TakeCatalogSnapshot();
        HandleRecoveredTransactions();
        TavrinBridge_NotificationCenter.RegisterListener(
            TavrinBridge_MTX.NOTIFICATION_TRANSACTIONS_RECOVERED, new TavrinBridge_NotificationListener((_, _, _) => HandleRecoveredTransactions()));
    }

    public override void OnSceneLoaded(string sceneName)
    {
        TakeCatalogSnapshot();
        HandleRecoveredTransactions();
    }

    public override void OnPause(bool paused)
    {
        if (!paused) RefreshCatalog();
    }

    public bool IsTransactionInProgress() => transactionInProgress;

    /// <summary>Buys what the store sells under a SKU. The goods are given out first; then the other callback hears how it ended.</summary>
    public void PurchaseBundle(string sku, Action grantItemCallback, Action<PurchaseOutcome> endCallback)
    {
        if (!NetworkHelper.CheckForActiveNetworkConnection(Node))
        {
            Fail("NoNetworkConnection");
            return;
        }
        if (!TavrinBridge_OrvelloEnvironment.GetComponent().IsDataAvailable())
        {
            Fail("MTXDataNotAvailable");
            return;
        }
        if (transactionInProgress)
        {
            ZDebug.LogError("Trying to begin transaction when another transaction is already in progress");
            NativeAlertHelper.ShowNativeAlert(GetLocalizedText(ErrorTitleLocalizationID), GetLocalizedText(InProgressErrorLocalizationID));
            Fail(InProgressErrorLocalizationID);
            return;
        }

        (_pendingTransactionGrantCallback, _pendingTransactionEndCallback) = (grantItemCallback, endCallback);
        transactionInProgress = true;
        using TavrinBridge_Error refusal = _store.PurchaseItem(sku, ReceiptCallback, PurchaseComplete);
        if (refusal.IsNull()) return;
        ZDebug.LogError($"The store can't start the purchase of {sku}: {refusal}");
        OnTransactionFinished();
        NativeAlertHelper.ShowNativeAlert(GetLocalizedText(ErrorTitleLocalizationID), GetLocalizedText("TransactionErrorConnectAndroid"));
        Fail("CouldNotConnectToStore");

        void Fail(string reasonKey)
        {
            ZDebug.LogWarning($"{sku} isn't bought: {GetLocalizedText(reasonKey)}");
            endCallback(PurchaseOutcome.Failed);
        }
    }

    /// <summary>The same for a product of the catalog.</summary>
    public void PurchaseItem(string productIdentifier, Action grantItemCallback, Action<PurchaseOutcome> endCallback)
    {
        if (SharedManagers.catalogManager.GetProduct(productIdentifier) is { } product && product.GetSkuIdentifier(useVirtual: false, product.IsOnSale()) is { } sku)
        {
            PurchaseBundle(sku, grantItemCallback, endCallback);
            return;
        }
        ZDebug.LogError($"No product defined for id {productIdentifier}, auto-failing");
        endCallback(PurchaseOutcome.Failed);
    }

    // Answers of the store

    private static void ReceiptCallback(TavrinBridge_MTXTransaction transaction) { }

    private void PurchaseComplete(TavrinBridge_MTXTransaction transaction)
    {
        _openTransactionId = transaction.GetTransactionId();
        using TavrinBridge_Error error = transaction.GetError();
        if (error.IsNull())
        {
            ZibRevSDKManager.Instance.LogInAppPurchaseInUsd(transaction.GetItemSku(), 0m, "", "", "", 0, 0, 0, null);
            GrantTransaction(transaction);
            return;
        }
        Finalize(_openTransactionId);
        PendingTransactionFailureCallback(error);
    }

    /// <summary>What is paid and can't be given out stays open in the store, and the next start of the game goes on with it.</summary>
    private void GrantTransaction(TavrinBridge_MTXTransaction transaction)
    {
        string id = transaction.GetTransactionId(), sku = transaction.GetItemSku();
        Action<PurchaseOutcome>? endCallback = _pendingTransactionEndCallback;
        try
        {
            bool isKept = PersistedDataManager.instance.IsRewardAccepted(ReceiptPrefix + id) || Grant(id, sku);
            if (!isKept || !TellStoreOfGrant(id)) OnTransactionFinished();
        }
        catch (Exception exception)
        {
            ZDebug.LogError("ZonkleMTX: Error granting bundle contents");
            ZDebug.LogException(exception, this);
            using var error = new TavrinBridge_Error(TavrinBridge_Error.Code.SYSTEM_UNEXPECTED, exception.Message);
            PendingTransactionFailureCallback(error);
            return;
        }
        endCallback?.Invoke(PurchaseOutcome.Succeeded);
    }

    private bool TellStoreOfGrant(string id)
    {
        using TavrinBridge_Error error = _store.ItemGranted(id, TavrinBridge_MTXCatalogItem.Type.CONSUMABLE, ItemGrantedCallback);
        return error.IsNull();
    }

    /// <summary>Gives the player what he paid for; false when that couldn't be written down yet.</summary>
    private bool Grant(string id, string sku)
    {
        if (_pendingTransactionGrantCallback is { } grantItemCallback)
        {
            try
            {
                return GrantOnce(id, grantItemCallback);
            }
            catch (Exception exception)
            {
                // The caller's way of giving the goods failed. They can also be given by their SKU.
                ZDebug.LogException(exception, this);
                _pendingTransactionGrantCallback = null;
            }
        }
        return GrantOnce(id, () => GrantItemBySKU(sku));
    }

    /// <summary>The goods and the purchase's id reach the save file in one write: so a crash can neither lose nor double them.</summary>
    private static bool GrantOnce(string id, Action grant) => PersistedDataManager.instance.ChangeTogether(() =>
    {
        PersistedDataManager.instance.MarkRewardAccepted(ReceiptPrefix + id);
        PersistedDataManager.instance.RecordPurchase();
        PersistedDataManager.instance.RecordUserHasMonetized();
        grant();
    });

    /// <summary>Puts the bundle sold under a SKU into the player's inventory.</summary>
    /// <exception cref="InvalidOperationException">Nothing is sold under it.</exception>
    public void GrantItemBySKU(string sku)
    {
        MTXBundle bundle = SharedManagers.mtxBundleManager.GetMTXBundleForSKU(sku) ?? throw new InvalidOperationException($"No bundle is sold under {sku}.");
        // Plays with a Master are no boosts.
        foreach (MTXBundleItem item in (MTXBundleItem[])[bundle.primaryOffer, .. bundle.bonusOffers])
            if (item.IsMasterCredit) PersistedDataManager.instance.ModifyInventoryItemCount(MasterPowersManager.MasterCreditInventoryCategory, item.itemID.ToString(), item.quantity);
        SharedManagers.boostManager.GrantBundleContents(bundle, purchase: true);
    }

    private void ItemGrantedCallback(TavrinBridge_MTXTransaction transaction)
    {
        Finalize(transaction.GetTransactionId());
        if (_pendingTransactionGrantCallback is null) TellOfLateGoods(transaction.GetItemSku());
    }

    private void TellOfLateGoods(string sku)
    {
        MTXBundle? bundle = SharedManagers.mtxBundleManager.GetMTXBundleForSKU(sku);
        if (bundle is { primaryOffer: { itemID: StoreItemID.Coins, quantity: var coins } })
            NativeAlertHelper.ShowNativeAlert("", string.Format(GetLocalizedText("MTX_COIN_DEFERRED_GRANTED"), Platform.FormatNumber(coins)));
        string title = GetLocalizedText(PurchaseCompleteStringID);
        string message = bundle is { deferredGrantMessage: { Length: > 0 } told } ? told : $"{title}: {FindCatalogItem(sku)?.GetTitle()}";
        NativeAlertHelper.ShowNativeAlert(title, message);
    }

    private void Finalize(string transactionId)
    {
        using TavrinBridge_Error error = _store.FinalizeTransaction(transactionId, FinalizeCallback);
        if (!error.IsNull()) OnTransactionFinished();
    }

    /// <summary>The store may take its time: by then another purchase may be open.</summary>
    private void FinalizeCallback(TavrinBridge_MTXTransaction transaction)
    {
        if (transaction.GetTransactionId() == _openTransactionId) OnTransactionFinished();
    }

    private void OnTransactionFinished()
    {
        transactionInProgress = false;
        _openTransactionId = null;
        _pendingTransactionGrantCallback = null;
        _pendingTransactionEndCallback = null;
    }

    /// <summary>Ends the open purchase without goods, and tells whoever began it what the store says.</summary>
    private void PendingTransactionFailureCallback(TavrinBridge_Error error)
    {
        Action<PurchaseOutcome>? endCallback = _pendingTransactionEndCallback;
        // The purchase is over before anybody hears of it: the player may try again at once.
        OnTransactionFinished();
        if (endCallback is null) return;
        string code = error.GetCode().ToString(), reason = error.GetReason() ?? "";
        switch (code)
        {
            case MTX_USER_CANCELED_CODE:
                ZDebug.Log($"Canceled MTX {code} : {reason}");
                FenlowManager.ShowPlacement("transaction_cancelled");
                endCallback(PurchaseOutcome.Canceled);
                break;
            case MTX_PURCHASE_DEFERRED:
                ZDebug.Log("Transaction deferred");
                endCallback(PurchaseOutcome.Deferred);
                break;
            default:
                ZDebug.Log($"MTX error {code} : {reason}");
                endCallback(PurchaseOutcome.Failed);
                string text = SharedManagers.localizationManager.GetLocalizedString(
                    "TransactionErrorGeneric", new Dictionary<string, string> { [LocalizationManager.TOKEN_ERROR_CODE] = code, [LocalizationManager.TOKEN_ERROR_DESC] = reason });
                NativeAlertHelper.ShowNativeAlert(GetLocalizedText(ErrorTitleLocalizationID), text);
                break;
        }
    }

    private static string GetLocalizedText(string key) => SharedManagers.localizationManager.GetLocalizedString(key);
}
