/*
 * Opens a real game window, fills it with a background and ever more sprites, and prints how long
 * its frames take. Run measures one sprite count after another on the same scene and stops at the
 * first that exceeds the frame budget; the fitting number is then interpolated between the last
 * two counts. Measure is also the clock for the figures of play, which pass it their own frames.
 */
using System.Diagnostics;
using System.Numerics;
using Zonkle.Desktop;
using Zonkle.Engine;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Bench;

/// <summary>
/// What a window of 1080 x 1920 manages: the time to its first frame, and how many sprites over a full background fit
/// into 60 frames a second.
/// </summary>
internal static class DrawingFigures
{
    /// <summary>
    /// Callers divide totals gathered around Measure by this, so it has to stay the number of
    /// frames that Measure runs.
    /// </summary>
    public const int MeasuredFrames = 60;

    private const double FrameBudget = 1000.0 / 60.0;

    public static void Run()
    {
        using var window = new GameWindow(Options.Parse(["--size", "1080x1920", "--seed", "1", "--data", Path.GetTempPath()]));
        EngineHost host = window.Host;
        host.Scenes.Create("Camera").Add<Camera>(camera => camera.ClearColor = Color.Black);
        host.Scenes.Create("Background").Add<SpriteRenderer>(background =>
        {
            background.Sprite = "brick0";
            background.Size = new Vector2(12f, 21f);
            background.Queue = 1000;
        });
        window.Frame();
        // Counted from the start of the process, so loading the runtime and opening the window are
        // included.
        double start = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;
        Console.WriteLine($"{host.Display.DeviceName}, {host.Display.Width} x {host.Display.Height}");
        Console.WriteLine($"first frame after {start:0.00} s");

        Node sprites = host.Scenes.Create("Sprites");
        double fitting = 0;
        (int Count, double Time) last = default;
        foreach (int count in (ReadOnlySpan<int>)[0, 300, 1000, 2000, 4000, 8000, 16000])
        {
            while (sprites.Children.Count < count) AddSprite(host, sprites);
            // Ten frames go unmeasured after sprites are added, which keeps the cost of their
            // first drawing out of the figures.
            for (int i = 0; i < 10; i++) window.Frame();
            long allocated = GC.GetAllocatedBytesForCurrentThread();
            double time = Measure(() => window.Frame());
            // Measure's own array of 60 doubles is in this total and adds about 8 bytes to a
            // frame's figure.
            allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
            Console.WriteLine($"{count,6} sprites: {time:0.0} ms a frame, {allocated / MeasuredFrames} bytes allocated");
            if (time > FrameBudget)
            {
                // A straight line between two measurements: with 4000 sprites at 12 ms and 8000 at
                // 20 ms, 16.67 ms is reached at 4000 + 4000 * 4.67 / 8, about 6333. If the empty
                // scene is too slow already, there is no earlier measurement and the result stays
                // 0.
                if (count > 0) fitting = last.Count + (count - last.Count) * Math.Max(FrameBudget - last.Time, 0.0) / (time - last.Time);
                break;
            }
            last = (count, time);
        }
        Console.WriteLine($"about {fitting:0} sprites at 60 frames a second, {Process.GetCurrentProcess().WorkingSet64 >> 20} MB");
    }

    private static void AddSprite(EngineHost host, Node parent)
    {
        Node node = host.Scenes.Create("Sprite", parent);
        node.LocalPosition = new Vector3(host.DecorRandom.Range(-5f, 5f), host.DecorRandom.Range(-9f, 9f), 0f);
        node.Add<SpriteRenderer>(sprite => sprite.Sprite = $"ballpeg{parent.Children.Count % 4}_l");
    }

    /// <summary>The fastest tenth of a second's frames, since other work on the machine only ever adds.</summary>
    public static double Measure(Action frame)
    {
        var times = new double[MeasuredFrames];
        for (int i = 0; i < times.Length; i++)
        {
            long begin = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
        }
        Array.Sort(times);
        // Index 6 of 60 sorted times, the seventh fastest: a few lucky frames don't set the
        // figure, and slow ones don't touch it.
        return times[times.Length / 10];
    }
}
