/*
 * Buys in the shop for coins and for money and checks the outcome, the balance, the dialogs and
 * the ledger. Purchases in coins end at once; those for money go through the practice store, which
 * answers as the setting answers.store says and needs some running time. Tests change tunables,
 * settings or the ledger file first, then load the map, often through Open, which waits until the
 * catalog is ready. A new game has 10 coins and a pack mostly brings 50, hence the many checks for
 * 60.
 */
using System.Text.Json.Nodes;
using Zonkle.Engine.Logging;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Map;
using Zonkle.Screens.Shop;

namespace Zonkle.Game.Tests.Store;

/// <summary>The shop with its real goods and the practice store behind it.</summary>
public sealed class ShopTests : IDisposable
{
    private readonly TestGame _game = new();
    /// <summary>
    /// Outcomes in the order in which they were reported. Tests compare the whole list, so a report
    /// that is missing or comes twice fails.
    /// </summary>
    private readonly List<PurchaseOutcome> _ends = [];

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    /// <summary>Who has won nothing yet is taken from the map to the first board.</summary>
    public ShopTests() => Saved.RecordLevelData("level001", 50_000, 3);

    public void Dispose() => _game.Dispose();

    // Coins

    [Fact]
    public void Coins_buy_until_there_is_one_too_few()
    {
        Open();
        long price = SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins("SuperGuide_Single");
        // Exactly the price, so the first purchase leaves 0 and the limit itself is tested; later
        // one coin less must be refused.
        Saved.RecordCoinData(price);
        int granted = 0;
        Buy();
        Assert.Equal(1, granted);
        // Read from the file, as the purchase must have been saved by the time it returns.
        Assert.Equal(0, (long)_game.SaveFile["coinBalance"]!);

        Saved.RecordCoinData(price - 1);
        Buy();
        Assert.Equal(1, granted);
        Assert.Equal([PurchaseOutcome.Succeeded, PurchaseOutcome.TooFewCoins], _ends);
        // Too few coins lead on to the coin store.
        Assert.NotNull(_game.Host.Scenes.FindComponent<CoinStoreFront>());

        void Buy() => SharedManagers.transactionDecider.PurchaseBundle("SuperGuide_Single", () => granted++, outcome =>
        {
            // The shop must be ready again before the outcome is reported, since the receiver may
            // buy the next thing at once.
            Assert.True(SharedManagers.catalogManager.ReadyForSale());
            _ends.Add(outcome);
        });
    }

    [Fact]
    public void A_grant_that_goes_wrong_gives_the_coins_back_and_leaves_the_shop_open()
    {
        Open();
        Saved.RecordCoinData(100);
        SharedManagers.transactionDecider.PurchaseBundle(
            "SuperGuide_Single",
            () =>
            {
                // The boosts are already saved when the grant throws. It isn't enough to leave out
                // a save: both the boosts and the coins must be set back.
                Saved.ModifyInventoryItemCount("Boosts", "SuperGuide", 3);
                Saved.SaveImmediate(true, false);
                throw new InvalidOperationException("A dialog without its label.");
            },
            _ends.Add);
        Assert.Equal([PurchaseOutcome.Failed], _ends);
        Assert.True(SharedManagers.catalogManager.ReadyForSale());
        Assert.Equal(100, Saved.GetCoinBalance());
        Assert.Equal(0, Saved.GetInventoryItemCount("Boosts", "SuperGuide"));
    }

    [Theory]
    [InlineData("-5")]
    [InlineData("five")]
    public void What_has_no_good_price_is_not_for_sale(string price)
    {
        // Replaces the price in the tunables by a negative number or a word. This must come before
        // the map is loaded.
        _game.UseTunables(data => data["iac"]!["vsku"]!.AsArray().First(item => (string)item!["id"]! == "SuperGuide_Single")!["price"] = price);
        Open();
        SharedManagers.transactionDecider.PurchaseBundle("SuperGuide_Single", () => Assert.Fail("It was sold."), _ends.Add);
        Assert.Equal([PurchaseOutcome.Failed], _ends);
        Assert.Contains(_game.Written, entry => entry.Text.EndsWith(DialogManager.Localized("MTX_PRODUCT_CANT_BE_PURCHASED"), StringComparison.Ordinal));
        Assert.Equal(10, Saved.GetCoinBalance());
    }

