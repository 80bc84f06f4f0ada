using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Zonkle.Desktop.Tests;

/// <summary>A virtual X screen with a hand at its mouse, for what a scripted click can't show.</summary>
public sealed unsafe class TestScreen : IDisposable
{
    private const int Viewable = 2;
    private const int ByPixel = 2;

    /// <summary>Window managers have windows of a pixel for themselves.</summary>
    private const int LeastWidth = 100;

    private readonly Process _server;
    private readonly Process? _manager;
    private readonly nint _display;
    private readonly nuint _root;

    static TestScreen() => XSetErrorHandler(&Ignore);

    public TestScreen(int width, int height, string? windowManager = null)
    {
        _server = Process.Start(new ProcessStartInfo("Xvfb", $"-displayfd 1 -screen 0 {width}x{height}x24") { RedirectStandardOutput = true, RedirectStandardError = true })!;
        Name = ":" + _server.StandardOutput.ReadLine();
        _display = XOpenDisplay(Name);
        _root = XDefaultRootWindow(_display);
        if (windowManager is not null) _manager = Process.Start(new ProcessStartInfo(windowManager) { Environment = { ["DISPLAY"] = Name }, RedirectStandardError = true });
    }

    public string Name { get; }

    /// <summary>The first window on the screen, once something is drawn in its middle.</summary>
    public nuint WaitForWindow()
    {
        int* attributes = stackalloc int[64];
        for (int tries = 0; tries < 600; tries++, Thread.Sleep(50))
        {
            XQueryTree(_display, _root, out _, out _, out nuint* children, out uint count);
            for (uint i = 0; i < count; i++)
            {
                if (XGetWindowAttributes(_display, children[i], attributes) == 0) continue;
                // The map state stands behind eleven numbers, of which some are as long as a pointer.
                if (attributes[2] >= LeastWidth && attributes[23] == Viewable && IsDrawn(children[i], attributes[2] / 2, attributes[3] / 2)) return children[i];
            }
        }
        throw new TimeoutException("No window appeared.");
    }

    /// <summary>Gives the keyboard to a window; 0 takes it from all.</summary>
    public void Focus(nuint window)
    {
        XSetInputFocus(_display, window, 0, 0);
        XSync(_display, 0);
    }

    /// <summary>Opens a window over all others.</summary>
    public void Cover()
    {
        XMapRaised(_display, XCreateSimpleWindow(_display, _root, 0, 0, LeastWidth, LeastWidth, 0, 0, 0));
        XSync(_display, 0);
    }

    /// <summary>The window over all others.</summary>
    public nuint GetTop()
    {
        XQueryTree(_display, _root, out _, out _, out nuint* children, out uint count);
        return children[count - 1];
    }

    /// <summary>Presses and lets go at once, as a touchpad does.</summary>
    public void Click(int x, int y)
    {
        XTestFakeMotionEvent(_display, -1, x, y, 0);
        XTestFakeButtonEvent(_display, 1, 1, 0);
        XTestFakeButtonEvent(_display, 1, 0, 0);
        XSync(_display, 0);
    }

    public void Dispose()
    {
        End(_manager);
        End(_server);
    }

    /// <summary>A window may close between the list and the question about it. Without a handler that ends the whole process.</summary>
    [UnmanagedCallersOnly]
    private static int Ignore(nint display, nint error) => 0;

    private static void End(Process? program)
    {
        program?.Kill();
        program?.WaitForExit();
        program?.Dispose();
    }

    private bool IsDrawn(nuint window, int x, int y)
    {
        nint image = XGetImage(_display, window, x, y, 1, 1, nuint.MaxValue, ByPixel);
        if (image == 0) return false;
        bool isDrawn = XGetPixel(image, 0, 0) != 0;
        XDestroyImage(image);
        return isDrawn;
    }

    [DllImport("libX11.so.6")]
    private static extern nint XGetImage(nint display, nuint window, int x, int y, uint width, uint height, nuint planes, int format);

    [DllImport("libX11.so.6")]
    private static extern nuint XGetPixel(nint image, int x, int y);

    [DllImport("libX11.so.6")]
    private static extern int XDestroyImage(nint image);

    [DllImport("libX11.so.6")]
    private static extern nint XSetErrorHandler(delegate* unmanaged<nint, nint, int> handler);

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(string name);

    [DllImport("libX11.so.6")]
    private static extern nuint XDefaultRootWindow(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XQueryTree(nint display, nuint window, out nuint root, out nuint parent, out nuint* children, out uint count);

    [DllImport("libX11.so.6")]
    private static extern int XGetWindowAttributes(nint display, nuint window, int* attributes);

    [DllImport("libX11.so.6")]
    private static extern int XSetInputFocus(nint display, nuint window, int revertTo, nuint time);

    [DllImport("libX11.so.6")]
    private static extern nuint XCreateSimpleWindow(nint display, nuint parent, int x, int y, uint width, uint height, uint borderWidth, nuint border, nuint background);

    [DllImport("libX11.so.6")]
    private static extern int XMapRaised(nint display, nuint window);

    [DllImport("libX11.so.6")]
    private static extern int XSync(nint display, int discard);

    [DllImport("libXtst.so.6")]
    private static extern int XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);

    [DllImport("libXtst.so.6")]
    private static extern int XTestFakeButtonEvent(nint display, uint button, int isPress, nuint delay);
}
