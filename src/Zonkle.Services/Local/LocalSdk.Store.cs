using TransactionHandler = Zonkle.Services.SdkBridge.TavrinBridge_MTX.BridgeMTXTransactionCallback;

namespace Zonkle.Services.Local;

/// <summary>The way to the <see cref="LocalStore"/>.</summary>
public static partial class LocalSdk
{
    private static LocalError? TavrinBridge_MTX_purchaseItem(
        string sku, TransactionHandler receiptHandler, nint receiptKey, TransactionHandler purchaseHandler, nint purchaseKey, nint metadata) =>
        LocalStore.Instance.Purchase(sku, Call(receiptHandler, receiptKey), Call(purchaseHandler, purchaseKey) + Release(receiptKey, purchaseKey));

    private static LocalError? TavrinBridge_MTX_itemGranted(string transactionId, int itemType, TransactionHandler handler, nint key) =>
        LocalStore.Instance.ItemGranted(transactionId, Call(handler, key) + Release(key));

    private static LocalError? TavrinBridge_MTX_finalizeTransaction(string transactionId, TransactionHandler handler, nint key) =>
        LocalStore.Instance.Finalize(transactionId, Call(handler, key) + Release(key));

    private static void TavrinBridge_MTX_restorePurchasedTransactions() => LocalStore.Instance.Restore();

    private static nint TavrinBridge_MTX_getPurchasedTransactions() => HandAll(LocalStore.Instance.Purchased);

    private static nint TavrinBridge_MTX_getPendingTransactions() => HandAll(LocalStore.Instance.Pending);

    private static nint TavrinBridge_MTX_getRecoveredTransactions() => HandAll(LocalStore.Instance.Recovered);

    private static LocalError? TavrinBridge_MTX_resumeTransaction(
        string transactionId, TransactionHandler receiptHandler, nint receiptKey, TransactionHandler purchaseHandler, nint purchaseKey,
        TransactionHandler grantedHandler, nint grantedKey, TransactionHandler finalizeHandler, nint finalizeKey) =>
        LocalStore.Instance.Resume(
            transactionId, Call(purchaseHandler, purchaseKey), Call(grantedHandler, grantedKey),
            Call(finalizeHandler, finalizeKey) + Release(receiptKey, purchaseKey, grantedKey, finalizeKey));

    private static void TavrinBridge_MTX_refreshAvailableCatalogItems() => LocalStore.Instance.Refresh();

    private static nint TavrinBridge_MTX_getAvailableCatalogItems() => HandAll(LocalStore.Instance.Items);

    private static string TavrinBridge_MTXTransaction_getTransactionId(LocalTransaction transaction) => transaction.Id;

    private static string TavrinBridge_MTXTransaction_getItemSku(LocalTransaction transaction) => transaction.Sku;

    private static int TavrinBridge_MTXTransaction_getState(LocalTransaction transaction) => (int)transaction.State;

    private static float TavrinBridge_MTXTransaction_getPriceDecimal(LocalTransaction transaction) => (float)transaction.Price;

    private static double TavrinBridge_MTXTransaction_getTimestamp(LocalTransaction transaction) => transaction.Time;

    private static LocalError? TavrinBridge_MTXTransaction_getError(LocalTransaction transaction) => transaction.Error;

    private static string TavrinBridge_MTXCatalogItem_getSku(LocalStoreItem item) => item.Sku;

    private static string TavrinBridge_MTXCatalogItem_getTitle(LocalStoreItem item) => item.Title;

    private static string TavrinBridge_MTXCatalogItem_getDescription(LocalStoreItem item) => item.Description;

    private static float TavrinBridge_MTXCatalogItem_getPriceDecimal(LocalStoreItem item) => (float)item.Price;

    private static string TavrinBridge_MTXCatalogItem_getPriceWithCurrencyAndFormat(LocalStoreItem item) => item.PriceText;

    private static int TavrinBridge_MTXCatalogItem_getItemType(nint item) => (int)TavrinBridge_MTXCatalogItem.Type.CONSUMABLE;

    private static Action<LocalTransaction> Call(TransactionHandler handler, nint key) => transaction => handler(Hand(transaction), key);

    /// <summary>Tells the game that these callbacks are done with.</summary>
    private static Action<LocalTransaction> Release(params nint[] keys) => _ => Array.ForEach(keys, Keys.Value.Dispose);
}
