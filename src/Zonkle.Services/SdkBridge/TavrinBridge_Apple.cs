using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>Signing in with an Apple account.</summary>
public sealed class TavrinBridge_Apple : SdkComponent<TavrinBridge_Apple>
{
    public enum State { LOGGED_IN = 0, LOGGED_OUT = 1 }

    /// <summary>Only <see cref="TavrinBridge_Error.Code.NOT_A_ERROR"/> is a success.</summary>
    public delegate void RequestCallback(TavrinBridge_Error error);

    public State GetState() => Ask<State>("getState");

    public void Login(RequestCallback callback) => Tell("login", new Action<nint, nint>(OnRequest), Key(callback));

    public void Logout() => Tell("logout");

    public string? GetUserId() => Ask<string?>("getUserId");

    private static void OnRequest(nint error, nint key)
    {
        var wrapped = new TavrinBridge_Error(error);
        Queue<RequestCallback>(key, callback => callback(wrapped));
    }
}
