/*
 * Plays boosts through a whole TestGame and checks what they do to the board, the inventory, the
 * wallet and the save. A typical test loads a scene, grants and activates a boost, then lets the
 * game run until the effect has landed, since activation and effect are separate steps. The tests
 * reach the game's state through the static managers, which the TestGame of each test sets going.
 * Boosts that last for several shots are followed shot by shot, and purchases go through the same
 * buttons and dialogs a player uses.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Live;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.Shop;
using BoostType = Zonkle.Game.Boosts.Boost.BoostType;

namespace Zonkle.Game.Tests.Boosts;

public sealed class BoostTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    private static BoostManager Boosts => SharedManagers.boostManager;

    [Fact]
    public void A_new_boost_is_given_once_on_the_first_attempt_at_its_level()
    {
        _game.Load("metamap");
        // This early grant does not open the boost and does not add to the gift: the level below
        // still ends with 3, the same stock that the next test starts from without any grant.
        Boosts.GrantBoosts(BoostType.ExtraGreenPegs, 1, isSeeded: false, isFree: true);
        Assert.False(Boosts.IsBoostUnlocked(BoostType.ExtraGreenPegs));
        Assert.False(PersistedDataManager.instance.GetIsMonetizer());

        _game.Load("level004");
        _game.RunUntilReady();
        Assert.True(Boosts.IsBoostUnlocked(BoostType.ExtraGreenPegs));
        Assert.Equal(3, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        // A second attempt must leave the stock at 3 - 1 = 2 instead of handing out the gift
        // again.
        _game.Load("level004");
        _game.RunUntilReady();
        Assert.Equal(2, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        // The save file is read only after more play, so that the changed stock has reached it.
        // The third field of the entry is that stock, here 2.
        _game.Run(2f);
        Assert.Contains("Boosts|ExtraGreenPegs|2|True||1", _game.SaveFile.ToJsonString());
    }

    [Fact]
    public void An_extra_peg_turns_green_before_the_next_shot_and_costs_one_boost()
    {
        _game.Load("level004");
        _game.Run(0.1f);
        // Activated before the cannon is ready: the boost is paid at once, while the peg turns
        // green only later, during the run below.
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        Assert.Equal(2, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        _game.RunUntilReady();
        _game.Run(1f);
        // greenPegsCount stays at the regular number of the board, so the boosted peg shows up as
        // one more than it.
        Assert.Equal(Managers.pegManager.greenPegsCount + 1, Managers.pegManager.FindPegsInRadius(default, 100f).Count(peg => peg.type == Peg.Type.Green));

        // At the cannon it works for the coming shot.
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        _game.Run(1f);
        Assert.Equal(Managers.pegManager.greenPegsCount + 2, Managers.pegManager.FindPegsInRadius(default, 100f).Count(peg => peg.type == Peg.Type.Green));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void An_extra_purple_peg_lasts_for_two_shots()
    {
        _game.Load("level012");
        Boosts.GrantBoosts(BoostType.ExtraPurplePegs, 1, isSeeded: false, isFree: true);
        Boosts.ActivateBoost(BoostType.ExtraPurplePegs);
        _game.RunUntilReady();
        _game.Run(1f);
        int[] purple = new int[3];
        for (int shot = 0; shot < purple.Length; shot++)
        {
            // The surplus over the board's regular purple pegs, taken before each shot.
            purple[shot] = Managers.pegManager.allPegsAndBricks.Count(static peg => peg.type == Peg.Type.Purple) - Managers.pegManager.purplePegsCount;
            Managers.objectRegistry.primaryShooter.Shoot(true, true);
            // Ends the shot by hand instead of waiting for the ball to fall. The coin flip is
            // ruled out first, so that it cannot interfere with the end of the turn.
            Managers.boardManager.PreventCoinFlip();
            Managers.boardManager.BallFinished(Managers.boardManager.GetBallList()[0]);
            _game.Run(0.5f);
            _game.RunUntilReady();
        }
        // Measured before the first, second and third shot: the extra peg is there for two and
        // gone for the third.
        Assert.Equal([1, 1, 0], purple);
    }

    [Theory]
    [InlineData("blue-blast")]
    [InlineData("level009")]
    public void A_lent_guide_lasts_its_shots_whoever_sits_at_the_cannon(string scene)
    {
        _game.Load(scene);
        // With a green peg Orvik would wake his own guide.
        Managers.pegManager.greenPegsCount = 0;
        _game.RunUntilReady();
        Boosts.GrantBoosts(BoostType.SuperGuide, 2, isSeeded: false, isFree: true);
        MasterPower guide = Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.ORVIK)!;
        // Two boosts cover six shots, three each, with the second activated at shot 3, when the
        // first has just run out.
        for (int shot = 0; shot < 6; shot++)
        {
            // The second one lasts as long as the first.
            if (shot % 3 == 0) Boosts.ActivateBoost(BoostType.SuperGuide);
            // A running guide blocks another activation, even though a second boost is still in
            // stock during the first three shots.
            Assert.False(Boosts.CanActivateBoost(BoostType.SuperGuide));
            Assert.True(guide.IsActive());
            // Shots 0, 1 and 2 expect 3, 2 and 1 turns left, and shot 3 starts at 3 again.
            Assert.Equal(3 - shot % 3, guide.turnsLeftWithMasterPower);
            Managers.objectRegistry.primaryShooter.Shoot(true, true);
            _game.Run(0.5f);
            // Waits at most 60 × 0.5 = 30 seconds for the next turn. If it never comes, the checks
            // of the next round fail instead of the test hanging.
            for (int i = 0; i < 60 && !Managers.boardManager.canShoot; i++) _game.Run(0.5f);
        }
        Assert.False(guide.IsActive());
    }

    [Fact]
    public void A_guide_taken_into_a_duel_lasts_for_the_players_own_shots()
    {
        _game.Load("duel");
        // Puts a Master other than ORVIK, whose power is the guide, at the cannon, so that the
        // guide seen below comes from the boost.
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.BLUE_YOURSELF, false);
        Boosts.GrantBoosts(BoostType.SuperGuide, 1, isSeeded: false, isFree: true);
        Boosts.ActivateBoost(BoostType.SuperGuide);
        List<bool> guided = [];
        // At most 9000 frames, or 150 seconds of play. Should fewer than three turns come up, the
        // list is too short and the comparison at the end fails.
        for (int i = 0; i < 9000 && guided.Count < 3; i++)
        {
            _game.Run(1f / 60f);
            // The boss's turns are passed over and not recorded. If they used up the guide, one of
            // the player's three entries would be false.
            if (!Managers.boardManager.canShoot || Managers.bossBattleManager.isBossControllingShooter) continue;
            guided.Add(Managers.masterPowersManager.superGuide is not null);
            Managers.objectRegistry.primaryShooter.Shoot(true, true);
        }
        Assert.Equal([true, true, true], guided);
    }

    [Fact]
    public void Coins_among_the_extras_of_a_bundle_reach_the_wallet()
    {
        _game.Load("metamap");
        _game.Run(0.5f);
        long before = SharedManagers.transactionDecider.coinManager.GetCurrentBalance();
        MTXBundle eggs = SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.EggNet)!;
        // Repeats the real egg net bundle with 50 coins as its only extra, so both the main offer
        // and the bonus can be checked in one grant.
        Boosts.GrantBundleContents(new MTXBundle { bundleID = eggs.bundleID, sku = eggs.sku, primaryOffer = eggs.primaryOffer, bonusOffers = [new MTXBundleItem(StoreItemID.Coins, 50)] }, purchase: false);
        Assert.Equal(before + 50, SharedManagers.transactionDecider.coinManager.GetCurrentBalance());
        Assert.Equal(eggs.primaryOffer.quantity, BoostManager.GetBoostInventoryCount(BoostType.EggNet));
    }

    [Fact]
    public void A_net_brings_eggs_back_for_three_shots_and_lets_balls_fall_through()
    {
        _game.Load("eggs");
        _game.RunUntilReady();
        Boosts.GrantBoosts(BoostType.EggNet, 1, isSeeded: false, isFree: true);
        Boosts.ActivateBoost(BoostType.EggNet);
        // The manager's own instance, so its state can be followed through all three shots.
        var net = (EggNet)Boosts.GetBoost(BoostType.EggNet)!;
        EggHatcher egg = _game.Host.Scenes.FindComponent<EggHatcher>()!;
        for (int shot = 1; shot <= 3; shot++)
        {
            Assert.True(net.IsActivated());
            Managers.objectRegistry.primaryShooter.Shoot(false, false);
            // What still lies on the net falls when it goes.
            if (shot == 3) egg.TakeHits(ZonklePhysicsComponent.AllHits);
            else egg.ResetPosition(new Vector3(1f, Managers.boardManager.floorY - 1f, egg.Node.Position.Z));
            // Half a second after the egg was hit loose or put one unit below the floor, the net
            // must have kept it from counting as dropped.
            _game.Run(0.5f);
            Assert.False(egg.Dropped);
            // Gives the turn up to 20 seconds to end. The check after it tells a stuck board from
            // a slow one.
            for (int i = 0; i < 40 && !Managers.boardManager.canShoot; i++) _game.Run(0.5f);
            Assert.True(Managers.boardManager.canShoot);
        }
        Assert.False(net.IsActivated());
    }

    [Fact]
    public void A_net_goes_with_its_level_and_with_the_last_objective()
    {
        _game.Load("metamap");
        // Taken once on the map and used for both boards below: the boost object outlives the
        // scenes, so its active state has to be cleared at each load.
        var net = (EggNet)Boosts.GetBoost(BoostType.EggNet)!;
        for (int i = 0; i < 2; i++)
        {
            _game.Load("eggs");
            // On the second pass this shows that the net left active by the first pass did not
            // survive the reload.
            Assert.False(net.IsActivated());
            _game.RunUntilReady();
            Boosts.GrantBoosts(BoostType.EggNet, 1, isSeeded: false, isFree: true);
            Boosts.ActivateBoost(BoostType.EggNet);
            Assert.True(net.IsActivated());
        }
        // Hitting every egg meets the objective of the board, which must take the net away even
        // though none of its three shots was used.
        foreach (EggHatcher egg in _game.Host.Scenes.FindComponents<EggHatcher>()) egg.TakeHits(ZonklePhysicsComponent.AllHits);
        _game.Run(0.5f);
        Assert.False(net.IsActivated());
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void An_extra_peg_that_finds_no_blue_one_is_kept()
    {
        _game.Load("level004");
        _game.Run(0.1f);
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        // Copied to an array first, because changing the type of a peg changes which pegs are blue
        // while the loop is still running. With none left blue, the waiting boost finds no target.
        foreach (Peg peg in Managers.pegManager.FindAllBluePegs().ToArray()) peg.type = Peg.Type.Red;
        _game.RunUntilReady();
        _game.Run(0.1f);
        // The activation had already taken one, leaving 2, so a stock of 3 means it was given
        // back.
        Assert.Equal(3, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        Assert.False(Boosts.CanActivateBoost(BoostType.ExtraGreenPegs));
        Assert.False(PersistedDataManager.instance.GetIsMonetizer());
    }

    [Fact]
    public void An_extra_peg_that_is_hit_before_it_turns_green_is_kept()
    {
        _game.Load("level004");
        _game.Run(0.1f);
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        _game.RunUntilReady();
        // Touches the blue pegs after the cannon is ready but before the boost picks one. A
        // touched peg is no target, so the boost must come back and the number of green pegs stay
        // regular.
        foreach (Peg peg in Managers.pegManager.FindAllBluePegs()) peg.ForceTouchedState(true);
        _game.Run(1f);
        Assert.Equal(3, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        Assert.Equal(Managers.pegManager.greenPegsCount, Managers.pegManager.allPegsAndBricks.Count(static peg => peg.type == Peg.Type.Green));
    }

    [Fact]
    public void A_boost_bought_with_coins_is_no_cancelled_one()
    {
        _game.Load("metamap");
        _game.Run(0.5f);
        SharedManagers.transactionDecider.coinManager.Deposit(100);
        var ends = new List<PurchaseOutcome>();
        // With cancelOnClose, closing the dialog reports a cancellation. A successful purchase
        // also closes it, and since ends collects each report, a false second one would show up in
        // the list.
        Boosts.GetMoreBoosts(BoostType.EggNet, "PRE_SESSION", ends.Add, cancelOnClose: true);
        _game.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>()!.OnBuyButtonRelease();
        _game.Run(0.5f);
        Assert.Equal([PurchaseOutcome.Succeeded], ends);
        Assert.Empty(_game.Host.Scenes.FindComponents<GUIBoostConfirmationDialog>());
    }

    [Fact]
    public void Lightning_is_for_sale_once_after_an_event_and_explained_at_other_times()
    {
        PersistedDataManager.instance.UnlockLevel("level008");
        PersistedDataManager.instance.RecordCoinData(20);
        _game.Load("level009");
        _game.RunUntilReady();
        BoostButton button = _game.Host.Scenes.FindComponents<BoostButton>().First(button => button.boostType == BoostType.RockIt);
        Tap(button);
        // With no event boost available, the tap opens the explanation and not an offer.
        _game.Press(_game.Host.Scenes.FindComponent<BoostToolTipDialog>()!.OnCloseClicked);
        _game.Run(0.5f);

        // Two rounds follow: the first closes the offer and must keep it available with 0 in
        // stock, the second buys and must end the availability with 1 in stock.
        PersistedDataManager.instance.SetEventBoostAvailability(2);
        for (int left = 1; left >= 0; left--)
        {
            Tap(button);
            var offer = _game.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>()!;
            if (left > 0) _game.Press(offer.OnCloseButtonRelease);
            else _game.Press(offer.OnBuyButtonRelease);
            _game.Run(0.5f);
            Assert.Equal((left > 0, left > 0 ? 0 : 1), (PersistedDataManager.instance.IsEventBoostAvailable(), BoostManager.GetBoostInventoryCount(BoostType.RockIt)));
        }
        // Once one is owned, the button shows its counter and the tap has left no upsell dialog
        // behind.
        Assert.True(button.counterContainer.ActiveSelf);
        Assert.Empty(_game.Host.Scenes.FindComponents<BoostUpsellDialog>());
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Lightning_that_the_store_refuses_may_be_bought_again()
    {
        PersistedDataManager.instance.UnlockLevel("level008");
        PersistedDataManager.instance.SetEventBoostAvailability(1);
        _game.Load("level009");
        _game.RunUntilReady();
        // Turns payment away from coins, so that the purchase goes to the store, whose answer is
        // set in the next line.
        SharedManagers.transactionDecider.SetCoinPreference(false);
        ServiceSettings.Set("answers.store", "fail");
        Tap(_game.Host.Scenes.FindComponents<BoostButton>().First(button => button.boostType == BoostType.RockIt));
        var offer = _game.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>()!;
        _game.Press(offer.OnBuyButtonRelease);
        // Closing while the store has not answered must be ignored, because the dialog still has
        // to show the result.
        offer.OnCloseButtonRelease();
        Assert.NotNull(offer.Alive());
        _game.Run(3f);
        Assert.Equal(DialogManager.Localized("PurchaseFailed"), offer.titleLabel.Text);

        // Buys again in the same open dialog: the refusal must have left it usable and the event
        // boost still available.
        ServiceSettings.Set("answers.store", "buy");
        offer.OnBuyButtonRelease();
        _game.Run(3f);
        Assert.Null(offer.Alive());
        Assert.Equal((false, 1), (PersistedDataManager.instance.IsEventBoostAvailable(), BoostManager.GetBoostInventoryCount(BoostType.RockIt)));
    }

    /// <summary>
    /// Goes through touch input at the button's place and not through its handler, so anything that
    /// covers the button would show. The short run afterwards lets the game react to the release.
    /// </summary>
    private void Tap(BoostButton button)
    {
        _game.Touch(button.Node.Position, true);
        _game.Touch(button.Node.Position, false);
        _game.Run(0.1f);
    }
}
