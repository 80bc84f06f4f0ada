using Zonkle.Engine.Json;

namespace Zonkle.Services.SdkBridge;

/// <summary>Where one subscribes to what the platform's library tells.</summary>
public static class TavrinBridge_NotificationCenter
{
    /// <summary>A listener may hear several names.</summary>
    public static void RegisterListener(string notification, TavrinBridge_NotificationListener listenerWrapper)
    {
        ArgumentNullException.ThrowIfNull(listenerWrapper);
        listenerWrapper.EnsureInitialized();
        SdkLibrary.Call<object?>("TavrinBridge_NotificationCenter_registerListener", notification, listenerWrapper);
    }

    /// <summary>Ends all that a listener hears; to listen again takes a new one.</summary>
    public static void UnregisterListener(TavrinBridge_NotificationListener listenerWrapper)
    {
        ArgumentNullException.ThrowIfNull(listenerWrapper);
        SdkLibrary.Call<object?>("TavrinBridge_NotificationCenter_unregisterListener", listenerWrapper);
        listenerWrapper.Unregister();
    }

    public static string UserDataToString(Dictionary<string, object?> userData) => JsonText.Write(MarshalUtility.ConvertDictionaryToJson(userData));
}
