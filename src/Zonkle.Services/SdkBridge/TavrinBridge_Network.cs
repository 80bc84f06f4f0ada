/*
 * Sends HTTP requests through the platform's library and reports the state of the network. The
 * send methods pass the shared handler OnNetworkConnection and the key of the caller's callback;
 * the handler wraps the connection and queues that callback for the main thread. SendRequest takes
 * a prepared request, while the other two need just a URL.
 */
using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;
using static Zonkle.Services.SdkBridge.TavrinBridge_NetworkConnectionHandle;

namespace Zonkle.Services.SdkBridge;

/// <summary>Sends requests over HTTP, and knows whether there is a network.</summary>
public sealed class TavrinBridge_Network : SdkComponent<TavrinBridge_Network>
{
    public enum TavrinBridge_Network_Status { STATUS_UNKNOWN = 0, STATUS_NONE = 1, STATUS_DEAD = 2, STATUS_OK = 3 }

    /// <summary>The callback comes once, whatever becomes of the request; nobody needs to hold on to what this returns.</summary>
    public TavrinBridge_NetworkConnectionHandle SendRequest(TavrinBridge_HttpRequest request, NetworkConnectionCallback callback)
    {
        // Checked first, so that a null request throws before Key is called for the callback.
        ArgumentNullException.ThrowIfNull(request);
        return Ask<TavrinBridge_NetworkConnectionHandle>("sendRequest", request, OnNetworkConnection, Key(callback));
    }

    /// <summary>
    /// Takes no request object, so headers or a time-out of one's own need SendRequest.
    /// </summary>
    public TavrinBridge_NetworkConnectionHandle SendGetRequest(string url, NetworkConnectionCallback callback) =>
        Ask<TavrinBridge_NetworkConnectionHandle>("sendGetRequest", url, OnNetworkConnection, Key(callback));

    public TavrinBridge_NetworkConnectionHandle SendPostRequest(string url, byte[]? data, NetworkConnectionCallback callback) =>
        Ask<TavrinBridge_NetworkConnectionHandle>("sendPostRequest", url, data, OnNetworkConnection, Key(callback));

    public TavrinBridge_Network_Status GetNetworkStatus() => Ask<TavrinBridge_Network_Status>("getNetworkStatus");

    public bool IsNetworkWifi() => Ask<bool>("isNetworkWifi");

    /// <summary>
    /// Returns no status itself; read it with GetNetworkStatus.
    /// </summary>
    public void ForceRedetectNetworkStatus() => Tell("forceRedetectNetworkStatus");
}
