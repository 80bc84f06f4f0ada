/*
 * Follows the player from the intro through pause, confirmation and result dialogs to the next
 * scene, and checks what it costs him. Each test prepares the saved data first, loads a level,
 * presses the dialogs' own buttons and lets time pass until the scene has changed. Lives, boosts,
 * credits and the place in a series are then read back from the saved data. Whether a ball was
 * fired and whether the level was won before decide most outcomes.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Pause;
using Zonkle.Screens.Results;

namespace Zonkle.Game.Tests.Board;

/// <summary>The ways into a level and out of it, through its dialogs.</summary>
public sealed class LeavingTests : IDisposable
{
    private const string Level = "level001";

    private readonly TestGame _game = new();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    /// <summary>Keeps the map from sending the player to the very first level.</summary>
    public LeavingTests() => MapHandover.Current.firstLevelLoaded = true;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// A recorded win gives even level000 its intro; level001 has one without any win.
    /// </summary>
    [Theory]
    [InlineData("level000", false, false)]
    [InlineData("level000", true, true)]
    [InlineData("level001", false, true)]
    public void Every_level_but_the_very_first_begins_with_its_intro(string scene, bool hasStars, bool hasIntro)
    {
        if (hasStars) Saved.RecordLevelData(scene, 20000, 1);
        _game.Load(scene, withIntro: true);
        _game.Run(0.2f);
        Assert.Equal(hasIntro, Find<GUIIntroDialog>() is not null);
    }

    /// <summary>
    /// Only the second row costs a life: a ball was fired, the level is not completed and lives are
    /// limited. Each of the other rows changes one of these.
    /// </summary>
    [Theory]
    [InlineData(false, false, false, 5)]
    [InlineData(true, false, false, 4)]
    [InlineData(true, true, false, 5)]
    [InlineData(true, false, true, 5)]
    public void Leaving_is_asked_about_and_costs_a_life_only_once_a_ball_was_fired(bool hasFired, bool isCompleted, bool hasUnlimitedLives, int lives)
    {
        if (isCompleted) Saved.RecordLevelData(Level, 20000, 1);
        Saved.SetUnlimitedLivesActive(hasUnlimitedLives);
        Saved.ModifyInventoryItemCount(BoostManager.BoostInventoryCategory, nameof(Boost.BoostType.RingOfFire), 1);
        // A series waits half-way: the player may have paid for his place in it.
        Saved.SetBossBattleCurrentSeriesIndex(2);
        foreach (bool isRestart in (bool[])[true, false])
        {
            // Both ways out run within one game, so what the first pass changes is still there in
            // the second. That is why the lives are set back to five at the end of the loop.
            _game.Load(Level);
            _game.RunUntilReady();
            SharedManagers.boostManager.ActivateBoost(Boost.BoostType.RingOfFire);
            if (hasFired) Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
            // The reference is kept because the manager will point to another board after a
            // restart. Alive() then shows that the old one is really gone.
            BoardManager left = Managers.boardManager;
            left.ShowPauseMenuDialog();
            GUIInLevelPauseMenuDialog menu = Find<GUIInLevelPauseMenuDialog>()!;
            if (isRestart) _game.Press(menu.OnReplayButtonRelease);
            else _game.Press(menu.OnHomeButtonRelease);
            // Without a shot there is no question and the level is left at once, hence the null
            // check further down. With one, the life is still there until the answer is given.
            Assert.Equal(hasFired, Find<GUIQuitConfirmationDialog>() is not null);
            Assert.Equal(5, LifeManager.instance.GetLifeCount());

            Find<GUIQuitConfirmationDialog>()?.OnQuitButtonRelease();
            _game.Run(2f);
            Assert.Null(left.Alive());
            Assert.Equal(isRestart ? Level : LevelManager.MetamapSceneName, _game.Host.Scenes.CurrentName);
            Assert.Equal(lives, LifeManager.instance.GetLifeCount());
            // The boost was taken from the inventory when it was activated; it comes back only if
            // no ball was fired.
            Assert.Equal(hasFired ? 0 : 1, BoostManager.GetBoostInventoryCount(Boost.BoostType.RingOfFire));
            Saved.RecordLifeData(5, Saved.GetNextLifeTime());
        }
        Assert.Equal(2, Saved.GetBossBattleCurrentSeriesIndex());
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Who_leaves_before_the_first_ball_gets_only_those_boosts_back_that_he_could_have_taken_back()
    {
        Boost.BoostType[] boosts = [Boost.BoostType.RingOfFire, Boost.BoostType.SuperMaster];
        foreach (Boost.BoostType boost in boosts) Saved.ModifyInventoryItemCount(BoostManager.BoostInventoryCategory, boost.ToString(), 1);
        Saved.ModifyInventoryItemCount(MasterPowersManager.MasterCreditInventoryCategory, "CreditKasso", 1);
        _game.Load(Level);
        // The credit is spent before the board is ready, the boosts are activated after it.
        Managers.masterPowersManager.UseCredit(MasterPowersManager.MasterPowerID.KASSO);
        _game.RunUntilReady();
        foreach (Boost.BoostType boost in boosts) SharedManagers.boostManager.ActivateBoost(boost);
        Managers.boardManager.ReturnToMetaMap(false, false);
        // RingOfFire is returned, SuperMaster stays used up, and so does the credit.
        Assert.Equal([1, 0], boosts.Select(BoostManager.GetBoostInventoryCount));
        Assert.Equal(0, Saved.GetInventoryItemCount(MasterPowersManager.MasterCreditInventoryCategory, "CreditKasso"));
    }

    /// <summary>
    /// With one life, a fired ball on an uncompleted level leaves none, so the map follows. A
    /// completed level costs nothing, and of two lives one remains; both allow the restart.
    /// </summary>
    [Theory]
    [InlineData(1, false, LevelManager.MetamapSceneName)]
    [InlineData(1, true, Level)]
    [InlineData(2, false, Level)]
    public void Starting_over_ends_on_the_map_only_where_the_last_life_is_lost(int lives, bool isCompleted, string scene)
    {
        if (isCompleted) Saved.RecordLevelData(Level, 20000, 1);
        // The next life is twenty minutes away, so none can be refilled during the test.
        Saved.RecordLifeData(lives, _game.Now.AddMinutes(20));
        _game.Load(Level);
        _game.RunUntilReady();
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        // The screen must stay awake during play, and may sleep again once the level has been
        // left.
        Assert.False(_game.Host.Display.AllowSleep);
        Managers.boardManager.ShowPauseMenuDialog();
        _game.Press(Find<GUIInLevelPauseMenuDialog>()!.OnReplayButtonRelease);
        _game.Press(Find<GUIQuitConfirmationDialog>()!.OnQuitButtonRelease);
        _game.Run(2f);
        Assert.Equal(scene, _game.Host.Scenes.CurrentName);
        Assert.True(_game.Host.Display.AllowSleep);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Starting_a_series_over_warns_of_a_lost_life_only_until_it_is_won(bool isWon)
    {
        // The record belongs to the last board, level030c, while level030b is played: winning the
        // last board counts as winning the series.
        if (isWon) Saved.RecordLevelData("level030c", 20000, 1);
        _game.Load("level030b");
        _game.RunUntilReady();
        // The next heart comes due just now.
        Saved.RecordLifeData(1, _game.Now);
        Managers.boardManager.ShowPauseMenuDialog();
        _game.Press(Find<GUIInLevelPauseMenuDialog>()!.OnReplayButtonRelease);
        PointOfLossWarningDialog warning = Find<PointOfLossWarningDialog>()!;
        Assert.Equal(!isWon, warning.loseLifeLabel.ActiveSelf);
        // Giving up leads to the first board of the series, not to the one just played.
        _game.Press(warning.OnGiveUpButtonClicked);
        _game.Run(2f);
        Assert.Equal("level030a", _game.Host.Scenes.CurrentName);
    }

    [Fact]
    public void The_back_key_during_a_talk_loses_no_board_of_a_series_unasked()
    {
        Saved.SetBossBattleCurrentSeriesIndex(1);
        _game.Load("level030b", withIntro: true);
        _game.Run(1f);
        Assert.NotNull(Find<MasterDialog>());
        // The back key opens the pause menu on top of the talk and does not end it.
        _game.PressBack();
        _game.Press(Find<GUIInLevelPauseMenuDialog>()!.OnHomeButtonRelease);
        Assert.NotNull(Find<PointOfLossWarningDialog>());
        // Back dismisses the warning without agreeing to it, so the place in the series must
        // survive.
        _game.PressBack();
        _game.Run(1f);
        Assert.Equal(1, Saved.GetBossBattleCurrentSeriesIndex());
        // The talk has to be still there and usable, or this press fails.
        _game.Press(Find<MasterDialog>()!.OnButtonRelease);
    }

    [Fact]
    public void What_still_happens_behind_the_loading_screen_costs_nothing_more()
    {
        _game.Load(Level);
        _game.RunUntilReady();
        BoardManager board = Managers.boardManager;
        // The end is brought about by hand: the last ball is fired and reported as finished
        // without waiting for its flight. The player then quits while the board is still dealing
        // with the loss.
        board.SetBallCount(1);
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        board.PreventCoinFlip();
        board.BallFinished(board.GetBallList()[0]);
        _game.Run(0.2f);
        board.ShowPauseMenuDialog();
        _game.Press(Find<GUIInLevelPauseMenuDialog>()!.OnHomeButtonRelease);
        _game.Press(Find<GUIQuitConfirmationDialog>()!.OnQuitButtonRelease);
        // Single frames are checked because the result dialog must not appear even briefly. The
        // loop ends when the board is gone, after 300 frames or 5 s at the latest.
        for (int i = 0; i < 300 && Find<BoardManager>() is not null; i++)
        {
            _game.Run(1f / 60f);
            Assert.Null(Find<GUIPostLevelDialog>());
        }
        // Quitting costs one of five lives; the loss at the same time must not take a second.
        Assert.Equal(4, LifeManager.instance.GetLifeCount());
    }

    [Theory]
    [InlineData(false, "level002")]
    [InlineData(true, LevelManager.MetamapSceneName)]
    public void After_a_first_win_the_next_level_begins_by_itself(bool isReplay, string scene)
    {
        if (isReplay) Saved.RecordLevelData(Level, 20000, 1);
        _game.Load(Level);
        _game.RunUntilReady();
        // A victory counts only when the objective is met, so it is satisfied before the level is
        // finished.
        Managers.objectivesManager.ForceSatisfyAllObjectives();
        Managers.playerScoreManager.score = 20000;
        Managers.boardManager.FinishLevel(true, "");
        _game.Run(1f);
        _game.Press(Find<GUIPostLevelDialog>()!.OnNextButtonRelease);
        _game.Run(12f);
        Assert.Equal(scene, _game.Host.Scenes.CurrentName);
        Assert.Empty(_game.Problems);
    }

    /// <summary>
    /// Gives null when no such component exists, which the tests use to prove that a dialog is
    /// absent.
    /// </summary>
    private T? Find<T>() where T : Component => _game.Host.Scenes.FindComponent<T>();
}
