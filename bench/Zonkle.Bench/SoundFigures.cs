/*
 * Loads the game's sound banks into a sound engine of its own, then plays rounds of peg hits and
 * prints what posting and mixing cost. Each round posts its events, runs the engine's frame and
 * reads one buffer, all on this thread, so the two costs can be timed separately.
 */
using System.Diagnostics;
using Zonkle.Engine;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;

namespace Zonkle.Bench;

/// <summary>What sound costs the game's thread, and the thread that mixes it.</summary>
internal static class SoundFigures
{
    /// <summary>
    /// 441 frames are 10 ms at 44,100 a second; the printed text relies on that. The buffer holds
    /// two floats for each frame.
    /// </summary>
    private const int Events = 30, Rounds = 2000, BufferFrames = 441;

    public static void Run()
    {
        var sound = new SoundEngine(Path.Combine(ContentFolder.Find(), "sound"));
        Node peg = new EngineHost(new HostSettings()).Scenes.Create("Peg");
        var watch = Stopwatch.StartNew();
        foreach (string table in (string[])["screens", "board", "finale"]) sound.LoadBank(table);
        sound.FinishLoading();
        Console.WriteLine($"all effects decoded after {watch.ElapsedMilliseconds} ms, in the background");
        sound.SetSwitch("Global_Music_State", "Chord_1", peg);
        // Waits again, so that loading still under way after the switch doesn't run into the
        // measured rounds.
        sound.FinishLoading();

        var buffer = new float[BufferFrames * 2];
        double posting = 0, mixing = 0;
        long allocated = 0;
        for (int i = 0; i < Rounds; i++)
        {
            // The first half doesn't count: the compiler is still at work.
            if (i == Rounds / 2) (posting, mixing, allocated) = (0, 0, 0);
            long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            for (int j = 0; j < Events; j++)
            {
                // The parameter is set on the same node before each post, so the 30 events of a
                // round carry the values 50 to 79.
                sound.SetParameter("PegMidiNote", 50 + j, peg);
                sound.Post("Play_Peg_Hit", peg);
            }
            sound.RunFrame(0.1f);
            posting += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            start = Stopwatch.GetTimestamp();
            sound.Read(buffer);
            mixing += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // The counter covers this thread alone; since Read is called here too, garbage made by
            // mixing within the call is included.
            allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
        }
        // The times are averages over the 1000 counted rounds, whereas the bytes are the total of
        // those rounds.
        Console.WriteLine($"{Events} events in a frame: {posting / (Rounds / 2):0.0000} ms; 10 ms of sound: {mixing / (Rounds / 2):0.000} ms; {allocated} bytes of garbage");
    }
}
