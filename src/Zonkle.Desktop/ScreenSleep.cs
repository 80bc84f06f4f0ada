/*
 * Allow(false) holds the screen awake and Allow(true) lets it sleep again, by a thread state on
 * Windows, a helper process on macOS and the X server elsewhere. The helper and the X connection
 * are kept between calls, because the later call needs them.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Zonkle.Desktop;

/// <summary>Keeps the screen awake during a long shot. Each system has its own way; where none is found the screen sleeps as usual.</summary>
internal static class ScreenSleep
{
    private const uint Continuous = 0x80000000;
    private const uint DisplayRequired = 0x00000002;

    private static nint display;
    private static Process? keeper;

    public static void Allow(bool allow)
    {
        try
        {
            // Continuous makes the state last until the next call; sent alone it clears the
            // display request. Windows keeps this per thread, so both calls belong on the same
            // one.
            if (OperatingSystem.IsWindows()) SetThreadExecutionState(allow ? Continuous : Continuous | DisplayRequired);
            else if (OperatingSystem.IsMacOS()) AllowOnMac(allow);
            else AllowOnX11(allow);
        }
        catch (Exception exception) when (exception is DllNotFoundException or EntryPointNotFoundException or System.ComponentModel.Win32Exception)
        {
            // Nothing of the game depends on it.
        }
    }

    private static void AllowOnMac(bool allow)
    {
        if (allow)
        {
            keeper?.Kill();
            keeper?.Dispose();
            keeper = null;
        }
        else
        {
            // The helper watches the game's process id and ends with it, even after a crash.
            keeper ??= Process.Start("caffeinate", ["-d", "-w", Environment.ProcessId.ToString()]);
        }
    }

    private static void AllowOnX11(bool allow)
    {
        // Stays open, since the X server drops the suspension when its connection closes.
        if (display == 0) display = XOpenDisplay(0);
        if (display == 0) return;
        XScreenSaverSuspend(display, allow ? 0 : 1);
        // Xlib only buffers the request; this sends it at once.
        XFlush(display);
    }

    [DllImport("kernel32")]
    private static extern uint SetThreadExecutionState(uint state);

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    private static extern int XFlush(nint display);

    [DllImport("libXss.so.1")]
    private static extern void XScreenSaverSuspend(nint display, int suspend);
}
