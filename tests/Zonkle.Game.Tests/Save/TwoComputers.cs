using System.Text.Json.Nodes;
using Zonkle.Engine.Tests.Net;
using Zonkle.Progress.Save;
using Zonkle.SaveServer;

namespace Zonkle.Game.Tests.Save;

/// <summary>Two computers of one player, and the service between them.</summary>
public abstract class TwoComputers : IDisposable
{
    /// <summary>What a new player begins with.</summary>
    private protected const long StartCoins = 10;

    private protected readonly LocalServer _server = new();
    private protected readonly string _records = Directory.CreateTempSubdirectory("zonkle-saves-").FullName;
    private protected readonly SaveStore _store;
    private protected readonly TestGame _here = new(("empty", TestGame.EmptyScene)), _there = new(("empty", TestGame.EmptyScene));

    protected TwoComputers()
    {
        _store = new SaveStore(_records, secondsBetweenSaves: 0);
        _server.Reply = Answer;
        foreach (TestGame game in Both)
        {
            Restart(game);
            // A save that is still under way would put off the first one of a test.
            AwaitAnswers(game);
        }
    }

    private protected TestGame[] Both => [_here, _there];

    public void Dispose()
    {
        _here.Dispose();
        _there.Dispose();
        _server.Dispose();
        Directory.Delete(_records, true);
    }

    /// <summary>The game to which the next calls belong, and its save data.</summary>
    private protected static PersistedDataManager Use(TestGame game)
    {
        game.Run(1f / 60f);
        return PersistedDataManager.instance;
    }

    private protected void Restart(TestGame game)
    {
        game.Start();
        if (!File.Exists(DeviceOf(game))) File.WriteAllText(DeviceOf(game), "one-player");
        ServiceSettings.Set("onlineSaveServer", _server.Address + "/ZonkleMobileWeb/");
        game.Load("empty");
        game.Run(1f / 60f);
    }

    private protected static void Give(TestGame game, Goods goods)
    {
        Use(game).RecordLifeData(goods.Hearts, game.Now.AddMinutes(30));
        Set(game, goods.Coins, goods.Boosts);
    }

    private protected static void Set(TestGame game, long coins, int boosts)
    {
        PersistedDataManager saved = Use(game);
        saved.RecordCoinData(coins);
        saved.ModifyInventoryItemCount("Boosts", "EggNet", boosts - saved.GetInventoryItemCount("Boosts", "EggNet"));
        saved.SaveImmediate(false, false);
    }

    private protected static void Synchronize(TestGame game)
    {
        AwaitAnswers(game);
        Use(game).SaveImmediate(true, false);
        AwaitAnswers(game);
    }

    /// <summary>Waits until both records were answered, a conflict's second save too.</summary>
    private protected static void AwaitAnswers(TestGame game)
    {
        PersistedDataManager saved = Use(game);
        for (long start = Environment.TickCount64; saved.IsSavingOnline && Environment.TickCount64 - start < 60_000; Thread.Sleep(1)) game.Run(1f / 60f);
        Assert.False(saved.IsSavingOnline);
    }

    /// <summary>Whether the player hears that his account is gone.</summary>
    private protected static bool Delete(TestGame game)
    {
        bool? isGone = null;
        Use(game);
        PersistedDataManager.OnDeleteComplete += (isDeleted, _) => isGone = isDeleted;
        PersistedDataManager.instance.DoOnlineDelete();
        game.WaitFor(() => isGone is not null);
        return isGone is true;
    }

    private protected static Predicate<string> HasCoins(int coins) => file => File.ReadAllText(file).Contains($"\"coinBalance\":{coins},");

    private protected string Answer(string body) => _store.Answer((JsonObject)JsonNode.Parse(body)!)!.ToJsonString();

    private protected static string DeviceOf(TestGame game) => Path.Combine(game.DataFolder, "device.id");

    /// <summary>What a player earns and spends; at first what a new one begins with.</summary>
    private protected sealed record Goods(long Coins = StartCoins, int Boosts = 0, int Hearts = 5)
    {
        public static Goods Of(TestGame game) => new(Use(game).GetCoinBalance(), Use(game).GetInventoryItemCount("Boosts", "EggNet"), Use(game).GetLifeCount());
    }
}
