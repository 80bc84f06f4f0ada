/*
 * Checks how lives are refilled from the life bank dialog: for coins, for money, from the
 * inventory or by the wheel after a film. Most tests go through Open, which saves a life count,
 * loads the map and hands back the dialog. ServiceSettings scripts the answers of store, film and
 * friends, and UseTunables changes prices or prizes before Open. Results are read from Saved, and
 * from the save file or after another Start where they must have been written.
 */
using System.Text.Json.Nodes;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Live;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Map;
using Zonkle.Screens.Shop;

namespace Zonkle.Game.Tests.Hearts;

public sealed class LifeBankTests : IDisposable
{
    private readonly TestGame _game = new();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private GUILifeBankDialog? Dialog => _game.Host.Scenes.FindComponent<GUILifeBankDialog>();

    /// <summary>
    /// xUnit builds a new instance for each test case, and the field initialiser has made the game
    /// before this body runs, so the level goes into that game's progress.
    /// </summary>
    public LifeBankTests() => Saved.RecordLevelData("level001", 50_000, 3);

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The counter shows the 750 seconds that Open leaves until the next life: 12 minutes and 30
    /// seconds. At 5 lives nothing is awaited and it reads "Full".
    /// </summary>
    [Theory]
    [InlineData(0, "12:30", true)]
    [InlineData(3, "12:30", false)]
    [InlineData(5, "Full", false)]
    public void Only_who_has_no_life_left_is_offered_a_refill(int lives, string counter, bool isForSale)
    {
        GUILifeBankDialog dialog = Open(lives);
        MetaMapLifeUI display = _game.Host.Scenes.FindComponent<MetaMapLifeUI>()!;
        Assert.Equal(counter, display.lifeTimerText.Text);
        Assert.Equal(lives < 5, dialog.nextLifeTime.Node.ActiveInTree);
        Assert.Equal(isForSale, dialog.coinBuyButton.ActiveSelf);
        Assert.False(dialog.moneyBuyButton.ActiveSelf);
        Assert.Equal(lives, dialog.hearts.Children.Count(static heart => heart.Children[0].ActiveSelf));

        // A life that comes back meanwhile is seen at once, and makes an end of the offer.
        _game.Now = _game.Now.AddMinutes(13);
        _game.Run(1f);
        Assert.Equal(Math.Min(lives + 1, 5), dialog.hearts.Children.Count(static heart => heart.Children[0].ActiveSelf));
        Assert.False(dialog.coinBuyButton.ActiveSelf);
    }

    [Fact]
    public void Coins_buy_a_refill_and_too_few_open_their_store()
    {
        GUILifeBankDialog dialog = Open(0);
        int price = SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins("MoreLives_Single");
        Assert.Equal($"{price}", dialog.coinAmount.Text);
        // One coin short: the press opens the coin store instead, and after it closes there are
        // still 0 lives and no pack is marked as bought.
        Saved.RecordCoinData(price - 1);
        _game.Press(dialog.OnMoreLivesButtonRelease);
        CoinStoreFront store = _game.Host.Scenes.FindComponent<CoinStoreFront>()!;
        store.OnCloseButtonClosed();
        Assert.Equal((0, false), (Saved.GetLifeCount(), Saved.GetBoughtLifePacks()));

        Saved.RecordCoinData(price);
        _game.Press(dialog.OnMoreLivesButtonRelease);
        // A second release reaches the dialog before it has gone. With exactly the price in hand,
        // the file must still show 5 lives and 0 coins afterwards.
        dialog.OnMoreLivesButtonRelease();
        Assert.Equal((5, 0), ((int)_game.SaveFile["lifeCount"]!, (int)_game.SaveFile["coinBalance"]!));
        // It leaves as it is: nobody could read other words meanwhile.
        Assert.Equal("Need more hearts?", dialog.titleText.Text);
        _game.Run(1f);
        Assert.Null(Dialog);
        Assert.True(Saved.GetBoughtLifePacks());
        Assert.Empty(_game.Problems);
    }

