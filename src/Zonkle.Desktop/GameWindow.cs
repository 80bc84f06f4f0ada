using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Zonkle.Desktop.Drawing;
using Zonkle.Engine;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;
using static SDL.SDL3;

namespace Zonkle.Desktop;

/// <summary>
/// The window and the loop that drives the engine in it. Logic runs 60 times a second whatever the monitor does; a
/// frame is drawn after each round of logic.
/// </summary>
internal sealed unsafe class GameWindow : IDisposable
{
    private const double FrameSeconds = 1.0 / 60.0;

    /// <summary>After a hitch the game makes up for no more than this many frames; the others are left out.</summary>
    private const int MostFramesBehind = 6;

    /// <summary>
    /// While the player is busy elsewhere, only one in this many frames is drawn, to spare his battery.
    /// </summary>
    private const int FramesAside = 4;

    /// <summary>
    /// The window that reads its events now; null otherwise, so that <see cref="GoOn"/> does nothing in the middle
    /// of a frame.
    /// </summary>
    private static GameWindow? _looking;

    private readonly Options _options;
    private readonly SDL_Window* _window;
    private readonly GlDisplay _display;
    private readonly WindowInput _input;
    private readonly Script _script;
    private SoundRecorder? _recorder;
    private bool _shown;
    private bool _minimised;
    private bool _focused;
    private Node? _scene;
    private int _framesAside;
    private long _last;

    /// <summary>
    /// Frames of logic that are due. They are rounded to whole ones, so that a monitor of 60 Hz gets exactly one each
    /// time.
    /// </summary>
    private double _due = 1;

    public GameWindow(Options options)
    {
        _options = options;
        if (options.RecordSound is null) SoundDevice.Prepare();
        _window = WindowOpener.Open(_options);
        _display = new GlDisplay(_window, _options);
        Host = new EngineHost(new HostSettings
        {
            Display = _display,
            DataFolder = _options.DataFolder,
            Seed = _options.Seed ?? Environment.TickCount,
            OpenSound = OpenSound,
        });
        if (_options.Seed is { } seed) Host.Clock.FollowSeed(seed);
        Host.Clock.Hurry = _options.Speed;
        _input = new WindowInput(Host, _window);
        _script = new Script(_options, Host);
        _focused = HasPlayer;
    }

    public EngineHost Host { get; }

