using System.Diagnostics;
using Zonkle.Game.Save;

namespace Zonkle.Game.Tests.Save;

public sealed class KillTests
{
    /// <summary>Set ZONKLE_KILLS to try hundreds.</summary>
    private static readonly int Kills = int.TryParse(Environment.GetEnvironmentVariable("ZONKLE_KILLS"), out int kills) ? kills : 12;

    [Fact]
    public void A_program_killed_at_any_moment_leaves_its_last_save_whole()
    {
        using var game = new TestGame(("level001", """[{ "name": "Monitor", "components": { "LevelMonitor": {} } }]"""));
        var random = new Random(1);
        int told = 0;
        for (int kill = 0; kill < Kills; kill++)
        {
            told = Math.Max(told, PlayUntilKilled(game, random.Next(400)));

            game.Start();
            PersistedDataManager saved = PersistedDataManager.instance;
            int round = saved.IncrementRoundIDAndSave() - 1;
            Assert.InRange(round, told, int.MaxValue);
            if (round > 0) Assert.Equal((round, round), ((int)saved.GetCoinBalance(), saved.GetLevelMaxScore("level001")));
            Assert.Empty(Directory.GetFiles(game.DataFolder, "*damaged*"));
        }
        Assert.NotEqual(0, told);
    }

    /// <summary>Kills the program so many milliseconds after its start, or after its first save for every other kill; gives the last round that it told as saved.</summary>
    private static int PlayUntilKilled(TestGame game, int milliseconds)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(SaveVictim).Assembly.Location, game.DataFolder, game.Host.Content.Folder])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using Process victim = Process.Start(start)!;
        victim.ErrorDataReceived += static (_, _) => { };
        victim.BeginErrorReadLine();
        string? last = milliseconds % 2 == 0 ? victim.StandardOutput.ReadLine() : null;
        Thread.Sleep(milliseconds);
        victim.Kill();
        foreach (string line in victim.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries))
            if (int.TryParse(line, out _)) last = line;
        victim.WaitForExit();
        return int.TryParse(last, out int round) ? round : 0;
    }
}
