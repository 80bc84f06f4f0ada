using SDL;
using Zonkle.Engine;
using static SDL.SDL3;

namespace Zonkle.Desktop;

/// <summary>Opens the window as high as the screen allows beside task bar, dock and the like.</summary>
internal static unsafe class WindowOpener
{
    private const float Aspect = 1080f / 1920f;

    /// <summary>Wide screens have room to spare: there the row of boosts lies beside the board.</summary>
    private const float AspectWithBoosts = 1440f / 1920f;

    /// <summary>The part of the screen's height that the window takes at most.</summary>
    private const float ScreenPart = 0.88f;

    /// <summary>Room for the title bar, which grows with the system's text size.</summary>
    private const float TitleHeight = 32f;

    /// <summary>Opens the window, still hidden. From then on OpenGL draws into it.</summary>
    public static SDL_Window* Open(Options options)
    {
        SetHints();
        SDL_SetAppMetadata(Product.Name, null, "zonkle"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) Fail(options);

        SDL_DisplayID display = SDL_GetPrimaryDisplay();
        SDL_Rect screen, free;
        SDL_GetDisplayBounds(display, &screen);
        SDL_GetDisplayUsableBounds(display, &free);
        int title = (int)(TitleHeight * SDL_GetDisplayContentScale(display));
        int height = options.Size?.Height ?? (int)MathF.Min(MathF.Min(screen.h * ScreenPart, free.h - title), screen.w * ScreenPart / Aspect);
        int width = options.Size?.Width ?? (int)MathF.Min(screen.w * ScreenPart, height * AspectWithBoosts);

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        // PERF: nothing needs a depth buffer, and without a graphics card clearing it takes as long as drawing 70 sprites.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_Window* window = SDL_CreateWindow(Product.Name, width, height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (window == null || SDL_GL_CreateContext(window) == null) Fail(options);
        SDL_GL_SetSwapInterval(1);
        SDL_SetWindowMinimumSize(window, 270, 480);
        SetIcon(window);
        SDL_SetWindowPosition(window, free.x + Math.Max((free.w - width) / 2, 0), free.y + Math.Clamp((free.h - height + title) / 2, 0, Math.Max(free.h - height, 0)));
        return window;
    }

    /// <summary>Hands the icon over in all its sizes, of which the system takes the one that it needs. The small ones are drawings of their own.</summary>
    private static void SetIcon(SDL_Window* window)
    {
        SDL_Surface* icon = null;
        foreach (int size in (ReadOnlySpan<int>)[64, 16, 24, 32, 48, 128, 256])
        {
            using Stream file = typeof(WindowOpener).Assembly.GetManifestResourceStream($"icon/{size}.png")!;
            var data = new byte[file.Length];
            file.ReadExactly(data);
            SDL_Surface* picture;
            fixed (byte* start = data) picture = SDL_LoadPNG_IO(SDL_IOFromConstMem((nint)start, (nuint)data.Length), true);
            if (icon == null)
            {
                icon = picture;
                continue;
            }
            SDL_AddSurfaceAlternateImage(icon, picture);
            SDL_DestroySurface(picture);
        }
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    /// <summary>Tells SDL, before it starts, what it should do differently.</summary>
    private static void SetHints()
    {
        // SDL would keep the screen awake all the time.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        // Program and GameWindow answer the signals that would end the program.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        // A finger would count as the mouse as well, a pen as mouse and finger.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        // Some window managers of X11 hold a click back until the window has the focus, and through XInput 2 SDL would
        // then hear it twice. The price: without XInput 2 a touch screen counts as the mouse, with a single finger.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);
        // SDL would leave out some of the clicks that bring the window back, depending on the speed of the drawing.
        // WindowInput decides instead.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // The window takes typed text all the time: SDL would cover the game with the keyboard of a touch screen.
        SDL_SetHint(SDL_HINT_ENABLE_SCREEN_KEYBOARD, "0"u8);
        // Windows would only let the game's button in the task bar blink when the window should come forward.
        SDL_SetHint(SDL_HINT_FORCE_RAISEWINDOW, "1"u8);
        // SDL would look for Wayland first, and complain in a session that has none.
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11,wayland"u8);
    }

    private static void Fail(Options options)
    {
        string reason = $"No window could be opened: is there a screen, and OpenGL 3.3? {SDL_GetError()}";
        Console.Error.WriteLine(reason);
        MessageBox.Show(options, reason);
        Environment.Exit(1);
    }
}
