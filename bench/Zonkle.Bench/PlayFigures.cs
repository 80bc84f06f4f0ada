using System.Diagnostics;
using Zonkle.Desktop;
using Zonkle.Engine;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Screens;

namespace Zonkle.Bench;

/// <summary>
/// What a player waits for: the map after the start, a level after its choice, each frame of play, and those of the
/// finale, where much is drawn for the first time.
/// </summary>
internal static class PlayFigures
{
    private const string Save = """{"schemaVersion":5,"levels":["level000|False|20000|3|0|False","level001|False|0|0|0|False"]}""";

    public static void Run(string size)
    {
        string data = Directory.CreateTempSubdirectory("zonkle-bench-").FullName;
        File.WriteAllText(Path.Combine(data, "persistedData.json"), Save);
        // With the answers of the first start the game asks nothing.
        Directory.CreateDirectory(Path.Combine(data, "services"));
        File.WriteAllText(Path.Combine(data, "services", "privacy.json"), """{"yearOfBirth":1990}""");
        using (var window = new GameWindow(Options.Parse(["--size", size, "--seed", "1", "--data", data])))
        {
            EngineHost host = window.Host;
            GameProgram.Configure(host);
            window.Frame();
            Console.WriteLine($"{host.Display.DeviceName}, {host.Display.Width} x {host.Display.Height}");
            Console.WriteLine($"map: first frame {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s after the start");
            EarlyCompiler.Start();
            // The player looks at the map for a while.
            Skip(window, 120);
            PrintFrames(window, "map");

            Load(window, "level001");
            Skip(window, 60);
            // Once more, now that everything is compiled.
            Load(window, "level001");

            BoardFrames.Open(host, "level001", () => window.Frame());
            PrintFrames(window, "level001");

            PrintFinale(window, "first finale");
            PrintFinale(window, "next finale");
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

    private static void PrintFinale(GameWindow window, string name)
    {
        Shooter cannon = BoardFrames.Open(window.Host, "fever-test", () => window.Frame());
        cannon.rotationPoint.LocalAngle = 0f;
        cannon.Shoot(true, true);
        double[] times = [.. Enumerable.Range(0, 600).Select(_ => Time(() => window.Frame())).Order()];
        if (!Managers.feverManager.IsFeverModeActive()) throw new InvalidOperationException("The shot missed the finale.");
        Console.WriteLine($"{name}: {times[300]:0.0} ms a frame in the middle, {times[593]:0} ms for one in a hundred, {times[^1]:0} ms for the longest");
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
