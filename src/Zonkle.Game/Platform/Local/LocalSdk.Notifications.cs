/*
 * Passes notices from the services to the game's callbacks. The game wraps a callback in a
 * Listener, registers its handle under one or more names, and Notify calls those whose name
 * matches. Unregistering must come before disposing of the listener, because it still finds the
 * Listener through its handle.
 */
using Zonkle.Engine.Json;

namespace Zonkle.Game.Platform.Local;

/// <summary>What the platform's services tell by name, and who hears it.</summary>
public static partial class LocalSdk
{
    private static readonly PerHost<List<(string Name, Listener Listener)>> Listeners = new(_ => []);

    /// <summary>Tells all who listen to a name, in the order in which they registered.</summary>
    public static void Notify(string name, JsonMap userData)
    {
        using var lentName = new MarshalUtility.LentText(name);
        using var lentData = new MarshalUtility.LentText(JsonText.Write(userData));
        // Runs over a copy, since a handler may register or unregister while the loop is under
        // way.
        foreach ((string wanted, Listener listener) in Listeners.Value.ToArray())
            if (wanted == name) listener.Handler(lentName.Pointer, lentData.Pointer, listener.Key);
    }

    private static nint TavrinBridge_NotificationListener_NotificationListener(TavrinBridge_NotificationListener.BridgeNotificationCallback handler, nint key) =>
        Hand(new Listener(handler, key));

    private static void TavrinBridge_NotificationCenter_registerListener(nint name, nint listener) =>
        Listeners.Value.Add((MarshalUtility.ReadString(name)!, Objects.Get<Listener>(listener)));

    private static void TavrinBridge_NotificationCenter_unregisterListener(nint listener)
    {
        if (listener == 0) return;
        Listener gone = Objects.Get<Listener>(listener);
        // Listeners are records and compare by handler and key, so this clears the entry under
        // each name.
        Listeners.Value.RemoveAll(entry => entry.Listener == gone);
        // Tells the game that the callback behind this key is done with.
        Keys.Value.Dispose(gone.Key);
    }

    private static void TavrinBridge_NotificationListener_Dispose(nint listener) => Objects.Free(listener);

    private sealed record Listener(TavrinBridge_NotificationListener.BridgeNotificationCallback Handler, nint Key);
}
