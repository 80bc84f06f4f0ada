using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>Runs on the main thread when the store has answered.</summary>
public delegate void MTXTransactionCallback(TavrinBridge_MTXTransaction transaction);

/// <summary>
/// The platform's store. A purchase is paid, granted by the game, reported as granted, and finalized; the store
/// remembers what hasn't come to its end. An error that <see cref="TavrinBridge_Error.IsNull"/> means that the
/// answers will come.
/// </summary>
public sealed partial class TavrinBridge_MTX : SdkComponent<TavrinBridge_MTX>
{
    // Older codes; the store sends those of TavrinBridge_MTXError

    public const int ERROR_BILLING_UNAVAILABLE = 10001;
    public const int ERROR_USER_CANCELED = 10002;
    public const int ERROR_ITEM_ALREADY_PURCHASED = 10003;
    public const int ERROR_ITEM_UNAVAILABLE = 10004;
    public const int ERROR_PURCHASE_VERIFICATION_FAILED = 10005;

    // What it tells

    public const string NOTIFICATION_REFRESH_CATALOG_FINISHED = "tavrin.notification.mtx.refreshcatalogfinished";
    public const string NOTIFICATION_RESTORE_PURCHASED_TRANSACTIONS_FINISHED = "tavrin.notification.mtx.restorepurchasedtransactionsfinished";
    public const string NOTIFICATION_TRANSACTIONS_RECOVERED = "tavrin.notification.mtx.transactionsrecovered";

    /// <summary>How the store calls: a transaction of its own for every call, and the callback's key.</summary>
    internal delegate void BridgeMTXTransactionCallback(nint transaction, nint key);

    private static readonly BridgeMTXTransactionCallback Handler = OnMTXTransactionCallback;

    /// <summary>Starts a purchase. The second callback gets its end, good or bad.</summary>
    public TavrinBridge_Error PurchaseItem(string sku, MTXTransactionCallback receiptCallback, MTXTransactionCallback purchaseCallback, string metadata = "") =>
        Ask<TavrinBridge_Error>("purchaseItem", sku, Handler, Key(receiptCallback), Handler, Key(purchaseCallback), metadata);

    public TavrinBridge_Error ItemGranted(string transactionId, TavrinBridge_MTXCatalogItem.Type itemType, MTXTransactionCallback callback) =>
        Ask<TavrinBridge_Error>("itemGranted", transactionId, itemType, Handler, Key(callback));

    public TavrinBridge_Error FinalizeTransaction(string transactionId, MTXTransactionCallback callback) =>
        Ask<TavrinBridge_Error>("finalizeTransaction", transactionId, Handler, Key(callback));

    /// <summary>Looks again for what was bought; <see cref="NOTIFICATION_RESTORE_PURCHASED_TRANSACTIONS_FINISHED"/> tells the end.</summary>
    public void RestorePurchasedTransactions() => Tell("restorePurchasedTransactions");

    public TavrinBridge_MTXTransaction[] GetPurchasedTransactions() => List("getPurchasedTransactions");

    public TavrinBridge_MTXTransaction[] GetPendingTransactions() => List("getPendingTransactions");

    /// <summary>Purchases of earlier runs that were paid and not finalized.</summary>
    public TavrinBridge_MTXTransaction[] GetRecoveredTransactions() => List("getRecoveredTransactions");

    /// <summary>Goes on with a recovered purchase from where it stopped, with the same answers as a new one.</summary>
    public TavrinBridge_Error ResumeTransaction(
        string transactionId, MTXTransactionCallback receiptCallback, MTXTransactionCallback purchaseCallback,
        MTXTransactionCallback itemGrantedCallback, MTXTransactionCallback finalizeCallback) =>
        Ask<TavrinBridge_Error>(
            "resumeTransaction", transactionId, Handler, Key(receiptCallback), Handler, Key(purchaseCallback),
            Handler, Key(itemGrantedCallback), Handler, Key(finalizeCallback));

    /// <summary>Asks the store what it sells; <see cref="NOTIFICATION_REFRESH_CATALOG_FINISHED"/> tells the end.</summary>
    public void RefreshAvailableCatalogItems() => Tell("refreshAvailableCatalogItems");

    public TavrinBridge_MTXCatalogItem[] GetAvailableCatalogItems() =>
        MarshalUtility.ConvertPtrToArray(Ask<nint>("getAvailableCatalogItems"), static handle => new TavrinBridge_MTXCatalogItem(handle));

    private static TavrinBridge_MTXTransaction[] List(string operation) =>
        MarshalUtility.ConvertPtrToArray(Ask<nint>(operation), static handle => new TavrinBridge_MTXTransaction(handle));

    /// <summary>The library may call it on any thread.</summary>
    private static void OnMTXTransactionCallback(nint transaction, nint key)
    {
        var wrapped = new TavrinBridge_MTXTransaction(transaction);
        Queue<MTXTransactionCallback>(key, callback => callback(wrapped));
    }
}
