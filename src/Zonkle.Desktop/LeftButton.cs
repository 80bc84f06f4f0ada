using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Zonkle.Desktop;

/// <summary>
/// The presses and releases of the left mouse button, each with its place. The window library tells only how the button
/// stands when it is asked, and a touchpad's tap is often up again by then. Where a system has no way in, that has to do.
/// </summary>
internal static unsafe class LeftButton
{
    private static readonly Queue<(Vector2 Place, bool IsDown)> changes = new();
    private static nint display;
    private static nint libraryProcedure;
    private static bool isDown;

    /// <summary>Listens to the window, which must be open.</summary>
    public static void Listen()
    {
        try
        {
            if (OperatingSystem.IsLinux()) display = glXGetCurrentDisplay();
            else if (OperatingSystem.IsWindows() && Environment.Is64BitProcess)
                libraryProcedure = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), WindowProcedure, (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&OnMessage);
        }
        catch (Exception exception) when (exception is DllNotFoundException or EntryPointNotFoundException)
        {
            // The button's state is asked for instead.
        }
    }

    /// <summary>Lets the window library read all that has happened, and keeps what the button did.</summary>
    public static void Poll()
    {
        byte* unused = stackalloc byte[EventSize];
        // A look at the waiting events, none of which is taken away.
        if (display != 0) XCheckIfEvent(display, unused, &LookAt, 0);
        Raylib.PollInputEvents();
        bool isDownNow = Raylib.IsMouseButtonDown(MouseButton.Left);
        if (isDownNow != isDown) Add(Raylib.GetMousePosition(), isDownNow);
    }

    /// <summary>The next change since the last call, in the window's units.</summary>
    public static bool TryTake(out (Vector2 Place, bool IsDown) change) => changes.TryDequeue(out change);

    private static void Add(Vector2 place, bool down)
    {
        isDown = down;
        changes.Enqueue((place, down));
    }

    // Linux: the window library's own connection to the X server, which the drawing knows too.

    private const int EventSize = 192;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int LookAt(nint connection, ButtonEvent* happened, nint argument)
    {
        if (happened->Type is ButtonPress or ButtonRelease && happened->Button == 1) Add(new Vector2(happened->X, happened->Y), happened->Type == ButtonPress);
        return 0;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct ButtonEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(64)] public int X;
        [FieldOffset(68)] public int Y;
        [FieldOffset(84)] public uint Button;
    }

    [DllImport("libGL.so.1")]
    private static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    private static extern int XCheckIfEvent(nint display, byte* found, delegate* unmanaged[Cdecl]<nint, ButtonEvent*, nint, int> isWanted, nint argument);

    // Windows: messages pass here on their way to the library.

    private const int WindowProcedure = -4;
    private const uint LeftButtonDown = 0x0201;
    private const uint LeftButtonUp = 0x0202;

    [UnmanagedCallersOnly]
    private static nint OnMessage(nint window, uint message, nint wide, nint @long)
    {
        if (message is LeftButtonDown or LeftButtonUp) Add(new Vector2((short)@long, (short)(@long >> 16)), message == LeftButtonDown);
        return CallWindowProcW(libraryProcedure, window, message, wide, @long);
    }

    [DllImport("user32")]
    private static extern nint SetWindowLongPtrW(nint window, int index, nint value);

    [DllImport("user32")]
    private static extern nint CallWindowProcW(nint procedure, nint window, uint message, nint wide, nint @long);
}
