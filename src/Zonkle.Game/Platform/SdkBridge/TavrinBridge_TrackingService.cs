/*
 * Sends whole events to the platform's library, either as ready JSON text or as a YeloEvent that
 * is checked first. The public log methods only choose the operation; the two Log overloads do the
 * work, the record one ending in the text one. Switches, session ids, context values and the
 * player id go straight to library entries, while trackers go to the shared TavrinBridge_Tracker.
 * The service keeps no state, so GetService can return a new object at each call.
 */
using Tracking;
using Zonkle.Engine.Json;

namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>The platform's second record: whole events as JSON in place of values by name.</summary>
public sealed class TavrinBridge_TrackingService
{
    public const string TAVRIN_NOTIFICATION_TRACKING2_POST_RESULTS = "tavrin.notification.tracking2.postresults";
    public const string TAVRIN_NOTIFICATION_TRACKING2_ERRORS = "tavrin.notification.tracking2.errors";

    /// <summary>
    /// Keeps these entries apart from those of TavrinBridge_Tracking, which uses some of the same
    /// operation names: "isEnabled" becomes "TavrinBridge_TrackingService_isEnabled" here.
    /// </summary>
    private const string Prefix = "TavrinBridge_TrackingService_";

    public static TavrinBridge_TrackingService GetService() => new();

    /// <summary>Hands an event over; the error tells whether it could be read.</summary>
    public TavrinBridge_Error LogEvent(string eventData) => Log("logEvent", eventData);

    /// <summary>Hands a record over, unless it lacks something: then it isn't sent, and the error says what.</summary>
    public TavrinBridge_Error LogEvent(YeloEvent record) => Log("logEvent", record);

    /// <inheritdoc cref="LogEvent(string)"/>
    public TavrinBridge_Error LogFTEvent(string eventData) => Log("logFTEvent", eventData);

    /// <inheritdoc cref="LogEvent(YeloEvent)"/>
    public TavrinBridge_Error LogFTEvent(YeloEvent record) => Log("logFTEvent", record);

    public bool IsEnabled() => SdkLibrary.Entry<Func<bool>>(Prefix + "isEnabled")();

    public void SetEnable(bool enable) => SdkLibrary.Entry<Action<bool>>(Prefix + "setEnable")(enable);

    public bool IsPostEnabled() => SdkLibrary.Entry<Func<bool>>(Prefix + "isPostEnabled")();

    public void SetPostEnable(bool enable) => SdkLibrary.Entry<Action<bool>>(Prefix + "setPostEnable")(enable);

    public string? GetSessionId() => MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint>>(Prefix + "getSessionId")());

    public string? GetGameSessionId() => MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint>>(Prefix + "getGameSessionId")());

    /// <summary>Adds a value to every event from now on.</summary>
    public void SetContextAttribute(string key, object? value)
    {
        // The entry takes a single text, so key and value travel together in one JSON object: key
        // "level" with value 12 gives k = "level" and v = 12.
        using var text = new MarshalUtility.LentText(JsonText.Write(new JsonMap { ["k"] = key, ["v"] = value }));
        SdkLibrary.Entry<Action<nint>>(Prefix + "setContextAttribute")(text.Pointer);
    }

    public void SetPlayerId(string key, string value)
    {
        using var keyText = new MarshalUtility.LentText(key);
        using var valueText = new MarshalUtility.LentText(value);
        SdkLibrary.Entry<Action<nint, nint>>(Prefix + "setPlayerId")(keyText.Pointer, valueText.Pointer);
    }

    /// <summary>
    /// Registration isn't tied to this object, so a tracker can be removed through another service
    /// object than the one that added it.
    /// </summary>
    public void registerTracker(ITavrinTracker? tracker) => TavrinBridge_Tracker.Get().registerTracker(tracker);

    public void unregisterTracker(ITavrinTracker? tracker) => TavrinBridge_Tracker.Get().unregisterTracker(tracker);

    private static TavrinBridge_Error Log(string operation, YeloEvent record)
    {
        TavrinBridge_Error error = record.getError();
        // A record with a real error stops here, before its JSON is built, and the caller receives
        // that error to dispose of.
        if (!error.IsNull()) return error;
        // The null error is still an object to be released; the caller gets the library's own
        // error in its place.
        error.Dispose();
        return Log(operation, record.getJsonString());
    }

    private static TavrinBridge_Error Log(string operation, string eventData)
    {
        using var text = new MarshalUtility.LentText(eventData);
        return new TavrinBridge_Error(SdkLibrary.Entry<Func<nint, nint>>(Prefix + operation)(text.Pointer));
    }
}
