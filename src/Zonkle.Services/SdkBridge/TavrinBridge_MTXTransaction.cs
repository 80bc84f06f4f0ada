/*
 * Reads the state of one purchase through its handle, asking the library at each call.
 * TavrinBridge_MTX hands these objects to its callbacks and returns them in its lists. The id from
 * GetTransactionId is what ItemGranted, FinalizeTransaction and ResumeTransaction need to go on
 * with the same purchase.
 */
namespace Zonkle.Services.SdkBridge;

/// <summary>One purchase in the platform's store.</summary>
public sealed class TavrinBridge_MTXTransaction(nint handle) : OwningHandle(handle)
{
    /// <summary>
    /// The numbers come from the library and are cast without a check. State 5 is the one in which
    /// the game has to act, by reporting the grant with ItemGranted.
    /// </summary>
    public enum State
    {
        UNDEFINED = 0,
        USER_INITIATED = 1,
        WAITING_FOR_PREPURCHASE_INFO = 2,
        WAITING_FOR_PLATFORM_RESPONSE = 3,
        WAITING_FOR_VERIFICATION = 4,
        WAITING_FOR_GAME_TO_CONFIRM_ITEM_GRANT = 5,
        WAITING_FOR_PLATFORM_CONSUMPTION = 6,
        COMPLETE = 7,
    }

    public enum Type { PURCHASE = 0, RESTORE = 1 }

    /// <summary>
    /// Never null: a missing id comes back as an empty string.
    /// </summary>
    public string GetTransactionId() => Ask<string?>("getTransactionId") ?? "";

    public string GetItemSku() => Ask<string?>("getItemSku") ?? "";

    public State GetTransactionState() => (State)Ask<int>("getState");

    public Type GetTransactionType() => (Type)Ask<int>("getType");

    public float GetPriceDecimal() => Ask<float>("getPriceDecimal");

    public string? GetItemSellId() => Ask<string?>("getItemSellId");

    /// <summary>Seconds since 1970.</summary>
    public double GetTimestamp() => Ask<double>("getTimestamp");

    public string? GetReceipt() => Ask<string?>("getReceipt");

    /// <summary>Whatever else the store says of it, as JSON.</summary>
    public string? GetAdditionalInfo() => Ask<string?>("getAdditionalInfo");

    public Dictionary<string, object?> GetAdditionalInfoDictionary() => MarshalUtility.ConvertTextToDictionary(GetAdditionalInfo());

    /// <summary>No error exactly when the purchase succeeded.</summary>
    public TavrinBridge_Error GetError() => new(Ask<nint>("getError"));
}
