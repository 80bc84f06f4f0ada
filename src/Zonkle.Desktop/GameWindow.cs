using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Zonkle.Desktop.Drawing;
using Zonkle.Engine;
using Zonkle.Engine.Audio;

namespace Zonkle.Desktop;

/// <summary>
/// The window and the loop that drives the engine in it. Logic runs 60 times a second whatever the monitor does; a
/// frame is drawn after each round of logic.
/// </summary>
internal sealed class GameWindow : IDisposable
{
    private const double FrameSeconds = 1.0 / 60.0;

    /// <summary>After a longer hitch than this many frames the game goes on from where it was.</summary>
    private const int MostFramesBehind = 6;

    private static readonly DateTime SeededDay = new(2026, 1, 15, 12, 0, 0, DateTimeKind.Utc);

    private readonly Options options;
    private readonly RaylibDisplay display;
    private readonly WindowInput input;
    private readonly Script script;
    private SoundRecorder? recorder;
    private bool minimised;
    private bool focused;

    public GameWindow(Options options)
    {
        this.options = options;
        display = new RaylibDisplay(WindowOpener.Open(options.Size));
        Host = new EngineHost(new HostSettings
        {
            Display = display,
            DataFolder = options.DataFolder,
            Seed = options.Seed ?? Environment.TickCount,
            OpenSound = OpenSound,
        });
        // Boards take their seed from the time of day.
        if (options.Seed is { } seed) Host.Clock.Calendar = () => SeededDay.AddSeconds(seed + Host.Clock.RealTime);
        input = new WindowInput(Host);
        script = new Script(options, Host);
        focused = Raylib.IsWindowFocused();
    }

    public EngineHost Host { get; }

    public void Run()
    {
        // The end of the session or of the terminal counts as a closed window: the game saves and leaves.
        using PosixSignalRegistration session = QuitOn(PosixSignal.SIGTERM), terminal = QuitOn(PosixSignal.SIGHUP), keys = QuitOn(PosixSignal.SIGINT);
        var watch = Stopwatch.StartNew();
        double last = 0;
        // Frames of logic that are due. Half a frame of play on both sides keeps a monitor of 60 Hz at one each, and
        // leaves time to read the mouse between them: a tap shorter than the gap between two readings is lost.
        double due = 1;
        while (!Host.IsQuitting)
        {
            if (due < 0.5)
            {
                Thread.Sleep(1);
                input.Read();
            }
            else
            {
                int frames = Math.Max((int)Math.Round(due), 1);
                due -= frames;
                Frame(frames);
            }
            double now = watch.Elapsed.TotalSeconds;
            due = Math.Min(due + (now - last) / FrameSeconds * options.Speed, MostFramesBehind * Math.Max(options.Speed, 1f));
            last = now;
        }
    }

    /// <summary>Runs so many frames of logic, then draws one.</summary>
    public void Frame(int logicFrames = 1)
    {
        display.Refresh();
        TellChanges();
        for (int i = 0; i < logicFrames && !Host.IsQuitting; i++)
        {
            script.PressButtons();
            Host.RunFrame((float)FrameSeconds);
            recorder?.Advance(FrameSeconds);
            if (script.WantsPicture) break;
        }
        if (!minimised)
        {
            Host.Draw();
            script.TakePictures(display);
            Raylib.SwapScreenBuffer();
        }
        input.Read();
        if (Raylib.WindowShouldClose() || script.IsOver) Host.Quit();
    }

    public void Dispose()
    {
        recorder?.Dispose();
        Raylib.CloseWindow();
        // Some sound systems take a second to let go.
        SoundDevice.Close();
    }

    private ISoundEngine OpenSound(string folder)
    {
        if (options.RecordSound is null && !SoundDevice.Open()) return new SilentSound();
        var sound = new SoundEngine(folder, options.Seed ?? Environment.TickCount);
        if (options.RecordSound is { } file) recorder = new SoundRecorder(sound, file);
        else SoundDevice.Play(sound);
        return sound;
    }

    private PosixSignalRegistration QuitOn(PosixSignal signal) => PosixSignalRegistration.Create(signal, context =>
    {
        context.Cancel = true;
        Host.Post(Host.Quit);
    });

    private void TellChanges()
    {
        if (Raylib.IsWindowMinimized() != minimised) Host.NotifyPause(minimised = !minimised);
        if (Raylib.IsWindowFocused() != focused) Host.NotifyFocus(focused = !focused);
    }
}
