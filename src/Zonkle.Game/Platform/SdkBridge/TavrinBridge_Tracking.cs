/*
 * Passes events, switches and session values to the library's entries, whose names are the prefix
 * and an operation. Nothing is stored here, so a new object from GetComponent works on the same
 * library record as an older one. Single texts are lent and freed when the method ends, while the
 * map of event values and the set of event types are built for the call and need their own freeing
 * after it. Pass serves the two operations that take a key and a value.
 */
namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>The platform's own record of what happens in the game, as far as the player allows one.</summary>
public sealed class TavrinBridge_Tracking
{
    private const string Prefix = "TavrinBridge_Tracking_";

    public static TavrinBridge_Tracking GetComponent() => new();

    /// <summary>Hands an event over, with all its values; a missing one arrives as the empty text.</summary>
    public void LogEvent(string type, IReadOnlyDictionary<string, string?>? parameters)
    {
        using var text = new MarshalUtility.LentText(type);
        // The map holds native memory that no using statement covers, so it has to stay whole
        // until logEvent has returned and be freed after that.
        TavrinBridge_Map map = MarshalUtility.ConvertDictionaryToMap(parameters);
        SdkLibrary.Entry<Action<nint, TavrinBridge_Map>>(Prefix + "logEvent")(text.Pointer, map);
        MarshalUtility.Free(map);
    }

    public bool IsEnabled() => SdkLibrary.Entry<Func<bool>>(Prefix + "isEnabled")();

    public void SetEnabled(bool enable) => SdkLibrary.Entry<Action<bool>>(Prefix + "setEnabled")(enable);

    /// <summary>Whether what was recorded may be sent.</summary>
    public bool IsPostEnabled() => SdkLibrary.Entry<Func<bool>>(Prefix + "isPostEnabled")();

    public void SetPostEnabled(bool enable) => SdkLibrary.Entry<Action<bool>>(Prefix + "setPostEnabled")(enable);

    // What every event carries besides its own values

    public void AddCustomSessionValue(string key, string value) => Pass("addCustomSessionData", key, value);

    public void RemoveCustomSessionValue(string key)
    {
        using var text = new MarshalUtility.LentText(key);
        SdkLibrary.Entry<Action<nint>>(Prefix + "removeCustomSessionData")(text.Pointer);
    }

    /// <summary>The library has no such operation: the values stay.</summary>
    public void ClearCustomSessionData() { }

    public void SetTrackingAttribute(string key, string value) => Pass("setTrackingAttribute", key, value);

    public string? GetSessionId() => MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint>>(Prefix + "getSessionId")());

    // Types of events

    public static bool IsTavrinStandardEvent(string type)
    {
        using var text = new MarshalUtility.LentText(type);
        return SdkLibrary.Entry<Func<nint, bool>>(Prefix + "isTavrinStandardEvent")(text.Pointer);
    }

    public static bool IsEventTypeEqual(string @event, string otherEvent)
    {
        using var text = new MarshalUtility.LentText(@event);
        using var otherText = new MarshalUtility.LentText(otherEvent);
        // The library decides what counts as equal, so the answer need not match a plain
        // comparison of the two strings.
        return SdkLibrary.Entry<Func<nint, nint, bool>>(Prefix + "isEventTypeEqual")(text.Pointer, otherText.Pointer);
    }

    public static bool IsEventTypeMemberOfSet(string @event, IReadOnlyCollection<string> eventTypeSet)
    {
        using var text = new MarshalUtility.LentText(@event);
        nint set = MarshalUtility.ConvertArrayToPtr(eventTypeSet);
        // The answer is kept in a local because the native set must outlive the call and still be
        // freed before the method returns.
        bool isMember = SdkLibrary.Entry<Func<nint, nint, bool>>(Prefix + "isEventTypeMemberOfSet")(text.Pointer, set);
        MarshalUtility.FreeArray(set);
        return isMember;
    }

    private static void Pass(string operation, string key, string value)
    {
        using var keyText = new MarshalUtility.LentText(key);
        using var valueText = new MarshalUtility.LentText(value);
        // SdkLibrary keeps one delegate per full name and casts it to the type asked for. An
        // operation passed here must therefore be requested as Action<nint, nint> everywhere, or
        // the cast throws.
        SdkLibrary.Entry<Action<nint, nint>>(Prefix + operation)(keyText.Pointer, valueText.Pointer);
    }
}
