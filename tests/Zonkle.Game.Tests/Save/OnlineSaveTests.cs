using System.Text.Json.Nodes;
using Zonkle.Engine.Tests.Net;
using Zonkle.Game.App;
using Zonkle.Game.Platform;
using Zonkle.Game.Save;
using Zonkle.Live.Social;
using Zonkle.SaveServer;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Save;

/// <summary>Two computers of one player, and the service between them.</summary>
[Collection(RealTime.Name)]
public sealed class OnlineSaveTests : IDisposable
{
    /// <summary>What a new player begins with.</summary>
    private const long StartCoins = 10;

    /// <summary>Set ZONKLE_WALK to try another order of what happens.</summary>
    private static readonly int Seed = int.TryParse(Environment.GetEnvironmentVariable("ZONKLE_WALK"), out int seed) ? seed : 11;

    private readonly LocalServer _server = new();
    private readonly string _records = Directory.CreateTempSubdirectory("zonkle-saves-").FullName;
    private readonly SaveStore _store;
    private readonly TestGame _here = new(("empty", TestGame.EmptyScene)), _there = new(("empty", TestGame.EmptyScene));

    public OnlineSaveTests()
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

    private TestGame[] Both => [_here, _there];

    public void Dispose()
    {
        _here.Dispose();
        _there.Dispose();
        _server.Dispose();
        Directory.Delete(_records, true);
    }

