/*
 * Drives two games, _here and _there, against one service and checks what each holds after their
 * saves have met there. A test changes a game through Use, Set or Give, lets Synchronize exchange
 * it with the service, and reads the results. _server.Reply decides what comes back: Answer stores
 * and replies, Answer(body)[..0] stores but loses the reply, and a plain empty reply stores
 * nothing. Where both games changed apart, the better of each value is expected; where one went on
 * from the other's copy, its values are, even if lower. Static managers work on the game last
 * used.
 */
using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Save.Calden;
using Zonkle.Services.Local;

namespace Zonkle.Game.Tests.Save;

[Collection(RealTime.Name)]
public sealed class OnlineSaveTests : TwoComputers
{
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
        Use(_there).MarkRewardAccepted("store:one");
        Use(_there).SetPreference(Preferences.getChallengeNotifications, true);
        Set(_there, coins: 300, boosts: 4);
        Synchronize(_there);
        Assert.NotEqual(0, told);
        // The first save from here went out before the other computer had played, so it takes a
        // second one to fetch what was won there.
        Synchronize(_here);
        foreach (TestGame game in Both)
        {
            PersistedDataManager saved = Use(game);
            // The merge goes by single values, not by whole levels: 50000 points come from there,
            // the 3 stars of the same level from here.
            Assert.Equal((50000, 3, 2), (saved.GetLevelMaxScore("level001"), saved.GetLevelMaxStars("level001"), saved.GetLevelMaxStars("level003")));
            // Neither had seen the other's goods, so the larger number of each counts and nothing
            // is added up: 500 of 500 and 300 coins, 4 of 1 and 4 boosts.
            Assert.Equal((500, 4), (saved.GetCoinBalance(), saved.GetInventoryItemCount("Boosts", "EggNet")));
            Assert.False(saved.IsLevelLocked("level002"));
            Assert.True(saved.GetPreference(Preferences.getChallengeNotifications));
            // What was paid for and given there isn't given here once more.
            Assert.True(saved.IsRewardAccepted("store:one"));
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
        // Puts in the player's real id, so that the entry is about his own account and its broken
        // content has to be dealt with, unlike the row about somebody else.
        _server.Reply = _ => answer.Replace("ID", id);
        Set(_here, coins: 70, boosts: 0);
        Synchronize(_here);
        _server.Reply = Answer;
        // Goes out only if the broken answer has ended the save before it; a save still counted as
        // under way would hold this one up.
        Synchronize(_here);
        Assert.Contains(Directory.GetFiles(_records), file => File.ReadAllText(file).Contains("\"coinBalance\":70"));
    }

    /// <summary>On the same day what was done on either computer counts.</summary>
    [Theory]
    [InlineData(0, 5, 1)]
    [InlineData(1, 2, 0)]
    [InlineData(-1, 5, 1)]
    public void Of_two_days_challenges_the_later_go_on(int daysLater, int pegs, int spins)
    {
        // Here has 5 pegs and a spin, there 2 pegs and no spin. On the same day the larger numbers
        // count, 5 and 1. With daysLater 1 the other day replaces this one whole, 2 and 0, though
        // its numbers are smaller; with -1 it is the older one and gives nothing.
        Begin(_here, 0, 5);
        Use(_here).RecordChallengeSpin();
        Synchronize(_here);
        Begin(_there, daysLater, 2);
        Synchronize(_there);
        Synchronize(_here);
        foreach (TestGame game in Both) Assert.Equal((pegs, spins), (Use(game).GetChallengeTrackingData("orangePegsTouched"), Use(game).GetChallengeSpinsToday()));

        static void Begin(TestGame game, int day, int touched)
        {
            PersistedDataManager saved = Use(game);
            saved.StartNewChallengeDay(game.Now.Date.AddDays(day), "");
            saved.UpdateChallengeTrackingData("orangePegsTouched", touched);
        }
    }

