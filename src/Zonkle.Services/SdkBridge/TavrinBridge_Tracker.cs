using Zonkle.Engine.Json;

namespace Zonkle.Services.SdkBridge;

/// <summary>Passes on what the platform's library tells about its records, to all trackers in the order in which they registered.</summary>
public sealed class TavrinBridge_Tracker : ITavrinTracker
{
    /// <summary>What a notice tells.</summary>
    public enum FnType
    {
        /// <summary>With the event as JSON.</summary>
        ON_LOG_EVENT = 0,

        /// <summary>With "1" for on.</summary>
        ON_SET_ENABLE = 1,

        /// <summary>With "1" for on.</summary>
        ON_SET_POST_ENABLE = 2,

        /// <summary>With a JSON object of "key" and "val".</summary>
        ON_SET_CONTEXT_ATTRIB = 3,
    }

    public delegate void BridgeMotraTrackerCallback(int kind, nint data, nint key);

    private static readonly PerHost<TavrinBridge_Tracker> Instance = new(_ => new TavrinBridge_Tracker());

    private readonly List<ITavrinTracker> _trackers = [];
    private bool _trackerRegistered;

    private TavrinBridge_Tracker() { }

    public static TavrinBridge_Tracker Get() => Instance.Value;

    public void registerTracker(ITavrinTracker? tracker)
    {
        if (tracker is null) return;
        SetMotraCallback(OnMotraTrackerCallback);
        if (!_trackers.Contains(tracker)) _trackers.Add(tracker);
    }

    /// <summary>The library goes on sending notices, even when no tracker is left.</summary>
    public void unregisterTracker(ITavrinTracker? tracker)
    {
        if (tracker is not null) _trackers.Remove(tracker);
    }

    public void onSetDefaultEnableState(bool enable, bool postEnable) => TellAll(tracker => tracker.onSetDefaultEnableState(enable, postEnable));

    public void onSetEnable(bool enable) => TellAll(tracker => tracker.onSetEnable(enable));

    public void onSetPostEnable(bool enable) => TellAll(tracker => tracker.onSetPostEnable(enable));

    public void onSetContextAttribute(string? key, object? value) => TellAll(tracker => tracker.onSetContextAttribute(key, value));

    public string onLogEvent(JsonMap eventData)
    {
        TellAll(tracker => tracker.onLogEvent(eventData));
        return "";
    }

    private void SetMotraCallback(BridgeMotraTrackerCallback callback)
    {
        if (_trackerRegistered) return;
        SdkLibrary.Call<object?>("TavrinBridge_TrackingService_setMotraCallback", callback, TavrinBridge_CallbackHelper.Key(callback));
        _trackerRegistered = true;
    }

    /// <summary>The library may call it on any thread.</summary>
    private static void OnMotraTrackerCallback(int kind, nint data, nint key)
    {
        string? text = MarshalUtility.ReadString(data);
        if (Read((FnType)kind, text) is { } notice) TavrinBridge_CallbackHelper.Get().RunOnMainThread(key, () => notice(Get()));
    }

    /// <summary>What is to be told; null for a kind of notice that the game doesn't know.</summary>
    private static Action<ITavrinTracker>? Read(FnType kind, string? text)
    {
        bool isOn = text == "1";
        switch (kind)
        {
            case FnType.ON_LOG_EVENT:
                JsonMap eventData = ReadMap(text);
                return tracker => tracker.onLogEvent(eventData);
            case FnType.ON_SET_ENABLE:
                return tracker => tracker.onSetEnable(isOn);
            case FnType.ON_SET_POST_ENABLE:
                return tracker => tracker.onSetPostEnable(isOn);
            case FnType.ON_SET_CONTEXT_ATTRIB:
                JsonMap attribute = ReadMap(text);
                return tracker => tracker.onSetContextAttribute(attribute.GetText("key"), attribute.GetValueOrDefault("val"));
            default:
                return null;
        }
    }

    private static JsonMap ReadMap(string? text) => JsonText.TryParseMap(text, out JsonMap? map) ? map : [];

    /// <summary>Trackers may come and go meanwhile.</summary>
    private void TellAll(Action<ITavrinTracker> tell)
    {
        foreach (ITavrinTracker tracker in _trackers.ToArray()) tell(tracker);
    }
}