    [Theory]
    [InlineData("buy", "LifeBankDialogPurchaseSucceeded")]
    [InlineData("fail", "LifeBankDialogPurchaseFailed")]
    [InlineData("later", "LifeBankDialogPurchaseDeferred")]
    [InlineData("cancel", "LifeBankDialogPurchaseCanceled")]
    public void What_costs_money_tells_how_the_purchase_went(string answer, string text)
    {
        // The goods have to change before Open, because the dialog's button and price are checked
        // as soon as it is there.
        SellForMoney();
        GUILifeBankDialog dialog = Open(0);
        Assert.True(dialog.moneyBuyButton.ActiveSelf);
        Assert.Contains("$", dialog.buyButtonTextManager.buttonText.Text);
        ServiceSettings.Set("answers.store", answer);
        _game.Press(dialog.OnMoreLivesButtonRelease);
        // Closing is refused while the store has yet to answer: the dialog stays and keeps its
        // waiting title.
        dialog.OnCloseButtonRelease();
        Assert.Equal("One moment…", dialog.titleText.Text);

        _game.Run(1f);
        Assert.Equal(DialogManager.Localized(text), dialog.titleText.Text);
        bool isBought = answer == "buy";
        Assert.Equal((isBought ? 5 : 0, isBought), (Saved.GetLifeCount(), Saved.GetBoughtLifePacks()));
        _game.Run(4.5f);
        // After the result has been shown for a while, only a cancelled purchase brings back the
        // first title and the buy button. A failed or deferred one does not offer the refill
        // again.
        bool isOfferedAgain = answer == "cancel";
        Assert.Equal(isOfferedAgain, dialog.titleText.Text == "Need more hearts?");
        Assert.Equal(isOfferedAgain, dialog.moneyBuyButton.ActiveSelf);
        dialog.OnCloseButtonRelease();
        _game.Run(0.5f);
        Assert.Null(Dialog);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_refill_in_store_is_used_before_anything_is_bought(bool costsMoney)
    {
        if (costsMoney) SellForMoney();
        Saved.ModifyInventoryItemCount(BoostManager.BoostInventoryCategory, nameof(Boost.BoostType.ExtraLivesDeferred), 1);
        Saved.RecordCoinData(100);
        GUILifeBankDialog dialog = Open(0);
        Assert.Contains(AlertQueue.Instance.Open, static alert => alert.Text.StartsWith("You still have hearts in store."));
        Assert.Equal("Buy", dialog.buyButtonTextManager.buttonText.Text);
        Assert.Equal(costsMoney, dialog.moneyBuyButton.ActiveSelf);
        dialog.OnMoreLivesButtonRelease();
        // The refill comes out of the inventory, whose count falls from 1 to 0, so the 100 coins
        // stay untouched even when the button offers a sale for money.
        Assert.Equal((5, 100), (Saved.GetLifeCount(), Saved.GetCoinBalance()));
        Assert.Equal(0, BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraLivesDeferred));
    }

    [Theory]
    [InlineData(false, AdsMissionControl.AdsRewardType.ExtraBalls, "Boosts", "ExtraBalls")]
    [InlineData(true, AdsMissionControl.AdsRewardType.ExtraBalls, "Boosts", "ExtraBalls")]
    [InlineData(false, AdsMissionControl.AdsRewardType.RockIt, "Boosts", "RockIt")]
    [InlineData(false, AdsMissionControl.AdsRewardType.CreditKasso, "Credits", "CreditKasso")]
    public void Whatever_the_wheel_gives_is_kept(bool isOnBoard, AdsMissionControl.AdsRewardType prize, string category, string item)
    {
        ServiceSettings.Set("answers.video", "watched");
        // All eight entries name the same prize with quantity 2 and equal weight, so whichever one
        // is drawn, the result is the prize under test.
        _game.UseTunables(data => data["lootWheelWeights"]!["data"]!["MoreLives"] =
            new JsonArray([.. Enumerable.Range(0, 8).Select(_ => new JsonObject { ["item_name"] = $"{prize}", ["quantity"] = 2, ["weight"] = 1 })]));
        Open(2);
        // Loading a level replaces the map, so the dialog is opened again through the board;
        // Dialog then finds that one.
        if (isOnBoard)
        {
            _game.Load("level002");
            Managers.boardManager.ShowLifeBankDialog("POST_LEVEL_DIALOG_RETRY", null);
        }
        // Until all that is new is in the file.
        _game.Run(1.1f);
        // Counted before the film, so that a prize added at any point from there to the wheel's
        // result is included. A rise of exactly 2 shows that it is given once, not twice.
        int before = Saved.GetInventoryItemCount(category, item);
        SharedManagers.adsMediatorManager.ShowRewardVideoAd();
        _game.Run(0.5f);
        Dialog!.OnAdsSpinnerDialogResult(prize, 2);
        _game.Run(1.1f);
        Assert.Null(Dialog);
        _game.Start();
        Assert.Equal(before + 2, Saved.GetInventoryItemCount(category, item));
    }

    [Theory]
    [InlineData(4, 750, true)]
    [InlineData(4, 0, false)]
    [InlineData(5, 750, false)]
    public void A_film_wins_hearts_only_while_there_is_room_for_them(int livesAtItsEnd, int secondsToNext, bool winsHearts)
    {
        ServiceSettings.Set("answers.video", "watched");
        Open(4);
        // Changes the lives after the dialog was opened with 4. With 750 seconds to go there is
        // room for one heart; with 0 seconds the fifth life is due at once, and with 5 there is no
        // room from the start.
        Saved.RecordLifeData(livesAtItsEnd, _game.Now.AddSeconds(secondsToNext));
        SharedManagers.adsMediatorManager.ShowRewardVideoAd();
        _game.Run(0.5f);
        IEnumerable<int> hearts = _game.Host.Scenes.FindComponent<AdsSpinnerDialog>()!.loot
            .Where(static slice => slice.reward == AdsMissionControl.AdsRewardType.ExtraLives).Select(static slice => slice.quantity).Distinct();
        // Several slices may hold hearts, so equal quantities are merged: 5 less 4 leaves 1 as the
        // sole quantity, or no heart slice at all.
        Assert.Equal(winsHearts ? [1] : [], hearts);
    }

