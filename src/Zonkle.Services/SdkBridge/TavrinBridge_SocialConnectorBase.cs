namespace Zonkle.Services.SdkBridge;

/// <summary>Links the player's id with the publisher to an account elsewhere. The game has its own ways to sign in.</summary>
public abstract class TavrinBridge_SocialConnectorBase
{
    public enum State { CONNECTED = 0, DISCONNECTED = 1 }

    public delegate void StateChangedCallback(State state);

    /// <summary>What the names of its entries begin with; the operation follows.</summary>
    private protected abstract string Prefix { get; }

    public void Disconnect() => Tell("Disconnect");

    public State GetState() => Ask<State>("GetState");

    public Dictionary<string, string?> GetParameters() => Ask<Dictionary<string, string?>>("GetParameters");

    private protected virtual T Ask<T>(string operation, params object?[] values) => SdkLibrary.Call<T>(Prefix + operation, values);

    private protected void Tell(string operation, params object?[] values) => Ask<object?>(operation, values);

    /// <summary>Names a callback that hears of changes; 0 once it is removed.</summary>
    public sealed class StateChangedListener(nint listener)
    {
        public nint listener { get; internal set; } = listener;
    }
}
