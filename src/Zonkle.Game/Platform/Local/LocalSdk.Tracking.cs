/*
 * Brings the game's events to the LocalTracking. Two families of entries lead to the same
 * instance: Tracking takes an event as arrays of keys and values, TrackingService takes it as JSON
 * text. They therefore share the switches, the session id and the context, and a change made
 * through one shows in the other.
 */
using System.Runtime.InteropServices;
using Zonkle.Engine.Json;

namespace Zonkle.Game.Platform.Local;

/// <summary>The ways to the <see cref="LocalTracking"/>: events as values by name, and whole ones as JSON.</summary>
public static partial class LocalSdk
{
    private static void TavrinBridge_Tracking_logEvent(nint type, TavrinBridge_Map parameters)
    {
        // Checked first, so that a switched-off tracker doesn't spend time reading the arrays.
        if (!LocalTracking.Instance.IsEnabled) return;
        var values = new JsonMap();
        // The arrays run side by side: the key at place i belongs to the value at place i. A value
        // may be null, a key may not.
        for (int i = 0; i < parameters.length; i++) values[TextAt(parameters.keys, i)!] = TextAt(parameters.values, i);
        LocalTracking.Instance.Record(MarshalUtility.ReadString(type) ?? "", values);

        // Each place holds a pointer to a text, so the offset is the place times the pointer size:
        // place 2 lies at byte 16 in a 64-bit process.
        static string? TextAt(nint array, int place) => MarshalUtility.ReadString(Marshal.ReadIntPtr(array, place * nint.Size));
    }

    private static bool TavrinBridge_Tracking_isEnabled() => LocalTracking.Instance.IsEnabled;

    private static void TavrinBridge_Tracking_setEnabled(bool enable) => LocalTracking.Instance.IsEnabled = enable;

    private static bool TavrinBridge_Tracking_isPostEnabled() => LocalTracking.Instance.IsPostEnabled;

    private static void TavrinBridge_Tracking_setPostEnabled(bool enable) => LocalTracking.Instance.IsPostEnabled = enable;

    /// <summary>
    /// Session data, tracking attributes and the player's id all end up in one context by way of
    /// this method, so equal keys from any of them meet there.
    /// </summary>
    private static void TavrinBridge_Tracking_addCustomSessionData(nint key, nint value) =>
        LocalTracking.Instance.SetContext(MarshalUtility.ReadString(key)!, MarshalUtility.ReadString(value));

    private static void TavrinBridge_Tracking_removeCustomSessionData(nint key) => LocalTracking.Instance.RemoveContext(MarshalUtility.ReadString(key)!);

    private static void TavrinBridge_Tracking_setTrackingAttribute(nint key, nint value) => TavrinBridge_Tracking_addCustomSessionData(key, value);

    private static nint TavrinBridge_Tracking_getSessionId() => HandText(LocalTracking.Instance.SessionId);

    /// <summary>
    /// A type without text is no standard event. The comparison is ordinal, so upper and lower case
    /// differ.
    /// </summary>
    private static bool TavrinBridge_Tracking_isTavrinStandardEvent(nint type) =>
        MarshalUtility.ReadString(type) is { } text && text.StartsWith(TavrinBridge_TrackingConstants.STANDARD_EVENT_PREFIX, StringComparison.Ordinal);

    /// <summary>
    /// Compares the texts and not the pointers, as the same type may lie at two addresses.
    /// </summary>
    private static bool TavrinBridge_Tracking_isEventTypeEqual(nint type, nint otherType) =>
        MarshalUtility.ReadString(type) == MarshalUtility.ReadString(otherType);

    /// <summary>
    /// The set is an array of text pointers without a length; a 0 marks its end and must be there,
    /// or the loop reads on past it.
    /// </summary>
    private static bool TavrinBridge_Tracking_isEventTypeMemberOfSet(nint type, nint set)
    {
        // No set at all counts as an empty one.
        if (set == 0) return false;
        for (int i = 0; Marshal.ReadIntPtr(set, i * nint.Size) is var member and not 0; i++)
            if (TavrinBridge_Tracking_isEventTypeEqual(type, member)) return true;
        return false;
    }

