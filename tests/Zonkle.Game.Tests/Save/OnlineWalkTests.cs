using System.Text.Json.Nodes;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Save;

/// <summary>Whatever happens to a player who goes from one computer to the other, in any order.</summary>
[Collection(RealTime.Name)]
public sealed class OnlineWalkTests : TwoComputers
{
    /// <summary>Set ZONKLE_WALK to try another order of what happens.</summary>
    private static readonly int Seed = int.TryParse(Environment.GetEnvironmentVariable("ZONKLE_WALK"), out int seed) ? seed : 11;

    /// <summary>Whatever is cut, killed or answered to nobody: what either side had in its file is never lost.</summary>
    [Fact]
    public void Nothing_is_lost_in_500_random_steps()
    {
        var random = new Random(7);
        for (int step = 0; step < 500; step++)
        {
            TestGame game = Both[random.Next(2)];
            switch (random.Next(6))
            {
                case 0 or 1:
                    PersistedDataManager saved = Use(game);
                    saved.RecordLevelData($"level{random.Next(6):000}", random.Next(100000), random.Next(4));
                    Set(game, saved.GetCoinBalance() + random.Next(50), saved.GetInventoryItemCount("Boosts", "EggNet") + random.Next(2));
                    break;
                case 2:
                    KillWhileSaving(game, random);
                    break;
                case 3:
                    LoseAnswer(game, random);
                    break;
                default:
                    Synchronize(game);
                    break;
            }
            if (step % 25 != 24) continue;
            State best = State.Best([.. Both.Select(each => State.Read(each.SaveFile))]);
            Synchronize(_here);
            Synchronize(_there);
            Synchronize(_here);
            foreach (TestGame each in Both) Assert.Equal(best, State.Best([best, State.Read(each.SaveFile)]));
            Assert.Equal(State.Read(_here.SaveFile), State.Read(_there.SaveFile));
        }
    }

    /// <summary>He earns and spends, the line is cut, answers get lost, the game is killed, and worse: the other computer has exactly what he left.</summary>
    [Fact]
    public void Who_goes_from_computer_to_computer_finds_what_he_has_in_300_random_steps()
    {
        var random = new Random(Seed);
        var owned = new Goods();
        foreach (TestGame each in Both) SignIn(each);
        TestGame game = _here;
        for (int step = 0; step < 300; step++)
        {
            TestGame other = game == _here ? _there : _here;
            switch (random.Next(10))
            {
                case 0:
                    Give(game, owned = owned with { Coins = owned.Coins + random.Next(100) });
                    break;
                case 1 when owned.Coins > 0:
                    Give(game, owned = owned with { Coins = random.NextInt64(owned.Coins), Boosts = owned.Boosts + 1 });
                    break;
                case 2 when owned.Boosts > 0:
                    Give(game, owned = owned with { Boosts = owned.Boosts - 1 });
                    break;
                case 3:
                    Give(game, owned = owned with { Hearts = random.Next(6) });
                    break;
                case 4:
                    LoseAnswer(game, random);
                    break;
                case 5:
                    KillWhileSaving(game, random);
                    break;
                case 6 when random.Next(2) == 0:
                    owned = Suffer(game, other, owned, random);
                    break;
                case 7:
                    // The service takes what he has, its answer never comes, and he goes on elsewhere.
                    Synchronize(game);
                    Give(game, owned = new Goods(random.Next(1000), random.Next(10), random.Next(6)));
                    AwaitAnswers(game);
                    _server.Reply = body => Answer(body)[..0];
                    Synchronize(game);
                    if (random.Next(2) == 0) Restart(game);
                    _server.Reply = Answer;
                    game = other;
                    Synchronize(game);
                    Assert.Equal(owned, Goods.Of(game));
                    break;
                default:
                    Synchronize(game);
                    game = other;
                    Synchronize(game);
                    Assert.Equal(owned, Goods.Of(game));
                    break;
            }
        }
    }

