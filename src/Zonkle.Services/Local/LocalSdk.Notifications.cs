using Zonkle.Engine.Json;

namespace Zonkle.Services.Local;

/// <summary>What the platform's services tell by name, and who hears it.</summary>
public static partial class LocalSdk
{
    private static readonly PerHost<List<(string Name, Listener Listener)>> Listeners = new(_ => []);

    /// <summary>Tells all who listen to a name, in the order in which they registered.</summary>
    public static void Notify(string name, JsonMap userData)
    {
        using var lentName = new MarshalUtility.LentText(name);
        using var lentData = new MarshalUtility.LentText(JsonText.Write(userData));
        foreach ((string wanted, Listener listener) in Listeners.Value.ToArray())
            if (wanted == name) listener.Handler(lentName.Pointer, lentData.Pointer, listener.Key);
    }

    private static Listener TavrinBridge_NotificationListener_NotificationListener(TavrinBridge_NotificationListener.BridgeNotificationCallback handler, nint key) =>
        new(handler, key);

    private static void TavrinBridge_NotificationCenter_registerListener(string name, Listener listener) => Listeners.Value.Add((name, listener));

    private static void TavrinBridge_NotificationCenter_unregisterListener(Listener listener)
    {
        Listeners.Value.RemoveAll(entry => entry.Listener == listener);
        Keys.Value.Dispose(listener.Key);
    }

    private sealed record Listener(TavrinBridge_NotificationListener.BridgeNotificationCallback Handler, nint Key);
}
