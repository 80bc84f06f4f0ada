/*
 * Kills a second process in the middle of its purchases, again and again, and checks after each
 * kill that the player has what he paid for. The victim works in the data folder of the test's own
 * game, which then starts anew, loads the map and brings open purchases to their end. The store's
 * ledger tells how many purchases there were, and the balance must match it in memory and in the
 * save file.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Zonkle.Engine.Logging;
using Zonkle.Game.Tests.Save;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Store;

public sealed class ShopKillTests
{
    private const int CoinsOfPack = 50;

    /// <summary>Set ZONKLE_KILLS to try hundreds.</summary>
    private static readonly int Kills = int.TryParse(Environment.GetEnvironmentVariable("ZONKLE_KILLS"), out int kills) ? kills : 8;

    [Fact]
    public void A_purchase_is_granted_exactly_once_whenever_the_program_is_killed()
    {
        using var game = new TestGame();
        // Who has won nothing yet is not shown the map, and its coin store.
        PersistedDataManager.instance.RecordLevelData("level001", 50_000, 3);
        PersistedDataManager.instance.SaveImmediate(true, false);
        long start = PersistedDataManager.instance.GetCoinBalance();
        // The seed is fixed, so each run tries the same delays, all below 250 milliseconds. The
        // exact place of the kill still varies.
        var random = new Random(1);
        int recovered = 0;
        for (int kill = 0; kill < Kills; kill++)
        {
            BuyUntilKilled(game.DataFolder, random.Next(250));

            // Counted before the restart: these purchases are the ones the next start has to
            // finish and to tell the player of.
            int open = Purchases().Count(state => state != "COMPLETE");
            int alerts = game.Written.Count(IsAlert);
            game.Start();
            game.Load("metamap");
            for (int seconds = 0; seconds < 30 && Purchases().Any(state => state != "COMPLETE"); seconds++) game.Run(1f);
            game.Run(0.1f);
            // After three purchases the balance must be 150 above the start. 100 would mean a lost
            // grant, 200 a double one.
            Assert.Equal(start + CoinsOfPack * Purchases().Count(), PersistedDataManager.instance.GetCoinBalance());
            Assert.Equal(PersistedDataManager.instance.GetCoinBalance(), (long)game.SaveFile["coinBalance"]!);
            if (open > 0) Assert.True(game.Written.Count(IsAlert) > alerts, "The player wasn't told of the purchase that came late.");
            recovered += open;
        }
        Assert.NotEmpty(Purchases());
        Console.WriteLine($"{Kills} kills, {Purchases().Count()} purchases, {recovered} of them brought to their end by the next start");

        IEnumerable<string> Purchases()
        {
            string file = Path.Combine(game.DataFolder, "services", "store.json");
            // There is no ledger if the kill came before the store first wrote it. That counts as
            // no purchases.
            return File.Exists(file) ? JsonNode.Parse(File.ReadAllText(file))!["transactions"]!.AsArray().Select(purchase => (string)purchase!["state"]!) : [];
        }
    }

    private static bool IsAlert(LogEntry entry) => entry.Text.StartsWith("Alert: ", StringComparison.Ordinal);

    /// <summary>Kills the program so many milliseconds after it has pressed a buy button for the first time.</summary>
    private static void BuyUntilKilled(string dataFolder, int milliseconds)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(SaveVictim).Assembly.Location, dataFolder, ShopVictim.Errand])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using Process victim = Process.Start(start)!;
        // Collected while the victim runs, so that a full pipe can't block it, and shown if it
        // ends too early.
        var errors = new List<string?>();
        victim.ErrorDataReceived += (_, line) => errors.Add(line.Data);
        victim.BeginErrorReadLine();
        // Blocks until the victim writes its first line. Null means that it ended without one.
        Assert.True(victim.StandardOutput.ReadLine() is not null, string.Join('\n', errors));
        Thread.Sleep(milliseconds);
        victim.Kill();
        // The next start uses the same folder, so the victim must be gone before it.
        victim.WaitForExit();
    }
}
