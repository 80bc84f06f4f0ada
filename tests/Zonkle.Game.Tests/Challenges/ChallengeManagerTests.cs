/*
 * Follows the daily challenges from the draw through progress and spins to the note that announces
 * the next day. Begin prepares most tests: it wins levels, sets the level that opens the
 * challenges and runs the game briefly, so that the manager draws or reads the day. A test that
 * needs fixed challenges first saves them with StartNewChallengeDay and then calls Begin with
 * isLoaded, so that they are read and not drawn. Time moves by setting _game.Now, and _game.Start
 * begins a new session that has only the save to go by.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Scoring;
using Zonkle.Live;
using Zonkle.Live.Challenges;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Shop;
using Zonkle.Services.Local;
using static Zonkle.Game.Masters.MasterPowersManager;
using static Zonkle.Live.Challenges.ChallengeManager;

namespace Zonkle.Game.Tests.Challenges;

public sealed class ChallengeManagerTests : IDisposable
{
    private const string Home = "level002";

    private readonly TestGame _game = new();

    private static ChallengeManager Challenges => SharedManagers.challengeManager;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    /// <summary>
    /// Evaluated anew at each use, so it follows a change of day. A test that compares two days has
    /// to keep the earlier value itself.
    /// </summary>
    private static IEnumerable<ChallengeType> Kinds => Challenges.todaysChallenges.Select(challenge => challenge.challengeType);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void There_are_none_before_their_level_is_open_and_six_a_day_from_then_on()
    {
        Begin(nextLevel: 6, enabledAtLevel: "level007");
        Assert.False(Challenges.AreChallengesAvailable());
        Assert.Empty(Challenges.todaysChallenges);
        // A level that ends before the challenges are open must not write a day to the save.
        Challenges.OnLevelEnd(MasterPowerID.ORVIK, true, true);
        Assert.Equal("", Saved.GetDailyChallengeConfiguration());

        Saved.UnlockLevel("level007");
        _game.Run(0.1f);
        // Five kinds come in a fixed order, and only the sixth is drawn by lot.
        Assert.Equal([ChallengeType.HelpAFriend, ChallengeType.PlayWithRandomMaster, ChallengeType.EarnAStar, ChallengeType.WinCurrentLevel, ChallengeType.PlayWithCurrentMaster], Kinds.Take(5));
        Assert.Contains(Kinds.Last(), new[] { ChallengeType.HitOrangePegs, ChallengeType.HitPurplePegs });
        Assert.Equal("level007", Challenges.currentLevelName);
        Assert.Equal(MasterPowerID.BLUE_YOURSELF, Challenges.currentMaster);
        // The random Master is another one than the current, so that the two Master challenges
        // never ask for the same thing here.
        Assert.Contains(Challenges.randomMaster, new[] { MasterPowerID.ORVIK, MasterPowerID.KASSO, MasterPowerID.SPAWN_SHOOTERS });
        Assert.Equal(0, Challenges.GetCompleteChallengesCount());
    }

    [Fact]
    public void Children_are_not_sent_to_friends()
    {
        _game.StartAnew("2020");
        _game.Load("metamap");
        _game.Run(2f);
        Begin(nextLevel: 7, isLoaded: true);
        // Without the friend challenge the day has five instead of six, and nothing is drawn to
        // replace it.
        Assert.DoesNotContain(ChallengeType.HelpAFriend, Kinds);
        Assert.Equal(5, Challenges.todaysChallenges.Count);
    }

    [Fact]
    public void Who_has_met_one_Master_and_won_all_there_is_draws_other_challenges_by_lot()
    {
        // With one Master met there is nobody but the current one to pick, so that challenge drops
        // out and a second one by lot fills the gap: 4 + 2 = 6.
        Begin(nextLevel: 1);
        Assert.Equal(MasterPowerID.NONE, Challenges.randomMaster);
        Assert.Equal([ChallengeType.HelpAFriend, ChallengeType.EarnAStar, ChallengeType.WinCurrentLevel, ChallengeType.PlayWithCurrentMaster], Kinds.Take(4));
        Assert.Equal(2, Kinds.Count(IsRandomChallengeType));

        // With no level left to win, both the level challenge and the current Master challenge
        // lose their goal. Three fixed kinds remain and the rest must come by lot.
        TestGame.WinLevels(SharedManagers.levelManager.levelNames.Count + 1, opensNext: false);
        _game.Now = _game.Now.AddDays(1);
        _game.Run(0.1f);
        Assert.Equal(MasterPowerID.NONE, Challenges.currentMaster);
        Assert.Equal([ChallengeType.HelpAFriend, ChallengeType.PlayWithRandomMaster, ChallengeType.EarnAStar], Kinds.Take(3));
        Assert.All(Kinds.Skip(3), kind => Assert.True(IsRandomChallengeType(kind)));
    }

    [Fact]
    public void Who_has_won_all_levels_is_to_win_the_days_puzzle_of_a_live_event()
    {
        Begin(nextLevel: 1);
        TestGame.WinLevels(SharedManagers.levelManager.levelNames.Count + 1, opensNext: false);
        _game.Load("metamap");
        _game.Run(2f);
        // The event has to be live before the date changes, because the day's goal is chosen when
        // the day is drawn.
        SharedManagers.eventManager.ActivateEvent();
        _game.Now = _game.Now.AddDays(1);
        _game.Run(0.1f);
        // One day after the event was activated, the goal is the second puzzle of its list.
        Assert.Equal(SharedManagers.eventManager.GetCurrentEvent()!.puzzles[1].scene, Challenges.currentLevelName);
        Assert.True(Challenges.currentLevelIsEvent);
        ChallengeDefinition win = Challenges.todaysChallenges.Single(challenge => challenge.challengeType == ChallengeType.WinCurrentLevel);
        Assert.Equal("Win the event board", ChallengeLooks.GetTitleForChallenge(win));
        Assert.Equal(6, Challenges.todaysChallenges.Count);
    }

    [Fact]
    public void A_day_lasts_until_midnight_also_across_a_restart_and_its_kinds_rest_the_next_day()
    {
        Begin(nextLevel: 7);
        // A copy, to hold the day's challenges against those read after the restart.
        List<ChallengeDefinition> today = [.. Challenges.todaysChallenges];
        // A single level end completes two challenges. It happens on level002, which is not the
        // level to win, so that challenge stays open.
        Challenges.OnLevelEnd(Challenges.randomMaster, true, true);
        Assert.Equal(2, Challenges.GetCompleteChallengesCount());
        // The new session knows only what was saved, so the game runs on before the restart to let
        // the progress reach the save.
        _game.Run(2f);

        _game.Start();
        Begin(nextLevel: 7);
        Assert.Equal(today, Challenges.todaysChallenges);
        Assert.Equal(2, Challenges.GetCompleteChallengesCount());

        // Crosses four midnights in a row. The kind drawn by lot must differ from the day before
        // each time, and the progress must start from 0.
        for (int day = 0; day < 4; day++)
        {
            ChallengeType drawn = Kinds.Last();
            _game.Now = _game.Now.AddDays(1);
            _game.Run(0.1f);
            Assert.NotEqual(drawn, Kinds.Last());
            Assert.Equal(0, Challenges.GetCompleteChallengesCount());
        }
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_clock_that_once_ran_ahead_holds_up_no_new_day()
    {
        // The day is drawn while the clock is a year ahead, so the save holds a date far in the
        // future.
        _game.Now = _game.Now.AddYears(1);
        Begin(nextLevel: 7);
        Preferences.SetPreference(Preferences.getChallengeNotifications, true);
        List<ChallengeDefinition> drawn = [.. Challenges.todaysChallenges];
        _game.Run(2f);

        _game.Now = _game.Now.AddYears(-1);
        _game.Start();
        Begin(nextLevel: 7);
        Assert.Equal(drawn, Challenges.todaysChallenges);
        // The wait must be counted from the corrected clock. The note is due at 08:00 tomorrow, at
        // most 24 + 8 = 32 hours away, and not in a year.
        Assert.InRange(Assert.Single(LocalNotificationScheduler.GetWaits(NotificationCategory.ChallengeReset)), 0, 32 * 3600);
        _game.Run(2f);

        // The next day begins while the game is closed.
        _game.Now = _game.Now.AddDays(1);
        _game.Start();
        Begin(nextLevel: 7);
        // The saved date still lies in the future, yet one day later by the corrected clock must
        // bring a new draw.
        Assert.NotEqual(drawn.Last().challengeType, Kinds.Last());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_clock_that_is_behind_for_a_moment_costs_nothing_of_the_day(bool restarts)
    {
        Begin(nextLevel: 7);
        List<ChallengeDefinition> drawn = [.. Challenges.todaysChallenges];
        Challenges.OnLevelEnd(Challenges.randomMaster, true, true);
        // The clock goes back two days and then returns to where it was. After either step the
        // same challenges and both completed ones must still be there, within one session as well
        // as across restarts.
        foreach (int days in (int[])[-2, 2])
        {
            _game.Run(2f);
            _game.Now = _game.Now.AddDays(days);
            if (restarts)
            {
                _game.Start();
                Begin(nextLevel: 7);
            }
            _game.Run(0.1f);
            Assert.Equal(drawn, Challenges.todaysChallenges);
            Assert.Equal(2, Challenges.GetCompleteChallengesCount());
        }
    }

    /// <summary>
    /// A saved day holds two Masters, the level to win and a list of kinds with amounts. The first
    /// case is valid, and so is a day without a list, which simply has no challenges. An unknown
    /// kind, an amount of 0 or an unknown Master spoils the whole day, and six are drawn instead of
    /// keeping the readable part.
    /// </summary>
    [Theory]
    [InlineData("KASSO|ORVIK|level003|EarnAStar:1,HitSpiders:20", 2)]
    [InlineData("KASSO|ORVIK|level003", 0)]
    [InlineData("KASSO|ORVIK|level003|EarnAStar:1,CatchFish:20", 6)]
    [InlineData("KASSO|ORVIK|level003|HitSpiders:0", 6)]
    [InlineData("7000|ORVIK|level003|HitSpiders:5", 6)]
    public void A_saved_day_that_cannot_be_read_is_drawn_anew(string configuration, int challenges)
    {
        _game.Load(Home);
        // Dated today, since an older day would be replaced for its age without its text being put
        // to the test.
        Saved.StartNewChallengeDay(_game.Now.ToLocalTime().Date, configuration);
        Begin(nextLevel: 7, isLoaded: true);
        Assert.Equal(challenges, Challenges.todaysChallenges.Count);
        // An expected count of 6 stands for a new draw, so exactly those cases must report the
        // unreadable text.
        Assert.Equal(challenges == 6, _game.Problems.Any(problem => problem.Text == "Failed to parse challenge configuration string: " + configuration));
    }

    [Fact]
    public void Shots_count_one_by_one_and_what_a_level_has_counted_is_not_counted_twice()
    {
        _game.Load(Home);
        Saved.StartNewChallengeDay(_game.Now.ToLocalTime().Date, "KASSO|ORVIK|level003|HitGnomes:3,HitSpiders:2,HitFrogs:2,EnterWarps:2,ExplodePinatas:2,WinCurrentLevel:1");
        Begin(nextLevel: 7, isLoaded: true);
        _game.Load("level001");
        int told = 0;
        Challenges.OnChallengeProgressUpdated += () => told++;
        // Progress in the order of the configuration above: gnomes, spiders, frogs, warps,
        // pinatas, won level.
        int[] Progress() => [.. Challenges.todaysChallenges.Select(GetProgressForChallenge)];

        Managers.baddieManager.IncrementBaddiesDestroyed();
        Challenges.RecordSpiderHit();
        Challenges.RecordFrogHit();
        Challenges.RecordWarpEntered();
        Challenges.RecordPinataExploded();
        // Events within a shot are only collected. They reach the challenges when RecordShotStats
        // is called.
        Assert.Equal([0, 0, 0, 0, 0, 0], Progress());
        Challenges.RecordShotStats();
        Assert.Equal([1, 1, 1, 1, 1, 0], Progress());
        Managers.baddieManager.IncrementBaddiesDestroyed();
        Challenges.RecordShotStats();
        // Only what is new since the last call is added: the gnomes go from 1 to 2, while the four
        // other counts stay at 1 instead of doubling.
        Assert.Equal([2, 1, 1, 1, 1, 0], Progress());
        Assert.Equal(2, told);

        // A new board counts from zero again, so its first gnome must still be seen as new and
        // raise the total from 2 to 3.
        _game.Load("level004");
        Managers.baddieManager.IncrementBaddiesDestroyed();
        Challenges.RecordShotStats();
        // The level end comes right after the shot was recorded and must not add the gnome again.
        // Nor does winning level004 count for the level to win.
        Challenges.OnLevelEnd(MasterPowerID.NONE, true, false);
        Assert.Equal([3, 1, 1, 1, 1, 0], Progress());
        _game.Load("level003");
        // A lost attempt at the right level counts nothing. Only the win in the next line
        // completes the challenge.
        Challenges.OnLevelEnd(MasterPowerID.NONE, false, false);
        Challenges.OnLevelEnd(MasterPowerID.NONE, true, false);
        Assert.Equal([3, 1, 1, 1, 1, 1], Progress());
    }

    [Fact]
    public void Pegs_that_lightning_strikes_count_like_those_of_a_ball()
    {
        _game.Load(Home);
        Saved.StartNewChallengeDay(_game.Now.ToLocalTime().Date, "KASSO|ORVIK|level003|HitOrangePegs:30");
        Begin(nextLevel: 7, isLoaded: true);
        _game.Load("level003");
        _game.RunUntilReady();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        _game.Run(1f);
        _game.RunUntilReady();
        // Taken after an ordinary shot has been played to its end, so that only what the lightning
        // brings about is left to compare.
        int before = GetProgressForChallenge(Challenges.todaysChallenges[0]);
        SharedManagers.boostManager.GrantBoosts(Boost.BoostType.RockIt, 1, isSeeded: false, isFree: true);
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.RockIt);
        // The pegs that HitOrangePegs counts have the type Red in code.
        Vector3 target = Managers.pegManager.allPegsAndBricks.First(static peg => peg.type == Peg.Type.Red).Node.Position;
        // More than those that are near, if the balls of a green peg hit some, too.
        int hit = 0;
        Managers.pegManager.OnPegTouched += (peg, _) => hit += peg.type == Peg.Type.Red ? 1 : 0;
        _game.Touch(target, true);
        _game.Run(0.05f);
        _game.Touch(target, false);
        _game.Run(0.5f);
        _game.RunUntilReady();
        // Without a hit the comparison below would hold trivially.
        Assert.True(hit > 0);
        Assert.Equal(before + hit, GetProgressForChallenge(Challenges.todaysChallenges[0]));
    }

    [Fact]
    public void Each_board_of_a_series_counts_its_last_shot_and_the_last_one_wins_the_level()
    {
        _game.Load(Home);
        Saved.StartNewChallengeDay(_game.Now.ToLocalTime().Date, "KASSO|ORVIK|level030a|WinCurrentLevel:1,HitOrangePegs:99");
        Begin(nextLevel: 7, isLoaded: true);
        _game.Load("level030a");
        _game.RunUntilReady();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        // Copied first, because hitting the pegs can change the collection that is being walked
        // through. All of them are hit in the one shot that ends the board.
        Peg[] orange = [.. Managers.pegManager.redPegsAndBricks];
        foreach (Peg peg in orange) peg.OnCollision(null);
        _game.Run(6f);
        Assert.Equal("level030b", _game.Host.Scenes.CurrentName);
        // The game has already moved on to the next board, and still the pegs of the last shot
        // must have been counted before the change.
        Assert.Equal(orange.Length, GetProgressForChallenge(Challenges.todaysChallenges[1]));
        // The day names the first board, level030a, but the win counts on the last one, level030c.
        _game.Load("level030c");
        Challenges.OnLevelEnd(MasterPowerID.NONE, true, false);
        Assert.Equal(1, Challenges.GetCompleteChallengesCount());
    }

    /// <summary>
    /// Begin has already won level006, so two stars there bring nothing and only the third counts.
    /// On level007, not yet won, two stars count at once and the third must not count again.
    /// </summary>
    [Theory]
    [InlineData("level006", 0)]
    [InlineData("level007", 1)]
    public void A_star_is_earned_once_by_the_bonus_game_at_the_latest(string level, int earnedBefore)
    {
        Begin(nextLevel: 7);
        _game.Load(level);
        bool isGameOver = false;
        // Holds the level open until isGameOver is set, so that the score can still rise after
        // OnLevelComplete, as it does in a bonus game.
        Managers.boardManager.AllowLevelToComplete += () => isGameOver;
        Managers.objectivesManager.ForceSatisfyAllObjectives();
        ScoreManager scores = Managers.playerScoreManager;
        foreach ((int stars, int earned) in ((int, int)[])[(2, earnedBefore), (3, 1)])
        {
            // Sets the score exactly to the threshold, which must already be enough for that
            // number of stars.
            scores.score = scores.starThresholds[stars];
            if (stars == 2) Managers.boardManager.OnLevelComplete(true, "");
            isGameOver = stars == 3;
            _game.Run(0.1f);
            Assert.Equal(earned, GetProgressForChallenge(Challenges.todaysChallenges.Single(static challenge => challenge.challengeType == ChallengeType.EarnAStar)));
        }
        Assert.Equal(3, Saved.GetLevelMaxStars(level));
    }

    [Fact]
    public void Four_challenges_earn_a_turn_of_the_wheel_whose_prize_is_the_players()
    {
        Begin(nextLevel: 7);
        Complete(3);
        Assert.Equal(0, Challenges.GetSpinsRemaining());
        // Without a spin to spend, the call must open no dialog.
        Challenges.ShowLootSpinner();
        Assert.Null(_game.Host.Scenes.FindComponent<AdsSpinnerDialog>());

        Complete(4);
        Assert.Equal(1, Challenges.GetSpinsRemaining());
        // Prize and turn are settled before the wheel turns: closing the game changes neither.
        long before = SizeOfInventory();
        Challenges.ShowLootSpinner();
        Assert.True(SizeOfInventory() > before);
        Assert.Equal(0, Challenges.GetSpinsRemaining());
        var wheel = _game.Host.Scenes.FindComponent<AdsSpinnerDialog>()!;
        wheel.OnSpinButtonRelease();
        _game.Run(8f);
        wheel.OnSpinButtonRelease();

        // The fifth challenge earns nothing more: with six a day, the second spin takes all of
        // them.
        Complete(5);
        Assert.Equal(0, Challenges.GetSpinsRemaining());
    }

    [Fact]
    public void The_note_of_new_challenges_comes_in_the_morning_if_the_player_wants_it()
    {
        Begin(nextLevel: 7);
        // No note is scheduled before the player's preference asks for it.
        Assert.Empty(LocalNotificationScheduler.GetWaits(NotificationCategory.ChallengeReset));
        Preferences.SetPreference(Preferences.getChallengeNotifications, true);
        Challenges.UpdateLocalNotification();
        // Due at 08:00 local time on the next day. _game.Now is kept in universal time and has to
        // be converted for the comparison.
        DateTime due = _game.Now.ToLocalTime().Date.AddDays(1).AddHours(8);
        Assert.Equal((int)(due - _game.Now.ToLocalTime()).TotalSeconds, Assert.Single(LocalNotificationScheduler.GetWaits(NotificationCategory.ChallengeReset)));

        // The game stays open over night, behind another window: the player had minimised all of them, and brought them back.
        _game.Host.NotifyFocus(false);
        _game.Host.NotifyPause(true);
        _game.Host.NotifyPause(false);
        // Stops at midnight, when the new day begins, and again at 08:00. Only one notice may
        // exist after both, so neither the change of day nor the return from the pause adds its
        // own.
        foreach (DateTime time in (DateTime[])[due.Date, due])
        {
            _game.Now = time.ToUniversalTime();
            _game.Run(0.1f);
        }
        Assert.Equal("New daily challenges are here!", Assert.Single(((SilentDisplay)_game.Host.Display).Notices));
        _game.Host.NotifyFocus(true);
        // It is exactly 08:00 now, so the next note lies a full 24 hours ahead.
        Assert.Equal(24 * 3600, Assert.Single(LocalNotificationScheduler.GetWaits(NotificationCategory.ChallengeReset)));
    }

    /// <summary>
    /// Brings the game to the point where a day exists. By default it loads the home level first.
    /// With isLoaded it leaves the current scene alone, for tests that have loaded one and saved a
    /// day of their own. The short run at the end is needed, because the manager draws or reads the
    /// day only while the game runs.
    /// </summary>
    private void Begin(int nextLevel, string enabledAtLevel = "level001", bool isLoaded = false)
    {
        if (!isLoaded) _game.Load(Home);
        TestGame.WinLevels(nextLevel);
        Challenges.enabledAtLevel = enabledAtLevel;
        _game.Run(0.2f);
    }

    /// <summary>
    /// Each entry is a line of fields parted by bars, with the stock in the third:
    /// "Boosts|ExtraGreenPegs|2|True||1" adds 2.
    /// </summary>
    private long SizeOfInventory() => _game.SaveFile["inventory"]!.AsArray().Sum(static item => int.Parse($"{item}".Split('|')[2]));

    /// <summary>Completes today's challenges until this many are done.</summary>
    private static void Complete(int count)
    {
        // An amount of 100 is plenty for each of these kinds. The day has orange or purple pegs,
        // not both, so a key may complete nothing and the loop just goes on. Each call starts at
        // the first key again, which does no harm, as a completed challenge is not counted twice.
        // The friend challenge has no key here, so asking for six runs past the array and throws.
        string[] keys = ["playedWithRandomMaster", "starsEarned", "wonCurrentLevel", "playedWithCurrentMaster", "orangePegsTouched", "purplePegsTouched"];
        for (int i = 0; Challenges.GetCompleteChallengesCount() < count; i++) Saved.UpdateChallengeTrackingData(keys[i], 100);
    }
}