    [Fact]
    public void A_sale_that_names_no_price_in_coins_leaves_the_regular_one()
    {
        // The sale names the product but no price. The product counts as on sale and still costs
        // its regular 5 coins.
        _game.UseTunables(data => data["iac"]!["sale"]!.AsArray().Add(new JsonObject { ["id"] = "SuperGuide_Single" }));
        Open();
        Assert.True(SharedManagers.catalogManager.GetProduct("SuperGuide_Single")!.IsOnSale());
        Assert.Equal(5, SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins("SuperGuide_Single"));
    }

    [Fact]
    public void Other_prices_for_a_test_wait_for_the_catalog()
    {
        _game.Load("metamap");
        // The result of the test arrives right after the scene is loaded and before the game has
        // run. It must not be lost until the catalog is there.
        SharedManagers.abTestManager.OnGetUserResourcesDiffResult(new() { ["pricing_test"] = new() { ["sku_price"] = "true" } });
        _game.Run(1f);
        IACProduct product = SharedManagers.catalogManager.GetProduct("MoreLives_Single")!;
        Assert.Equal(("869848", "$0.99"), (product.physicalSkuIdentifier, product.priceLocale));

        // These are sold for money only, as long as the test runs.
        SharedManagers.boostManager.GetMoreBoosts(Boost.BoostType.RingOfFire, "PRE_SESSION");
        GUIBoostConfirmationDialog offer = _game.Host.Scenes.FindComponent<GUIBoostConfirmationDialog>()!;
        // The button for coins is hidden and the other one shows the price in money.
        Assert.Equal((false, "Buy $0.99"), (offer.coinBuyButton.ActiveInTree, offer.buyButtonTextManager.buttonText.Text));
        Assert.Empty(_game.Problems);
    }

    // The coin store

    [Fact]
    public void What_was_paid_comes_even_when_its_purchaser_stumbles()
    {
        Open();
        ServiceSettings.Set("answers.store", "buy");
        SharedManagers.transactionDecider.PurchaseBundle(
            "Coins_Pack1",
            () =>
            {
                // Here money has been paid, so unlike a purchase in coins the grant stands
                // although it throws: 10 and 50 make 60, and the outcome is a success.
                SharedManagers.transactionDecider.coinManager.Deposit(50);
                throw new InvalidOperationException("A dialog without its label.");
            },
            _ends.Add);
        _game.Run(0.5f);
        Assert.Equal([PurchaseOutcome.Succeeded], _ends);
        Assert.Equal(60, (long)_game.SaveFile["coinBalance"]!);
        // A purchase left open in the ledger would be taken up again at the next start.
        Assert.Equal(["COMPLETE"], KeptStates());
        Assert.True(SharedManagers.catalogManager.ReadyForSale());
        Assert.False(SharedManagers.transactionManager.transactionInProgress);
    }

    [Fact]
    public void Without_a_network_coins_still_pay_and_the_coin_store_opens_once_it_is_back()
    {
        ServiceSettings.Set("offline", "true");
        _game.Load("metamap");
        _game.Run(1f);
        SharedManagers.transactionDecider.PurchaseBundle("SuperGuide_Single", () => { }, _ends.Add);
        // Goods for coins need no answer from the store, so they are sold without a network.
        Assert.Equal([PurchaseOutcome.Succeeded], _ends);
        SharedManagers.uiHelper.ShowPurchaseDialog();
        Assert.Null(_game.Host.Scenes.FindComponent<CoinStoreFront>());
        Assert.Equal(DialogManager.Localized("MTX_NETWORK_ERROR"), AlertQueue.Instance.Open[^1].Text);

        ServiceSettings.Set("offline", "false");
        // Nothing is called to reconnect; the store must notice the network within two seconds by
        // itself.
        _game.Run(2f);
        SharedManagers.uiHelper.ShowPurchaseDialog();
        Assert.NotNull(_game.Host.Scenes.FindComponent<CoinStoreFront>());
    }