    [Fact]
    public void The_hearts_on_the_map_keep_the_secret_of_the_wheel()
    {
        ServiceSettings.Set("answers.video", "watched");
        Open(2);
        MetaMapLifeUI hearts = _game.Host.Scenes.FindComponent<MetaMapLifeUI>()!;
        SharedManagers.adsMediatorManager.ShowRewardVideoAd();
        _game.Run(2f);
        // The prize is already saved before the wheel is spun, yet the map goes on showing 2,
        // which would otherwise give the result away.
        Assert.True(Saved.GetLifeCount() > 2);
        Assert.Equal("2", hearts.lifeCountText!.Text);

        AdsSpinnerDialog wheel = _game.Host.Scenes.FindComponent<AdsSpinnerDialog>()!;
        wheel.OnSpinButtonRelease();
        _game.Run(15f);
        // The first release spins the wheel; this one follows when it has had 15 seconds to stop,
        // and then the map shows the saved count.
        wheel.OnSpinButtonRelease();
        _game.Run(2f);
        Assert.Equal($"{Saved.GetLifeCount()}", hearts.lifeCountText!.Text);
    }

    [Fact]
    public void Who_lost_his_last_life_can_buy_more_and_try_the_board_again()
    {
        Saved.RecordLifeData(1, _game.Now.AddSeconds(750));
        Saved.RecordCoinData(50);
        _game.Load("level002");
        _game.RunUntilReady();
        LifeManager.instance.DecrementLifeCount();
        int answers = 0;
        Managers.boardManager.ShowLifeBankDialog("POST_LEVEL_DIALOG_RETRY", () => answers++);
        _game.Run(0.1f);
        _game.Press(Dialog!.OnMoreLivesButtonRelease);
        _game.Run(1.5f);
        // The one life was lost, so the refill goes from 0 to 5. It takes 10 of the 50 coins, and
        // the callback runs once.
        Assert.Equal((5, 40, 1), (Saved.GetLifeCount(), (int)Saved.GetCoinBalance(), answers));
        Assert.Null(Dialog);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_login_makes_room_for_another_heart()
    {
        GUILifeBankDialog dialog = Open(3);
        ServiceSettings.Set("answers.friends", "login");
        SharedManagers.facebookManager.FBLogin("LIFEBANK");
        _game.Run(1f);
        // The login raises the limit from 5 to 6 and adds a life, 3 to 4, in the dialog that is
        // already open.
        Assert.Equal((6, 4), (dialog.hearts.Children.Count, dialog.hearts.Children.Count(static heart => heart.Children[0].ActiveSelf)));
    }

    [Fact]
    public void Stars_take_the_place_of_lives_once_every_level_is_won()
    {
        _game.Load(LevelManager.MetamapSceneName);
        // Recorded while the map is showing, so the display has to change over without a reload.
        // The last level's record is enough for that.
        Saved.RecordLevelData(SharedManagers.levelManager.levelNames[^1].sceneName, 50_000, 3);
        _game.Run(0.1f);
        HeartUIHelper display = _game.Host.Scenes.FindComponent<HeartUIHelper>()!;
        Assert.Equal((false, true), (display.heartUI.ActiveSelf, display.starBar.ActiveSelf));
        MetaMapManager.instance!.uiController.ForceShowLives(true);
        Assert.Equal((true, false), (display.heartUI.ActiveSelf, display.starBar.ActiveSelf));
        Assert.Empty(_game.Problems);
    }

    /// <summary>Without a price in coins, a refill is sold in the platform's store.</summary>
    private void SellForMoney() => _game.UseTunables(static data =>
    {
        var goods = data["iac"]!["vsku"]!.AsArray();
        // First throws if the item is missing, so a renamed item breaks the test here instead of
        // leaving the coin price in place.
        goods.Remove(goods.First(static item => (string)item!["id"]! == "MoreLives_Single"));
    });

    private GUILifeBankDialog Open(int lives)
    {
        Saved.RecordLifeData(lives, _game.Now.AddSeconds(750));
        _game.Load(LevelManager.MetamapSceneName);
        _game.Run(2f);
        // The map may have opened the dialog by itself during the two seconds; pressing the heart
        // is needed only if it has not.
        if (Dialog is null) _game.Press(_game.Host.Scenes.FindComponent<MetaMapLifeUI>()!.OnLifeButtonRelease);
        _game.Run(0.1f);
        return Dialog!;
    }
}
