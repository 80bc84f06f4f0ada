using Zonkle.Engine.Json;

namespace Zonkle.Services.SdkBridge;

/// <summary>What the library has written down about itself.</summary>
public sealed class TavrinBridge_OperationalTelemetryDispatch : SdkComponent<TavrinBridge_OperationalTelemetryDispatch>
{
    public const string EVENTTYPE_TRACKING_ORVELLO_PAYLOADS = "com.qz.tavrin.trackingimpl.orvello";
    public const string EVENTTYPE_NETWORK_METRICS = "com.qz.tavrin.network";
    public const string NOTIFICATION_OT_EVENT_THRESHOLD_WARNING = "tavrin.notification.ot.eventthresholdwarning";

    public TavrinBridge_OperationalTelemetryEvent[] GetEvents(string type) =>
        MarshalUtility.ConvertPtrToArray(Ask<nint>("getEvents", type), static handle => new TavrinBridge_OperationalTelemetryEvent(handle));

    public void SetMaxEventCount(string type, int count) => Tell("setMaxEventCount", type, count);

    public int GetMaxEventCount(string type) => Ask<int>("getMaxEventCount", type);
}

/// <summary>One event of the library about itself.</summary>
public sealed class TavrinBridge_OperationalTelemetryEvent(nint handle) : OwningHandle(handle)
{
    public string? GetEventType() => Ask<string?>("getEventType");

    public double GetLoggedTime() => Ask<double>("getLoggedTime");

    public string? GetEventDictionaryString() => Ask<string?>("getEventDictionary");

    /// <summary>Empty when it holds no JSON object.</summary>
    public JsonMap GetEventDictionary() => JsonText.TryParseMap(GetEventDictionaryString(), out JsonMap? values) ? values : [];
}
