/*
 * Checks the offer that lets a player save a level at the point of losing it: what it costs, when
 * it is not made, and when it closes by itself. The constructor loads the level "last-offer" and
 * hands out 20 coins. Offer opens the dialog directly with callbacks that count into _rescues and
 * _losses, so a test can tell a rescue from a loss and see that neither is reported twice. Tests
 * that open it through the board instead leave both counters alone and look at the board, the
 * boosts in stock and the scene. Tunables are files that the game has to be started again to take
 * in.
 */
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Board;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Results;
using Zonkle.Screens.Shop;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Results;

public sealed class PointOfLossTests : IDisposable
{
    private readonly TestGame _game = new();
    /// <summary>
    /// Raised by the first callback that Offer passes, when the player is rescued. The callback
    /// does nothing else: it neither adds balls nor uses up a boost.
    /// </summary>
    private int _rescues;
    /// <summary>
    /// Raised by the second callback, when the level is given up or no offer can be made.
    /// </summary>
    private int _losses;

    /// <summary>
    /// The balance is set last, after the level is ready, so that the sums below start from exactly
    /// 20.
    /// </summary>
    public PointOfLossTests()
    {
        _game.Load("last-offer", withIntro: true);
        _game.RunUntilReady();
        PersistedDataManager.instance.RecordCoinData(20);
    }

    private static long Coins => PersistedDataManager.instance.GetCoinBalance();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_rescue_costs_coins_or_one_from_the_stock()
    {
        // The first rescue costs 5 of the 20 coins. The callback only counts, so the bought boost
        // is still in stock and pays for the second rescue, which leaves the coins at 15.
        _game.Press(Offer().OnAddBallsClicked);
        _game.Run(0.5f);
        Assert.Equal((1, 0, 15L), (_rescues, _losses, Coins));
        Assert.Null(Find<GUIPointOfLossDialog>());
        Assert.Equal(1, BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraBallsPointOfLoss));

        _game.Press(Offer().OnAddBallsClicked);
        Assert.Equal((2, 0, 15L), (_rescues, _losses, Coins));