    [Fact]
    public void Both_computers_show_the_same_challenges()
    {
        // The seeds are 0 and 1, so that equal challenges have to come from the exchange and not
        // from equal draws.
        foreach ((int seed, TestGame game) in Both.Index())
        {
            Use(game);
            TestGame.WinLevels(31);
            game.Host.Random.Seed = seed;
            game.Run(0.1f);
        }
        Synchronize(_here);
        Synchronize(_there);
        Synchronize(_here);
        string[] shown = [.. Both.Select(static game =>
        {
            Use(game);
            return string.Join(',', SharedManagers.challengeManager.todaysChallenges);
        })];
        // Two games without any challenges would also be equal, so this has to be ruled out first.
        Assert.NotEqual("", shown[0]);
        Assert.Equal(shown[0], shown[1]);
    }

    /// <summary>The service had what this computer sent, and gave it back as if it were somebody else's. It may keep only the fields that it knows.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(true, false)]
    public void What_was_spent_doesnt_come_back_when_an_answer_was_lost(bool isRestarted, bool keepsMarks)
    {
        // Cuts the marks out of the request before Answer stores it, so that the record lacks them
        // as it would at a service that drops unknown fields.
        string Ask(string body) => Answer(keepsMarks ? body : Regex.Replace(body, @",""marks"":\[[^]]*\]", ""));
        _server.Reply = Ask;
        Synchronize(_here);
        Set(_here, coins: 500, boosts: 0);
        // Ask still runs and stores the 500 coins; only its answer is cut to nothing. The game
        // can't tell this from a request that never arrived.
        _server.Reply = body => Ask(body)[..0];
        Synchronize(_here);
        if (isRestarted) Restart(_here);
        Set(_here, coins: 100, boosts: 3);
        Use(_here).SetPreference(Preferences.enableMusic, false);
        Synchronize(_here);
        _server.Reply = Ask;
        // Coins have gone from 500 over 100 to 60. If the stored copy were merged as a stranger's,
        // the larger number would win and bring spent coins back.
        Set(_here, coins: 60, boosts: 4);
        Synchronize(_here);
        Synchronize(_there);
        foreach (TestGame game in Both)
            Assert.Equal((60L, 4, false), (Use(game).GetCoinBalance(), Use(game).GetInventoryItemCount("Boosts", "EggNet"), Use(game).GetPreference(Preferences.enableMusic)));
    }

    [Fact]
    public void What_one_computer_spends_isnt_brought_back_by_the_other()
    {
        Use(_here).SetUnlimitedLivesActive(true);
        Give(_here, new Goods(500, 2, 5));
        Synchronize(_here);
        // Gives the other computer the full goods before any are spent. It changes nothing itself
        // afterwards, so its 500 coins are only an old copy and must give way to the 100.
        Synchronize(_there);
        Assert.True(Use(_there).GetUnlimitedLivesActive());
        var left = new Goods(100, 0, 3);
        Use(_here).SetUnlimitedLivesActive(false);
        Give(_here, left);
        Synchronize(_here);
        Synchronize(_there);
        // Nor do hearts come back for the time since the other computer had all of them.
        LifeManager.instance.CheckForNextLife();
        Synchronize(_here);
        foreach (TestGame game in Both) Assert.Equal((left, false), (Goods.Of(game), Use(game).GetUnlimitedLivesActive()));
    }

    [Fact]
    public void What_levels_have_given_on_either_computer_they_dont_give_again_after_a_merge()
    {
        Set(_here, coins: 500, boosts: 2);
        Synchronize(_here);
        Synchronize(_there);
        Restart(_there);
        Use(_there).RecordInventoryItemExtraSeeded("Boosts", "EggNet", "level009");
        Synchronize(_there);
        // Here hasn't heard of level009 yet, so the two saves have parted, and the merge has to
        // unite their lists instead of choosing one.
        Use(_here).RecordInventoryItemExtraSeeded("Boosts", "EggNet", "level007");
        Synchronize(_here);
        foreach (string level in (string[])["level007", "level009"]) Assert.True(Use(_here).GetInventoryItemExtraSeeded("Boosts", "EggNet", level));
    }