    [Theory]
    [InlineData("cancel", "MTX_INSUFFICIENT_BALANCE_WITH_CANCEL", 0)]
    [InlineData("later", "MTX_INSUFFICIENT_BALANCE_WITH_DEFERRED", 0)]
    [InlineData("fail", "MTX_INSUFFICIENT_BALANCE_WITH_FAILURE", 1)]
    public void Whatever_comes_of_a_purchase_the_store_answers_and_sells_on(string answer, string text, int alerts)
    {
        Open();
        ServiceSettings.Set("answers.store", answer);
        SharedManagers.uiHelper.ShowPurchaseDialog();
        _game.Run(0.5f);
        CoinStoreFrontRow row = _game.Host.Scenes.FindComponent<CoinStoreFrontRow>()!;
        _game.Press(row.buyButton);
        // Locked while the purchase runs, so a second press can't start another.
        Assert.False(row.buyButton.Interactable);
        _game.Run(0.5f);
        CoinPurchaseFailed dialog = _game.Host.Scenes.FindComponent<CoinPurchaseFailed>()!;
        Assert.Equal(DialogManager.Localized(text), dialog.label.Text);
        // Only a failure raises an alert. For the other answers the list is empty and the check on
        // the next line passes by itself.
        Assert.Equal(alerts, AlertQueue.Instance.Open.Count);
        Assert.All(AlertQueue.Instance.Open, alert => Assert.Contains("20013: PLATFORM_ERROR", alert.Text));
        Assert.Equal(10, Saved.GetCoinBalance());

        // A purchase that awaits approval can't be tried again: it would be bought twice.
        bool canRetry = answer != "later";
        Assert.Equal(canRetry ? "Try again" : "OK", dialog.buttonText.Text);
        // From now on the store would sell. After "later" the same button must only close the
        // dialog, so the balance stays at 10.
        ServiceSettings.Set("answers.store", "buy");
        dialog.OnRetryButtonClicked();
        _game.Run(0.5f);
        Assert.Equal(canRetry ? 60 : 10, Saved.GetCoinBalance());
        // The successful second try has closed the coin store. After OK it is still open.
        Assert.Equal(canRetry, _game.Host.Scenes.FindComponent<CoinStoreFront>() is null);
    }

