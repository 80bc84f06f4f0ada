using Zonkle.Engine.Json;

namespace Zonkle.Services.Local;

/// <summary>The ways to the <see cref="LocalTracking"/>: events as values by name, and whole ones as JSON.</summary>
public static partial class LocalSdk
{
    private static void TavrinBridge_Tracking_logEvent(string? type, Dictionary<string, string?> parameters)
    {
        if (!LocalTracking.Instance.IsEnabled) return;
        var values = new JsonMap();
        foreach ((string name, string? value) in parameters) values[name] = value;
        LocalTracking.Instance.Record(type ?? "", values);
    }

    private static bool TavrinBridge_Tracking_isEnabled() => LocalTracking.Instance.IsEnabled;

    private static void TavrinBridge_Tracking_setEnabled(bool enable) => LocalTracking.Instance.IsEnabled = enable;

    private static bool TavrinBridge_Tracking_isPostEnabled() => LocalTracking.Instance.IsPostEnabled;

    private static void TavrinBridge_Tracking_setPostEnabled(bool enable) => LocalTracking.Instance.IsPostEnabled = enable;

    private static void TavrinBridge_Tracking_addCustomSessionData(string key, string? value) =>
        LocalTracking.Instance.SetContext(key, value);

    private static void TavrinBridge_Tracking_removeCustomSessionData(string key) => LocalTracking.Instance.RemoveContext(key);

    private static void TavrinBridge_Tracking_setTrackingAttribute(string key, string? value) => TavrinBridge_Tracking_addCustomSessionData(key, value);

    private static string TavrinBridge_Tracking_getSessionId() => LocalTracking.Instance.SessionId;

    private static bool TavrinBridge_Tracking_isTavrinStandardEvent(string? type) =>
        type is not null && type.StartsWith(TavrinBridge_TrackingConstants.STANDARD_EVENT_PREFIX, StringComparison.Ordinal);

    private static bool TavrinBridge_Tracking_isEventTypeEqual(string? type, string? otherType) => type == otherType;

    private static bool TavrinBridge_Tracking_isEventTypeMemberOfSet(string? type, string[] set) => set.Contains(type);

    private static bool TavrinBridge_TrackingOrvello_isSessionStartEventType(int type) => type == (int)OrvelloTrackingEventType.EVT_APP_SESSION_START;

    private static bool TavrinBridge_TrackingOrvello_isSessionEndEventType(int type) => type == (int)OrvelloTrackingEventType.EVT_APP_SESSION_END;

    private static string TavrinBridge_TrackingOrvello_getStringNameForOrvelloTrackingEventType(int type) => ((OrvelloTrackingEventType)type).ToString();

    // The second service. What the player allows holds for both.

    private static LocalError? TavrinBridge_TrackingService_logEvent(string? text) => Record("event", text);

    private static LocalError? TavrinBridge_TrackingService_logFTEvent(string? text) => Record("ftEvent", text);

    private static bool TavrinBridge_TrackingService_isEnabled() => LocalTracking.Instance.IsEnabled;

    private static void TavrinBridge_TrackingService_setEnable(bool enable) => LocalTracking.Instance.IsEnabled = enable;

    private static bool TavrinBridge_TrackingService_isPostEnabled() => LocalTracking.Instance.IsPostEnabled;

    private static void TavrinBridge_TrackingService_setPostEnable(bool enable) => LocalTracking.Instance.IsPostEnabled = enable;

    private static string TavrinBridge_TrackingService_getSessionId() => LocalTracking.Instance.SessionId;

    private static string TavrinBridge_TrackingService_getGameSessionId() => LocalTracking.Instance.SessionId;

    private static void TavrinBridge_TrackingService_setContextAttribute(string? text)
    {
        if (JsonText.TryParseMap(text, out JsonMap? attribute) && attribute.GetText("k") is { } key)
            LocalTracking.Instance.SetContext(key, attribute.GetValueOrDefault("v"));
    }

    private static void TavrinBridge_TrackingService_setPlayerId(string key, string? value) => TavrinBridge_Tracking_addCustomSessionData(key, value);

    private static void TavrinBridge_TrackingService_setMotraCallback(TavrinBridge_Tracker.BridgeMotraTrackerCallback handler, nint key) =>
        LocalTracking.Instance.Noticed += (kind, data) =>
        {
            using var text = new MarshalUtility.LentText(data);
            handler((int)kind, text.Pointer, key);
        };

    private static LocalError? Record(string type, string? text)
    {
        if (!JsonText.TryParseMap(text, out JsonMap? data))
            return new LocalError((int)TavrinBridge_Error.Code.INVALID_ARGUMENT, "The event is no JSON object.");
        LocalTracking.Instance.Record(type, data);
        return null;
    }
}
