using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;
using static Zonkle.Services.SdkBridge.TavrinBridge_OrvelloNetworkConnectionHandle;

namespace Zonkle.Services.SdkBridge;

/// <summary>Runs on the main thread; each call brings a handle of its own.</summary>
public delegate void OrvelloNetworkConnectionCallback(TavrinBridge_OrvelloNetworkConnectionHandle connection);

/// <summary>Sends requests to the publisher's servers.</summary>
public sealed class TavrinBridge_OrvelloNetwork : SdkComponent<TavrinBridge_OrvelloNetwork>
{
    public enum TavrinBridge_OrvelloNetwork_Status { STATUS_UNKNOWN = 0, STATUS_NONE = 1, STATUS_DEAD = 2, STATUS_OK = 3 }

    public TavrinBridge_OrvelloNetworkConnectionHandle SendGetRequest(
        string baseUrl, string api, IReadOnlyDictionary<string, string?>? urlParameters, OrvelloNetworkConnectionCallback callback) =>
        Ask<TavrinBridge_OrvelloNetworkConnectionHandle>("sendGetRequest", baseUrl, api, urlParameters, OnOrvelloNetworkConnection, Key(callback));

    public TavrinBridge_OrvelloNetworkConnectionHandle SendPostRequest(
        string baseUrl, string api, IReadOnlyDictionary<string, string?>? urlParameters, string? jsonPostBody, OrvelloNetworkConnectionCallback callback) =>
        Ask<TavrinBridge_OrvelloNetworkConnectionHandle>("sendPostRequest", baseUrl, api, urlParameters, jsonPostBody, OnOrvelloNetworkConnection, Key(callback));

    public void SendRequest(TavrinBridge_OrvelloRequest request, OrvelloNetworkConnectionCallback callback)
    {
        ArgumentNullException.ThrowIfNull(request);
        Tell("sendRequest", request, OnOrvelloNetworkConnection, Key(callback));
    }
}

/// <inheritdoc/>
public sealed class TavrinBridge_OrvelloNetworkConnectionHandle(nint handle)
    : ConnectionHandle<TavrinBridge_OrvelloRequest, TavrinBridge_OrvelloResponse, OrvelloNetworkConnectionCallback>(handle)
{
    /// <summary>The library may call it on any thread.</summary>
    internal static readonly Action<nint, nint> OnOrvelloNetworkConnection = static (connection, key) =>
    {
        var wrapped = new TavrinBridge_OrvelloNetworkConnectionHandle(connection);
        Queue<OrvelloNetworkConnectionCallback>(key, callback => callback(wrapped));
    };

    private protected override Action<nint, nint> Handler => OnOrvelloNetworkConnection;
}
