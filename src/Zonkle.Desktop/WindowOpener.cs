using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Zonkle.Engine.Logging;

namespace Zonkle.Desktop;

/// <summary>Opens the window as high as the screen allows.</summary>
internal static unsafe class WindowOpener
{
    private const float Aspect = 1080f / 1920f;

    /// <summary>Wide screens have room to spare: there the row of boosts lies beside the board.</summary>
    private const float AspectWithBoosts = 1440f / 1920f;

    /// <summary>The part of the screen's height that the window takes, which leaves room for title and task bars.</summary>
    private const float ScreenPart = 0.88f;

    /// <summary>The errors of no OpenGL, an old one, no fitting pixels and no screen. The library would go on without a window and crash.</summary>
    private static readonly string[] Hopeless = ["GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545", "GLFW: Error: 65550"];

    private static (string Name, string Vendor) device = ("", "");

    /// <summary>Opens the window and tells the graphics device.</summary>
    public static (string Name, string Vendor) Open((int Width, int Height)? size)
    {
        // The library tells of the device only in its log.
        Raylib.SetTraceLogCallback(&OnLogged);
        ConfigFlags flags = ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.HiddenWindow | ConfigFlags.AlwaysRunWindow;
        // Elsewhere windows are measured in pixels as it is, and the library scales the mouse wrongly after a resize.
        if (OperatingSystem.IsMacOS()) flags |= ConfigFlags.HighDpiWindow;
        Raylib.SetConfigFlags(flags);
        (int width, int height) = size ?? (540, 960);
        Raylib.InitWindow(width, height, "Zonkle");
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(270, 480);

        int monitor = Raylib.GetCurrentMonitor();
        (int screenWidth, int screenHeight) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        if (size is null)
        {
            height = (int)MathF.Min(screenHeight * ScreenPart, screenWidth * ScreenPart / Aspect);
            width = (int)MathF.Min(screenWidth * ScreenPart, height * AspectWithBoosts);
            Raylib.SetWindowSize(width, height);
        }
        Raylib.SetWindowPosition(Math.Max((screenWidth - width) / 2, 0), Math.Max((screenHeight - height) / 2, 0));
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Raylib.PollInputEvents();
        return device;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnLogged(int level, sbyte* text, sbyte* arguments)
    {
        string line = Logging.GetLogMessage((nint)text, (nint)arguments);
        device = (Find("Renderer:") ?? device.Name, Find("Vendor:") ?? device.Vendor);
        if (!Raylib.IsWindowReady() && Array.Exists(Hopeless, line.StartsWith))
        {
            Console.Error.WriteLine($"No window could be opened: is there a screen, and OpenGL 3.3? {line}");
            Environment.Exit(1);
        }
        // A missing sound device is told in words of our own.
        if (level >= (int)TraceLogLevel.Warning && !line.StartsWith("AUDIO", StringComparison.Ordinal)) Log.Warning(line);

        string? Find(string name) => line.IndexOf(name, StringComparison.Ordinal) is >= 0 and int at ? line[(at + name.Length)..].Trim() : null;
    }
}
