using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Live;
using Zonkle.Live.Events;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Events;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Map;
using Zonkle.Services.Local;

namespace Zonkle.Game.Tests.Events;

/// <summary>Live events by the calendar: three puzzles, one a day.</summary>
public sealed class EventTests : IDisposable
{
    private const string Puzzles = """
        [{ "scene": "event001", "rewardContents": "SuperGuide:1" }, { "scene": "event002", "rewardContents": "SuperGuide:1" }, { "scene": "event003", "rewardContents": "SuperGuide:1,Coins:5" }]
        """;

    private readonly TestGame _game = new();
    private int _version = 10;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static EventManager Events => SharedManagers.eventManager;

    private static MetaMapEventIcon Icon => MetaMapManager.instance!.uiController.eventIcon!;

    /// <summary>The part of the icon that a player presses.</summary>
    private static Node Sign => Icon.Node.GetBelow<Button>()!.Node;

    /// <summary>The end of the player's day, by his own clock.</summary>
    private DateTime Midnight => _game.Now.ToLocalTime().Date.AddDays(1).ToUniversalTime();

    private void PressPlay()
    {
        _game.Press(Sign);
        _game.Run(0.5f);
        _game.Press(Single<EventIntroDialog>().playButton);
        _game.Run(4f);
    }

    private T Single<T>() where T : Component => Assert.Single(_game.Host.Scenes.FindComponents<T>());

    private static int Count(Boost.BoostType kind) => BoostManager.GetBoostInventoryCount(kind);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_event_has_its_sign_on_the_map_before_the_loading_screen_leaves()
    {
        TestGame.WinLevels(9);
        _game.Load("metamap");
        _game.Run(0.1f);
        Assert.NotNull(MetaMapManager.instance!.uiController.eventIcon);
    }