    /// <summary>
    /// The first computer was killed before the answer came: it knows only an older copy than the one from which the
    /// other went on.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(200)]
    public void What_is_spent_elsewhere_stays_spent_when_an_answer_was_lost(int marksFromLongAgo)
    {
        Synchronize(_here);
        Give(_here, new Goods(500, 3, 4));
        AwaitAnswers(_here);
        // The service stores the 500 coins, but this computer doesn't learn that, nor the number
        // under which they are kept.
        _server.Reply = body => Answer(body)[..0];
        Synchronize(_here);
        _server.Reply = Answer;
        Synchronize(_there);
        var left = new Goods(100, 1, 2);
        Give(_there, left);
        Synchronize(_there);
        // A third computer hands them on.
        foreach (string file in Directory.GetFiles(_records, "Private*"))
        {
            JsonNode record = JsonNode.Parse(File.ReadAllText(file))!;
            // Puts the added marks before those that are there already, which stay at the end in
            // their order. Each is an f and 31 hexadecimal digits, so all differ. With 200 of them
            // the first computer must still see that the 100 coins came out of its own 500.
            for (int i = 0; i < marksFromLongAgo; i++) record["dto"]!["marks"]!.AsArray().Insert(0, $"f{i:x31}");
            // The higher number makes the edited record count as a later change, so that the next
            // save has to take it in.
            record["cn"] = (long)record["cn"]! + 1;
            File.WriteAllText(file, record.ToJsonString());
        }
        Synchronize(_there);
        Restart(_here);
        Synchronize(_here);
        Assert.Equal(left, Goods.Of(_here));
    }

    [Fact]
    public void An_emptied_record_takes_nothing_and_is_filled_again()
    {
        Set(_here, coins: 500, boosts: 2);
        Synchronize(_here);
        foreach (string file in Directory.GetFiles(_records))
        {
            // Gives the record an empty dto under a higher number. It looks newer than what the
            // computer holds, so missing values must not be read as zeros.
            JsonNode record = JsonNode.Parse(File.ReadAllText(file))!;
            (record["dto"], record["cn"]) = (new JsonObject(), (long)record["cn"]! + 1);
            File.WriteAllText(file, record.ToJsonString());
        }
        Synchronize(_here);
        // The other computer has had no goods set, so the 500 coins and 2 boosts can reach it only
        // through the record that was filled again.
        Synchronize(_there);
        Assert.Equal((500, 2), (Use(_there).GetCoinBalance(), Use(_there).GetInventoryItemCount("Boosts", "EggNet")));
    }

    /// <summary>Each computer also has an account of its own there, which nobody else changes, so that the two records differ.</summary>
    [Fact]
    public void What_is_spent_elsewhere_stays_spent_on_a_computer_where_he_only_looked_in()
    {
        foreach (TestGame game in Both) LogIn(game);
        foreach (int coins in (int[])[500, 800])
        {
            Set(_here, coins, boosts: 0);
            Synchronize(_here);
            // Counts only in the round with 800 coins, since && stops before the increment in the
            // round with 500. There the first two requests are answered, and from the third on the
            // reply is empty and nothing is stored.
            int asked = 0;
            // The merge's own save is lost the second time.
            _server.Reply = body => coins == 800 && Interlocked.Increment(ref asked) > 2 ? "" : Answer(body);
            Synchronize(_there);
            _server.Reply = Answer;
        }
        Assert.Equal(800, Use(_there).GetCoinBalance());
        // The other computer only took the 800 over and spent nothing. If its copy counted as a
        // change of its own, the larger 800 would win over these 100.
        Set(_here, coins: 100, boosts: 0);
        Synchronize(_here);
        Synchronize(_there);
        Assert.Equal(100, Use(_there).GetCoinBalance());
    }

    /// <summary>The record of his account has news, that of the computer is what was sent from here.</summary>
    [Fact]
    public void What_comes_with_one_account_goes_to_the_other_too()
    {
        foreach (TestGame game in Both) LogIn(game);
        Synchronize(_here);
        Synchronize(_there);
        Set(_there, coins: 800, boosts: 0);
        Synchronize(_there);
        _server.Reply = body => Answer(body)[..0];
        Synchronize(_here);
        var merged = new ConcurrentQueue<string>();
        _server.Reply = body =>
        {
            // Leaves out the requests that list their accounts under playerData and those for the
            // public bucket. What remains are the merge's own saves, one for each of the two
            // accounts.
            if (body.Contains("PrivatePersistedData") && !body.Contains("playerData")) merged.Enqueue(body);
            return Answer(body);
        };
        Synchronize(_here);
        Assert.Equal(2, merged.Count);
        // The comma closes the number, so that 8000, for one, wouldn't pass for 800.
        Assert.All(merged, static body => Assert.Contains("\"coinBalance\":800,", body));
    }

