using Tracking;
using Zonkle.Engine.Json;

namespace Zonkle.Services.SdkBridge;

/// <summary>The platform's second record: whole events as JSON in place of values by name.</summary>
public sealed class TavrinBridge_TrackingService : SdkComponent<TavrinBridge_TrackingService>
{
    public const string TAVRIN_NOTIFICATION_TRACKING2_POST_RESULTS = "tavrin.notification.tracking2.postresults";
    public const string TAVRIN_NOTIFICATION_TRACKING2_ERRORS = "tavrin.notification.tracking2.errors";

    public static TavrinBridge_TrackingService GetService() => new();

    /// <summary>Hands an event over; the error tells whether it could be read.</summary>
    public TavrinBridge_Error LogEvent(string eventData) => Log("logEvent", eventData);

    /// <summary>Hands a record over, unless it lacks something: then it isn't sent, and the error says what.</summary>
    public TavrinBridge_Error LogEvent(YeloEvent record) => Log("logEvent", record);

    /// <inheritdoc cref="LogEvent(string)"/>
    public TavrinBridge_Error LogFTEvent(string eventData) => Log("logFTEvent", eventData);

    /// <inheritdoc cref="LogEvent(YeloEvent)"/>
    public TavrinBridge_Error LogFTEvent(YeloEvent record) => Log("logFTEvent", record);

    public bool IsEnabled() => Ask<bool>("isEnabled");

    public void SetEnable(bool enable) => Tell("setEnable", enable);

    public bool IsPostEnabled() => Ask<bool>("isPostEnabled");

    public void SetPostEnable(bool enable) => Tell("setPostEnable", enable);

    public string? GetSessionId() => Ask<string?>("getSessionId");

    public string? GetGameSessionId() => Ask<string?>("getGameSessionId");

    /// <summary>Adds a value to every event from now on.</summary>
    public void SetContextAttribute(string key, object? value) => Tell("setContextAttribute", JsonText.Write(new JsonMap { ["k"] = key, ["v"] = value }));

    public void SetPlayerId(string key, string value) => Tell("setPlayerId", key, value);

    public void registerTracker(ITavrinTracker? tracker) => TavrinBridge_Tracker.Get().registerTracker(tracker);

    public void unregisterTracker(ITavrinTracker? tracker) => TavrinBridge_Tracker.Get().unregisterTracker(tracker);

    private static TavrinBridge_Error Log(string operation, YeloEvent record)
    {
        TavrinBridge_Error error = record.getError();
        if (!error.IsNull()) return error;
        error.Dispose();
        return Log(operation, record.getJsonString());
    }

    private static TavrinBridge_Error Log(string operation, string eventData) => Ask<TavrinBridge_Error>(operation, eventData);
}