    [Fact]
    public void Stars_won_here_appear_there_and_each_keeps_the_better_of_both()
    {
        // The games save by themselves, too, so that news may come earlier and more than once.
        int told = 0;
        Use(_there).OnPrivateDataLoaded += () => told++;
        Use(_here).RecordLevelData("level001", 30000, 3);
        Use(_here).UnlockLevel("level002");
        Set(_here, coins: 500, boosts: 1);
        Synchronize(_here);
        Use(_there).RecordLevelData("level001", 50000, 1);
        Use(_there).RecordLevelData("level003", 100, 2);
        Set(_there, coins: 300, boosts: 4);
        Synchronize(_there);
        Assert.NotEqual(0, told);
        Synchronize(_here);
        foreach (TestGame game in Both)
        {
            PersistedDataManager saved = Use(game);
            Assert.Equal((50000, 3, 2), (saved.GetLevelMaxScore("level001"), saved.GetLevelMaxStars("level001"), saved.GetLevelMaxStars("level003")));
            Assert.Equal((500, 4), (saved.GetCoinBalance(), saved.GetInventoryItemCount("Boosts", "EggNet")));
            Assert.False(saved.IsLevelLocked("level002"));
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("rubbish")]
    [InlineData("[1]")]
    [InlineData("""[{"account":"somebody else"}]""")]
    [InlineData("""{"rwkError":"other"}""")]
    [InlineData("""[{"account":"ID","cn":9,"deltaInterval":999999999999999999}]""")]
    [InlineData("""[{"account":"ID","cn":9,"dto":{"crewGateName":{}}}]""")]
    [InlineData("""[{"account":"ID","cn":9,"dto":{"levels":[{"maxScore":5}]}}]""")]
    [InlineData("""[{"account":"ID","cn":9,"dto":{"preferences":null,"lifeData":null,"inventory":[null],"crewGateFacebookIDs":null}}]""")]
    public void A_broken_answer_ends_the_save_and_the_next_one_goes_out(string answer)
    {
        string id = Use(_here).GetPlayerID();
        _server.Reply = _ => answer.Replace("ID", id);
        Set(_here, coins: 70, boosts: 0);
        Synchronize(_here);
        _server.Reply = Answer;
        Synchronize(_here);
        Assert.Contains(Directory.GetFiles(_records), file => File.ReadAllText(file).Contains("\"coinBalance\":70"));
    }

    /// <summary>The service still has what this computer saved under its own name: it must not come back with the first save.</summary>
    [Fact]
    public void An_account_deleted_elsewhere_starts_anew_here_once()
    {
        Use(_here).SetFBID("skipper", "token");
        Use(_here).RecordLevelData("level001", 30000, 3);
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        Answer("""{"execute":"save","dto":{},"playerData":[{"account":"skipper","bucket":"PrivatePersistedData","cn":0,"idtype":"fb","access":"token","delete":true}]}""");
        Restart(_here);
        for (int i = 0; i < 2000 && Use(_here).GetCoinBalance() == 700; i++) Thread.Sleep(1);
        AwaitAnswers(_here);
        Synchronize(_here);
        Assert.Equal((0, 0), (Use(_here).GetLevelMaxStars("level001"), Use(_here).GetInventoryItemCount("Boosts", "EggNet")));
        Assert.Equal("Account deleted", Assert.Single(AlertQueue.Instance.Open).Title);
        Use(_here).SetFBID("skipper", "token");
        Set(_here, coins: 80, boosts: 0);
        Synchronize(_here);
        Restart(_here);
        AwaitAnswers(_here);
        _here.Run(1f);
        Assert.Equal(80, Use(_here).GetCoinBalance());
        Assert.Empty(AlertQueue.Instance.Open);
    }

    [Fact]
    public void Who_plays_on_after_a_deletion_is_saved_again()
    {
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        Use(_here).DoOnlineDelete();
        // Killed at the first answer, which may be about either record.
        for (int i = 0; i < 2000 && Use(_here).GetCoinBalance() == 700; i++) Thread.Sleep(1);
        Restart(_here);
        Set(_here, coins: 80, boosts: 0);
        Synchronize(_here);
        Assert.Contains(Directory.GetFiles(_records), static file => File.ReadAllText(file).Contains("\"coinBalance\":80"));
    }

    /// <summary>The answer to the save would bring back the number of a record that is gone, and no later save would count.</summary>
    [Fact]
    public void A_deletion_waits_for_the_save_that_is_under_way()
    {
        Set(_here, coins: 700, boosts: 2);
        AwaitAnswers(_here);
        PersistedDataManager saved = Use(_here);
        bool isEarly = false;
        int deletions = 0;
        _server.Reply = request =>
        {
            if (request.Contains("\"delete\":true"))
            {
                isEarly |= saved.IsSavingOnline;
                Interlocked.Increment(ref deletions);
            }
            return Answer(request);
        };
        saved.SaveImmediate(true, false);
        Assert.True(saved.IsSavingOnline);
        saved.DoOnlineDelete();
        _here.WaitFor(() => deletions == 2);
        Assert.False(isEarly);
    }

    /// <summary>The service had what this computer sent, and gave it back as if it were somebody else's.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_spent_doesnt_come_back_when_an_answer_was_lost(bool isRestarted)
    {
        Set(_here, coins: 500, boosts: 0);
        _server.Reply = body => Answer(body)[..0];
        Synchronize(_here);
        if (isRestarted) Restart(_here);
        Set(_here, coins: 100, boosts: 3);
        Use(_here).SetPreference(Preferences.enableMusic, false);
        Synchronize(_here);
        _server.Reply = Answer;
        Set(_here, coins: 60, boosts: 4);
        Synchronize(_here);
        Synchronize(_there);
        foreach (TestGame game in Both)
            Assert.Equal((60L, 4, false), (Use(game).GetCoinBalance(), Use(game).GetInventoryItemCount("Boosts", "EggNet"), Use(game).GetPreference(Preferences.enableMusic)));
    }

    [Fact]
    public void What_one_computer_spends_isnt_brought_back_by_the_other()
    {
        Give(_here, new Goods(500, 2, 5));
        Synchronize(_here);
        Synchronize(_there);
        var left = new Goods(100, 0, 3);
        Give(_here, left);
        Synchronize(_here);
        Synchronize(_there);
        // Nor by the time that has passed since the other one had all its hearts.
        LifeManager.instance.CheckForNextLife();
        Synchronize(_here);
        foreach (TestGame game in Both) Assert.Equal(left, Goods.Of(game));
    }

    /// <summary>The answer brings what was won on the other computer, to somebody who has gone on meanwhile.</summary>
    [Fact]
    public void What_is_spent_while_the_answer_is_on_its_way_stays_spent()
    {
        Set(_here, coins: 500, boosts: 2);
        Synchronize(_here);
        Synchronize(_there);
        Use(_there).RecordLevelData("level001", 30000, 3);
        Synchronize(_there);
        var answer = new TaskCompletionSource();
        _server.Gate = answer.Task;
        Use(_here).SaveImmediate(true, false);
        Set(_here, coins: 100, boosts: 0);
        answer.SetResult();
        AwaitAnswers(_here);
        PersistedDataManager saved = Use(_here);
        Assert.Equal((100L, 0, 3), (saved.GetCoinBalance(), saved.GetInventoryItemCount("Boosts", "EggNet"), saved.GetLevelMaxStars("level001")));
    }

    /// <summary>Killed between the two, the game would merge with a copy that is older than the number says.</summary>
    [Fact]
    public void What_the_service_has_is_written_before_its_number()
    {
        foreach (string file in (string[])["lastsave", "changenumberv2"])
            Directory.CreateDirectory(Path.Combine(_here.DataFolder, $"PrivatePersistedData{file}.txt.new"));
        Synchronize(_here);
        Assert.Contains("lastsave", _here.Problems.First().Text);
        Assert.Contains("changenumber", _here.Problems.Last().Text);
    }

    [Fact]
    public void A_service_that_always_knows_better_is_left_alone()
    {
        string id = Use(_here).GetPlayerID();
        int asked = 0;
        _server.Reply = body =>
        {
            if (!body.Contains("PrivatePersistedData")) return "";
            string entry = $$"""{"dto":{"coinBalance":7},"account":"{{id}}","cn":{{100 + Interlocked.Increment(ref asked)}},"deltaInterval":240}""";
            return body.Contains("playerData") ? $"[{entry}]" : entry;
        };
        Synchronize(_here);
        for (int frame = 0; frame < 300; frame++, Thread.Sleep(1)) _here.Run(1f / 60f);
        Assert.Equal(2, asked);
    }

    /// <summary>Whatever he says that he is: a save with an old number would give him the record, or delete it.</summary>
    [Fact]
    public void Nobody_gets_at_a_social_account_without_its_token()
    {
        Assert.Contains("noFbAuth", Ask("fb", ""));
        Assert.Contains("lastSavedDate", Ask("fb", "token"));
        Assert.Contains("noFbAuth", Ask("fb", "guess"));
        Assert.Contains("noFbAuth", Ask("", ""));
        if (OperatingSystem.IsWindows()) return;
        foreach (string file in Directory.GetFiles(_records)) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));