        // Giving up reports a loss and costs nothing.
        _game.Press(Offer().OnEndGameClicked);
        Assert.Equal((2, 1, 15L), (_rescues, _losses, Coins));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_rescue_from_the_stock_is_used_and_the_boosts_for_play_are_kept()
    {
        // Both kinds of extra balls are in stock, so that the test can tell which one the rescue
        // takes.
        foreach (Boost.BoostType balls in (Boost.BoostType[])[Boost.BoostType.ExtraBallsPointOfLoss, Boost.BoostType.ExtraBalls])
            SharedManagers.boostManager.GrantBoosts(balls, 1, isSeeded: false, isFree: true);
        Managers.boardManager.SetBallCount(0);
        // Setting up a shot with no balls makes the board open the offer itself, so the rescue
        // runs through the board's own callbacks and really adds the three balls.
        Managers.boardManager.SetupNextShot();
        GUIPointOfLossDialog offer = Find<GUIPointOfLossDialog>()!;
        // With a boost in stock there is nothing to pay: the coin button is hidden and the other
        // button shows no price.
        Assert.Equal((false, "Play on"), (offer.coinBuyButton.Node.ActiveSelf, offer.moneyBuyButton.Caption!.Text));
        _game.Press(offer.OnAddBallsClicked);
        _game.Run(1f);
        Assert.Equal((BoardManager.State.ReadyToShoot, 3), (Managers.boardManager.state, Managers.boardManager.ballCount));
        Assert.Equal((0, 20L), (BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraBallsPointOfLoss), Coins));
        Assert.Equal(1, BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraBalls));
        Assert.Empty(_game.Problems);
    }

    /// <summary>The offer opens by itself, where the finger still taps to fire. What the player has asked for answers at once.</summary>
    [Fact]
    public void Taps_meant_for_the_cannon_buy_nothing()
    {
        GUIPointOfLossDialog offer = Offer();
        // Taps after about 0.2 and 0.4 seconds must be ignored. The one after another half second
        // buys, at the usual 5 coins.
        for (int i = 0; i < 2; i++)
        {
            _game.Run(0.2f);
            Tap(offer.coinBuyButton);
        }
        Assert.Equal((0, 20L), (_rescues, Coins));

        _game.Run(0.5f);
        Tap(offer.coinBuyButton);
        Assert.Equal((1, 15L), (_rescues, Coins));

        // Sends a touch down and up at the button's place, so that the input has to pass whatever
        // holds early taps back. Calling the click handler directly would skip that.
        void Tap(Button button)
        {
            _game.Touch(button.Node.Position, isDown: true);
            _game.Touch(button.Node.Position, isDown: false);
        }
    }

    [Fact]
    public void The_back_key_gives_no_level_up()
    {
        GUIPointOfLossDialog offer = Offer();
        _game.PressBack();
        _game.Run(0.5f);
        // The same dialog must still be there, not a new one, and no loss may have been reported.
        Assert.Same(offer, Find<GUIPointOfLossDialog>());
        Assert.Equal(0, _losses);
    }

    [Fact]
    public void A_duel_is_lost_without_an_offer()
    {
        Managers.bossBattleManager.isBossBattleActive = true;
        // The loss is reported before the call returns: no game time is run between it and the
        // checks.
        Managers.pointOfLossPurchaseManager.ShowPointOfLossDialog(PointOfLossType.OutOfBalls, Boost.BoostType.ExtraBallsPointOfLoss, () => _rescues++, () => _losses++);
        Assert.Null(Find<GUIPointOfLossDialog>());
        Assert.Equal((0, 1), (_rescues, _losses));
    }

    [Fact]
    public void While_the_tunables_keep_the_shop_shut_nothing_is_offered()
    {
        // Both files have to be in the folder before Start, and the level has to be loaded again,
        // since the restart begins without it.
        File.WriteAllText(Path.Combine(_game.DataFolder, "latestTunableDataVersion.txt"), "1000");
        File.WriteAllText(Path.Combine(_game.DataFolder, "latestTunableData.json"), """{ "version": "1000", "gameDataEnabled": false, "gameData": {} }""");
        _game.Start();
        _game.Load("last-offer", withIntro: true);
        _game.RunUntilReady();
        // Offer returns null here in spite of its type, because no dialog opens; the loss is
        // reported instead.
        Assert.Null(Offer());
        Assert.Equal((0, 1), (_rescues, _losses));

        PersistedDataManager.instance.RecordLifeData(0, _game.Now.AddMinutes(20));
        // The hearts dialog still opens, as it does more than sell, but shows neither of its buy
        // buttons.
        Managers.boardManager.ShowLifeBankDialog("", null);
        _game.Run(0.1f);
        GUILifeBankDialog hearts = Find<GUILifeBankDialog>()!;
        Assert.Equal((false, false), (hearts.coinBuyButton.ActiveSelf, hearts.moneyBuyButton.ActiveSelf));

        // A request for more boosts must not even open the dialog that confirms one.
        SharedManagers.boostManager.GetMoreBoosts(Boost.BoostType.RingOfFire, "");
        Assert.Null(Find<GUIBoostConfirmationDialog>());

        // Hiring a master has a dialog of its own, so its two buy buttons are checked separately.
        var hiring = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("dialogs/hire-master")).Require<ConsumableMasterDescription>();
        hiring.Show(Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.SPAWN_SHOOTERS)!, null, null);
        Assert.Equal((false, false), (hiring.coinButton.ActiveSelf, hiring.singleTextButton.ActiveSelf));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Too_few_coins_open_the_store_and_the_offer_stays()
    {
        // The rescue costs 5, so 3 coins are too few: nothing is taken and neither callback runs.
        // With exactly 5 the same dialog sells, down to a balance of zero.
        PersistedDataManager.instance.RecordCoinData(3);
        GUIPointOfLossDialog dialog = Offer();
        _game.Press(dialog.OnAddBallsClicked);
        _game.Run(0.5f);
        Assert.Same(dialog, Find<GUIPointOfLossDialog>());
        Assert.Equal((0, 0, 3L), (_rescues, _losses, Coins));
        PersistedDataManager.instance.RecordCoinData(5);
        dialog.OnAddBallsClicked();
        Assert.Equal((1, 0, 0L), (_rescues, _losses, Coins));
    }

    /// <summary>
    /// A failed purchase can be tried again at once; one that still awaits approval shows no retry
    /// button. In both cases the save must not note a purchase.
    /// </summary>
    [Theory]
    [InlineData("fail", true)]
    [InlineData("later", false)]
    public void What_the_store_has_not_sold_is_not_recorded_as_bought(string answer, bool canRetry)
    {
        // Without a price in coins it is sold for money.
        _game.UseTunables(static data => data["iac"]!["vsku"]!.AsArray().RemoveAll(static item => (string)item!["id"]! == "MoreBallsPOL_Single"));
        _game.Start();
        _game.Load("last-offer", withIntro: true);
        _game.RunUntilReady();
        ServiceSettings.Set("answers.store", answer);
        GUIPointOfLossDialog dialog = Offer();
        Assert.Equal("Play on $0.99", dialog.moneyBuyButton.Caption!.Text);
        _game.Press(dialog.OnAddBallsClicked);
        // Giving up is ignored while the store has yet to answer. Otherwise the level could be
        // lost and paid for at the same time. Once the answer is in, the same call below reports
        // the loss.
        dialog.OnEndGameClicked();
        Assert.Equal(0, _losses);
        _game.Run(3f);
        Assert.Equal(canRetry, dialog.retryButton.Node.ActiveInTree);
        Assert.False((bool?)_game.SaveFile["boughtPOLExtraBalls"] ?? false);
        dialog.OnEndGameClicked();
        Assert.Equal((0, 1), (_rescues, _losses));
    }

    [Fact]
    public void A_video_earns_a_turn_of_the_wheel_whose_balls_save_the_level()
    {
        // Compared with the count before the video, so the check does not depend on how many balls
        // the level gives.
        int balls = Managers.boardManager.ballCount;
        AdsSpinnerDialog wheel = WatchVideo();
        wheel.Spin(3);
        _game.Run(7f);
        _game.Press(wheel.OnSpinButtonRelease);
        _game.Run(0.5f);
        Assert.Equal(balls + 3, Managers.boardManager.ballCount);
        Assert.Null(Find<GUIPointOfLossDialog>());
        // The wheel adds its balls to the board without the rescue callback and closes the offer,
        // so both counters stay at zero.
        Assert.Equal((0, 0, 20L), (_rescues, _losses, Coins));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Balls_of_the_wheel_that_come_too_late_are_kept_and_the_finale_ends()
    {
        _game.Load("treasures", withIntro: true);
        _game.RunUntilReady();
        Managers.boardManager.SetBallCount(0);
        AdsSpinnerDialog wheel = WatchVideo();
        // The level is decided while the wheel is still open, so the prize has no shot left to
        // save.
        DropWhatIsLoose();
        wheel.Spin(3);
        _game.Run(7f);
        _game.Press(wheel.OnSpinButtonRelease);
        _game.Run(10f);
        Assert.True(Managers.boardManager.IsLevelFinished());
        // The prize goes into the stock instead of onto the board, and the level still reaches its
        // end.
        Assert.Equal(1, BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraBallsPointOfLoss));
    }

    [Fact]
    public void During_some_events_the_first_net_of_a_level_is_free_and_can_only_be_taken()
    {
        StartEventOfFreeNets();

        // The first offer for a lost egg in this level is a gift. Taking it leaves one net in
        // stock, as the counting callback does not use it.
        GUIPointOfLossDialog gift = Offer(PointOfLossType.EggDropped, Boost.BoostType.EggNet);
        Assert.True(gift.freeBoostGrant);
        _game.Press(gift.OnAddBallsClicked);
        Assert.Equal((1, 0, 1), (_rescues, _losses, BoostManager.GetBoostInventoryCount(Boost.BoostType.EggNet)));
        _game.Run(0.5f);
        // An alert follows the gift and has to be dismissed before the next offer.
        _game.Press(Find<GenericAlertDialog>()!.OnButtonPress);

        GUIPointOfLossDialog offer = Offer(PointOfLossType.EggDropped, Boost.BoostType.EggNet);
        // The second offer in the same level is an ordinary one and can be turned down.
        Assert.False(offer.freeBoostGrant);
        _game.Press(offer.OnEndGameClicked);
        Assert.Equal((1, 1), (_rescues, _losses));
    }

    [Fact]
    public void A_free_net_is_for_one_try_and_nobody_collects_them()
    {
        StartEventOfFreeNets();
        // The egg is dropped through the board, so that the net is really put out and not just
        // counted.
        Managers.boardManager.DroppedEgg();
        _game.Run(0.5f);
        _game.Press(Find<GUIPointOfLossDialog>()!.OnAddBallsClicked);
        _game.Run(0.5f);
        Assert.True(SharedManagers.boostManager.IsEggNetOut());
        Managers.boardManager.ReturnToMetaMap(false, false);
        // Leaving for the map takes the free net away. If it stayed in stock, leaving and coming
        // back would gather more and more of them.
        Assert.Equal(0, BoostManager.GetBoostInventoryCount(Boost.BoostType.EggNet));
    }

    /// <summary>It may lose its hold only with the last pegs that crumble, when the offer opens.</summary>
    [Theory]
    [InlineData("treasures", true)]
    [InlineData("eggs", false)]
    public void An_offer_goes_when_something_that_still_falls_decides_the_level(string scene, bool isWon)
    {
        // In "treasures" the falling element wins the level and the fever starts; in "eggs" it
        // loses the level, which is then finished. The offer has to close in both, and without a
        // callback, since the player chose nothing.
        _game.Load(scene, withIntro: true);
        _game.RunUntilReady();
        Managers.boardManager.SetBallCount(0);
        Offer();
        DropWhatIsLoose();
        _game.Run(1f);
        Assert.Null(Find<GUIPointOfLossDialog>());
        Assert.Equal((isWon, !isWon), (Managers.feverManager.IsFeverModeActive(), Managers.boardManager.IsLevelFinished()));
        Assert.Equal((0, 0), (_rescues, _losses));
    }

    [Fact]
    public void A_shot_that_a_net_saves_is_over_for_its_master_and_its_pegs_too()
    {
        MasterPower power = Managers.masterPowersManager.currentMasterPower!;
        // The power is made to last for one shot, so that its end shows that the shot is over.
        power.powerType = MasterPowerType.ACTIVE_FOR_THIS_SHOT;
        power.ActivatePower(null, null);
        Peg lit = Managers.pegManager.allPegsAndBricks[0];
        lit.OnCollision(null);
        Managers.boardManager.DroppedEgg();
        _game.Run(0.5f);
        // While the offer is open the shot is not yet decided, so the power stays on.
        Assert.True(power.IsActive());
        int setUps = 0;
        // Subscribed only after the offer has opened, so the count holds just the set-up that
        // follows the rescue. A second one would mean that the next shot was prepared twice.
        Managers.boardManager.OnShotSetup += () => setUps++;
        _game.Press(Find<GUIPointOfLossDialog>()!.OnAddBallsClicked);
        Assert.False(power.IsActive());
        _game.Run(2f);
        // The peg that was hit is cleared away as after any finished shot.
        Assert.Equal((true, 1), (lit.IsRemoved, setUps));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Giving_up_within_a_series_takes_a_second_word_unless_that_is_switched_off(bool warns)
    {
        // The level has the content of "last-offer" but sits first in a series of two, where
        // giving up would lose more than one level.
        using var level = new TestLevel(File.ReadAllText(Path.Combine(ContentFolder.Find(), "scenes/last-offer.json")), series =>
            series.Write("levels.json", """{ "levels": [ { "sceneName": "level001", "seriesID": "S" }, { "sceneName": "level002", "seriesID": "S" } ] }"""));
        level.Game.Load("level001", withIntro: true);
        level.Game.RunUntilReady();
        Managers.pointOfLossPurchaseManager.ShowPointOfLossDialog(PointOfLossType.OutOfBalls, Boost.BoostType.ExtraBallsPointOfLoss, () => _rescues++, () => _losses++);
        GUIPointOfLossDialog offer = Find<GUIPointOfLossDialog>(level.Game)!;
        // Formatting a bool gives "True" or "False" with a capital, so the variable must be read
        // without regard to case.
        offer.ApplyABTestVariables(new() { ["boss_battle_pol_warning"] = $"{warns}" });
        offer.OnEndGameClicked();
        if (warns)
        {
            Assert.Equal(0, _losses);
            // Closing the warning returns to the offer without a loss. The next attempt has to
            // warn again before the player can really give up.
            Find<PointOfLossWarningDialog>(level.Game)!.OnCloseButtonClicked();
            level.Game.Run(0.5f);
            offer.OnEndGameClicked();
            Find<PointOfLossWarningDialog>(level.Game)!.OnGiveUpButtonClicked();
        }
        Assert.Null(Find<PointOfLossWarningDialog>(level.Game));
        Assert.Equal((0, 1), (_rescues, _losses));
    }

    /// <summary>
    /// Writes tunables whose event names the level "last-offer", then restarts and reloads, as the
    /// running game has not seen them. Use it before opening an offer: the restart drops the loaded
    /// level.
    /// </summary>
    private void StartEventOfFreeNets()
    {
        File.WriteAllText(Path.Combine(_game.DataFolder, "latestTunableDataVersion.txt"), "7");
        File.WriteAllText(Path.Combine(_game.DataFolder, "latestTunableData.json"), """
            { "version": "7", "gameDataEnabled": true, "gameData": { "abtests": { "populationThrottle": 0 }, "events": { "freeBoostGrant": { "last-offer": true } } } }
            """);
        _game.Start();
        _game.Load("last-offer", withIntro: true);
        _game.RunUntilReady();
    }

    /// <summary>
    /// Opens the offer without playing up to it and returns it at once. The result is null when no
    /// offer is made, which one test relies on.
    /// </summary>
    private GUIPointOfLossDialog Offer(PointOfLossType lossType = PointOfLossType.OutOfBalls, Boost.BoostType boostType = Boost.BoostType.ExtraBallsPointOfLoss)
    {
        Managers.pointOfLossPurchaseManager.ShowPointOfLossDialog(lossType, boostType, () => _rescues++, () => _losses++);
        return Find<GUIPointOfLossDialog>()!;
    }

    /// <summary>Opens the offer, and the wheel that a video earns there.</summary>
    private AdsSpinnerDialog WatchVideo()
    {
        // The answer to the video and the set-up of the ads come first. The video is shown only
        // once the offer is open, because the wheel belongs to it.
        ServiceSettings.Set("answers.video", "watched");
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        _game.Run(0.5f);
        Offer();
        SharedManagers.adsMediatorManager.ShowRewardVideoAd();
        _game.Run(0.5f);
        return Find<AdsSpinnerDialog>()!;
    }

    private void DropWhatIsLoose()
    {
        // Puts the elements one unit below the floor line. What that means for the level is worked
        // out in the game time that the caller runs afterwards.
        foreach (LooseElement thing in _game.Host.Scenes.FindComponents<LooseElement>()) thing.ResetPosition(new(5f, Managers.boardManager.floorY - 1f, 0f));
    }

    /// <summary>
    /// Gives null when the scene has no such component, which the tests use to check that a dialog
    /// is closed.
    /// </summary>
    private T? Find<T>() where T : Component => Find<T>(_game);

    private static T? Find<T>(TestGame game) where T : Component => game.Host.Scenes.FindComponent<T>();
}
