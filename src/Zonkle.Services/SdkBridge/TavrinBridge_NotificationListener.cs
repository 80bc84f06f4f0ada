using Zonkle.Engine.Json;

namespace Zonkle.Services.SdkBridge;

/// <summary>Runs on the main thread when the platform's library tells something; the data may be empty.</summary>
public delegate void NotificationCallback(string name, Dictionary<string, object?> userData, TavrinBridge_NotificationListener listener);

/// <summary>Hears what the platform's library tells under one or several names.</summary>
public sealed class TavrinBridge_NotificationListener(nint handle = 0) : OwningHandle(handle)
{
    private readonly NotificationCallback? _callback;

    public TavrinBridge_NotificationListener(NotificationCallback callback) : this() => _callback = callback;

    /// <summary>How the library calls: the name and a JSON text, both its own, and the listener's key.</summary>
    internal delegate void BridgeNotificationCallback(nint name, nint userData, nint key);

    /// <summary>The listener's key among the callbacks; 0 before it is registered and after it is unregistered.</summary>
    public nint DataPtr { get; private set; }

    internal void EnsureInitialized()
    {
        ObjectDisposedException.ThrowIf(IsClosed, this);
        if (!IsInvalid) return;
        DataPtr = TavrinBridge_CallbackHelper.Get().MakeCallbackData(this);
        SetHandle(SdkLibrary.Call<nint>("TavrinBridge_NotificationListener_NotificationListener", new BridgeNotificationCallback(OnNotificationCallback), DataPtr));
    }

    /// <summary>Ends the listening for good: this listener can't be registered again.</summary>
    internal void Unregister()
    {
        if (DataPtr == 0) return;
        DataPtr = 0;
        Dispose();
    }

    private static void OnNotificationCallback(nint name, nint userData, nint key)
    {
        string said = MarshalUtility.ReadString(name)!;
        JsonText.TryParseMap(MarshalUtility.ReadString(userData), out JsonMap? data);
        TavrinBridge_CallbackHelper helper = TavrinBridge_CallbackHelper.Get();
        var listener = helper.GetData<TavrinBridge_NotificationListener>(key);
        helper.RunOnMainThread(key, () => listener.Hear(said, MarshalUtility.ConvertJsonToDictionary(data)));
    }

    private void Hear(string name, Dictionary<string, object?> userData) => _callback?.Invoke(name, userData, this);
}
