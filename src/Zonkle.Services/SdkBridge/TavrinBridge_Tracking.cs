namespace Zonkle.Services.SdkBridge;

/// <summary>The platform's own record of what happens in the game, as far as the player allows one.</summary>
public sealed class TavrinBridge_Tracking : SdkComponent<TavrinBridge_Tracking>
{
    /// <summary>Hands an event over, with all its values; a missing one arrives as the empty text.</summary>
    public void LogEvent(string type, IReadOnlyDictionary<string, string?>? parameters) => Tell("logEvent", type, parameters);

    public bool IsEnabled() => Ask<bool>("isEnabled");

    public void SetEnabled(bool enable) => Tell("setEnabled", enable);

    /// <summary>Whether what was recorded may be sent.</summary>
    public bool IsPostEnabled() => Ask<bool>("isPostEnabled");

    public void SetPostEnabled(bool enable) => Tell("setPostEnabled", enable);

    // What every event carries besides its own values

    public void AddCustomSessionValue(string key, string value) => Tell("addCustomSessionData", key, value);

    public void RemoveCustomSessionValue(string key) => Tell("removeCustomSessionData", key);

    /// <summary>The library has no such operation: the values stay.</summary>
    public void ClearCustomSessionData() { }

    public void SetTrackingAttribute(string key, string value) => Tell("setTrackingAttribute", key, value);

    public string? GetSessionId() => Ask<string?>("getSessionId");

    // Types of events

    public static bool IsTavrinStandardEvent(string type) => Ask<bool>("isTavrinStandardEvent", type);

    public static bool IsEventTypeEqual(string @event, string otherEvent) => Ask<bool>("isEventTypeEqual", @event, otherEvent);

    public static bool IsEventTypeMemberOfSet(string @event, IReadOnlyCollection<string> eventTypeSet) => Ask<bool>("isEventTypeMemberOfSet", @event, eventTypeSet);
}
