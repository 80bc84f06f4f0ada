/*
 * Connects the player to a Google account through the platform's library and carries codes for a
 * server between library and game. Requests go out by name together with a static handler and a
 * key that stands for the game's callback. When the library calls the handler, it turns the raw
 * pointers into managed values and queues the callback found under that key. Server codes go the
 * other way round: the library asks, the game's callback gets a reply function, and calling that
 * sends the answer back into the library.
 */
using Zonkle.Engine.Json;
using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>
/// Links the player's id to a Google account. It also tells when its state changes, and asks the game for codes that
/// prove the account to a server.
/// </summary>
public sealed class TavrinBridge_GoogleConnectorService : TavrinBridge_SocialConnectorBase
{
    public delegate void RequestCallback(JsonMap? answer, TavrinBridge_Error? error);

    /// <summary>The game answers by calling <paramref name="reply"/>, in any later frame.</summary>
    public delegate void ServerAuthCodeCallback(string? serverClientId, RequestCallback reply);

    /// <summary>
    /// OnServerAuthCodeCallback spells the same text out in full, because it is static and can't
    /// read this property: change both together.
    /// </summary>
    private protected override string Prefix => "TavrinBridge_SocialConnectorGoogle_";

    /// <summary>
    /// Makes a new object at every call, so keep no state in its fields that a later caller should
    /// find.
    /// </summary>
    public static TavrinBridge_GoogleConnectorService GetComponent() => new();

    public StateChangedListener AddStateChangedListener(StateChangedCallback callback) =>
        new(Ask<nint>("addStateChangedListener", new Action<int, nint>(OnStateChanged), Key(callback)));

    public void RemoveStateChangedListener(StateChangedListener listener)
    {
        // Zero marks a listener that has been removed already, so a second call does nothing.
        if (listener.listener == 0) return;
        Tell("removeStateChangedListener", listener.listener);
        listener.listener = 0;
    }

    public void Connect(IReadOnlyDictionary<string, string?> parameters, string? registrationSource, string? authenticationSource) =>
        Tell("connectBase", parameters, registrationSource, authenticationSource);

    /// <summary>
    /// The overloads differ in the operation they name: this one takes "connect", the one with
    /// sources "connectWithSources", and the one with parameters "connectBase", which passes no
    /// callback.
    /// </summary>
    public void Connect(ServerAuthCodeCallback callback) => Tell("connect", new Action<nint, nint, nint>(OnServerAuthCodeCallback), Key(callback));

    public void Connect(ServerAuthCodeCallback callback, string? registrationSource, string? authenticationSource) =>
        Tell("connectWithSources", new Action<nint, nint, nint>(OnServerAuthCodeCallback), Key(callback), registrationSource, authenticationSource);

    public void RequestServerAuthCode(string serverClientId, RequestCallback callback) =>
        Tell("requestServerAuthCode", serverClientId, new Action<nint, nint, nint>(OnRequestCallback), Key(callback));

    /// <summary>In this part of the library the names of operations begin with a small letter.</summary>
    private protected override T Ask<T>(string operation, params object?[] values) => base.Ask<T>(char.ToLowerInvariant(operation[0]) + operation[1..], values);

    private static void OnStateChanged(int state, nint key) => Queue<StateChangedCallback>(key, callback => callback((State)state));

    /// <summary>
    /// Text and error are taken over before the queueing, so the queued step needs no pointer of
    /// the library's. The error is an object here even after success: ask its IsNull instead of
    /// comparing it with null.
    /// </summary>
    private static void OnRequestCallback(nint text, nint error, nint key)
    {
        JsonText.TryParseMap(MarshalUtility.ReadString(text), out JsonMap? answer);
        var wrapped = new TavrinBridge_Error(error);
        Queue<RequestCallback>(key, callback => callback(answer, wrapped));
    }

    private static void OnServerAuthCodeCallback(nint serverClientId, nint request, nint key)
    {
        string? id = MarshalUtility.ReadString(serverClientId);
        // The reply keeps the library's request pointer until the game calls it, which may be
        // frames later. Nothing else here answers the request. Nulls are replaced on the way:
        // reply(null, null) sends an empty map as JSON and a new, empty error.
        Queue<ServerAuthCodeCallback>(key, callback => callback(id, (answer, error) => SdkLibrary.Call<object?>(
            "TavrinBridge_SocialConnectorGoogle_RequestCallback_Invoke", request, JsonText.Write(answer ?? []), error ?? new TavrinBridge_Error())));
    }
}