    [Fact]
    public void The_packaged_event_pays_a_prize_a_day_and_the_grand_prize_for_two_of_three()
    {
        OpenMap();
        Assert.Equal("comet", Events.GetCurrentEvent()!.name);
        Assert.False(Events.IsEventActive());
        Icon.OnClick();
        Assert.True(Events.IsEventActive());
        Assert.True(Single<EventIntroDialog>().playButton.ActiveInTree);
        List<int> reminders = [.. LocalNotificationScheduler.GetWaits(NotificationCategory.EventPuzzleUnlocked)];
        Assert.Equal([23 * 3600 + 60, 47 * 3600 + 60], reminders);

        int strikes = Count(Boost.BoostType.RockIt);
        long coins = Saved.GetCoinBalance();
        foreach (string puzzle in (string[])["event001", "event002", "event003"])
        {
            _game.Press(Single<EventIntroDialog>().OnPlayButtonClick);
            _game.Run(4f);
            Assert.Equal(puzzle, _game.Host.Scenes.CurrentName);
            Assert.Equal(strikes, Count(Boost.BoostType.RockIt));
            _game.Load(puzzle);
            Win();
            Assert.True(Events.HasCompletedTodaysPuzzle());
            SharedManagers.serverTunablesManager.TunablesLoaded(ServerTunablesManager.TunablesSource.Cache);

            Managers.boardManager.ReturnToMetaMap(true, true);
            _game.Run(4f);
            Assert.Equal("metamap", _game.Host.Scenes.CurrentName);
            Assert.InRange(MetaMapManager.instance!.GetNodeForLevel("level009")!.Node.Position.Y, -0.01f, 0.01f);
            Single<EventRewardDialog>().OnDismiss();
            _game.Run(1f);
            if (puzzle == "event003") break;
            if (puzzle == "event002")
            {
                Single<EventMaxRewardDialog>().OnDismiss();
                _game.Run(1f);
                Assert.Equal(++strikes, Count(Boost.BoostType.RockIt));
            }
            Assert.True(Single<EventIntroDialog>().waitText.ActiveInTree);
            Events.LoadTodaysPuzzle();
            _game.Run(2f);
            Assert.Equal("metamap", _game.Host.Scenes.CurrentName);
            Single<EventIntroDialog>().OnClose();
            _game.Now = _game.Now.AddDays(1);
            _game.Run(1.1f);
            Icon.OnClick();
        }
        Assert.Equal("Boards won: 3", Single<EventSummaryDialog>().description.Text);
        Assert.Equal((strikes, coins + 15), (Count(Boost.BoostType.RockIt), Saved.GetCoinBalance()));
        Assert.True(Saved.IsEventBoostAvailable());
        Assert.True(Saved.IsEventCompleted("comet"));
        Assert.Equal("lanterns", Events.GetCurrentEvent()!.name);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_puzzle_won_after_midnight_is_that_of_the_day_before_and_pays_once()
    {
        UseEvents($$"""{ "comet": {{Event()}} }""");
        OpenMap();
        Events.ActivateEvent();
        _game.Now = Midnight.AddMinutes(-1);
        Events.LoadTodaysPuzzle();
        _game.Run(4f);
        _game.Now = _game.Now.AddMinutes(5);
        // A new attempt is still the same puzzle.
        _game.Load("event001");
        int before = Count(Boost.BoostType.SuperGuide);
        Win();
        Assert.Equal(before + 1, Count(Boost.BoostType.SuperGuide));
        Assert.Equal("event002", Events.GetCurrentEvent()!.GetTodaysPuzzle()!.scene);
        Assert.False(Events.HasCompletedTodaysPuzzle());

        _game.Load("event001");
        Win();
        Assert.Equal(before + 1, Count(Boost.BoostType.SuperGuide));
    }

    [Fact]
    public void A_joined_event_runs_on_after_the_last_day_for_joining_and_missed_days_are_lost()
    {
        UseEvents($$"""{ "comet": {{Event(end: "2026-05-05")}} }""");
        OpenMap();
        Events.ActivateEvent();
        _game.Now = _game.Now.AddDays(2);
        _game.Run(1.1f);
        Assert.Equal("event003", Events.GetCurrentEvent()!.GetTodaysPuzzle()!.scene);

        EventData? ended = null;
        Events.OnEventComplete += over => ended = over;
        _game.Now = _game.Now.AddDays(1);
        _game.Run(1.1f);
        Assert.Equal("comet", ended?.name);
        Assert.Equal("", Saved.GetActiveEvent());
    }

    [Fact]
    public void Who_wins_the_last_puzzle_only_sees_how_it_ended_and_is_offered_the_next_event()
    {
        OpenMap();
        _game.Press(Sign);
        _game.Run(0.5f);
        Single<EventIntroDialog>().OnClose();
        _game.Now = _game.Now.AddDays(2);
        _game.Run(1.5f);
        PressPlay();
        Assert.Equal("event003", _game.Host.Scenes.CurrentName);
        _game.Load("event003");
        Win();
        Managers.boardManager.ReturnToMetaMap(true, true);
        _game.Run(4f);
        _game.Press(Single<EventRewardDialog>().Node.GetBelow<Button>()!.Node);
        _game.Run(1f);
        Assert.Null(_game.Host.Scenes.FindComponent<EventIntroDialog>());
        _game.Press(Single<EventSummaryDialog>().Node.GetBelow<Button>()!.Node);
        _game.Run(1f);

        PressPlay();
        Assert.Equal("event004", _game.Host.Scenes.CurrentName);
    }

    [Fact]
    public void Whoever_presses_play_again_while_the_loading_screen_grows_plays_once()
    {
        OpenMap();
        _game.Press(Sign);
        _game.Run(0.5f);
        Vector3 play = Single<EventIntroDialog>().playButton.Position;
        for (int press = 0; press < 2; press++)
        {
            _game.Touch(play, isDown: true);
            _game.Touch(play, isDown: false);
            // Long enough for the next press not to count as a double click.
            _game.Run(0.51f);
        }
        _game.Run(4f);
        Assert.Equal("event001", _game.Host.Scenes.CurrentName);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void An_event_for_later_versions_holds_nobody_up()
    {
        UseEvents($$"""{ "comet": {{Event(icon: "submarine")}} }""");
        OpenMap();
        Assert.True(Events.IsEventAvailable());
        MetaMapManager.LoadMetaMap("level009", "level008", true);
        _game.Run(6f);
        Assert.Equal("level009", _game.Host.Scenes.CurrentName);
    }

    [Fact]
    public void What_ended_while_the_game_was_closed_makes_room_for_the_next_event()
    {
        OpenMap();
        Events.ActivateEvent();
        Saved.RecordLevelData("event001", 30000, 1);
        Saved.RecordLevelData("event002", 30000, 1);
        // Long enough for the save to be written.
        _game.Run(1f);
        _game.Now = _game.Now.AddDays(5);
        _game.Start();
        OpenMap();
        Assert.Equal("Boards won: 2", Single<EventSummaryDialog>().description.Text);
        Assert.Equal("lanterns", Events.GetCurrentEvent()!.name);
        Assert.True(Icon.playButton.ActiveInTree);
    }

    [Fact]
    public void An_older_version_that_does_not_know_the_event_ends_it_for_nobody()
    {
        OpenMap();
        Events.ActivateEvent();
        Saved.RecordLevelData("event001", 30000, 1);
        _game.Run(1.1f);
        foreach (string known in (string[])["lanterns", "comet"])
        {
            UseEvents($$"""{ "{{known}}": {{Event()}} }""");
            _game.Start();
            OpenMap();
        }
        Assert.Equal("comet", Events.GetCurrentEvent()?.name);
    }

    [Fact]
    public void Nobody_is_reminded_of_an_event_that_is_behind_him()
    {
        UseEvents($$"""{ "comet": {{Event(begin: $"{_game.Now.ToLocalTime():yyyy-MM-dd}", needed: "1")}} }""");
        OpenMap();
        Assert.Single(LocalNotificationScheduler.GetWaits(NotificationCategory.EventExpiring));
        Events.ActivateEvent();
        Saved.RecordLevelData("event001", 30000, 1);
        _game.Now = _game.Now.AddDays(3);
        _game.Run(1.1f);
        Assert.True(Saved.IsEventCompleted("comet"));
        Assert.Empty(LocalNotificationScheduler.GetWaits(NotificationCategory.EventExpiring));
    }

    [Fact]
    public void Of_two_open_events_the_later_one_shows_and_what_makes_no_sense_is_left_out()
    {
        UseEvents($$"""
            { "first": {{Event()}}, "second": {{Event()}}, "bad": {{Event(prize: "SuperGuide:1,Submarine:1")}}, "empty": {{Event(puzzles: "[]")}}, "past": {{Event(end: "2026-05-04")}}, "past with a time": {{Event(end: "2026-05-04T23:00:00-12:00")}} }
            """);
        OpenMap();
        Assert.Equal("second", Events.GetCurrentEvent()!.name);
        string[] told = [.. _game.Problems.Select(entry => entry.Text)];
        Assert.Contains("Invalid item: Submarine:1", told);
        Assert.Contains("Invalid event: bad", told);
        Assert.Contains("Event empty - no puzzles found", told);
        Assert.DoesNotContain("Invalid event: past", told);
    }

    [Fact]
    public void A_grand_prize_without_pictures_of_its_pieces_shows_as_the_boost_that_it_is()
    {
        UseEvents($$"""{ "comet": {{Event(prize: "SuperGuide:1")}} }""");
        OpenMap();
        Icon.OnClick();
        _game.Run(0.1f);
        SpriteWidget prize = Single<EventIntroDialog>().grandPrizeIcon;
        Assert.Equal((true, "large-boost-super-guide"), (prize.Node.ActiveInTree, prize.Sprite));
    }

    [Fact]
    public void An_unreadable_number_ends_no_event_neither_in_this_run_nor_in_the_next()
    {
        UseEvents($$"""{ "comet": {{Event()}} }""");
        OpenMap();
        Events.ActivateEvent();

        UseEvents($$"""{ "comet": {{Event(needed: "\"many\"")}} }""");
        _game.Now = _game.Now.AddHours(2);
        for (int run = 0; run < 2; run++)
        {
            OpenMap();
            _game.Run(2f);
            Assert.Equal("comet", Saved.GetActiveEvent());
            _game.Start();
        }
        UseEvents($$"""{ "comet": {{Event()}} }""");
        OpenMap();
        Assert.True(Events.IsEventActive());
    }

    [Fact]
    public void A_clock_that_once_ran_ahead_holds_up_no_puzzle()
    {
        _game.Now = _game.Now.AddDays(40);
        OpenMap();
        Events.ActivateEvent();
        _game.Now = _game.Now.AddDays(-40);
        _game.Run(1.1f);
        Assert.Equal(0, Events.GetCurrentEvent()!.GetTodaysPuzzleIndex());
        _game.Now = _game.Now.AddDays(1);
        Assert.Equal(1, Events.GetCurrentEvent()!.GetTodaysPuzzleIndex());
    }

    [Theory]
    [InlineData(3)]
    [InlineData(3000)]
    public void A_clock_that_is_behind_for_a_moment_costs_no_puzzle(int days)
    {
        OpenMap();
        Events.ActivateEvent();
        _game.Now = _game.Now.AddDays(2);
        _game.Run(1.1f);
        _game.Now = _game.Now.AddDays(-days);
        _game.Run(1.1f);
        _game.Now = _game.Now.AddDays(days);
        _game.Run(1.1f);
        Assert.Equal((true, 2), (Events.IsEventActive(), Events.GetCurrentEvent()!.GetTodaysPuzzleIndex()));
    }

    [Fact]
    public void The_sign_counts_down_to_midnight_once_todays_puzzle_is_won()
    {
        OpenMap();
        Events.ActivateEvent();
        Saved.RecordLevelData("event001", 30000, 1);
        _game.Now = Midnight.AddSeconds(-30);
        _game.Run(1.1f);
        Assert.Equal("00:00:30", Icon.timeText.Text);
        Assert.False(Icon.titleTextStart.Node.ActiveInTree);

        Icon.OnClick();
        _game.Run(0.1f);
        Assert.False(Single<EventIntroDialog>().playButton.ActiveInTree);
    }

    [Fact]
    public void A_player_who_returns_to_the_map_hears_of_a_new_event_once()
    {
        OpenMap();
        for (int visit = 0; visit < 2; visit++)
        {
            MetaMapManager.LoadMetaMap("level009", "level008", true);
            _game.Run(3f);
            Assert.Equal(visit == 0 ? 1 : 0, _game.Host.Scenes.FindComponents<EventTutorialDialog>().Count());
        }
    }

    [Fact]
    public void After_a_new_event_the_days_challenges_wait_for_the_next_visit()
    {
        OpenMap();
        SharedManagers.challengeManager.enabledAtLevel = "level001";
        for (int visit = 0; visit < 3; visit++)
        {
            MetaMapManager.LoadMetaMap("level009", "level008", false);
            _game.Run(4f);
            _game.Host.Scenes.FindComponent<EventTutorialDialog>()?.OnCloseButtonClicked();
            _game.Run(2f);
            Assert.Equal(visit == 1, _game.Host.Scenes.FindComponent<ChallengeTutorialDialog>() is not null);
        }
    }

    [Fact]
    public void What_opens_together_on_the_map_is_read_one_after_the_other()
    {
        OpenMap();
        // The map that he leaves has just looked at what he has reached.
        _game.Run(0.5f);
        string last = SharedManagers.levelManager.levelNames[^1].sceneName;
        foreach (LevelInfo level in SharedManagers.levelManager.levelNames) Saved.RecordLevelData(level.sceneName, 20000, 2);
        Saved.RecordLifeData(0, _game.Now.AddMinutes(30));
        MetaMapManager.LoadMetaMap(last, last, false);
        _game.Run(4f);
        foreach (Type expected in (Type[])[typeof(GUILifeBankDialog), typeof(EventTutorialDialog), typeof(GenericAlertDialog)])
        {
            DialogFrame seen = Assert.Single(_game.Host.Scenes.FindComponents<DialogFrame>(), static frame => frame.Node.Require<Panel>().Alpha > 0f);
            Assert.Contains(seen.Node.Components, part => part.GetType() == expected);
            // The lesson alone leaves the event's sign in front.
            Assert.Equal(expected == typeof(EventTutorialDialog), Sign == _game.Host.Service<TouchRouter>().FindTarget(Sign.Position));
            _game.PressBack();
            if (expected == typeof(GUILifeBankDialog))
            {
                // Whoever taps on doesn't mean the sign that he hasn't seen yet.
                _game.Touch(Sign.Position, isDown: true);
                _game.Touch(Sign.Position, isDown: false);
            }
            _game.Run(1f);
        }
        Assert.Null(_game.Host.Scenes.FindComponent<DialogFrame>());
    }

    private void OpenMap()
    {
        TestGame.WinLevels(9);
        _game.Load("metamap");
        _game.Run(5f);
        Assert.Equal("metamap", _game.Host.Scenes.CurrentName);
    }

    private void Win()
    {
        _game.Run(2f);
        foreach (Peg peg in _game.Host.Scenes.FindComponents<Peg>().Where(peg => peg.type == Peg.Type.Red).ToArray()) Managers.pegManager.PegTouched(peg, null);
        Managers.playerScoreManager.score = 30000;
        Managers.boardManager.FinishLevel(true, "");
        Assert.Equal(30000, Saved.GetLevelMaxScore(_game.Host.Scenes.CurrentName));
    }

    private static string Event(string begin = "2026-01-01", string end = "2100-01-01", string needed = "3", string prize = "LightningStrike:1", string puzzles = Puzzles, string icon = "comet") => $$"""
        { "iconName": "{{icon}}", "beginOptIn": "{{begin}}", "endOptIn": "{{end}}", "puzzlesNeededForMaxReward": {{needed}}, "maxRewardContents": "{{prize}}", "puzzles": {{puzzles}} }
        """;

    private void UseEvents(string events)
    {
        File.WriteAllText(Path.Combine(_game.DataFolder, "latestTunableDataVersion.txt"), $"{++_version}");
        File.WriteAllText(Path.Combine(_game.DataFolder, "latestTunableData.json"), $$"""
            { "version": "{{_version}}", "gameDataEnabled": true, "gameData": { "abtests": { "populationThrottle": 0 }, "events": { "enableFeature": true, "eventConfigs": {{events}} } } }
            """);
    }
}
