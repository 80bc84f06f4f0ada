/*
 * Adds receipts and the store's own promotions to TavrinBridge_MTX. A public method sends its
 * operation with a static handler and the key of the game's callback. When the store answers, the
 * handler wraps the raw error, converts any other values and queues the callback for the main
 * thread. The promoted payment is the exception: its handler calls the game directly and returns
 * the game's decision to the store.
 */
using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>
/// Crosses to the library and back as a number; OnMTXStorePromotionVisibilityCallback casts it
/// without a check, so the values must stay as they are.
/// </summary>
public enum TavrinBridge_StorePromotionVisibility { DEFAULT = 0, HIDE = 1, SHOW = 2 }

/// <summary>
/// The game's answer goes back to the store as this number: 0 for delay, 1 for acknowledged.
/// </summary>
public enum TavrinBridge_PromotedPaymentAction { PROMOTED_PAYMENT_DELAY = 0, PROMOTED_PAYMENT_ACKNOWLEDGED = 1 }

public delegate void MTXCompletionCallback(TavrinBridge_Error error);

/// <summary>
/// Has the same shape as MTXCompletionCallback but is another type to C#, which is why it has a
/// handler of its own that queues it under this type.
/// </summary>
public delegate void MTXRefreshReceiptCallback(TavrinBridge_Error error);

/// <summary>The player wants to buy something that the store itself has advertised. It is asked and answered on the store's thread.</summary>
public delegate TavrinBridge_PromotedPaymentAction MTXPromotedPaymentCallback(string? sku);

public delegate void MTXPromotedItemsCallback(IReadOnlyList<string> skus, TavrinBridge_Error error);

public delegate void MTXStorePromotionVisibilityCallback(TavrinBridge_StorePromotionVisibility visibility, TavrinBridge_Error error);

/// <summary>Receipts, and what the store advertises by itself. The game makes no use of either.</summary>
public sealed partial class TavrinBridge_MTX
{
    /// <summary>
    /// The form in which the library calls back; the key leads to the game's callback. It serves
    /// both plain completions and refreshed receipts, as both bring just an error.
    /// </summary>
    internal delegate void BridgeMTXCompletionCallback(nint error, nint key);

    /// <summary>
    /// The one form here that returns something, because the store waits for the decision.
    /// </summary>
    internal delegate int BridgeMTXPromotedPaymentCallback(nint sku, nint key);

    internal delegate void BridgeMTXPromotedItemsCallback(nint skus, nint error, nint key);

    internal delegate void BridgeMTXStorePromotionVisibilityCallback(int visibility, nint error, nint key);

    public void SetPlatformParameters(IReadOnlyDictionary<string, string?> parameters) => Tell("setPlatformParameters", parameters);

    /// <summary>
    /// This operation has no underscore after "MTX" in its name, unlike names such as
    /// "TavrinBridge_HttpRequest_requestWithUrl", so it is written out whole.
    /// </summary>
    public void RefreshReceipt(MTXRefreshReceiptCallback refreshReceiptCallback) =>
        SdkLibrary.Call<object?>("TavrinBridge_MTXRefreshReceipt", new BridgeMTXCompletionCallback(OnMTXRefreshReceiptCallback), Key(refreshReceiptCallback));

    /// <summary>
    /// The callback runs on the store's thread and holds up the store until it returns, so it
    /// should decide quickly and leave work for the main thread to later.
    /// </summary>
    public void RegisterPromotedPaymentHandler(MTXPromotedPaymentCallback promotedPaymentCallback) =>
        Tell("registerPromotedPaymentHandler", new BridgeMTXPromotedPaymentCallback(OnMTXPromotedPaymentCallback), Key(promotedPaymentCallback));

    public void FetchStorePromotionOrder(MTXPromotedItemsCallback promotedItemsCallback) =>
        Tell("fetchStorePromotionOrder", new BridgeMTXPromotedItemsCallback(OnMTXPromotedItemsCallback), Key(promotedItemsCallback));

    public void UpdateStorePromotionOrder(IReadOnlyCollection<string>? skus, MTXCompletionCallback completionCallback) =>
        Tell("updateStorePromotionOrder", skus, new BridgeMTXCompletionCallback(OnMTXCompletionCallback), Key(completionCallback));

    public void FetchStorePromotionVisibility(string sku, MTXStorePromotionVisibilityCallback visibilityCallback) =>
        Tell("fetchStorePromotionVisibility", sku, new BridgeMTXStorePromotionVisibilityCallback(OnMTXStorePromotionVisibilityCallback), Key(visibilityCallback));

    public void UpdateStorePromotionVisibility(string sku, TavrinBridge_StorePromotionVisibility visibility, MTXCompletionCallback completionCallback) =>
        Tell("updateStorePromotionVisibility", sku, visibility, new BridgeMTXCompletionCallback(OnMTXCompletionCallback), Key(completionCallback));

    private static void OnMTXCompletionCallback(nint error, nint key)
    {
        // Wrapped before the queueing, so the callback gets an object even after success and has
        // to ask its IsNull.
        var wrapped = new TavrinBridge_Error(error);
        Queue<MTXCompletionCallback>(key, callback => callback(wrapped));
    }

    private static void OnMTXRefreshReceiptCallback(nint error, nint key)
    {
        var wrapped = new TavrinBridge_Error(error);
        Queue<MTXRefreshReceiptCallback>(key, callback => callback(wrapped));
    }

    /// <summary>The store waits for the answer, so the game is asked at once instead of in the next frame.</summary>
    private static int OnMTXPromotedPaymentCallback(nint sku, nint key) =>
        (int)TavrinBridge_CallbackHelper.Get().GetData<MTXPromotedPaymentCallback>(key)(MarshalUtility.ReadString(sku));

    private static void OnMTXPromotedItemsCallback(nint skus, nint error, nint key)
    {
        // The list is copied into managed strings now, so the queued step doesn't read the
        // library's memory. It is passed on whatever the error says, so the callback should look
        // at the error first.
        string[] list = MarshalUtility.ConvertPtrToStringArray(skus, MarshalType.CallbackParam);
        var wrapped = new TavrinBridge_Error(error);
        Queue<MTXPromotedItemsCallback>(key, callback => callback(list, wrapped));
    }

    private static void OnMTXStorePromotionVisibilityCallback(int visibility, nint error, nint key)
    {
        var wrapped = new TavrinBridge_Error(error);
        // A number without a name in the enum gets through the cast unchanged, so a switch over it
        // needs a default.
        Queue<MTXStorePromotionVisibilityCallback>(key, callback => callback((TavrinBridge_StorePromotionVisibility)visibility, wrapped));
    }
}
