namespace Zonkle.Services.SdkBridge;

/// <summary>Runs on the main thread; each call brings a handle of its own.</summary>
public delegate void NetworkConnectionCallback(TavrinBridge_NetworkConnectionHandle connection);

/// <inheritdoc/>
public sealed class TavrinBridge_NetworkConnectionHandle(nint handle)
    : ConnectionHandle<TavrinBridge_HttpRequest, TavrinBridge_HttpResponse, NetworkConnectionCallback>(handle)
{
    /// <summary>The library may call it on any thread.</summary>
    internal static readonly Action<nint, nint> OnNetworkConnection = static (connection, key) =>
    {
        var wrapped = new TavrinBridge_NetworkConnectionHandle(connection);
        TavrinBridge_CallbackHelper.Queue<NetworkConnectionCallback>(key, callback => callback(wrapped));
    };

    private protected override Action<nint, nint> Handler => OnNetworkConnection;
}
