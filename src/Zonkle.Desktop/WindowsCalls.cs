using System.Runtime.InteropServices;

namespace Zonkle.Desktop;

/// <summary>What the program asks of Windows itself.</summary>
internal static unsafe partial class WindowsCalls
{
    private const uint ErrorIcon = 0x10, SessionEnds = 0x16;
    private const int WindowProcedure = -4;

    private static nint _usual;
    private static Action? _atEnd;

    public static void ShowMessage(string text, string title) => _ = MessageBox(0, text, title, ErrorIcon);

    /// <summary>
    /// Calls an action when the player logs off or shuts down. Windows tells this to the window alone, and ends the
    /// program as soon as the window has answered.
    /// </summary>
    public static void CallAtEndOfSession(nint window, Action action)
    {
        _atEnd = action;
        _usual = SetWindowLongPtr(window, WindowProcedure, (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Hear);
    }

    [UnmanagedCallersOnly]
    private static nint Hear(nint window, uint message, nint isCertain, nint details)
    {
        if (message == SessionEnds && isCertain != 0) _atEnd?.Invoke();
        return CallWindowProc(_usual, window, message, isCertain, details);
    }

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);

    [LibraryImport("user32.dll", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLongPtr(nint window, int index, nint value);

    [LibraryImport("user32.dll", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint first, nint second);
}
