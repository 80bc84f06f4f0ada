/*
 * Starts the victim program in a process of its own, kills it after a random delay and loads what
 * it left with the game's own PersistedDataManager. The victim prints each round that it has
 * saved, so the highest number read is the least that the save must hold. All kills share one data
 * folder, and each victim goes on from what the last one left.
 */
using System.Diagnostics;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Save;

public sealed class KillTests
{
    /// <summary>Set ZONKLE_KILLS to try hundreds.</summary>
    private static readonly int Kills = int.TryParse(Environment.GetEnvironmentVariable("ZONKLE_KILLS"), out int kills) ? kills : 12;

    [Fact]
    public void A_program_killed_at_any_moment_leaves_its_last_save_whole()
    {
        using var game = new TestGame();
        var random = new Random(1);
        long told = 0;
        long start = PersistedDataManager.instance.GetCoinBalance();
        for (int kill = 0; kill < Kills; kill++)
        {
            // A victim killed before it told anything gives 0, which must not lower what earlier
            // ones have proved.
            told = Math.Max(told, PlayUntilKilled(game, random.Next(600)));

            game.Start();
            PersistedDataManager saved = PersistedDataManager.instance;
            long round = saved.GetCoinBalance();
            // The save may be ahead of the last number told, as the kill can fall between writing
            // and printing.
            Assert.InRange(round, told, long.MaxValue);
            Assert.Equal(round - start, saved.GetInventoryItemCount("Boosts", "EggNet"));
            Assert.Equal(round > start ? round : 0, saved.GetLevelMaxScore(SaveVictim.Level));
            Assert.Empty(Directory.GetFiles(game.DataFolder, "*damaged*"));
        }
        Assert.NotEqual(0, told);
    }

    /// <summary>Kills the program so many milliseconds after its start, or after its first save for every other kill; gives the last round that it told as saved.</summary>
    private static long PlayUntilKilled(TestGame game, int milliseconds)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(SaveVictim).Assembly.Location, game.DataFolder])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using Process victim = Process.Start(start)!;
        victim.ErrorDataReceived += static (_, _) => { };
        victim.BeginErrorReadLine();
        // An even delay counts from the first saved round, an odd one from the start of the
        // process.
        string? last = milliseconds % 2 == 0 ? victim.StandardOutput.ReadLine() : null;
        Thread.Sleep(milliseconds);
        victim.Kill();
        foreach (string line in victim.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries))
            if (int.TryParse(line, out _)) last = line;
        victim.WaitForExit();
        return int.TryParse(last, out int round) ? round : 0;
    }
}
