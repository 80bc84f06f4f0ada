namespace Zonkle.Services.SdkBridge;

/// <summary>The numbers by which the publisher's servers know some events. The first digit names the group.</summary>
public enum OrvelloTrackingEventType
{
    EVT_UNDEFINED = -1,
    EVT_APP_START_NORMALLY = 10000,
    EVT_APP_SESSION_START = 10004,
    EVT_APP_RESUME_NORMALLY = 10004,
    EVT_APP_RESUME_FROM_URL = 10010,
    EVT_APP_END_NORMALLY = 20000,
    EVT_APP_SESSION_END = 20003,
    PN_PROMPT_OS = 20008,
    EVT_GC_SIGNON = 80064,
    EVT_GP_SIGNON = 80066,
    EVT_GAME_ERROR_CONNECTIVITY = 90000,
    EVT_GAME_ERROR_GAMEPLAY = 90001,
}

/// <summary>How the publisher's servers name events.</summary>
public static class TavrinBridge_TrackingOrvello
{
    /// <summary>The type of all events that the game makes itself.</summary>
    public const string EVENT_ORVELLO_CUSTOM = "ORVELLOTRACKING::CUSTOM";

    /// <summary>Told while recorded events are being sent.</summary>
    public const string NOTIFICATION_TRACKING_ORVELLO_POSTING_TO_SERVER = "tavrin.notification.trackingimpl.orvello.postingToServer";

    private const string Prefix = "TavrinBridge_TrackingOrvello_";

    public static bool IsSessionStartEventType(int eventType) => SdkLibrary.Call<bool>(Prefix + "isSessionStartEventType", eventType);

    public static bool IsSessionEndEventType(int eventType) => SdkLibrary.Call<bool>(Prefix + "isSessionEndEventType", eventType);

    public static string? GetStringNameForOrvelloTrackingEventType(int type) =>
        SdkLibrary.Call<string?>(Prefix + "getStringNameForOrvelloTrackingEventType", type);
}

/// <summary>Events that one server tells another.</summary>
public static class TavrinBridge_TrackingS2S
{
    public const string EVENT_S2S_CUSTOM = "ORVELLOS2S::CUSTOM";
}
