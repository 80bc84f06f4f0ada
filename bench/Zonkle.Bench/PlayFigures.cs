using System.Diagnostics;
using Zonkle.Desktop;
using Zonkle.Engine;
using Zonkle.Engine.Graphics;
using Zonkle.Screens;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;

namespace Zonkle.Bench;

/// <summary>
/// What a player waits for in a window of 1080 x 1920: the map after the start, a level after its choice, each frame of
/// play, and the worst frame of the finale, where much is drawn for the first time.
/// </summary>
internal static class PlayFigures
{
    private const string Save = """{"schemaVersion":5,"levels":["level000|False|20000|3|0|False","level001|False|0|0|0|False"]}""";

    public static void Run()
    {
        string data = Directory.CreateTempSubdirectory("zonkle-bench-").FullName;
        File.WriteAllText(Path.Combine(data, "persistedData.json"), Save);
        using (var window = new GameWindow(Options.Parse(["--size", "1080x1920", "--seed", "1", "--data", data])))
        {
            EngineHost host = window.Host;
            GameProgram.Configure(host);
            window.Frame();
            Console.WriteLine($"{host.Display.DeviceName}, {host.Display.Width} x {host.Display.Height}");
            Console.WriteLine($"map: first frame {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s after the start");
            // The player looks at it for a while.
            Skip(window, 120);
            PrintFrames(window, "map");

            Load(window, "level001");
            Skip(window, 60);
            // Again, without what the compiler had to do.
            Load(window, "level001");

            BoardFrames.Open(host, "level001", () => window.Frame());
            PrintFrames(window, "level001");

            Shooter cannon = BoardFrames.Open(host, "fever-test", () => window.Frame());
            cannon.rotationPoint.LocalAngle = 0f;
            cannon.Shoot(true, true);
            double worst = 0;
            for (int i = 0; i < 600; i++) worst = Math.Max(worst, Time(() => window.Frame()));
            Console.WriteLine($"finale ({(Managers.feverManager.IsFeverModeActive() ? "reached" : "missed")}): {worst:0} ms for the longest frame");
        }
        Directory.Delete(data, true);
    }

    private static void Load(GameWindow window, string name)
    {
        double time = Time(() =>
        {
            window.Host.Scenes.LoadNow(name);
            window.Frame();
        });
        Console.WriteLine($"{name}: first frame {time / 1000:0.00} s after its choice");
    }

    private static void PrintFrames(GameWindow window, string name)
    {
        Painter painter = window.Host.Service<Painter>();
        long runs = painter.Runs;
        window.Frame();
        runs = painter.Runs - runs;
        double logic = DrawingFigures.Measure(() => window.Host.RunFrame(1f / 60f));
        TimeSpan before = Process.GetCurrentProcess().TotalProcessorTime;
        double whole = DrawingFigures.Measure(() => window.Frame());
        // Other work on the machine stretches the frames, but hardly what they take of its processors.
        double processors = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds / DrawingFigures.MeasuredFrames;
        Console.WriteLine($"{name}: {whole:0.0} ms a frame, {processors:0} ms over all processors, {logic:0.00} ms of logic; {painter.DrawnLast} things in {runs} runs");
    }

    private static void Skip(GameWindow window, int frames)
    {
        for (int i = 0; i < frames; i++) window.Frame();
    }

    private static double Time(Action action)
    {
        long begin = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
    }
}