    [Fact]
    public void Who_tries_again_at_once_is_not_cut_short_by_the_end_of_the_first_try()
    {
        Open();
        ServiceSettings.Set("answers.store", "fail");
        // The second purchase starts inside the report of the first, before that call has
        // returned. What the first does at its end must not clear away the state of the second.
        SharedManagers.transactionDecider.PurchaseBundle("Coins_Pack1", () => Assert.Fail("It was sold."), _ =>
        {
            ServiceSettings.Set("answers.store", "buy");
            SharedManagers.transactionDecider.PurchaseBundle("Coins_Pack1", () => Saved.RecordCoinData(60), _ends.Add);
        });
        _game.Run(0.5f);
        Assert.Equal([PurchaseOutcome.Succeeded], _ends);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_store_that_closes_sells_nothing_more(bool isPressedBefore)
    {
        Open();
        ServiceSettings.Set("answers.store", "buy");
        SharedManagers.uiHelper.ShowPurchaseDialog();
        _game.Run(0.5f);
        CoinStoreFrontRow row = _game.Host.Scenes.FindComponent<CoinStoreFrontRow>()!;
        // Taken while the row exists, because the touches below are aimed at this place after the
        // store has closed.
        System.Numerics.Vector3 place = row.buyButton.Node.Position;
        // In this case the finger is already on the button when the store closes, and lifting it
        // must not count as a press.
        if (isPressedBefore) _game.Touch(place, isDown: true);
        _game.PressBack();
        _game.Touch(place, isDown: true);
        _game.Touch(place, isDown: false);
        _game.Run(1f);
        Assert.Equal(10, Saved.GetCoinBalance());
        // Back closes only the store, and the touch at the same place must not lead away from the
        // map.
        Assert.Equal("metamap", _game.Host.Scenes.CurrentName);
    }

    [Fact]
    public void Coins_fly_to_the_counter_which_shows_them_as_they_arrive()
    {
        _game.UseTunables(data => data["mtxBundles"]!["Coins_Pack1"]!["contents"] = "Coins:500");
        Open();
        ServiceSettings.Set("answers.store", "buy");
        SharedManagers.uiHelper.ShowPurchaseDialog();
        _game.Press(_game.Host.Scenes.FindComponent<CoinStoreFrontRow>()!.OnBuyButtonClicked);
        CoinPurchaseSuccess? dialog = null;
        // Waits for at most 60 frames, a second of the game, until the success dialog is there.
        for (int i = 0; i < 60 && dialog is null; i++)
        {
            _game.Run(1f / 60f);
            dialog = _game.Host.Scenes.FindComponent<CoinPurchaseSuccess>();
        }
        MetaMapCoinUI counter = _game.Host.Scenes.FindComponent<MetaMapCoinUI>()!;
        // A burst stays among the children for many frames. The set counts each node once.
        var bursts = new HashSet<object>();
        for (int frame = 0; frame < 300; frame++)
        {
            _game.Run(1f / 60f);
            // About a third of a second in, no coin has arrived yet, so the counter must still
            // show the old balance.
            if (frame == 20) Assert.Equal("10", counter.coinBalance.Text);
            foreach (Engine.Scenes.Node child in dialog!.Node.Children)
                if (child.Name == "Flying Coins") bursts.Add(child);
        }
        Assert.Equal(10, bursts.Count);
        Assert.Equal("510", counter.coinBalance.Text);
    }

    [Fact]
    public void On_a_board_the_coin_store_opens_over_the_game_and_gives_way_to_it_again()
    {
        _game.Load("level001");
        _game.RunUntilReady();
        ServiceSettings.Set("answers.store", "buy");
        // The grant empties the purse, so that the next purchase lacks the coins and opens the
        // coin store over the board.
        SharedManagers.transactionDecider.PurchaseBundle("LightningStrike_Single", () => Saved.RecordCoinData(0));
        SharedManagers.transactionDecider.PurchaseBundle("LightningStrike_Single", () => Assert.Fail("There are no coins."), _ends.Add);
        Assert.Equal([PurchaseOutcome.TooFewCoins], _ends);
        _game.Press(_game.Host.Scenes.FindComponent<CoinStoreFrontRow>()!.OnBuyButtonClicked);
        _game.Run(1f);
        _game.PressBack();
        _game.Run(1f);
        // The purse was at 0, so one pack makes 50.
        Assert.Equal(50, Saved.GetCoinBalance());
        Assert.Null(_game.Host.Scenes.FindComponent<CoinPurchaseSuccess>());
        // With both dialogs gone the player can shoot again.
        Assert.True(Managers.boardManager.canShoot);
        Assert.Empty(_game.Problems);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(6)]
    public void Anything_but_five_packs_leaves_five_rows_that_sell_nothing(int packs)
    {
        // The store has five rows. A list of any other length is not shown in part but replaced by
        // default entries that can't be bought.
        _game.UseTunables(data => data["iac"]!["storeItems"] = new JsonArray([.. Enumerable.Range(0, packs).Select(_ => (JsonNode)new JsonObject { ["pid"] = "Coins_Pack1" })]));
        Open();
        SharedManagers.uiHelper.ShowPurchaseDialog();
        Assert.Contains(_game.Written, entry => entry is { Kind: LogKind.Warning, Text: "Using default store entries" });
        List<CoinStoreFrontRow> rows = _game.Host.Scenes.FindComponents<CoinStoreFrontRow>();
        Assert.Equal(5, rows.Count);
        Assert.All(rows, row => Assert.False(row.buyButton.Interactable));
    }

    [Theory]
    [InlineData(100, 150, "33%")]
    [InlineData(80, 100, "20%")]
    public void A_sale_gives_more_coins_for_the_same_price(int before, int now, string gift)
    {
        // The badge shows the gift as a part of the new amount: (150 - 100) / 150 is 33%, not the
        // 50% by which the pack has grown, and (100 - 80) / 100 is 20%.
        _game.UseTunables(data =>
        {
            data["mtxBundles"]!["Coins_Pack3"]!["contents"] = $"Coins:{before}";
            data["mtxBundles"]!["Coins_Pack3_Sale"]!["contents"] = $"Coins:{now}";
        });
        Open();
        ServiceSettings.Set("answers.store", "buy");
        SharedManagers.uiHelper.ShowPurchaseDialog();
        CoinStoreFrontRow row = _game.Host.Scenes.FindComponents<CoinStoreFrontRow>()[2];
        // The part of the new pack that comes on top of the old one.
        Assert.Equal(($"{before}", $"{now}", gift, "free"), (row.oldPriceObject.Text, row.newPriceObject.Text, row.saleBadgeLine1.Text, row.saleBadgeLine2.Text));
        Assert.True(row.onSaleBadge.ActiveInTree);
        _game.Press(row.OnBuyButtonClicked);
        _game.Run(0.5f);
        // The coins of the sale are granted, not those of the regular pack.
        Assert.Equal(10 + now, Saved.GetCoinBalance());
    }

    [Fact]
    public void A_sale_whose_pack_is_missing_sells_nothing()
    {
        // The sale itself goes on, only its bundle is gone. The third row must be locked rather
        // than sell the regular pack, and the other four aren't affected.
        _game.UseTunables(static data => data["mtxBundles"]!.AsObject().Remove("Coins_Pack3_Sale"));
        Open();
        SharedManagers.uiHelper.ShowPurchaseDialog();
        Assert.Equal([true, true, false, true, true], _game.Host.Scenes.FindComponents<CoinStoreFrontRow>().Select(static row => row.buyButton.Interactable));
    }

    [Fact]
    public void A_larger_pack_gives_more_coins_for_the_money_also_beside_a_sale()
    {
        Open();
        JsonObject goods = JsonNode.Parse(_game.Host.Content.ReadText("tunables/store.json")!)!.AsObject();
        // Sets the coins that the store's own file promises beside those that the game's bundle
        // grants for the same sku.
        var packs = goods.Where(static item => (string?)item.Value!["title"] == "StoreItemCoins")
            .Select(static item => (Price: (double)item.Value!["price"]!, Coins: (int)item.Value["count"]!, Given: SharedManagers.mtxBundleManager.GetMTXBundleForSKU(item.Key)!.primaryOffer.quantity))
            .OrderBy(static pack => pack.Coins).ToArray();
        Assert.Equal(6, packs.Length);
        Assert.All(packs, static pack => Assert.Equal(pack.Coins, pack.Given));
        // Sorting by coins per unit of money must leave the order by size as it is. The sort is
        // stable, so two packs of equal value pass too.
        Assert.Equal(packs, packs.OrderBy(static pack => pack.Coins / pack.Price));
    }

    // Offers

    [Theory]
    [InlineData(0, "MoreBallsPOL_Single")]
    [InlineData(3, "MoreBallsPOL_Tier1")]
    [InlineData(5, "MoreBallsPOL_Tier2")]
    public void Who_loses_more_lives_on_a_level_is_offered_more(int losses, string bundle)
    {
        Open();
        // The lives are lost on the level for which the offer is then asked: none gives the single
        // pack, 3 the first tier, 5 the second.
        for (int i = 0; i < losses; i++) Saved.RecordLostLife("level002");
        Assert.Equal(bundle, SharedManagers.mtxBundleManager.GetPointOfLossBundleOffer(StoreItemID.MoreBallsPointOfLoss, "level002")!.bundleID);
    }

    [Fact]
    public void Nothing_is_offered_that_has_no_price_yet()
    {
        _game.UseTunables(static data =>
        {
            // The bundle is defined, but no price list knows it. The offers are replaced by one
            // that names only this bundle, so the choice has to fall back to the usual pack.
            data["mtxBundles"]!["New"] = new JsonObject { ["sku_android"] = "1", ["contents"] = "MoreBallsPointOfLoss:1,SuperGuide:3" };
            data["moreBallsBundleOfferFlow"] = new JsonObject { ["level001"] = "0:New" };
        });
        Open();
        Assert.Equal("MoreBallsPOL_Single", SharedManagers.mtxBundleManager.GetPointOfLossBundleOffer(StoreItemID.MoreBallsPointOfLoss, "level002")!.bundleID);
    }

    // Purchases of earlier runs

    [Fact]
    public void Open_purchases_of_earlier_runs_come_one_after_the_other()
    {
        // Four cases in one ledger: a pack to be granted, a sku that nobody knows, a different
        // kind of goods, and a pack that was granted but not yet closed.
        KeepPurchases(("one", "869901"), ("unknown", "1"), ("master", "869911"), ("known", "869901"));
        // The id behind "store:" marks the purchase as granted. It is only completed, so the
        // balance ends at 60 and not at 110.
        Saved.MarkRewardAccepted("store:known");
        _game.Load("metamap");
        double first = 0.0, second = 0.0;
        for (int frame = 0; frame < 600; frame++)
        {
            _game.Run(1f / 60f);
            // Keeps the time of the first frame in which each purchase has arrived; 0.0 stands for
            // not yet.
            if (first == 0.0 && Saved.GetCoinBalance() == 60) first = _game.Host.Clock.RealTime;
            if (second == 0.0 && Saved.GetInventoryItemCount("Credits", "CreditOrvik") == 1) second = _game.Host.Clock.RealTime;
        }
        Assert.InRange(second - first, 1.0, 5.0);
        // The last one was granted before; what nobody sells any more waits for a game that knows it.
        Assert.Equal(60, Saved.GetCoinBalance());
        Assert.Equal(["COMPLETE", "WAITING_FOR_GAME_TO_CONFIRM_ITEM_GRANT", "COMPLETE", "COMPLETE"], KeptStates());
        // The purchase that stays open must not block the shop.
        Assert.False(SharedManagers.transactionManager.transactionInProgress);
        // Two equal packs are told twice.
        string[] told = ["50 coins have arrived.", "Purchase complete: 50 coins"];
        // The pack granted before is told as well, though it brings no more coins. The filter
        // leaves out what is said of the other goods.
        Assert.Equal([.. told, .. told], AlertQueue.Instance.Open.Select(alert => alert.Text).Where(text => text.Contains("coins")));
    }

    [Fact]
    public void What_was_put_off_is_asked_again_at_the_next_start_and_comes_once_it_is_paid()
    {
        Open();
        // The platform puts the purchase off: nothing is granted, but the ledger keeps it for the
        // next start.
        ServiceSettings.Set("answers.store", "later");
        SharedManagers.uiHelper.ShowPurchaseDialog();
        _game.Press(_game.Host.Scenes.FindComponent<CoinStoreFrontRow>()!.OnBuyButtonClicked);
        _game.Run(2f);
        Assert.Equal(10, Saved.GetCoinBalance());

        // Over a board nobody is asked.
        _game.Start();
        ServiceSettings.Set("answers.store", "buy");
        _game.Load("level001");
        // Long enough for the question to come if it were asked here.
        _game.Run(8f);
        Assert.Equal(10, Saved.GetCoinBalance());

        _game.Load("metamap");
        _game.Run(1f);
        // The coin store is opened before the coins arrive, so its balance text must follow them
        // while it is open.
        SharedManagers.uiHelper.ShowPurchaseDialog();
        _game.Run(8f);
        Assert.Equal(60, Saved.GetCoinBalance());
        Assert.Equal("60", _game.Host.Scenes.FindComponent<CoinStoreFront>()!.balanceText.Text);
        Assert.Equal(["COMPLETE"], KeptStates());
    }

    [Fact]
    public void What_is_paid_while_others_arrive_comes_right_after_them()
    {
        const int Paid = 8;
        KeepPurchases([.. Enumerable.Range(0, Paid).Select(number => ($"{number}", "869901")), ("put off", "869903")]);
        JsonNode ledger = JsonNode.Parse(File.ReadAllText(StorePath))!;
        // KeepPurchases writes each entry as paid and waiting for its grant. The last one, at
        // index 8, is turned back into one that still waits for the platform and is paid only
        // after the start.
        ledger["transactions"]![Paid]!["state"] = "WAITING_FOR_PLATFORM_RESPONSE";
        File.WriteAllText(StorePath, ledger.ToJsonString());
        ServiceSettings.Set("answers.store", "buy");
        _game.Load("metamap");
        _game.Run(15f);
        // The 10 coins of the start, eight packs of 50 and the late one of 300 make 710.
        Assert.Equal(10 + Paid * 50 + 300, Saved.GetCoinBalance());
    }

    // The ledger

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_its_ledger_the_store_sells_nothing_and_leaves_the_file_alone(bool isHeld)
    {
        KeepPurchases(("one", "869901"));
        string ledger = File.ReadAllText(StorePath);
        // Either the file is whole but locked by another handle, or its last nine characters are
        // cut off, so that it can't be parsed.
        string found = isHeld ? ledger : ledger[..^9];
        File.WriteAllText(StorePath, found);
        ServiceSettings.Set("answers.store", "buy");
        // FileShare.None keeps the game from opening the file until the block ends. For the broken
        // file the resource is null, which using accepts.
        using (isHeld ? new FileStream(StorePath, FileMode.Open, FileAccess.Read, FileShare.None) : null)
        {
            _game.Load("metamap");
            _game.Run(2f);
            SharedManagers.uiHelper.ShowPurchaseDialog();
            Assert.Equal(DialogManager.Localized("MTX_NETWORK_ERROR"), AlertQueue.Instance.Open[^1].Text);
            SharedManagers.transactionDecider.PurchaseBundle("Coins_Pack1", () => Assert.Fail("It was sold."), _ends.Add);
            _game.Run(1f);
            // Coins pay all the same.
            SharedManagers.transactionDecider.PurchaseBundle("SuperGuide_Single", () => Saved.RecordCoinData(10), _ends.Add);
            // Only the purchase for money needs the ledger and fails. The grant sets the coins
            // back to 10, so the balance below shows that the kept purchase hasn't come.
            Assert.Equal([PurchaseOutcome.Failed, PurchaseOutcome.Succeeded], _ends);
        }
        // Writing a fresh ledger over this one would lose the purchase that was paid and not yet
        // granted.
        Assert.Equal(found, File.ReadAllText(StorePath));
        Assert.Equal(10, Saved.GetCoinBalance());
        // The broken file stays broken, so there is nothing to wait for. The locked one is free
        // again from here on.
        if (!isHeld) return;

        // The store must try the ledger again by itself; then the kept pack arrives and makes 60.
        _game.Run(6f);
        Assert.Equal(60, Saved.GetCoinBalance());
        SharedManagers.uiHelper.ShowPurchaseDialog();
        Assert.NotNull(_game.Host.Scenes.FindComponent<CoinStoreFront>());
    }

    [Theory]
    [InlineData("")]
    [InlineData("\0\0\0")]
    public void An_empty_ledger_closes_no_shop(string ledger)
    {
        File.WriteAllText(StorePath, ledger);
        // The check is inside Open, which fails if the catalog doesn't become ready.
        Open();
    }

    private void Open()
    {
        _game.Load("metamap");
        // Gives the map up to 600 frames, ten seconds of the game, and stops as soon as both the
        // dialog and the catalog are ready. Only the catalog is asserted afterwards.
        for (int i = 0; i < 600 && !(SharedManagers.uiHelper.canShowPurchaseDialog && SharedManagers.catalogManager.ReadyForSale()); i++) _game.Run(1f / 60f);
        Assert.True(SharedManagers.catalogManager.ReadyForSale());
    }

    /// <summary>
    /// Creates the folder at each use, which does nothing if it exists. So a test can write a
    /// ledger before the store has made one.
    /// </summary>
    private string StorePath => Path.Combine(Directory.CreateDirectory(Path.Combine(_game.DataFolder, "services")).FullName, "store.json");

    /// <summary>
    /// Replaces the whole ledger by purchases that are paid but not granted. Call it before a scene
    /// is loaded, so that they look like those of an earlier run.
    /// </summary>
    private void KeepPurchases(params (string Id, string Sku)[] purchases)
    {
        var entries = purchases.Select(purchase => (JsonNode)new JsonObject
        {
            ["id"] = purchase.Id, ["sku"] = purchase.Sku, ["state"] = "WAITING_FOR_GAME_TO_CONFIRM_ITEM_GRANT",
        });
        File.WriteAllText(StorePath, new JsonObject { ["transactions"] = new JsonArray([.. entries]) }.ToJsonString());
    }

    /// <summary>
    /// Read from the file at each call, in the order of the ledger, so it shows what a next start
    /// would find.
    /// </summary>
    private IEnumerable<string> KeptStates() => JsonNode.Parse(File.ReadAllText(StorePath))!["transactions"]!.AsArray().Select(purchase => (string)purchase!["state"]!);
}
