/*
 * Walks through the choice of a Master in the dialog before a level and checks who plays, what
 * credit or coins it costs, and when nobody is offered. Most tests call Open, which prepares the
 * save and loads the level, then TurnToKasso to leaf to a Master who isn't the level's own, and
 * PressPlay to begin. Choosing, confirming and paying are separate steps: the credit is taken when
 * the level begins, not when the Master is confirmed. The current Master and the credits are read
 * from the game's managers at each check, so they show the state after the last step.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Lessons;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Shop;
using MasterPowerID = Zonkle.Game.Masters.MasterPowersManager.MasterPowerID;

namespace Zonkle.Game.Tests.LevelStart;

/// <summary>Choosing a Master before a level, and paying for one who isn't the level's own.</summary>
public sealed class HiredMasterTests : IDisposable
{
    private readonly TestGame _game = new();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static MasterPower Kasso => Managers.masterPowersManager.GetMasterPower(MasterPowerID.KASSO)!;

    private static MasterPowerID Current => Managers.masterPowersManager.currentMasterPowerID;

    /// <summary>
    /// Searched anew at each use, because every load brings another dialog; null once it has
    /// closed.
    /// </summary>
    private GUIIntroDialog Intro => _game.Host.Scenes.FindComponent<GUIIntroDialog>()!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_hired_master_costs_his_credit_when_the_level_begins()
    {
        Open(isCompleted: false);
        Assert.Equal(1, MasterPowersManager.GetCreditCount(Kasso));
        TurnToKasso();
        Assert.True(Intro.masterDescription.Node.ActiveSelf);
        // The play button is among these, so the level can't begin before the offer is accepted or
        // dismissed.
        Assert.All(Intro.masterDescription.hiddenMeanwhile, button => Assert.False(button.ActiveSelf));

        // The player thinks better of it.
        _game.PressBack();
        // Going back closes the description only, and the level's own Master returns.
        Assert.Equal(MasterPowerID.ORVIK, Current);
        Assert.False(Intro.masterDescription.Node.ActiveSelf);
        TurnToKasso();
        _game.Press(Intro.masterDescription.singleTextButton);
        // Confirming has not cost anything yet; the count drops from 1 to 0 only after PressPlay.
        Assert.Equal(1, MasterPowersManager.GetCreditCount(Kasso));
        PressPlay();
        // The first one was a gift that comes only once.
        Managers.masterPowersManager.SeedCredits();
        Assert.Equal(0, MasterPowersManager.GetCreditCount(Kasso));
        Assert.Equal(MasterPowerID.KASSO, Current);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Who_plays_before_a_master_has_waved_hires_nobody()
    {
        do Open(isCompleted: false);
        while (_game.Host.Scenes.FindComponent<ConsumableMasterBanner>() is null);
        // The banner is there, but only 0.2 seconds have passed since the load. Playing now must
        // keep Orvik and leave Kasso's credit at 1.
        PressPlay();
        Assert.Equal((MasterPowerID.ORVIK, 1), (Current, MasterPowersManager.GetCreditCount(Kasso)));
        _game.Run(1f);
        Assert.Null(Intro);
    }

    [Theory]
    [InlineData("level030a", true, MasterPowerID.KASSO)]
    [InlineData("level024", false, MasterPowerID.ORVIK)]
    public void A_hired_master_stays_for_his_series_also_when_the_game_is_closed_meanwhile_and_joins_no_other(string first, bool closesGame, MasterPowerID next)
    {
        Open(isCompleted: false, first);
        Managers.masterDialogManager.dialogList.Clear();
        TurnToKasso();
        _game.Press(Intro.masterDescription.singleTextButton);
        PressPlay();
        _game.RunUntilReady();
        _game.Run(1.5f);
        // Starts the game anew between two boards of the series, so the hired Master has to come
        // from the save. The other case goes from level024 to a board of a series it doesn't
        // belong to, and there Orvik plays again.
        if (closesGame) _game.Start();
        _game.Load("level030b");
        _game.Run(0.1f);
        Assert.Equal(next, Current);
    }

    [Theory]
    [InlineData("level003", false, false)]
    [InlineData("level003", true, true)]
    [InlineData("level015", false, false)]
    [InlineData("level015", true, true)]
    [InlineData("level006", false, true)]
    public void A_masters_first_board_is_his_until_it_is_won_and_the_lost_duel_sells_nobody_and_nothing(string level, bool isCompleted, bool canChoose)
    {
        // The number behind "level" is cut out and parsed, so level015 gives 15. The completed
        // cases use 17, which lies beyond both 3 and 15.
        TestGame.WinLevels(isCompleted ? 17 : int.Parse(level[5..], System.Globalization.CultureInfo.InvariantCulture));
        _game.Load(level, withIntro: true);
        _game.Run(1.5f);
        // The arrows to other Masters stand for the whole choice: where they are hidden no banner
        // may come either.
        Assert.Equal(canChoose, Intro.previousMasterButton.ActiveSelf);
        if (!canChoose) Assert.Null(_game.Host.Scenes.FindComponent<ConsumableMasterBanner>());
        // The boost tiles of this level are locked in both cases, whether it has been won or not.
        if (level == "level015") Assert.All(Intro.introDialogBoosts, static tile => Assert.True(tile.lockedButton.ActiveSelf));
        Assert.Empty(_game.Problems);
    }

    /// <summary>Meanwhile his panel would cover the boost.</summary>
    [Fact]
    public void After_the_lesson_about_a_boost_a_master_waves_without_one_of_his_own()
    {
        TestGame.WinLevels(4);
        _game.Load("level004", withIntro: true);
        _game.Run(1.5f);
        // After 1.5 seconds the banner would long be there; the open boost lesson holds it back
        // until the tile is pressed.
        Assert.Null(_game.Host.Scenes.FindComponent<ConsumableMasterBanner>());
        _game.Press(Intro.introDialogBoosts[0].unlockedButton);
        _game.Run(0.1f);
        Assert.NotNull(_game.Host.Scenes.FindComponent<ConsumableMasterBanner>());
        Assert.False(Intro.Node.Require<TutorialHandler>().IsTutorialActive());
        // The Master comes without his own lesson, and that lesson must not be marked as shown, so
        // it is still to come on a later level.
        Assert.False(Saved.HasShownMasterCreditTutorial());
        Assert.Equal(1, MasterPowersManager.GetCreditCount(Managers.masterPowersManager.GetMasterPower(MasterPowerID.ORVIK)!));
    }

    /// <summary>An event's board can be played while the way has just reached a new Master.</summary>
    [Theory]
    [InlineData(9, false)]
    [InlineData(10, true)]
    public void Nobody_is_for_sale_before_he_gives_his_first_play(int levelsWon, bool comes)
    {
        TestGame.WinLevels(levelsWon);
        _game.Load("event002", withIntro: true);
        _game.Run(0.2f);
        // Add returns false for a Master who is already in the set, so the loop turns one full
        // round and stops at the first who comes again. By then the set holds everybody on offer.
        var seen = new HashSet<MasterPowerID>();
        while (seen.Add(Current)) Intro.OnNextMasterButtonClick();
        Assert.Equal(comes, seen.Contains(MasterPowerID.SONIC_SCREAM));
    }

    [Fact]
    public void On_a_level_that_is_won_every_master_who_joined_is_free()
    {
        Open(isCompleted: true);
        TurnToKasso();
        // No description opens, as there is nothing to pay for, and the credit is still 1 after
        // the level has begun.
        Assert.False(Intro.masterDescription.Node.ActiveSelf);
        PressPlay();
        Assert.Equal((MasterPowerID.KASSO, 1), (Current, MasterPowersManager.GetCreditCount(Kasso)));
    }

    [Fact]
    public void Credits_are_paid_with_coins_and_nothing_is_paid_for_an_unknown_bundle()
    {
        Open(isCompleted: false);
        Saved.RecordCoinData(20);
        // The catalogue takes a while to be ready for sale. The wait gives it up to 600 frames, or
        // ten seconds.
        for (int i = 0; i < 600 && !SharedManagers.catalogManager.ReadyForSale(); i++) _game.Run(1f / 60f);
        Managers.masterPowersManager.BuyCredit(Kasso);
        // One purchase adds one credit to the first, 1 to 2, and takes 5 of the 20 coins.
        Assert.Equal((2, 15L), (MasterPowersManager.GetCreditCount(Kasso), Saved.GetCoinBalance()));
        Assert.Empty(_game.Problems);

        // A bundle the catalogue doesn't know must change neither credits nor coins. The problem
        // list was empty just before, so the single entry below comes from this purchase.
        Kasso.creditsBundleID = "Nothing";
        Managers.masterPowersManager.BuyCredit(Kasso);
        Assert.Equal((2, 15L), (MasterPowersManager.GetCreditCount(Kasso), Saved.GetCoinBalance()));
        Assert.Equal("Credit bundle is null: Nothing", Assert.Single(_game.Problems).Text);
    }

    /// <summary>
    /// Presses the arrow until Kasso is shown, at most once for each known Master, so a Kasso who
    /// is not on offer fails the check instead of turning forever.
    /// </summary>
    private void TurnToKasso()
    {
        for (int i = 0; i < KnownMasters.All.Count && Current != MasterPowerID.KASSO; i++) _game.Press(Intro.nextMasterButton);
        Assert.Equal(MasterPowerID.KASSO, Current);
    }

    private void PressPlay() => _game.Press(Intro.masterDescription.hiddenMeanwhile[0]);

    /// <summary>
    /// Unlocks the first four levels and marks the lesson about credits as shown, as it would
    /// otherwise open over the dialog and catch the presses. All of this has to be in the save
    /// before the load. With isCompleted, level002 also counts as won, which makes the Masters free
    /// there.
    /// </summary>
    private void Open(bool isCompleted, string scene = "level002")
    {
        foreach (string level in (string[])["level001", "level002", "level003", "level004"]) Saved.UnlockLevel(level);
        Saved.SetHasShownMasterCreditTutorial(true);
        // Orvik's own board.
        if (isCompleted) Saved.RecordLevelData("level002", 30000, 1);
        _game.Load(scene, withIntro: true);
        _game.Run(0.2f);
    }
}
