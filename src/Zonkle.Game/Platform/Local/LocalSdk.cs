using System.Runtime.InteropServices;

namespace Zonkle.Game.Platform.Local;

/// <summary>
/// The entries of the platform's library that the game calls, under their own names. They only turn handles and
/// pointers into objects and back; the services behind them do the work.
/// </summary>
public static partial class LocalSdk
{
    /// <summary>Everything that was handed over and not released yet; no state of any game.</summary>
    private static readonly HandleTable Objects = new();

    private static readonly PerHost<CallbackKeys> Keys = new(_ => new CallbackKeys());

    // Callbacks

    /// <summary>Nothing here takes an answer back.</summary>
    private static void TavrinBridge_setInvalidateCallback(Action<nint> invalidate) { }

    private static void TavrinBridge_setDisposeCallbackOnMainThread(Action<nint> dispose) => Keys.Value.Dispose = dispose;

    // Errors

    private static nint TavrinBridge_Error_Error(int code, nint reason) => Hand(new LocalError(code, MarshalUtility.ReadString(reason) ?? ""));

    private static nint TavrinBridge_Error_ErrorWithCause(int code, nint reason, nint cause) =>
        Hand(new LocalError(code, MarshalUtility.ReadString(reason) ?? "") { Cause = FindError(cause) });

    private static nint TavrinBridge_Error_ErrorWithDomain(int code, nint reason, nint cause, nint domain) =>
        Hand(new LocalError(code, MarshalUtility.ReadString(reason) ?? "", MarshalUtility.ReadString(domain) ?? "") { Cause = FindError(cause) });

    private static bool TavrinBridge_Error_isNull(nint error) => error == 0;

    private static int TavrinBridge_Error_getCode(nint error) => FindError(error)?.Code ?? (int)TavrinBridge_Error.Code.NOT_A_ERROR;

    private static nint TavrinBridge_Error_getReason(nint error) => HandText(FindError(error)?.Reason);

    private static nint TavrinBridge_Error_getCause(nint error) => Hand(FindError(error)?.Cause);

    private static nint TavrinBridge_Error_getDomain(nint error) => HandText(FindError(error)?.Domain);

    private static void TavrinBridge_Error_Dispose(nint error) => Objects.Free(error);

    private static LocalError? FindError(nint error) => error == 0 ? null : Objects.Get<LocalError>(error);

    // The servers that the library would ask

    /// <summary>"answers.startup" in services.json keeps the start-up data back: "missing".</summary>
    private static bool TavrinBridge_OrvelloEnvironment_isDataAvailable() => ServiceSettings.Get("answers.startup") != "missing";

    private static nint TavrinBridge_OrvelloEnvironment_getServerUrlWithKey(nint key) => HandText(ServiceSettings.Get(MarshalUtility.ReadString(key)!));

    private static nint TavrinBridge_OrvelloEnvironment_getSellId() => HandText(ServiceSettings.Get("sellId"));

    private static nint TavrinBridge_OrvelloEnvironment_getOrvelloId() => HandText(ZonkleUtil.Instance.EncryptedPlayerId);

    private static nint TavrinBridge_OrvelloEnvironment_getQZHardwareId() => HandText(ZonkleUtil.Instance.EncryptedPlayerId);

    private static nint TavrinBridge_OrvelloEnvironment_getQZDeviceId() => HandText(ZonkleUtil.Instance.EncryptedPlayerId);

    private static nint TavrinBridge_OrvelloIdManager_getOrvelloId() => HandText(ZonkleUtil.Instance.EncryptedPlayerId);

    private static nint TavrinBridge_OrvelloIdManager_getAnonymousOrvelloId() => HandText(ZonkleUtil.Instance.EncryptedPlayerId);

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
