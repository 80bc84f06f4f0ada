using System.Diagnostics;
using Zonkle.Engine;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Progress.Save;
using Zonkle.Screens;

namespace Zonkle.Bench;

/// <summary>What a frame of a real level costs without drawing: while aiming, with the guide to the end of the flight, and while a ball flies.</summary>
internal static class BoardFrames
{
    private const float Frame = 1f / 60f;

    public static void Run()
    {
        string data = Directory.CreateTempSubdirectory("zonkle-bench-").FullName;
        var host = new EngineHost(new HostSettings { DataFolder = data, Seed = 1 });
        GameProgram.TeachContent(host);
        Shooter cannon = Open(host, "level001", () => host.RunFrame(Frame));
        Print("aiming", () => Sweep(cannon));
        Preferences.SetPreference(Preferences.showFullGuide, true);
        Print("aiming, full guide", () => Sweep(cannon));
        Preferences.SetPreference(Preferences.showFullGuide, false);
        cannon.rotationPoint.LocalAngle = 13f;
        cannon.Shoot(true, true);
        Print("flight", () => { }, 300);
        cannon = Open(host, "busy", () => host.RunFrame(Frame));
        Print("20 moving, aiming", () => Sweep(cannon));
        cannon.rotationPoint.LocalAngle = 13f;
        cannon.Shoot(true, true);
        Print("20 moving, flight", () => { }, 300);
        Directory.Delete(data, true);

        void Print(string name, Action before, int frames = 1200)
        {
            var times = new double[frames];
            long allocated = 0;
            for (int i = 0; i < frames; i++)
            {
                before();
                long bytes = GC.GetAllocatedBytesForCurrentThread();
                long start = Stopwatch.GetTimestamp();
                host.RunFrame(Frame);
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                if (i >= frames / 2) allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
            }
            // The first half doesn't count: the compiler is still at work.
            Array.Sort(times, frames / 2, frames - frames / 2);
            Console.WriteLine($"{name,-20} {times[frames * 3 / 4]:0.000} ms in the middle, {times[frames * 99 / 100]:0.000} ms at worst, {allocated / (frames / 2)} bytes a frame");
        }
    }

    /// <summary>Opens a level without its intro and runs frames until the player may shoot.</summary>
    public static Shooter Open(EngineHost host, string level, Action frame)
    {
        host.Scenes.LoadNow(level);
        (Managers.boardManager.introDialogPrefab, Managers.boardManager.replayIntroDialogPrefab) = (null, null);
        Managers.masterDialogManager.dialogList.Clear();
        while (!Managers.boardManager.canShoot) frame();
        return Managers.objectRegistry.primaryShooter;
    }

    /// <summary>Turns to and fro between the cannon's limits, a third of a degree a frame.</summary>
    private static void Sweep(Shooter cannon)
    {
        float phase = Managers.physLibManager.Host.Clock.Frame % 600;
        cannon.Rotate(phase < 300 ? 0.37f : -0.37f, true);
    }
}
