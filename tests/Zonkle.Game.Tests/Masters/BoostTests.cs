/*
 * Follows boosts from being granted or bought to being used up, together with the dialogs and the
 * saved data involved. The tests load a map or a level, reach the shared BoostManager through
 * Boosts, and compare inventory, wallet and board before and after. A level must have been run
 * until it is ready before shots are fired, while the extra green peg is also activated earlier to
 * see when it is paid for. Tap works the boost buttons, and ServiceSettings decides how the store
 * answers a purchase.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.App;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Core;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Masters.Boosts;
using Zonkle.Game.Save;
using Zonkle.Game.Store;
using Zonkle.Game.Ui;
using BoostType = Zonkle.Game.Masters.Boost.BoostType;

namespace Zonkle.Game.Tests.Masters;

public sealed class BoostTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    private static BoostManager Boosts => SharedManagers.boostManager;

    [Fact]
    public void A_new_boost_is_given_once_on_the_first_attempt_at_its_level()
    {
        game.Load("metamap");
        // A free boost given on the map must neither unlock its type nor mark the player as one
        // who pays.
        Boosts.GrantBoosts(BoostType.ExtraGreenPegs, 1, null, isSeeded: false, isFree: true);
        Assert.False(Boosts.IsBoostUnlocked(BoostType.ExtraGreenPegs));
        Assert.False(PersistedDataManager.instance.GetIsMonetizer());

        game.Load("level004");
        game.RunUntilReady();
        Assert.True(Boosts.IsBoostUnlocked(BoostType.ExtraGreenPegs));
        Assert.Equal(3, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        // The second attempt finds 3 - 1 = 2 boosts; a gift repeated here would raise the count
        // again.
        game.Load("level004");
        game.RunUntilReady();
        Assert.Equal(2, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        // Gives the game time to write its save file before the text is searched.
        game.Run(2f);
        Assert.Contains("Boosts|ExtraGreenPegs|2|True||1", game.SaveFile.ToJsonString());
    }

    [Fact]
    public void An_extra_peg_turns_green_at_the_next_shot_and_costs_one_boost()
    {
        game.Load("level004");
        // Only a moment is run, so the boost is activated before the board is ready and the extra
        // peg appears with the first shot.
        game.Run(0.1f);
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        Assert.Equal(2, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        game.RunUntilReady();
        game.Run(1f);
        // greenPegsCount holds the usual number of green pegs, so the boost must show as exactly
        // one more on the board.
        Assert.Equal(Managers.pegManager.greenPegsCount + 1, Managers.pegManager.FindPegsInRadius(default, 100f).Count(peg => peg.type == Peg.Type.Green));
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData("blue-blast")]
    [InlineData("level009")]
    public void A_lent_guide_lasts_its_shots_whoever_sits_at_the_cannon(string scene)
    {
        game.Load(scene);
        // Orvik would wake his own guide with one.
        Managers.pegManager.greenPegsCount = 0;
        game.RunUntilReady();
        Boosts.GrantBoosts(BoostType.SuperGuide, 1, null, isSeeded: false, isFree: true);
        Boosts.ActivateBoost(BoostType.SuperGuide);
        // While the guide is active, a second one cannot be spent on top of it.
        Assert.False(Boosts.CanActivateBoost(BoostType.SuperGuide));
        MasterPower guide = Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.ORVIK)!;
        // Each shot uses up one turn, so the count reads 3, 2, 1, and after the third shot the
        // guide is no longer active.
        for (int left = 3; left > 0; left--)
        {
            Assert.True(guide.IsActive());
            Assert.Equal(left, guide.turnsLeftWithMasterPower);
            Managers.objectRegistry.primaryShooter.Shoot(true, true);
            game.Run(0.5f);
            // Waits up to 30 seconds for the cannon, in half-second steps, and goes on as soon as
            // it can shoot.
            for (int i = 0; i < 60 && !Managers.boardManager.canShoot; i++) game.Run(0.5f);
        }
        Assert.False(guide.IsActive());
    }

    [Fact]
    public void Coins_among_the_extras_of_a_bundle_reach_the_wallet()
    {
        game.Load("metamap");
        game.Run(0.5f);
        long before = SharedManagers.transactionDecider.coinManager.GetCurrentBalance();
        MTXBundle eggs = SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.EggNet)!;
        // Takes its identity and main offer from the real egg net bundle and replaces only the
        // extras, so the coins and the nets can be checked apart.
        Boosts.GrantBundleContents(new MTXBundle { bundleID = eggs.bundleID, sku = eggs.sku, primaryOffer = eggs.primaryOffer, bonusOffers = [new MTXBundleItem(StoreItemID.Coins, 50)] }, null, purchase: false);
        Assert.Equal(before + 50, SharedManagers.transactionDecider.coinManager.GetCurrentBalance());
        Assert.Equal(eggs.primaryOffer.quantity, BoostManager.GetBoostInventoryCount(BoostType.EggNet));
    }

    [Fact]
    public void A_net_brings_eggs_back_for_three_shots_and_lets_balls_fall_through()
    {
        game.Load("eggs");
        game.RunUntilReady();
        Boosts.GrantBoosts(BoostType.EggNet, 1, null, isSeeded: false, isFree: true);
        Boosts.ActivateBoost(BoostType.EggNet);
        var net = (EggNet)Boosts.GetBoost(BoostType.EggNet)!;
        EggHatcher egg = game.Host.Scenes.FindComponent<EggHatcher>()!;
        // In the first two shots the egg is set one unit below the floor and has to be brought
        // back. In the third it is hit while the net is in its last shot, and must still not count
        // as dropped.
        for (int shot = 1; shot <= 3; shot++)
        {
            Assert.True(net.IsActivated());
            Managers.objectRegistry.primaryShooter.Shoot(false, false);
            // What still lies on the net falls when it goes.
            if (shot == 3) egg.TakeHits(ZonklePhysicsComponent.AllHits);
            else egg.ResetPosition(new Vector3(1f, Managers.boardManager.floorY - 1f, egg.Node.Position.Z));
            game.Run(0.5f);
            Assert.False(egg.Dropped);
            for (int i = 0; i < 40 && !Managers.boardManager.canShoot; i++) game.Run(0.5f);
            // The wait above gives up after 20 seconds without failing, so this check is what
            // reports a ball that never got through the net.
            Assert.True(Managers.boardManager.canShoot);
        }
        Assert.False(net.IsActivated());
    }

    [Fact]
    public void A_net_goes_with_its_level_and_with_the_last_objective()
    {
        game.Load("metamap");
        // The same boost object is kept through both loads, so the second pass shows whether the
        // net of the first level was still active in the next.
        var net = (EggNet)Boosts.GetBoost(BoostType.EggNet)!;
        for (int i = 0; i < 2; i++)
        {
            game.Load("eggs");
            Assert.False(net.IsActivated());
            game.RunUntilReady();
            Boosts.GrantBoosts(BoostType.EggNet, 1, null, isSeeded: false, isFree: true);
            Boosts.ActivateBoost(BoostType.EggNet);
            Assert.True(net.IsActivated());
        }
        // Hitting every egg meets the last objective, and the net has to go although its three
        // shots are not used up.
        foreach (EggHatcher egg in game.Host.Scenes.FindComponents<EggHatcher>()) egg.TakeHits(ZonklePhysicsComponent.AllHits);
        game.Run(0.5f);
        Assert.False(net.IsActivated());
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void An_extra_peg_that_finds_no_blue_one_is_kept()
    {
        game.Load("level004");
        game.Run(0.1f);
        Boosts.ActivateBoost(BoostType.ExtraGreenPegs);
        // Copied into an array first, because changing the type of a peg may change the collection
        // being walked through.
        foreach (Peg peg in Managers.pegManager.FindAllBluePegs().ToArray()) peg.type = Peg.Type.Red;
        game.RunUntilReady();
        // With no blue peg left to turn green the boost is not spent: the count stays at 3 instead
        // of falling to 2.
        Assert.Equal(3, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        Assert.False(Boosts.CanActivateBoost(BoostType.ExtraGreenPegs));
        Assert.False(PersistedDataManager.instance.GetIsMonetizer());
    }

    [Fact]
    public void A_boost_bought_with_coins_is_no_cancelled_one()
    {
        game.Load("metamap");
        game.Run(0.5f);
        SharedManagers.transactionDecider.coinManager.Deposit(100);
        int bought = 0, cancelled = 0;
        // With cancelOnClose the closing of the dialog counts as a cancel, but a purchase closes
        // it too and must call only the first callback.
        Boosts.GetMoreBoosts(BoostType.EggNet, "PRE_SESSION", () => bought++, onCancelCallback: () => cancelled++, cancelOnClose: true);
        game.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>()!.OnBuyButtonRelease();
        game.Run(0.5f);
        Assert.Equal((1, 0), (bought, cancelled));
        Assert.Empty(game.Host.Scenes.FindComponents<GUIBoostConfirmationDialog>());
    }

    [Fact]
    public void Lightning_is_for_sale_once_after_an_event_and_explained_at_other_times()
    {
        PersistedDataManager.instance.UnlockLevel("level008");
        PersistedDataManager.instance.RecordCoinData(20);
        game.Load("level009");
        game.RunUntilReady();
        BoostButton button = game.Host.Scenes.FindComponents<BoostButton>().First(button => button.boostType == BoostType.RockIt);
        Tap(button);
        // Without an event the button opens an explanation instead of an offer; it is closed so
        // that the next tap reaches the button.
        game.Host.Scenes.FindComponent<BoostToolTipDialog>()!.OnCloseClicked();
        game.Run(0.5f);

        PersistedDataManager.instance.SetEventBoostAvailability(2);
        // In the first pass the offer is closed, which leaves the boost available and the
        // inventory at 0. In the second it is bought, so nothing is available any more and the
        // inventory holds 1.
        for (int left = 1; left >= 0; left--)
        {
            Tap(button);
            var offer = game.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>()!;
            if (left > 0) offer.OnCloseButtonRelease();
            else offer.OnBuyButtonRelease();
            game.Run(0.5f);
            Assert.Equal((left > 0, left > 0 ? 0 : 1), (PersistedDataManager.instance.IsEventBoostAvailable(), BoostManager.GetBoostInventoryCount(BoostType.RockIt)));
        }
        Assert.True(button.counterContainer.ActiveSelf);
        Assert.Empty(game.Host.Scenes.FindComponents<BoostUpsellDialog>());
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Lightning_that_the_store_refuses_may_be_bought_again()
    {
        PersistedDataManager.instance.UnlockLevel("level008");
        PersistedDataManager.instance.SetEventBoostAvailability(1);
        game.Load("level009");
        game.RunUntilReady();
        // With coins not preferred the purchase goes to the store, whose answer the test sets.
        SharedManagers.transactionDecider.SetCoinPreference(false);
        ServiceSettings.Set("answers.store", "fail");
        Tap(game.Host.Scenes.FindComponents<BoostButton>().First(button => button.boostType == BoostType.RockIt));
        var offer = game.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>()!;
        offer.OnBuyButtonRelease();
        // The purchase is still waiting for its answer, so the close button must not take the
        // dialog away.
        offer.OnCloseButtonRelease();
        Assert.NotNull(offer.Alive());
        game.Run(3f);
        Assert.Equal(DialogManager.Localized("PurchaseFailed"), offer.titleLabel.Text);

        ServiceSettings.Set("answers.store", "buy");
        // The same dialog is used again, so a refusal must leave its buy button working and the
        // event boost available.
        offer.OnBuyButtonRelease();
        game.Run(3f);
        Assert.Null(offer.Alive());
        Assert.Equal((false, 1), (PersistedDataManager.instance.IsEventBoostAvailable(), BoostManager.GetBoostInventoryCount(BoostType.RockIt)));
    }

    /// <summary>
    /// Press and release follow each other directly; the short run afterwards lets the dialog open.
    /// </summary>
    private void Tap(BoostButton button)
    {
        game.Touch(button.Node.Position, true);
        game.Touch(button.Node.Position, false);
        game.Run(0.1f);
    }
}
