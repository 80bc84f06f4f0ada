/*
 * Checks the dialog that shows the result of a duel and where its buttons lead: onward, back to
 * the map, or into the purchase of a rebattle. Some tests spawn the dialog themselves through End,
 * which feeds it a result and counts its OnNext events in _answers; OpenPurchase goes one step
 * further and presses on to the purchase dialog. The others play a real level in a TestGame and
 * finish it through the board manager, so that the change of scene is tested too. Game time is
 * moved on by hand with Run, so a check holds for the seconds that were run before it.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Tests.Board;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Results;

namespace Zonkle.Game.Tests.Results;

/// <summary>What a player sees after a duel, and the rebattle that he can buy.</summary>
public sealed class DuelResultTests : IDisposable
{
    /// <summary>
    /// The duel, level001, is the second of two levels with the series ID "A". That gives the
    /// series index 1 and the text "Round 2 of 2" that tests below expect.
    /// </summary>
    private const string Series = """{ "levels": [{ "sceneName": "level000", "seriesID": "A" }, { "sceneName": "level001", "seriesID": "A", "isBossLevel": true }, { "sceneName": "level002" }] }""";

    /// <summary>A series that is only a duel, like most on the map.</summary>
    private const string SeriesOfOne = """{ "levels": [{ "sceneName": "level001", "seriesID": "A", "isBossLevel": true }, { "sceneName": "level002" }] }""";

    /// <summary>
    /// Stays null in the tests that make their own TestGame, hence the null check in Dispose.
    /// </summary>
    private TestLevel? _level;
    /// <summary>
    /// Counts how often the dialog from End raised OnNext. xUnit makes a new instance of the class
    /// for each test case, so it starts at zero.
    /// </summary>
    private int _answers;

    /// <summary>How many aurora balls the same coins buy on the board.</summary>
    private static int BallsOfShop => SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.RainbowBall)!.primaryOffer.quantity;

    public void Dispose() => _level?.Dispose();

    /// <summary>
    /// Builds a small level with an active duel and spawns the result dialog straight from the
    /// board's prefab, without playing or finishing the level. The player's score is 1001 and the
    /// rival's 3, whoever has won, so a lost duel here still has the higher score on the player's
    /// side.
    /// </summary>
    private GUIBossBattleResultDialog End(bool isWon, bool inSeries, bool isScripted = false)
    {
        _level = new TestLevel($$"""
            { "name": "Test", "balls": 10, "orange": 3, "stars": [1, 2, 3],
              "layout": [ { "id": "ring", "circle": { "radius": 2, "count": 12 } } ],
              "settings": { "BossBattleManager": { "isBossBattleActive": true, "scriptedLossParams": { "isScriptedLoss": {{(isScripted ? "true" : "false")}} } } } }
            """, game =>
        {
            // The level list under "content" is deleted before the test's own list is written, and
            // both happen in the callback that prepares the game's folder.
            File.Delete(Path.Combine(game.DataFolder, "content", "levels.json"));
            game.Write("levels.json", inSeries ? Series : SeriesOfOne);
        });
        var dialog = DialogManager.SpawnDialog(Managers.boardManager.bossBattleResultDialogPrefab!).Require<GUIBossBattleResultDialog>();
        // Subscribed before the result is set, so that an OnNext raised too early would be counted
        // as well.
        dialog.OnNext += () => _answers++;
        dialog.SetBossBattleResult(isWon, 1001, 3);
        _level.Game.Run(0.1f);
        return dialog;
    }

    /// <summary>
    /// A lost duel offers a rematch and a way to give up, within a series or not. A win, and a loss
    /// that the level scripts, show just "Next", on the confirm button instead of the rebattle
    /// button.
    /// </summary>
    [Theory]
    [InlineData(true, true, false, "Next", false)]
    [InlineData(false, false, false, "Rematch Evil Orvik", true)]
    [InlineData(false, true, false, "Rematch Evil Orvik", true)]
    [InlineData(false, true, true, "Next", false)]
    public void The_winner_rejoices_and_the_buttons_say_how_it_goes_on(bool isWon, bool inSeries, bool isScripted, string caption, bool canGiveUp)
    {
        GUIBossBattleResultDialog dialog = End(isWon, inSeries, isScripted);
        Assert.Equal(canGiveUp, dialog.giveUpButton.Node.ActiveSelf);
        Assert.Equal(caption, (canGiveUp ? dialog.rebattleButton : dialog.confirmButton).Caption!.Text);
        // The top frame belongs to the winner: the player's Orvik after a win, his rival after a
        // defeat.
        Assert.Equal(isWon ? "Orvik" : "Evil Orvik", dialog.topFrame.masterName.Text);
        Assert.True(dialog.Node.GetBelow<AnimationPlayer>()!.IsPlaying("joy"));
        // The second call stands for a double tap: OnNext must be raised once, or the game would
        // go on twice. The handler is called even where the button is hidden.
        dialog.OnGiveUpButtonRelease();
        dialog.OnGiveUpButtonRelease();
        Assert.Equal(1, _answers);
        Assert.Empty(_level!.Game.Problems);
    }

    [Fact]
    public void The_winner_of_the_last_duel_fears_nothing_and_the_game_goes_straight_on()
    {
        using var game = new TestGame();
        TestGame.WinLevels(6);
        game.Load("level030c");
        game.Run(0.1f);
        // With a single ball left the shooter could look nervous; the check below wants him calm,
        // because the duel is already won.
        Managers.boardManager.SetBallCount(1);
        Managers.boardManager.FinishLevel(true, "");
        game.Run(6f);
        Assert.NotEqual(CharacterAnimation.State.ShooterNervous, Managers.objectRegistry.primaryShooter.character!.GetCharacterAnimation()!.GetState());
        // The dialog is looked up only now, after six seconds in which the end of the level has
        // played out.
        game.Host.Scenes.FindComponent<GUIBossBattleResultDialog>()!.OnConfirmButtonRelease();
        game.Run(3f);
        // The next level is loaded directly, with no stop at the map.
        Assert.Equal("level031", game.Host.Scenes.CurrentName);
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// The defeat in level015 counts as progress: the master speaks, two presses end his speech,
    /// and the map opens with level016 unlocked.
    /// </summary>
    [Fact]
    public void After_a_defeat_that_the_story_wants_the_way_goes_on()
    {
        using var game = new TestGame();
        TestGame.WinLevels(15);
        game.Load("level015");
        game.Run(0.1f);
        Managers.boardManager.FinishLevel(false, "");
        game.Run(0.1f);
        game.Host.Scenes.FindComponent<GUIBossBattleResultDialog>()!.OnConfirmButtonRelease();
        game.Run(0.1f);
        var speech = game.Host.Scenes.FindComponent<MasterDialog>()!;
        for (int i = 0; i < 2; i++) speech.OnButtonRelease();
        game.Run(3f);
        Assert.Equal((LevelManager.MetamapSceneName, false), (game.Host.Scenes.CurrentName, PersistedDataManager.instance.IsLevelLocked("level016")));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Who_loses_his_last_life_in_a_duel_can_go_to_the_map_and_is_offered_hearts_there()
    {
        using var game = new TestGame();
        MapHandover.Current.firstLevelLoaded = true;
        // One life is left, and the defeat below uses it up.
        PersistedDataManager.instance.RecordLifeData(1, game.Now.AddMinutes(20));
        game.Load("level024");
        game.Run(0.1f);
        Managers.boardManager.FinishLevel(false, "");
        game.Run(2f);
        // Giving up opens the hearts dialog while the level is still there. Closing it must not
        // trap the player: the map follows.
        game.Press(game.Host.Scenes.FindComponent<GUIBossBattleResultDialog>()!.OnGiveUpButtonRelease);
        game.Press(game.Host.Scenes.FindComponent<GUILifeBankDialog>()!.OnCloseButtonRelease);
        game.Run(5f);
        Assert.Equal(LevelManager.MetamapSceneName, game.Host.Scenes.CurrentName);
        // The dialog from the level was closed before the scene changed, so this is a new one,
        // opened on the map.
        Assert.NotNull(game.Host.Scenes.FindComponent<GUILifeBankDialog>());
    }

    /// <summary>
    /// The scores must end at their full values and the tally sound must stop, whether the player
    /// leaves after 2.5 seconds or already after one.
    /// </summary>
    [Theory]
    [InlineData(true, 2.5f)]
    [InlineData(false, 2.5f)]
    [InlineData(false, 1f)]
    public void Scores_are_counted_up_in_whole_points_the_winners_on_top_until_the_player_goes_on(bool isWon, float secondsToRead)
    {
        // Whose score stands on top depends on the winner, so the labels are sorted into the
        // player's and the rival's first.
        GUIBossBattleResultDialog dialog = End(isWon, inSeries: false);
        (Label own, Label rivals) = isWon ? (dialog.topFrame.masterScore, dialog.bottomFrame.masterScore) : (dialog.bottomFrame.masterScore, dialog.topFrame.masterScore);
        var sounds = new List<string>();
        ((SilentSound)_level!.Game.Host.Sound).Posted += sounds.Add;
        // Half of 1001 is 500.5 and half of 3 is 1.5. Both are cut down to whole points, 500 and
        // 1; rounding to the nearest would show 2 for the rival.
        dialog.ShowScores(0.5f);
        Assert.Equal(("500", "1"), (own.Text, rivals.Text));
        _level.Game.Run(secondsToRead);
        dialog.OnGiveUpButtonRelease();
        Assert.Equal(("1,001", "3"), (own.Text, rivals.Text));
        // The list is compared as a whole, so a second start or stop would fail too. A defeat has
        // its own start sound but shares the stop sound.
        Assert.Equal([isWon ? "Play_Fever_Score_Tally_Start" : "Play_Fever_Score_Tally_Start_Lose", "Play_Fever_Score_Tally_Stop"], sounds.Where(static sound => sound.Contains("Tally")));
    }

    [Fact]
    public void Without_the_offer_a_lost_duel_can_just_be_tried_again()
    {
        GUIBossBattleResultDialog dialog = End(isWon: false, inSeries: true);
        // The variable is applied to a dialog that already shows the offer, so the buttons have to
        // change back. Confirming then raises OnNext at once, with no purchase in between.
        dialog.ApplyABTestVariables(new() { ["boss_battle_rebattle"] = "false" });
        Assert.Equal("Try again", dialog.confirmButton.Caption!.Text);
        Assert.False(dialog.giveUpButton.Node.ActiveSelf);
        dialog.OnConfirmButtonRelease();
        Assert.Equal(1, _answers);
    }

    /// <summary>
    /// Without a retry in stock the price is 8 of the 20 coins, which leaves 12. With one in stock
    /// the coins stay and the retry is used up.
    /// </summary>
    [Theory]
    [InlineData(false, 8)]
    [InlineData(true, 0)]
    public void A_rebattle_costs_coins_once_and_starts_the_same_level_with_a_gift(bool isPaid, int price)
    {
        BossBattlePurchaseConfirmationDialog purchase = OpenPurchase();
        if (isPaid) SharedManagers.boostManager.GrantBoosts(Boost.BoostType.BossBattleRetry, 1, isSeeded: false, isFree: false);
        // Read after the grant, so that the difference below is the price of the rebattle alone.
        long coins = PersistedDataManager.instance.GetCoinBalance();
        // No life is left when the purchase is confirmed, yet the check further down finds one
        // after the level has started again.
        PersistedDataManager.instance.RecordLifeData(0, _level!.Game.Now.AddMinutes(20));
        purchase.YesButtonClicked();
        // Nor does the defeat return to sight behind the loading screen.
        Assert.Null(_level.Game.Host.Scenes.FindComponent<GUIBossBattleResultDialog>());
        _level.Game.Run(2f);
        Assert.Equal((coins - price, 0), (PersistedDataManager.instance.GetCoinBalance(), BoostManager.GetBoostInventoryCount(Boost.BoostType.BossBattleRetry)));
        // Who leaves before the first shot can come back.
        Assert.True(LifeManager.instance.HasLife());
        Assert.Equal(BallsOfShop, BoostManager.GetBoostInventoryCount(Boost.BoostType.RainbowBall));
        Assert.Equal("level001", _level.Game.Host.Scenes.CurrentName);
        Assert.Equal(1, PersistedDataManager.instance.GetBossBattleCurrentSeriesIndex());
        Assert.Null(purchase.Alive());
        // A rebattle reloads the level by itself. If it raised OnNext as well, the game would also
        // go on as after giving up.
        Assert.Equal(0, _answers);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void The_offer_tells_which_round_is_fought_again() => Assert.Equal("Round 2 of 2", OpenPurchase().boostDescription.Text);

    /// <summary>
    /// Neither answer of the store is a sale, so no gift is given. The title tells the outcome for
    /// a while, then turns back into the question, and the No button works throughout the checks.
    /// </summary>
    [Theory]
    [InlineData("cancel", "Purchase canceled")]
    [InlineData("later", "Your purchase awaits approval.")]
    public void What_is_not_paid_is_not_given(string answer, string title)
    {
        BossBattlePurchaseConfirmationDialog purchase = OpenPurchase(withCoins: false);
        ServiceSettings.Set("answers.store", answer);
        purchase.YesButtonClicked();
        _level!.Game.Run(1.5f);
        Assert.Equal(title, purchase.title.Text);
        Assert.True(purchase.noButton.Interactable);
        Assert.Equal(0, BoostManager.GetBoostInventoryCount(Boost.BoostType.RainbowBall));
        _level.Game.Run(5f);
        Assert.Equal("Challenge Evil Orvik again?", purchase.title.Text);
        purchase.NoButtonClicked();
        Assert.Equal(1, _answers);
    }

    /// <summary>
    /// Opens the purchase by confirming a lost duel, with 20 coins in hand. Without the coin
    /// preference the purchase goes to the store, whose answer a test picks through
    /// "answers.store".
    /// </summary>
    private BossBattlePurchaseConfirmationDialog OpenPurchase(bool withCoins = true)
    {
        GUIBossBattleResultDialog dialog = End(isWon: false, inSeries: true);
        PersistedDataManager.instance.RecordCoinData(20);
        SharedManagers.transactionDecider.SetCoinPreference(withCoins);
        dialog.OnConfirmButtonRelease();
        _level!.Game.Run(0.1f);
        return _level.Game.Host.Scenes.FindComponent<BossBattlePurchaseConfirmationDialog>()!;
    }
}
