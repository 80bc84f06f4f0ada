/*
 * Builds the record of a download. Its constructor requires four texts that name the item and its
 * state, and the setters add optional numbers. The nested classes offer texts for these parameters
 * and for setStatusCode of the base.
 */
namespace Tracking;

/// <summary>Something is loaded from a server.</summary>
public sealed class YeloDownloadEvent : YeloEvent
{
    public YeloDownloadEvent(string? itemId, string? itemType, string? itemPlatform, string? status) : base("download")
    {
        addRequiredParameterAsString("item_id", itemId);
        addRequiredParameterAsString("item_type", itemType);
        addRequiredParameterAsString("item_platform", itemPlatform);
        // Each of the four is checked by itself, so two empty ones give two lines in getError.
        addRequiredParameterAsString("status", status);
    }

    public void setDuration(uint value) => addParameterAsUInt("dur", value);

    /// <summary>
    /// A percentage of 0 leaves the key out, as does a duration or download id of 0.
    /// </summary>
    public void setPercent(float value) => addParameterAsFloat("percent", value);

    public void setDownloadId(long value) => addParameterAsLong("download_id", value);

    public static class ItemPlatform
    {
        public const string PC = "pc", MAC = "mac", WEB = "web";
    }

    public static class Status
    {
        public const string START = "start", FINISH = "finish", ERROR_STATUS = "error", PAUSE = "pause", CANCEL = "cancel";
    }

    public static class StatusCode
    {
        public const string AUTOMATIC = "automatic", MANUAL = "manual", NETWORK = "network", LOGOUT = "logout", EXIT = "exit";
    }

    public static class ItemType
    {
        public const string OFFER_ID = "offer_id", PROJECTID = "projectid", SELLID = "sellid";
    }
}
