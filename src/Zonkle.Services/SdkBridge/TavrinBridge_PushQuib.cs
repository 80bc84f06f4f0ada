using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>Registers the device for messages from outside.</summary>
public sealed class TavrinBridge_PushQuib : SdkComponent<TavrinBridge_PushQuib>
{
    public enum DisabledReason { OPT_OUT = 0, GAME_SERVER = 1, REGISTER_FAILURE = 2 }

    public delegate void OnRegistrationSuccessDelegate(int status, string? token);

    public delegate void OnConnectionErrorDelegate(int status, string? message);

    public delegate void OnTrackingSuccessDelegate(int status, string? data);

    public delegate void OnGetInAppSuccessDelegate(int status, string? data);

    /// <summary>Stands for a callback that the game didn't give: its answers are dropped.</summary>
    private static readonly Action Nobody = static () => { };

    /// <param name="userAlias">The player's id with the publisher.</param>
    /// <param name="dateOfBirth">In seconds since 1970.</param>
    /// <param name="sandbox">Whether messages come from the test service.</param>
    public void Start(string? userAlias, double dateOfBirth, bool sandbox) => Start(userAlias, dateOfBirth, sandbox, null, null, null, null);

    public void Start(
        string? userAlias, double dateOfBirth, bool sandbox, OnRegistrationSuccessDelegate? registrationSuccess, OnConnectionErrorDelegate? connectionError,
        OnTrackingSuccessDelegate? trackingSuccess, OnGetInAppSuccessDelegate? getInAppSuccess) =>
        Tell("start", [userAlias, dateOfBirth, sandbox, .. Callbacks(registrationSuccess, connectionError, trackingSuccess, getInAppSuccess)]);

    public void StartDisabled(
        string? userAlias, double dateOfBirth, DisabledReason disabledReason, bool sandbox, OnRegistrationSuccessDelegate? registrationSuccess,
        OnConnectionErrorDelegate? connectionError, OnTrackingSuccessDelegate? trackingSuccess, OnGetInAppSuccessDelegate? getInAppSuccess) =>
        Tell("startDisabled", [userAlias, dateOfBirth, disabledReason, sandbox, .. Callbacks(registrationSuccess, connectionError, trackingSuccess, getInAppSuccess)]);

    public bool getRegistrationStatus() => Ask<bool>("getRegistrationStatus");

    public string? getDisableStatus() => Ask<string?>("getDisableStatus");

    private static object[] Callbacks(
        OnRegistrationSuccessDelegate? registrationSuccess, OnConnectionErrorDelegate? connectionError,
        OnTrackingSuccessDelegate? trackingSuccess, OnGetInAppSuccessDelegate? getInAppSuccess) =>
    [
        Handler<OnRegistrationSuccessDelegate>(static (callback, status, text) => callback(status, text)), Key(registrationSuccess ?? (Delegate)Nobody),
        Handler<OnConnectionErrorDelegate>(static (callback, status, text) => callback(status, text)), Key(connectionError ?? (Delegate)Nobody),
        Handler<OnTrackingSuccessDelegate>(static (callback, status, text) => callback(status, text)), Key(trackingSuccess ?? (Delegate)Nobody),
        Handler<OnGetInAppSuccessDelegate>(static (callback, status, text) => callback(status, text)), Key(getInAppSuccess ?? (Delegate)Nobody),
    ];

    private static Action<int, nint, nint> Handler<T>(Action<T, int, string?> call) where T : Delegate => (status, text, key) =>
    {
        if (Get().GetData<Delegate>(key) == (Delegate)Nobody) return;
        string? said = MarshalUtility.ReadString(text);
        Queue<T>(key, callback => call(callback, status, said));
    };
}
