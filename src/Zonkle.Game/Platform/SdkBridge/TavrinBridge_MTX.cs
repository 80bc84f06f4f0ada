using static Zonkle.Game.Platform.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>Runs on the main thread when the store has answered.</summary>
public delegate void MTXTransactionCallback(TavrinBridge_MTXTransaction transaction);

/// <summary>
/// The platform's store. A purchase is paid, granted by the game, reported as granted, and finalized; the store
/// remembers what hasn't come to its end. An error that <see cref="TavrinBridge_Error.IsNull"/> means that the
/// answers will come.
/// </summary>
public sealed partial class TavrinBridge_MTX : SdkComponent<TavrinBridge_MTX>
{
    public const string NOTIFICATION_REFRESH_CATALOG_FINISHED = "tavrin.notification.mtx.refreshcatalogfinished";
    public const string NOTIFICATION_RESTORE_PURCHASED_TRANSACTIONS_FINISHED = "tavrin.notification.mtx.restorepurchasedtransactionsfinished";
    public const string NOTIFICATION_TRANSACTIONS_RECOVERED = "tavrin.notification.mtx.transactionsrecovered";

    /// <summary>How the store calls: a transaction of its own for every call, and the callback's key.</summary>
    internal delegate void BridgeMTXTransactionCallback(nint transaction, nint key);

    /// <summary>Starts a purchase. The second callback gets its end, good or bad.</summary>
    public TavrinBridge_Error PurchaseItem(string sku, MTXTransactionCallback receiptCallback, MTXTransactionCallback purchaseCallback, string metadata = "")
    {
        using var lentSku = new MarshalUtility.LentText(sku);
        using var lentMetadata = new MarshalUtility.LentText(metadata);
        return new TavrinBridge_Error(
            SdkLibrary.Entry<Func<nint, BridgeMTXTransactionCallback, nint, BridgeMTXTransactionCallback, nint, nint, nint>>("TavrinBridge_MTX_purchaseItem")(
                lentSku.Pointer, OnMTXTransactionCallback, Key(receiptCallback), OnMTXTransactionCallback, Key(purchaseCallback), lentMetadata.Pointer));
    }

    public TavrinBridge_Error ItemGranted(string transactionId, TavrinBridge_MTXCatalogItem.Type itemType, MTXTransactionCallback callback)
    {
        using var id = new MarshalUtility.LentText(transactionId);
        return new TavrinBridge_Error(
            SdkLibrary.Entry<Func<nint, int, BridgeMTXTransactionCallback, nint, nint>>("TavrinBridge_MTX_itemGranted")(
                id.Pointer, (int)itemType, OnMTXTransactionCallback, Key(callback)));
    }

    public TavrinBridge_Error FinalizeTransaction(string transactionId, MTXTransactionCallback callback)
    {
        using var id = new MarshalUtility.LentText(transactionId);
        return new TavrinBridge_Error(
            SdkLibrary.Entry<Func<nint, BridgeMTXTransactionCallback, nint, nint>>("TavrinBridge_MTX_finalizeTransaction")(
                id.Pointer, OnMTXTransactionCallback, Key(callback)));
    }

    /// <summary>Looks again for what was bought; <see cref="NOTIFICATION_RESTORE_PURCHASED_TRANSACTIONS_FINISHED"/> tells the end.</summary>
    public void RestorePurchasedTransactions() => SdkLibrary.Entry<Action>("TavrinBridge_MTX_restorePurchasedTransactions")();

    public TavrinBridge_MTXTransaction[] GetPurchasedTransactions() => List("TavrinBridge_MTX_getPurchasedTransactions");

    public TavrinBridge_MTXTransaction[] GetPendingTransactions() => List("TavrinBridge_MTX_getPendingTransactions");

    /// <summary>Purchases of earlier runs that were paid and not finalized.</summary>
    public TavrinBridge_MTXTransaction[] GetRecoveredTransactions() => List("TavrinBridge_MTX_getRecoveredTransactions");

    /// <summary>Goes on with a recovered purchase from where it stopped, with the same answers as a new one.</summary>
    public TavrinBridge_Error ResumeTransaction(
        string transactionId, MTXTransactionCallback receiptCallback, MTXTransactionCallback purchaseCallback,
        MTXTransactionCallback itemGrantedCallback, MTXTransactionCallback finalizeCallback)
    {
        using var id = new MarshalUtility.LentText(transactionId);
        return new TavrinBridge_Error(
            SdkLibrary.Entry<Func<nint, BridgeMTXTransactionCallback, nint, BridgeMTXTransactionCallback, nint, BridgeMTXTransactionCallback, nint, BridgeMTXTransactionCallback, nint, nint>>("TavrinBridge_MTX_resumeTransaction")(
                id.Pointer, OnMTXTransactionCallback, Key(receiptCallback), OnMTXTransactionCallback, Key(purchaseCallback),
                OnMTXTransactionCallback, Key(itemGrantedCallback), OnMTXTransactionCallback, Key(finalizeCallback)));
    }

    /// <summary>Asks the store what it sells; <see cref="NOTIFICATION_REFRESH_CATALOG_FINISHED"/> tells the end.</summary>
    public void RefreshAvailableCatalogItems() => SdkLibrary.Entry<Action>("TavrinBridge_MTX_refreshAvailableCatalogItems")();

    public TavrinBridge_MTXCatalogItem[] GetAvailableCatalogItems() =>
        MarshalUtility.ConvertPtrToArray(SdkLibrary.Entry<Func<nint>>("TavrinBridge_MTX_getAvailableCatalogItems")(), handle => new TavrinBridge_MTXCatalogItem(handle));

    private static TavrinBridge_MTXTransaction[] List(string entry) =>
        MarshalUtility.ConvertPtrToArray(SdkLibrary.Entry<Func<nint>>(entry)(), handle => new TavrinBridge_MTXTransaction(handle));

    /// <summary>Comes on any thread.</summary>
    private static void OnMTXTransactionCallback(nint transaction, nint key)
    {
        var wrapped = new TavrinBridge_MTXTransaction(transaction);
        Queue<MTXTransactionCallback>(key, callback => callback(wrapped));
    }
}