        string Ask(string type, string token) =>
            Answer($$"""{"execute":"save","dto":{},"account":"skipper","bucket":"PrivatePersistedData","cn":0,"idtype":"{{type}}","access":"{{token}}"}""");
    }

    [Fact]
    public void A_service_that_wants_to_be_left_alone_is_no_full_disk_and_hears_the_end()
    {
        _store.SecondsBetweenSaves = 240;
        Synchronize(_here);
        Use(_here).RecordCoinData(321);
        Use(_here).Save();
        _here.Run(15f);
        Assert.Empty(AlertQueue.Instance.Open);
        Assert.DoesNotContain(Directory.GetFiles(_records), HasCoins(321));
        _here.Host.Quit();
        _here.Host.Finish(TimeSpan.FromSeconds(30));
        Assert.Contains(Directory.GetFiles(_records), HasCoins(321));
    }

    /// <summary>One of the two records stays: the player goes on with all he has, and is saved again.</summary>
    [Fact]
    public void A_deletion_that_fails_half_way_changes_nothing()
    {
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        _server.Reply = body => body.Contains("\"delete\":true") && body.Contains("PublicPersistedData") ? "" : Answer(body);
        Assert.False(Delete(_here));
        Assert.Equal(700, Use(_here).GetCoinBalance());
        _server.Reply = Answer;
        Set(_here, coins: 701, boosts: 2);
        Synchronize(_here);
        Assert.Contains(Directory.GetFiles(_records), HasCoins(701));
    }

    /// <summary>The service has deleted a social account, and its answer was lost: the next start asks for deletions from elsewhere.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_heard_that_he_isnt_deleted_keeps_everything(bool isSavedAgain)
    {
        LogIn(_here);
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        _server.Reply = body => Answer(body)[..0];
        Assert.False(Delete(_here));
        _server.Reply = Answer;
        if (isSavedAgain) Synchronize(_here);
        Restart(_here);
        AwaitAnswers(_here);
        Assert.Equal(700, Use(_here).GetCoinBalance());
        // Not deleted and given back from his other account, either.
        Assert.Single(PersistedDataManager.instance.GetLoggedInAccounts());
    }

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
            switch (random.Next(9))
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
                // It holds the name of the computer.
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
                // He deletes his account, and the program is killed meanwhile.
                Use(game).DoOnlineDelete();
                for (int frames = random.Next(6); frames > 0; frames--, Thread.Sleep(1)) game.Run(1f / 60f);
                Restart(game);
                if (!Use(game).IsDeletionLeft) break;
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

    /// <summary>What was deleted before is no news then.</summary>
    private void SignIn(TestGame game)
    {
        var known = JsonNode.Parse(Answer("""{"execute":"load","bucket":"PrivatePersistedData","accounts":["skipper"]}"""))!;
        Use(game).SetFBID("skipper", "token");
        new DeletedAccountInfo((string)known["data"]![0]!["maskedId"]!, 0).WriteDeletedAccountInfo();
        PersistedDataManager.instance.SaveImmediate(false, false);
    }

    private static void LogIn(TestGame game)
    {
        Use(game);
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        game.Run(0.3f);
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        game.Run(0.5f);
        Assert.NotNull(ISocialLogin.Current.CurrentAccount);
    }

    /// <summary>Whether the player hears that his account is gone.</summary>
    private static bool Delete(TestGame game)
    {
        bool? isGone = null;
        Use(game);
        PersistedDataManager.OnDeleteComplete += (isDeleted, _) => isGone = isDeleted;
        PersistedDataManager.instance.DoOnlineDelete();
        game.WaitFor(() => isGone is not null);
        return isGone is true;
    }

    /// <summary>Somebody deletes the player's records on a third computer.</summary>
    private void DeleteAtService(string player)
    {
        foreach (string account in (ReadOnlySpan<string>)["skipper", player])
            foreach (string bucket in (ReadOnlySpan<string>)["PrivatePersistedData", "PublicPersistedData"])
                Answer($$"""{"execute":"save","dto":{},"playerData":[{"account":"{{account}}","bucket":"{{bucket}}","cn":0,"idtype":"{{(account == player ? "none" : "fb")}}","access":"token","delete":true}]}""");
    }

    private static Predicate<string> HasCoins(int coins) => file => File.ReadAllText(file).Contains($"\"coinBalance\":{coins},");

    private string Answer(string body) => _store.Answer((JsonObject)JsonNode.Parse(body)!)!.ToJsonString();

    /// <summary>The game to which the next calls belong, and its save data.</summary>
    private static PersistedDataManager Use(TestGame game)
    {
        game.Run(1f / 60f);
        return PersistedDataManager.instance;
    }

    /// <summary>At any moment of a save.</summary>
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

    private static string DeviceOf(TestGame game) => Path.Combine(game.DataFolder, "device.id");

    private void Restart(TestGame game)
    {
        game.Start();
        if (!File.Exists(DeviceOf(game))) File.WriteAllText(DeviceOf(game), "one-player");
        ServiceSettings.Set("onlineSaveServer", _server.Address + "/ZonkleMobileWeb/");
        game.Load("empty");
        game.Run(1f / 60f);
    }

    private static void Give(TestGame game, Goods goods)
    {
        Use(game).RecordLifeData(goods.Hearts, game.Now.AddMinutes(30));
        Set(game, goods.Coins, goods.Boosts);
    }

    private static void Set(TestGame game, long coins, int boosts)
    {
        PersistedDataManager saved = Use(game);
        saved.RecordCoinData(coins);
        saved.ModifyInventoryItemCount("Boosts", "EggNet", boosts - saved.GetInventoryItemCount("Boosts", "EggNet"));
        saved.SaveImmediate(false, false);
    }

    private static void Synchronize(TestGame game)
    {
        AwaitAnswers(game);
        Use(game).SaveImmediate(true, false);
        AwaitAnswers(game);
    }

    /// <summary>Waits until both records were answered, a conflict's second save too.</summary>
    private static void AwaitAnswers(TestGame game)
    {
        PersistedDataManager saved = Use(game);
        for (long start = Environment.TickCount64; saved.IsSavingOnline && Environment.TickCount64 - start < 60_000; Thread.Sleep(1)) game.Run(1f / 60f);
        Assert.False(saved.IsSavingOnline);
    }

    /// <summary>What a player earns and spends; at first what a new one begins with.</summary>
    private sealed record Goods(long Coins = StartCoins, int Boosts = 0, int Hearts = 5)
    {
        public static Goods Of(TestGame game) => new(Use(game).GetCoinBalance(), Use(game).GetInventoryItemCount("Boosts", "EggNet"), Use(game).GetLifeCount());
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