    /// <summary>What happens to a player once in years, and what he has then.</summary>
    private Goods Suffer(TestGame game, TestGame other, Goods owned, Random random)
    {
        Synchronize(game);
        string backup = game.SavePath + ".bak", older = File.ReadAllText(game.SavePath);
        Goods richer = owned with { Coins = owned.Coins + random.Next(100) }, poorer = owned with { Coins = owned.Coins / 2 };
        switch (random.Next(6))
        {
            case 0:
                // His file is lost, and its backup too or older than what the service has.
                Give(game, richer);
                Synchronize(game);
                File.Delete(game.SavePath);
                if (random.Next(2) == 0) File.Delete(backup);
                else File.WriteAllText(backup, older);
                Restart(game);
                Synchronize(game);
                return richer;
            case 1:
                // Another program holds it when he comes back from the other computer.
                Synchronize(other);
                Give(other, richer);
                Synchronize(other);
                File.Delete(backup);
                using (SaveFileTests.Hold(game.SavePath))
                {
                    Restart(game);
                    Synchronize(game);
                }
                if (random.Next(2) == 0) Restart(game);
                else game.Run(1.1f);
                Synchronize(game);
                return richer;
            case 2:
                // Another program holds the file with the computer's id.
                using (SaveFileTests.Hold(DeviceOf(game)))
                {
                    Restart(game);
                    Give(game, poorer);
                    Synchronize(game);
                }
                Restart(game);
                Synchronize(game);
                return poorer;
            case 3:
                // He hears that his account can't be deleted, and goes on with everything, whatever the service has done.
                bool arrives = random.Next(2) == 0;
                _server.Reply = body => arrives ? Answer(body)[..0] : "";
                Delete(game);
                _server.Reply = Answer;
                Give(game, poorer);
                Synchronize(game);
                // It may take the other computer two steps: it begins anew, and gets everything back.
                Synchronize(other);
                return poorer;
            case 4:
                DeleteAtService(Use(game).GetPlayerID());
                foreach (TestGame each in Both) Restart(each);
                break;
            default:
                // He deletes his account, the program is killed meanwhile, and he asks once more.
                Use(game).DoOnlineDelete();
                for (int frames = random.Next(6); frames > 0; frames--, Thread.Sleep(1)) game.Run(1f / 60f);
                Restart(game);
                Assert.True(Delete(game));
                Restart(game);
                break;
        }
        foreach (TestGame each in Both)
        {
            Synchronize(each);
            each.WaitFor(() => PersistedDataManager.instance.GetCoinBalance() == StartCoins);
            Synchronize(each);
            SignIn(each);
        }
        return new Goods();
    }

    /// <summary>Signs in to the social account. Deletions from before count as known.</summary>
    private void SignIn(TestGame game)
    {
        var known = JsonNode.Parse(Answer("""{"execute":"load","bucket":"PrivatePersistedData","accounts":["skipper"]}"""))!;
        Use(game).SetFBID("skipper", "token");
        new DeletedAccountInfo((string)known["data"]![0]!["maskedId"]!, 0).WriteDeletedAccountInfo();
        PersistedDataManager.instance.SaveImmediate(false, false);
    }

    /// <summary>Somebody deletes the player's records on a third computer.</summary>
    private void DeleteAtService(string player)
    {
        foreach (string account in (ReadOnlySpan<string>)["skipper", player])
            foreach (string bucket in (ReadOnlySpan<string>)["PrivatePersistedData", "PublicPersistedData"])
                Answer($$"""{"execute":"save","dto":{},"playerData":[{"account":"{{account}}","bucket":"{{bucket}}","cn":0,"idtype":"{{(account == player ? "none" : "fb")}}","access":"token","delete":true}]}""");
    }

    /// <summary>Kills the game at any moment of a save.</summary>
    private void KillWhileSaving(TestGame game, Random random)
    {
        Use(game).SaveImmediate(true, false);
        for (int frames = random.Next(4); frames > 0; frames--, Thread.Sleep(1)) game.Run(1f / 60f);
        Restart(game);
    }

    /// <summary>The answer, or the request with it, gets lost.</summary>
    private void LoseAnswer(TestGame game, Random random)
    {
        bool arrives = random.Next(2) == 0;
        _server.Reply = body => arrives ? Answer(body)[..0] : "";
        Synchronize(game);
        _server.Reply = Answer;
    }

    /// <summary>What a player would miss.</summary>
    private sealed record State(string Levels, long Coins, int Boosts)
    {
        public static State Read(JsonObject file) => new(
            string.Join(' ', file["levels"]!.AsArray().Select(static level => $"{level}")), (long)file["coinBalance"]!,
            file["inventory"]!.AsArray().Select(static item => $"{item}".Split('|')).Where(static item => item[1] == "EggNet").Select(static item => int.Parse(item[2])).FirstOrDefault());

        public static State Best(State[] states)
        {
            var levels = new SortedDictionary<string, PersistedLevelData>(StringComparer.Ordinal);
            foreach (string text in states.SelectMany(static state => state.Levels.Split(' ', StringSplitOptions.RemoveEmptyEntries)))
            {
                var level = new PersistedLevelData();
                level.ConstructFromString(text);
                if (levels.TryGetValue(level.name!, out PersistedLevelData? known)) level.Merge(known);
                levels[level.name!] = level;
            }
            return new State(string.Join(' ', levels.Values), states.Max(static state => state.Coins), states.Max(static state => state.Boosts));
        }
    }
}