    [Fact]
    public void Lost_answers_bring_nothing_back_after_many_changes_of_computer()
    {
        foreach (TestGame game in Both) LogIn(game);
        // Makes 25 changes, from 500 to 524 coins, on each computer by turns. Each one fetches the
        // other's state before it changes anything, so the saves form one long line of descent.
        for (int coins = 500; coins < 525; coins++)
        {
            TestGame game = Both[coins % 2];
            Synchronize(game);
            Set(game, coins, boosts: 0);
            Synchronize(game);
        }
        foreach (TestGame game in (TestGame[])[_there, _here])
        {
            Synchronize(game);
            // There saves 800 and then here 900, each without hearing the answer. There takes in
            // the 900, spends down to 100 and saves. Here must find its own unanswered 900 among
            // what the 100 came from, or it would keep the larger number.
            Set(game, game == _here ? 900 : 800, boosts: 0);
            _server.Reply = body => Answer(body)[..0];
            Synchronize(game);
            _server.Reply = Answer;
        }
        Synchronize(_there);
        Set(_there, coins: 100, boosts: 0);
        Synchronize(_there);
        Synchronize(_here);
        Assert.Equal(100, Use(_here).GetCoinBalance());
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
        // Holds the answer back until the task is completed. The save leaves with 500 coins and 2
        // boosts, and the spending falls between request and answer.
        _server.Gate = answer.Task;
        Use(_here).SaveImmediate(true, false);
        Set(_here, coins: 100, boosts: 0);
        answer.SetResult();
        AwaitAnswers(_here);
        PersistedDataManager saved = Use(_here);
        // The 3 stars show that the answer was merged, the 100 coins and 0 boosts that it didn't
        // undo what was spent meanwhile.
        Assert.Equal((100L, 0, 3), (saved.GetCoinBalance(), saved.GetInventoryItemCount("Boosts", "EggNet"), saved.GetLevelMaxStars("level001")));
    }

    /// <summary>Another program holds the save file, or the disk is full.</summary>
    [Theory]
    [InlineData("persistedData.json", false)]
    [InlineData("persistedData.json", true)]
    [InlineData("*.*", false)]
    public void What_only_the_service_could_keep_comes_back_at_the_next_start(string unwritable, bool isKilled)
    {
        Set(_here, coins: 500, boosts: 0);
        Synchronize(_here);
        // A directory under the file's name with .new added keeps the game from writing that file,
        // while the old content stays. Only files that exist by now are blocked, so a save has to
        // come first.
        string[] blockers = [.. Directory.GetFiles(_here.DataFolder, unwritable).Select(static file => file + ".new")];
        foreach (string blocker in blockers) Directory.CreateDirectory(blocker);
        Set(_here, coins: 100, boosts: 2);
        Synchronize(_here);
        // A proper end gets its chance to save while the files are still blocked, so that it can't
        // put the 100 coins on the disk.
        if (!isKilled)
        {
            _here.Host.Quit();
            _here.Host.Finish(TimeSpan.FromSeconds(30));
        }
        foreach (string blocker in blockers) Directory.Delete(blocker);
        Restart(_here);
        Synchronize(_here);
        Assert.Equal(new Goods(100, 2), Goods.Of(_here));
    }

