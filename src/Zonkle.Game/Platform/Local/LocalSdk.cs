using System.Runtime.InteropServices;
using Zonkle.Game.Platform.SdkBridge;

namespace Zonkle.Game.Platform.Local;

/// <summary>
/// The entries of the platform's library that the game calls, under their own names. They only turn handles and
/// pointers into objects and back; the services behind them do the work.
/// </summary>
internal static partial class LocalSdk
{
    /// <summary>Everything that was handed over and not released yet; no state of any game.</summary>
    private static readonly HandleTable Objects = new();

    private static readonly PerHost<CallbackKeys> Keys = new(_ => new CallbackKeys());

    // Callbacks

    private static void TavrinBridge_setInvalidateCallback(Action<nint> invalidate) { }

    private static void TavrinBridge_setDisposeCallbackOnMainThread(Action<nint> dispose) => Keys.Value.Dispose = dispose;

    private static void TavrinBridge_notifyApplicationQuit() { }

    // Errors

    private static nint TavrinBridge_Error_Error(int code, nint reason) => Hand(new LocalError(code, MarshalUtility.ReadString(reason) ?? ""));

    private static bool TavrinBridge_Error_isNull(nint error) => error == 0;

    private static int TavrinBridge_Error_getCode(nint error) => error == 0 ? (int)TavrinBridge_Error.Code.NOT_A_ERROR : Objects.Get<LocalError>(error).Code;

    private static nint TavrinBridge_Error_getReason(nint error) => HandText(error == 0 ? null : Objects.Get<LocalError>(error).Reason);

    private static nint TavrinBridge_Error_getCause(nint error) => 0;

    private static nint TavrinBridge_Error_getDomain(nint error) => HandText(error == 0 ? null : Objects.Get<LocalError>(error).Domain);

    private static void TavrinBridge_Error_Dispose(nint error) => Objects.Free(error);

    // The servers that the library would ask

    private static bool TavrinBridge_OrvelloEnvironment_isDataAvailable() => true;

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
internal sealed record LocalError(int Code, string Reason, string Domain = "Zonkle");