    private static bool TavrinBridge_TrackingOrvello_isSessionStartEventType(int type) => type == (int)OrvelloTrackingEventType.EVT_APP_SESSION_START;

    private static bool TavrinBridge_TrackingOrvello_isSessionEndEventType(int type) => type == (int)OrvelloTrackingEventType.EVT_APP_SESSION_END;

    /// <summary>
    /// A number without a member in the enum comes back as its digits.
    /// </summary>
    private static nint TavrinBridge_TrackingOrvello_getStringNameForOrvelloTrackingEventType(int type) => HandText(((OrvelloTrackingEventType)type).ToString());

    // The second service. What the player allows holds for both.

    private static nint TavrinBridge_TrackingService_logEvent(nint text) => Record("event", text);

    /// <summary>
    /// Differs from logEvent just in the type under which the event is recorded.
    /// </summary>
    private static nint TavrinBridge_TrackingService_logFTEvent(nint text) => Record("ftEvent", text);

    private static bool TavrinBridge_TrackingService_isEnabled() => LocalTracking.Instance.IsEnabled;

    private static void TavrinBridge_TrackingService_setEnable(bool enable) => LocalTracking.Instance.IsEnabled = enable;

    private static bool TavrinBridge_TrackingService_isPostEnabled() => LocalTracking.Instance.IsPostEnabled;

    private static void TavrinBridge_TrackingService_setPostEnable(bool enable) => LocalTracking.Instance.IsPostEnabled = enable;

    private static nint TavrinBridge_TrackingService_getSessionId() => HandText(LocalTracking.Instance.SessionId);

    /// <summary>
    /// There is one session here, so this is the same id as getSessionId gives.
    /// </summary>
    private static nint TavrinBridge_TrackingService_getGameSessionId() => HandText(LocalTracking.Instance.SessionId);

    /// <summary>
    /// Expects a map with the name under "k" and the value under "v": {"k":"level","v":12} sets
    /// level to 12. Text that doesn't parse or lacks "k" is passed over silently, as this entry
    /// returns nothing. Without "v" the context gets null.
    /// </summary>
    private static void TavrinBridge_TrackingService_setContextAttribute(nint text)
    {
        if (JsonText.TryParseMap(MarshalUtility.ReadString(text), out JsonMap? attribute) && attribute.GetText("k") is { } key)
            LocalTracking.Instance.SetContext(key, attribute.GetValueOrDefault("v"));
    }

    private static void TavrinBridge_TrackingService_setPlayerId(nint key, nint value) => TavrinBridge_Tracking_addCustomSessionData(key, value);

    /// <summary>
    /// Subscribes the handler beside those already there; the kind crosses as a number.
    /// </summary>
    private static void TavrinBridge_TrackingService_setMotraCallback(TavrinBridge_Tracker.BridgeMotraTrackerCallback handler, nint key) =>
        LocalTracking.Instance.Noticed += (kind, data) =>
        {
            // Lent for this one call; a handler that needs the text later must copy it.
            using var text = new MarshalUtility.LentText(data);
            handler((int)kind, text.Pointer, key);
        };

    /// <summary>
    /// Gives 0 when the event was recorded, otherwise the handle of an error, which the caller
    /// releases with TavrinBridge_Error_Dispose.
    /// </summary>
    private static nint Record(string type, nint text)
    {
        if (!JsonText.TryParseMap(MarshalUtility.ReadString(text), out JsonMap? data))
            return Hand(new LocalError((int)TavrinBridge_Error.Code.INVALID_ARGUMENT, "The event is no JSON object."));
        LocalTracking.Instance.Record(type, data);
        return 0;
    }
}
