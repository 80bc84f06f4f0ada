using System.Runtime.InteropServices;

namespace Zonkle.Services.Local;

/// <summary>
/// The entries of the platform's library that the game calls, under their own names. They only pass on; the services
/// behind them do the work.
/// </summary>
public static partial class LocalSdk
{
    /// <summary>
    /// Everything that was handed over and not released yet. It is no game's state, so all hosts can share it.
    /// </summary>
    private static readonly HandleTable Objects = new();

    private static readonly PerHost<CallbackKeys> Keys = new(_ => new CallbackKeys());

    // Callbacks

    /// <summary>Not needed: no answer is ever taken back here.</summary>
    private static void TavrinBridge_setInvalidateCallback(Action<nint> invalidate) { }

    private static void TavrinBridge_setDisposeCallbackOnMainThread(Action<nint> dispose) => Keys.Value.Dispose = dispose;

    // Errors

    private static LocalError TavrinBridge_Error_Error(int code, string? reason) => new(code, reason ?? "");

    private static LocalError TavrinBridge_Error_ErrorWithCause(int code, string? reason, LocalError? cause) => new(code, reason ?? "") { Cause = cause };

    private static LocalError TavrinBridge_Error_ErrorWithDomain(int code, string? reason, LocalError? cause, string? domain) =>
        new(code, reason ?? "", domain ?? "") { Cause = cause };

    private static bool TavrinBridge_Error_isNull(LocalError? error) => error is null;

    private static int TavrinBridge_Error_getCode(LocalError? error) => error?.Code ?? (int)TavrinBridge_Error.Code.NOT_A_ERROR;

    private static string? TavrinBridge_Error_getReason(LocalError? error) => error?.Reason;

    private static LocalError? TavrinBridge_Error_getCause(LocalError? error) => error?.Cause;

    private static string? TavrinBridge_Error_getDomain(LocalError? error) => error?.Domain;

    // The servers that the library would ask

    /// <summary>With "answers.startup": "missing" in services.json the start-up data never comes.</summary>
    private static bool TavrinBridge_OrvelloEnvironment_isDataAvailable() => ServiceSettings.Get("answers.startup") != "missing";

    /// <summary>The start-up data brings all ids and addresses.</summary>
    private static string FromStartup(string value) => TavrinBridge_OrvelloEnvironment_isDataAvailable() ? value : "";

    private static string TavrinBridge_OrvelloEnvironment_getServerUrlWithKey(string? key) => FromStartup(ServiceSettings.Get(key ?? ""));

    private static void TavrinBridge_OrvelloEnvironment_setServerUrl(string? key, string? value) => ServiceSettings.Set(key ?? "", value ?? "");

    private static string TavrinBridge_OrvelloEnvironment_getSellId() => FromStartup(ServiceSettings.Get("sellId"));

    private static string TavrinBridge_OrvelloEnvironment_getOrvelloId() => FromStartup(ZonkleUtil.Instance.EncryptedPlayerId);

    private static string TavrinBridge_OrvelloEnvironment_getQZHardwareId() => FromStartup(ZonkleUtil.Instance.EncryptedPlayerId);

    private static string TavrinBridge_OrvelloEnvironment_getQZDeviceId() => FromStartup(ZonkleUtil.Instance.EncryptedPlayerId);

    private static string TavrinBridge_OrvelloIdManager_getOrvelloId() => FromStartup(ZonkleUtil.Instance.EncryptedPlayerId);

    private static string TavrinBridge_OrvelloIdManager_getAnonymousOrvelloId() => FromStartup(ZonkleUtil.Instance.EncryptedPlayerId);

    // Values

    private static nint HandText(string? text) => Marshal.StringToCoTaskMemUTF8(text);

    private static nint Hand(object? item) => item is null ? 0 : Objects.Add(item);

    /// <summary>An array of handles with a 0 at its end.</summary>
    private static nint HandAll(IReadOnlyCollection<object> items)
    {
        nint array = Marshal.AllocCoTaskMem((items.Count + 1) * nint.Size);
        int i = 0;
        foreach (object item in items) Marshal.WriteIntPtr(array, i++ * nint.Size, Hand(item));
        Marshal.WriteIntPtr(array, i * nint.Size, 0);
        return array;
    }

    /// <summary>How the game wants to be told that a callback won't be called again.</summary>
    private sealed class CallbackKeys
    {
        public Action<nint> Dispose { get; set; } = _ => { };
    }
}

/// <summary>What went wrong in a stand-in; the code says what kind it is.</summary>
internal sealed record LocalError(int Code, string Reason, string Domain = "Zonkle")
{
    public LocalError? Cause { get; init; }
}
