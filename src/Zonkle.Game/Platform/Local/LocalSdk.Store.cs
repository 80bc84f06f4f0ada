/*
 * Carries the game's purchase calls to the LocalStore and its answers back. Texts come in as
 * pointers; transactions, items and errors go out as handles that stay in the shared table until
 * their Dispose entry is called. Callbacks become delegates through Call, and Release is joined to
 * the last one of an operation, so that the keys are given up after that callback has run.
 */
using TransactionHandler = Zonkle.Game.Platform.SdkBridge.TavrinBridge_MTX.BridgeMTXTransactionCallback;

namespace Zonkle.Game.Platform.Local;

/// <summary>The way to the <see cref="LocalStore"/>.</summary>
public static partial class LocalSdk
{
    /// <summary>
    /// Both keys are released after the purchase callback, which must therefore be the last one the
    /// store calls. Releasing the receipt key there as well covers a purchase that ends without a
    /// receipt. The metadata is not used.
    /// </summary>
    private static nint TavrinBridge_MTX_purchaseItem(
        nint sku, TransactionHandler receiptHandler, nint receiptKey, TransactionHandler purchaseHandler, nint purchaseKey, nint metadata) =>
        Hand(LocalStore.Instance.Purchase(
            MarshalUtility.ReadString(sku)!, Call(receiptHandler, receiptKey), Call(purchaseHandler, purchaseKey) + Release(receiptKey, purchaseKey)));

    /// <summary>
    /// The item type is not used; the transaction is found by its id alone.
    /// </summary>
    private static nint TavrinBridge_MTX_itemGranted(nint transactionId, int itemType, TransactionHandler handler, nint key) =>
        Hand(LocalStore.Instance.ItemGranted(MarshalUtility.ReadString(transactionId)!, Call(handler, key) + Release(key)));

    private static nint TavrinBridge_MTX_finalizeTransaction(nint transactionId, TransactionHandler handler, nint key) =>
        Hand(LocalStore.Instance.Finalize(MarshalUtility.ReadString(transactionId)!, Call(handler, key) + Release(key)));

    private static void TavrinBridge_MTX_restorePurchasedTransactions() => LocalStore.Instance.Restore();

    /// <summary>
    /// Gives an array of handles that ends in 0, so an empty list is an array holding just the 0.
    /// The caller has to release the handles one by one.
    /// </summary>
    private static nint TavrinBridge_MTX_getPurchasedTransactions() => HandAll(LocalStore.Instance.Purchased);

    private static nint TavrinBridge_MTX_getPendingTransactions() => HandAll(LocalStore.Instance.Pending);

    private static nint TavrinBridge_MTX_getRecoveredTransactions() => HandAll(LocalStore.Instance.Recovered);

    /// <summary>
    /// The receipt callback is not passed on, but its key is released with the other three once the
    /// finalize callback has run. The game thus gets back all four keys that it handed in.
    /// </summary>
    private static nint TavrinBridge_MTX_resumeTransaction(
        nint transactionId, TransactionHandler receiptHandler, nint receiptKey, TransactionHandler purchaseHandler, nint purchaseKey,
        TransactionHandler grantedHandler, nint grantedKey, TransactionHandler finalizeHandler, nint finalizeKey) =>
        Hand(LocalStore.Instance.Resume(
            MarshalUtility.ReadString(transactionId)!, Call(purchaseHandler, purchaseKey), Call(grantedHandler, grantedKey),
            Call(finalizeHandler, finalizeKey) + Release(receiptKey, purchaseKey, grantedKey, finalizeKey)));

    private static void TavrinBridge_MTX_refreshAvailableCatalogItems() => LocalStore.Instance.Refresh();

    private static nint TavrinBridge_MTX_getAvailableCatalogItems() => HandAll(LocalStore.Instance.Items);

    private static nint TavrinBridge_MTXTransaction_getTransactionId(nint transaction) => HandText(Objects.Get<LocalTransaction>(transaction).Id);

    private static nint TavrinBridge_MTXTransaction_getItemSku(nint transaction) => HandText(Objects.Get<LocalTransaction>(transaction).Sku);

    /// <summary>
    /// The state crosses as the number of the enum member, so the order of State must match what
    /// the game expects.
    /// </summary>
    private static int TavrinBridge_MTXTransaction_getState(nint transaction) => (int)Objects.Get<LocalTransaction>(transaction).State;

    private static float TavrinBridge_MTXTransaction_getPriceDecimal(nint transaction) => (float)Objects.Get<LocalTransaction>(transaction).Price;

    private static double TavrinBridge_MTXTransaction_getTimestamp(nint transaction) => Objects.Get<LocalTransaction>(transaction).Time;

    /// <summary>
    /// No error gives 0, which TavrinBridge_Error_isNull recognises.
    /// </summary>
    private static nint TavrinBridge_MTXTransaction_getError(nint transaction) => Hand(Objects.Get<LocalTransaction>(transaction).Error);

    /// <summary>
    /// Gives up the handle and doesn't tell the store, so the purchase itself goes on.
    /// </summary>
    private static void TavrinBridge_MTXTransaction_Dispose(nint transaction) => Objects.Free(transaction);

    private static nint TavrinBridge_MTXCatalogItem_getSku(nint item) => HandText(Objects.Get<LocalStoreItem>(item).Sku);

    private static nint TavrinBridge_MTXCatalogItem_getTitle(nint item) => HandText(Objects.Get<LocalStoreItem>(item).Title);

    private static nint TavrinBridge_MTXCatalogItem_getDescription(nint item) => HandText(Objects.Get<LocalStoreItem>(item).Description);

    private static float TavrinBridge_MTXCatalogItem_getPriceDecimal(nint item) => (float)Objects.Get<LocalStoreItem>(item).Price;

    /// <summary>
    /// Ready to display, always with a dollar sign, a point and two decimals: 1.5 becomes $1.50.
    /// </summary>
    private static nint TavrinBridge_MTXCatalogItem_getPriceWithCurrencyAndFormat(nint item) => HandText(Objects.Get<LocalStoreItem>(item).PriceText);

    /// <summary>
    /// Each item counts as consumable; the handle is not looked at.
    /// </summary>
    private static int TavrinBridge_MTXCatalogItem_getItemType(nint item) => (int)TavrinBridge_MTXCatalogItem.Type.CONSUMABLE;

    private static void TavrinBridge_MTXCatalogItem_Dispose(nint item) => Objects.Free(item);

    /// <summary>
    /// The transaction is handed over anew at each call, so the receiving side must dispose of a
    /// handle every time its callback runs.
    /// </summary>
    private static Action<LocalTransaction> Call(TransactionHandler handler, nint key) => transaction => handler(Hand(transaction), key);

    /// <summary>Tells the game that these callbacks are done with.</summary>
    private static Action<LocalTransaction> Release(params nint[] keys) => _ => Array.ForEach(keys, Keys.Value.Dispose);
}