    /// <summary>Killed between the two, the game would merge with a copy that is older than the number says.</summary>
    [Fact]
    public void What_the_service_has_is_written_before_its_number()
    {
        // Both writes are made to fail and each leaves a problem behind, so the order of the
        // problems shows the order of the writes.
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
            // Each answer has a higher number than the one before, 101, 102 and so on, and so
            // would give cause for one more merge and save.
            string entry = $$"""{"dto":{"coinBalance":7},"account":"{{id}}","cn":{{100 + Interlocked.Increment(ref asked)}},"deltaInterval":240}""";
            return body.Contains("playerData") ? $"[{entry}]" : entry;
        };
        Synchronize(_here);
        // Lets 5 seconds of game time pass, 300 frames of a sixtieth each, and sleeps in between
        // to give answers real time to arrive. Only the save and one more after its merge may be
        // counted.
        for (int frame = 0; frame < 300; frame++, Thread.Sleep(1)) _here.Run(1f / 60f);
        Assert.Equal(2, asked);
    }

    /// <summary>
    /// Whatever kind of account he says it is: a save with an old number would give him the record, or delete it.
    /// </summary>
    [Fact]
    public void Nobody_gets_at_a_social_account_without_its_token()
    {
        Assert.Contains("noFbAuth", Ask("fb", ""));
        // This request creates the record under its token, so the order matters: the two after it
        // meet an existing record and are refused, one for a wrong token and one for naming no
        // kind of account.
        Assert.Contains("lastSavedDate", Ask("fb", "token"));
        Assert.Contains("noFbAuth", Ask("fb", "guess"));
        Assert.Contains("noFbAuth", Ask("", ""));
        // Windows has no Unix file modes, and asking for them throws there.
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
        // Fifteen seconds are far less than the 240 that the service asks for, so the save must
        // still be waiting, and without an alert to the player.
        _here.Run(15f);
        Assert.Empty(AlertQueue.Instance.Open);
        Assert.DoesNotContain(Directory.GetFiles(_records), HasCoins(321));
        // The save at the end doesn't wait for the 240 seconds to pass, or the 321 coins would
        // miss the service.
        _here.Host.Quit();
        _here.Host.Finish(TimeSpan.FromSeconds(30));
        Assert.Contains(Directory.GetFiles(_records), HasCoins(321));
    }

    [Fact]
    public void What_an_outage_kept_here_goes_out_at_the_end()
    {
        // Answer isn't called at all, so the service has nothing of the 321 coins until the line
        // is back.
        _server.Reply = static _ => "";
        Set(_here, coins: 321, boosts: 0);
        Synchronize(_here);
        _server.Reply = Answer;
        _here.Run(5f);
        _here.Host.Quit();
        _here.Host.Finish(TimeSpan.FromSeconds(30));
        Assert.Contains(Directory.GetFiles(_records), HasCoins(321));
    }

    [Fact]
    public void Reminders_that_are_switched_off_elsewhere_dont_reach_a_player_who_has_left_the_window_here()
    {
        string[] wishes = [Preferences.getLivesNotifications, Preferences.getChallengeNotifications];
        NotificationCategory[] reminders = [NotificationCategory.LivesFull, NotificationCategory.ChallengeReset];
        Use(_here).RecordLifeData(3, _here.Now.AddMinutes(20));
        TestGame.WinLevels(31);
        foreach (string wish in wishes) Preferences.SetPreference(wish, true);
        Synchronize(_here);
        LifeManager.instance.UpdateLocalNotification();
        Synchronize(_there);
        // Synchronize has made the other computer the current one, so the wishes are switched off
        // there, while here they are still on.
        foreach (string wish in wishes) Preferences.SetPreference(wish, false);
        Synchronize(_there);

        Use(_here).Save();
        _here.Host.NotifyFocus(false);
        // Proves that both reminders were waiting before the answer came; otherwise the last check
        // would also pass if none had ever been set.
        Assert.All(reminders, static reminder => Assert.NotEmpty(LocalNotificationScheduler.GetWaits(reminder)));
        AwaitAnswers(_here);
        _here.Run(0.1f);
        Assert.All(reminders, static reminder => Assert.Empty(LocalNotificationScheduler.GetWaits(reminder)));
    }

    private void LogIn(TestGame game)
    {
        // Different ids give each computer a record of its own beside the shared one. The restart
        // has to follow, so that the game starts with the new id.
        File.WriteAllText(DeviceOf(game), game == _here ? "computer-here" : "computer-there");
        Restart(game);
        AwaitAnswers(game);
        ISocialLogin.Make = static () => new Skipper();
    }

    /// <summary>
    /// Gives the same account and token on both computers, so that they meet in one social record.
    /// Logging out does nothing, and the account stays.
    /// </summary>
    private sealed class Skipper : ISocialLogin
    {
        public Account? CurrentAccount { get; } = Account.CreateFacebook("skipper", "token");

        public bool incentivisedLoginEnabled => false;

        public int incentivisedValue => 0;

        public void FBLogout() { }
    }
}