    /// <summary>
    /// Whether somebody plays. A scripted run counts as well: it would pause without the focus, and nobody would come
    /// back to it.
    /// </summary>
    private bool HasPlayer => _options.IsScripted || _input.IsInUse || Is(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    /// <summary>True also while the player only points at the window from another one.</summary>
    private bool IsWatched => _focused || Is(SDL_WindowFlags.SDL_WINDOW_MOUSE_FOCUS);

    /// <summary>How long a closed game, already out of sight, may wait until the server has its last save.</summary>
    private static TimeSpan PatienceAtEnd => TimeSpan.FromSeconds(2);

    public void Run()
    {
        EarlyCompiler.Start();
        // The end of the session counts as a closed window: the game saves and leaves.
        using PosixSignalRegistration session = QuitOn(PosixSignal.SIGTERM), keys = QuitOn(PosixSignal.SIGINT);
        if (OperatingSystem.IsWindows()) WindowsCalls.CallAtEndOfSession(SDL_GetPointerProperty(SDL_GetWindowProperties(_window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0), Host.Quit);
        _last = Stopwatch.GetTimestamp();
        SDL_AddEventWatch(&GoOn, 0);
        while (!Host.IsQuitting) Advance();
    }

    /// <summary>Runs so many frames of logic, then draws one.</summary>
    public void Frame(int logicFrames = 1)
    {
        _looking = this;
        _input.Read();
        _looking = null;
        RunAndDraw(logicFrames);
    }

    public void Draw()
    {
        Host.Draw();
        _script.TakePictures(_display);
        SDL_GL_SwapWindow(_window);
        if (!_shown) Show();
    }

    public void Dispose()
    {
        _recorder?.Dispose();
        SDL_HideWindow(_window);
        Host.Finish(PatienceAtEnd);
        // Some sound systems take a second to let go.
        SoundDevice.Close();
        SDL_Quit();
    }

    /// <summary>Runs what is due, or waits for it.</summary>
    private void Advance(bool isHeld = false)
    {
        if (_due < 0.5)
        {
            Thread.Sleep(Math.Max((int)((0.5 - _due) * FrameSeconds * 1000 / _options.Speed), 1));
        }
        else
        {
            int frames = Math.Max((int)Math.Round(_due), 1);
            _due -= frames;
            if (isHeld) RunAndDraw(frames);
            else Frame(frames);
        }
        long now = Stopwatch.GetTimestamp();
        _due = Math.Min(_due + Stopwatch.GetElapsedTime(_last, now).TotalSeconds / FrameSeconds * _options.Speed, MostFramesBehind * Math.Max(_options.Speed, 1f));
        _last = now;
    }

    /// <summary>
    /// While the player drags the window by its edge or title, the system may not return from the call that reads
    /// events. SDL calls this method from there, so that the game goes on and the window is drawn.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool GoOn(nint unused, SDL_Event* happened)
    {
        if (happened->Type != SDL_EventType.SDL_EVENT_WINDOW_EXPOSED || happened->window.data1 != 1 || _looking is not { } game) return true;
        _looking = null;
        try
        {
            game.Advance(isHeld: true);
        }
        catch (Exception exception)
        {
            // An exception must not pass through SDL, whose code is native.
            Log.Exception(exception);
        }
        _looking = game;
        return true;
    }

    private void RunAndDraw(int logicFrames)
    {
        _display.Refresh();
        TellChanges();
        for (int i = 0; i < logicFrames && !Host.IsQuitting; i++)
        {
            _script.PressButtons();
            Host.RunFrame((float)FrameSeconds);
            _recorder?.Advance(FrameSeconds);
            SoundDevice.Advance(FrameSeconds);
            if (_script.WantsPicture) break;
        }
        ForgetLastScene();
        if (!_minimised && (IsWatched || ++_framesAside % FramesAside == 0)) Draw();
        if (_script.IsOver) Host.Quit();
    }

    /// <summary>
    /// Frees the memory of earlier scenes, in the background while the loading screen is up. By itself the garbage
    /// collector would let 100 MB gather: it puts off full collections while there is sound.
    /// </summary>
    private void ForgetLastScene()
    {
        if (Host.Scenes.Root == _scene) return;
        _scene = Host.Scenes.Root;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    /// <summary>Shows the window once its first picture is ready: until then it would be black.</summary>
    private void Show()
    {
        _shown = true;
        SDL_ShowWindow(_window);
        SDL_StartTextInput(_window);
        // What was drawn while the window was hidden is lost, and the screen may have changed the window's size.
        _display.Refresh();
        Draw();
    }

    private ISoundEngine OpenSound(string folder)
    {
        if (_options.RecordSound is null && !SoundDevice.Start()) return new SilentSound();
        var sound = new SoundEngine(folder, _options.Seed ?? Environment.TickCount);
        if (_options.RecordSound is { } file) _recorder = new SoundRecorder(sound, file);
        else SoundDevice.Play(sound);
        return sound;
    }

    private PosixSignalRegistration QuitOn(PosixSignal signal) => PosixSignalRegistration.Create(signal, context =>
    {
        context.Cancel = true;
        Host.Post(Host.Quit);
    });

    private bool Is(SDL_WindowFlags state) => (SDL_GetWindowFlags(_window) & state) != 0;

    private void TellChanges()
    {
        if (Is(SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != _minimised) Host.NotifyPause(_minimised = !_minimised);
        if (HasPlayer != _focused) Host.NotifyFocus(_focused = !_focused);
    }
}
