/*
 * Presses the buttons of the game's screens one after another and compares all that was reported
 * with a written transcript. Each test brings the game to a starting point, mostly through
 * OpenMap, and then wraps its steps in Do, which runs the step and adds a line with its name and
 * events to a shared text. Check compares that text as a whole at the end, so the order of steps
 * is part of what is tested. Steps taken outside Do are preparation, but their events can still
 * turn up in the next line if the game has not run in between.
 */
using System.Text;
using System.Text.RegularExpressions;
using Zonkle.Engine.Content;
using Zonkle.Engine.Json;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Live;
using Zonkle.Live.Social;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Friends;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Map;
using Zonkle.Screens.Messages;
using Zonkle.Screens.Results;
using Zonkle.Screens.Settings;
using Zonkle.Screens.Shop;

namespace Zonkle.Game.Tests.Telemetry;

/// <summary>What the servers hear of each thing that a player does on a screen: the number, and the caller's six values.</summary>
public sealed class ScreenReportTests : IDisposable
{
    private readonly TestGame _game = new();
    /// <summary>
    /// The transcript of one test. The test framework makes a new instance for each test, so
    /// nothing carries over.
    /// </summary>
    private readonly StringBuilder _heard = new();
    /// <summary>
    /// Set by OpenMap, or by the test itself where it starts on a board; Do fails before that.
    /// </summary>
    private EventRecorder _recorder = null!;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Settings_and_friends()
    {
        OpenMap();
        MetaMapUIController screen = MetaMapManager.instance!.uiController;
        Do("settings", screen.ShowPauseMenuDialog);
        // Can be found because Do has run the game for half a second after opening it. The same
        // dialog then serves every button up to the resume button.
        var settings = Find<GUIMetaMapPauseMenuDialog>();
        Do("music", settings.OnToggleMusicRelease);
        Do("sounds", settings.OnToggleSoundFXRelease);
        Do("help", settings.OnHelpButtonRelease);
        Do("terms", settings.OnTermsOfServiceRelease);
        Do("privacy", settings.OnPrivacyPolicyRelease);
        Do("impressum", settings.OnEULARelease);
        Do("back to the map", settings.OnResumeRelease);

        Do("friends", screen.FacebookLogin);
        Do("no friends", Find<GUIFacebookLoginDialog>().OnCloseButtonRelease);
        // Without a login this button also leads to the login dialog, which the connect step below
        // relies on.
        Do("friends", Find<MetaMapHUD>().OnMessageButtonRelease);
        ServiceSettings.Set("answers.friends", "login");
        Do("connect", Find<GUIFacebookLoginDialog>().OnFacebookButtonRelease);

        // Called outside Do and without running the game, so its event arrives during the next Do:
        // that is why the disconnect line begins with a plain 2646 SETTINGS.
        screen.ShowPauseMenuDialog();
        Find<GUIMetaMapPauseMenuDialog>().OnAccountSettingButtonRelease();
        Do("disconnect", Find<GUIAccountInfoDialog>().OnFBButtonRelease);
        Do("no", Find<GUIFacebookLogOutPopUpDialog>().OnNoButtonRelease);
        // Goes back to the question that was just declined. Its FB_LOGOUT event is heard at the
        // start of the "yes" line, as the game has not run since.
        Find<GUIAccountInfoDialog>().OnFBButtonRelease();
        Do("yes", Find<GUIFacebookLogOutPopUpDialog>().OnYesButtonRelease);
        Do("no after all", Find<GUIFacbookWarningDialog>().OnCloseRelease);
        Find<GUIAccountInfoDialog>().OnFBButtonRelease();
        Find<GUIFacebookLogOutPopUpDialog>().OnYesButtonRelease();
        Do("yes after all", Find<GUIFacbookWarningDialog>().OnDisconnectRelease);
        // The same button as in the step before: once the account is disconnected, pressing it
        // again logs in and reports WARNING_DIALOG_RECONNECT.
        Do("connect again", Find<GUIFacbookWarningDialog>().OnDisconnectRelease);
        Check("""
            settings: 2646 SETTINGS
            music: 2646 SETTINGS|MUSIC_TOGGLE
            sounds: 2646 SETTINGS|SFX_TOGGLE
            help: 2646 SETTINGS|HELP
            terms: 2646 SETTINGS|TOS
            privacy: 2646 SETTINGS|PRIVACY_POLICY
            impressum: 2646 SETTINGS|Impressum
            back to the map: 2646 SETTINGS|RESUME
            friends: 2646 FB_BUTTON_TAP
            no friends: 2645 MAP|CANCEL
            friends: 2646 FB_BUTTON_TAP, 2646 MESSAGE_CENTER
            connect: 2645 MAP|CONNECT, 2645 MAP|CONNECT|COMPLETE||+1_Life|ID
            disconnect: 2646 SETTINGS, 2646 SETTINGS|FB_LOGOUT
            no: 2646 SETTINGS|FB_LOGOUT|CANCEL
            yes: 2646 SETTINGS|FB_LOGOUT, 2646 SETTINGS|FB_LOGOUT|CONTINUE
            no after all: 2646 SETTINGS|FB_LOGOUT|CONTINUE|CANCEL
            yes after all: 2646 SETTINGS|FB_LOGOUT, 2646 SETTINGS|FB_LOGOUT|CONTINUE, 2646 SETTINGS|FB_LOGOUT|CONTINUE|DISCONNECT|+1_Life
            connect again: 2645 WARNING_DIALOG_RECONNECT|CONNECT|COMPLETE||+1_Life|ID
            """);
    }

    [Fact]
    public void Mail()
    {
        OpenMap();
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        // Lets the events of the login arrive now, so that the first Do clears them and they stay
        // out of the transcript.
        _game.Run(0.5f);
        MessageManager mail = MessageManager.instance!;
        Do("mail", Find<MetaMapHUD>().OnMessageButtonRelease);
        LifeManager.instance.DecrementLifeCount();
        // One message of each kind, as they take different paths: the gift is accepted and
        // deleted, while the plea also sends a life to Finn between those two events.
        MessageData[] messages =
        [
            new("gift", MessageData.RequestType.GrantLife, "Greta", "greta", _game.Now), new("plea", MessageData.RequestType.RequestLife, "Finn", "finn", _game.Now),
        ];
        ServiceSettings.Set("answers.friends", "send");
        Do("accept", () => mail.BulkAcceptMessages(messages));
        Find<MessageCenterDialog>().ShowResultState("HelpAFriendSuccess");
        Find<MessageCenterDialog>().OnCloseButtonRelease();
        _game.Run(0.5f);

        Do("ask friends", () => mail.AskForHelp(MessageData.RequestType.RequestLife, "LIFEBANK"));
        // One button for both directions: the first press reports DESELECT_ALL and the second
        // SELECT_ALL.
        Do("all", Find<FriendSelectorDialog>().OnSelectAllButtonRelease);
        Do("none", Find<FriendSelectorDialog>().OnSelectAllButtonRelease);
        Do("nobody", Find<FriendSelectorDialog>().OnCloseButtonRelease);
        mail.AskForHelp(MessageData.RequestType.RequestLife, "LIFEBANK");
        _game.Run(0.5f);
        Find<FriendSelectorDialog>().OnSendButtonRelease();
        // Running here uses up the events of sending, so the line for closing shows that a close
        // after sending reports nothing, whereas a close without sending reports TVX_CANCEL.
        _game.Run(0.5f);
        Do("sent", Find<FriendSelectorDialog>().OnCloseButtonRelease);
        ServiceSettings.Set("answers.friends", "cancel");
        Do("think better of it", () => FacebookManager.GetInstance().SendAppRequest(MessageData.RequestType.RequestCrew, "MAP", ["greta"], null));
        Check("""
            mail: 2648 MAP, 2646 MESSAGE_CENTER
            accept: 2648 MAP|ACCEPT|GrantLife|gift|greta, 2648 MAP|DELETE|GrantLife|gift|greta, 2648 MAP|ACCEPT|RequestLife|plea|finn, 2647 MESSAGE_CENTER|SEND|COMPLETE|GrantLife|ID|finn, 2648 MAP|DELETE|RequestLife|plea|finn
            ask friends: 2647 LIFEBANK|SHOW
            all: 2647 LIFEBANK|DESELECT_ALL||RequestLife
            none: 2647 LIFEBANK|SELECT_ALL||RequestLife
            nobody: 2647 LIFEBANK|TVX_CANCEL||RequestLife
            sent: nothing
            think better of it: 2647 MAP|CANCEL|COMPLETE|RequestCrew
            """);
    }

    [Fact]
    public void Sales_of_lives_and_coins()
    {
        OpenMap();
        // No lives, with the next one due in ten minutes, and 100 coins are the state from which
        // the offers are tried.
        Saved.RecordLifeData(0, _game.Now.AddMinutes(10));
        Saved.RecordCoinData(100);
        Do("lives", Find<MetaMapLifeUI>().OnLifeButtonRelease);
        Do("no lives", Find<GUILifeBankDialog>().OnCloseButtonRelease);
        Do("lives", () => MetaMapManager.instance!.uiController.ShowLifeBankDialog("MAP_NODE"));
        Do("buy lives", Find<GUILifeBankDialog>().OnMoreLivesButtonRelease);
        _game.Run(1.5f);
        // The purchase above has given lives, so the count goes back to none before the dialog is
        // opened again.
        Saved.RecordLifeData(0, _game.Now.AddMinutes(10));
        MetaMapManager.instance!.uiController.ShowLifeBankDialog("MAP_NODE");
        _game.Run(0.1f);
        // Hands the result of the wheel straight to the dialog, so no video has to play. The kind
        // of reward is reported, the amount of 2 is not.
        Do("video", () => Find<GUILifeBankDialog>().OnAdsSpinnerDialogResult(AdsMissionControl.AdsRewardType.ExtraBalls, 2));

        SharedManagers.uiHelper.ShowPurchaseDialog();
        // The store gives each of its four answers in turn. In this shop a cancel puts IAP_CANCEL
        // second, where the other answers have IAP_PURCHASE, and the price of 50 is told whatever
        // the answer.
        foreach (string answer in (string[])["fail", "cancel", "later", "buy"])
        {
            ServiceSettings.Set("answers.store", answer);
            Do($"coins: {answer}", Find<CoinStoreFrontRow>().OnBuyButtonClicked);
        }
        Check("""
            lives: 2646 LIFEBANK, 2641 LIFEBANK_TAP|||more_lives_5
            no lives: 2641 LIFEBANK_TAP|IAP_PURCHASE|IAP_CANCEL|more_lives_5
            lives: 2641 MAP_NODE|||more_lives_5
            buy lives: 2641 MAP_NODE|IAP_PURCHASE|IAP_SUCCESS|more_lives_5|99, 2642 SOURCE|BUY|more_lives_5, 2654 out_of_lives|video_available|buy
            video: 2654 out_of_lives|no_video_available|click_watch||complete|ExtraBalls
            coins: fail: 2641 COIN_STORE|IAP_PURCHASE|IAP_FAIL|Coins_Pack1|50
            coins: cancel: 2641 COIN_STORE|IAP_CANCEL||Coins_Pack1|50
            coins: later: 2641 COIN_STORE|IAP_PURCHASE|IAP_DEFERRED|Coins_Pack1|50
            coins: buy: 2641 COIN_STORE|IAP_PURCHASE|IAP_SUCCESS|Coins_Pack1|50
            """);
    }

    [Fact]
    public void Sales_of_boosts()
    {
        OpenMap();
        Saved.RecordCoinData(100);
        BoostManager boosts = SharedManagers.boostManager;
        Do("boosts", () => boosts.GetMoreBoosts(Boost.BoostType.EggNet, "PRE_SESSION", null));
        Do("no boosts", Find<GUIBoostConfirmationDialog>().OnCloseButtonRelease);
        // Opened again without running the game, so its opening event leads the "buy boosts" line.
        boosts.GetMoreBoosts(Boost.BoostType.EggNet, "PRE_SESSION", null);
        Do("buy boosts", Find<GUIBoostConfirmationDialog>().OnBuyButtonRelease);
        _game.Run(1f);
        // From here on money is used in place of coins: the fourth value of 2642 turns from True
        // to False, and the coin price after it disappears.
        SharedManagers.transactionDecider.SetCoinPreference(false);
        foreach (string answer in (string[])["fail", "cancel", "later", "buy"])
        {
            ServiceSettings.Set("answers.store", answer);
            // With no window to confirm, the call goes straight to the store. Unlike in the coin
            // shop, the price is told only on success, and the grant (2642) comes before the
            // purchase (2641).
            Do($"boosts: {answer}", () => boosts.GetMoreBoosts(Boost.BoostType.EggNet, "IN_SESSION", null, noConfirmationWindow: true));
        }
        // The two flags choose the report: neither set is a purchase with 2641 and 2642, isSeeded
        // gives just 2642 with SEED, and isFree gives nothing.
        Do("bought one by one", () => boosts.GrantBoosts(Boost.BoostType.SuperGuide, 3, isSeeded: false, isFree: false));
        SharedManagers.transactionDecider.SetCoinPreference(true);
        // Paid in coins, the price moves: 2641 loses its 99 and 2642 gains the 5.
        Do("bought for coins", () => boosts.GrantBoosts(Boost.BoostType.SuperGuide, 3, isSeeded: false, isFree: false));
        Do("given to learn", () => boosts.GrantBoosts(Boost.BoostType.SuperGuide, 3, isSeeded: true, isFree: false));
        Do("won", () => boosts.GrantBoosts(Boost.BoostType.SuperGuide, 1, isSeeded: false, isFree: true));
        MTXBundle bundle = SharedManagers.mtxBundleManager.GetMTXBundle("EggNet_Single")!;
        Do("given", () => boosts.GrantBundleContents(bundle, purchase: false));
        Do("won in an event", () => boosts.GrantRewardBundleItem(bundle.primaryOffer));
        // A price test sells these for money only.
        SharedManagers.abTestManager.OnGetUserResourcesDiffResult(new() { ["pricing_test"] = new() { ["sku_price"] = "true" } });
        // Coins are still preferred and the store still answers "buy" from the loop above, yet the
        // report says False: the price test overrules the preference.
        Do("price test", () => boosts.GetMoreBoosts(Boost.BoostType.RingOfFire, "IN_SESSION", null, noConfirmationWindow: true));
        Check("""
            boosts: 2641 PRE_SESSION|||EggNet
            no boosts: 2641 PRE_SESSION|IAP_CANCEL||EggNet
            buy boosts: 2641 PRE_SESSION|||EggNet, 2642 SOURCE|BUY|EggNet|True|8, 2641 PRE_SESSION|IAP_PURCHASE|IAP_SUCCESS|EggNet_Single|99
            boosts: fail: 2641 IN_SESSION|||EggNet, 2641 IN_SESSION|IAP_PURCHASE|IAP_FAIL|EggNet
            boosts: cancel: 2641 IN_SESSION|||EggNet, 2641 IN_SESSION|IAP_PURCHASE|IAP_CANCEL|EggNet
            boosts: later: 2641 IN_SESSION|||EggNet, 2641 IN_SESSION|IAP_PURCHASE|IAP_DEFERRED|EggNet
            boosts: buy: 2641 IN_SESSION|||EggNet, 2642 SOURCE|BUY|EggNet|False, 2641 IN_SESSION|IAP_PURCHASE|IAP_SUCCESS|EggNet_Single|99
            bought one by one: 2641 IN_SESSION|IAP_PURCHASE|IAP_SUCCESS|SuperGuide|99, 2642 SOURCE|BUY|SuperGuide|False
            bought for coins: 2641 IN_SESSION|IAP_PURCHASE|IAP_SUCCESS|SuperGuide, 2642 SOURCE|BUY|SuperGuide|True|5
            given to learn: 2642 SOURCE|SEED|SuperGuide|False
            won: nothing
            given: 2642 SOURCE|GRANT|EggNet|False||metamap
            won in an event: 2642 SOURCE|EVENT_REWARD|EggNet
            price test: 2641 IN_SESSION|||RingOfFire, 2642 SOURCE|BUY|RingOfFire|False, 2641 IN_SESSION|IAP_PURCHASE|IAP_SUCCESS|RingOfFire_Single|99
            """);
    }

    [Fact]
    public void Challenges()
    {
        Saved.StartNewChallengeDay(
            _game.Now.ToLocalTime().Date, "KASSO|ORVIK|level005|PlayWithRandomMaster:1,EarnAStar:1,WinCurrentLevel:1,PlayWithCurrentMaster:1,HitPurplePegs:10");
        Saved.UnlockLevel("level031");
        // Sets four counters to 12, which is beyond the goals of 1 and 10. None of them is for
        // WinCurrentLevel, the task that the "play" line names.
        foreach (string key in (string[])["purplePegsTouched", "starsEarned", "playedWithRandomMaster", "playedWithCurrentMaster"]) Saved.UpdateChallengeTrackingData(key, 12);
        OpenMap();
        SharedManagers.challengeManager.ShowDialog();
        Do("close", Find<DailyChallengeDialog>().OnCloseButtonClicked);
        SharedManagers.challengeManager.ShowDialog();
        _game.Run(0.2f);
        Do("prize", Find<DailyChallengeDialog>().OnSpinButtonClicked);
        _game.Run(0.2f);
        // Spins the wheel and waits until it has come to rest. After that the last value of 2657
        // is 0 instead of 1.
        Find<AdsSpinnerDialog>().Spin(1);
        _game.Run(8f);
        Find<AdsSpinnerDialog>().OnSpinButtonRelease();
        Do("play", Find<DailyChallengeDialog>().OnActionButtonClicked);
        Check("""
            close: 2657 map|close||1
            prize: 2657 map||true|1
            play: 2657 map|WinCurrentLevel||0
            """);
    }

    [Fact]
    public void Rescues_and_offers_on_a_board()
    {
        TestGame.WinLevels(9);
        _game.Load("last-offer", withIntro: true);
        _game.RunUntilReady();
        // Made once the board is ready, so that the events of loading and of the intro are not
        // heard.
        _recorder = new EventRecorder();
        // Without coins the offers go to the store, whose answer the loops below set.
        SharedManagers.transactionDecider.SetCoinPreference(false);
        Do("a last offer", () => Managers.pointOfLossPurchaseManager.ShowPointOfLossDialog(
            PointOfLossType.OutOfBalls, Boost.BoostType.ExtraBallsPointOfLoss, static () => { }, static () => { }));
        // Looked up once, as the dialog stays open through the failed, cancelled and deferred
        // answers. Each press reports the tap first and then what the store said.
        var offer = Find<GUIPointOfLossDialog>();
        foreach (string answer in (string[])["fail", "cancel", "later", "buy"])
        {
            ServiceSettings.Set("answers.store", answer);
            Do($"rescue: {answer}", offer.OnAddBallsClicked);
        }

        Template upsell = _game.Host.Content.GetTemplate("dialogs/event-boost");
        // Spawned outside Do; since the first "lightning" line holds nothing but the failed
        // purchase, opening it reports nothing.
        DialogManager.SpawnDialog(upsell);
        foreach (string answer in (string[])["fail", "cancel", "later", "buy"])
        {
            ServiceSettings.Set("answers.store", answer);
            Do($"lightning: {answer}", Find<GUIBoostConfirmationDialog>().OnBuyButtonRelease);
        }
        // Uses the RockIt that the last purchase granted, so it has to follow the loop. Use is
        // reported as SINK, and taking it back as SOURCE with DESELECT.
        Do("use it", () => SharedManagers.boostManager.ActivateBoost(Boost.BoostType.RockIt));
        Do("take it back", () => SharedManagers.boostManager.DeactivateBoost(Boost.BoostType.RockIt));
        Check("""
            a last offer: 2654 point_of_loss|no_video_available
            rescue: fail: 2654 out_of_lives|no_video_available|buy, 2641 POINT_OF_LOSS|IAP_PURCHASE|IAP_FAIL|MoreBallsPOL_Single
            rescue: cancel: 2654 out_of_lives|no_video_available|buy, 2641 POINT_OF_LOSS|IAP_PURCHASE|IAP_CANCEL|MoreBallsPOL_Single
            rescue: later: 2654 out_of_lives|no_video_available|buy, 2641 POINT_OF_LOSS|IAP_PURCHASE|IAP_DEFERRED|MoreBallsPOL_Single
            rescue: buy: 2654 out_of_lives|no_video_available|buy, 2642 SOURCE|BUY|ExtraBallsPointOfLoss|False, 2641 POINT_OF_LOSS|IAP_PURCHASE|IAP_SUCCESS|MoreBallsPOL_Single|99
            lightning: fail: 2641 EVENT_BOOST_UPSELL|IAP_PURCHASE|IAP_FAIL|LightningStrike
            lightning: cancel: 2641 EVENT_BOOST_UPSELL|IAP_PURCHASE|IAP_CANCEL|LightningStrike
            lightning: later: 2641 EVENT_BOOST_UPSELL|IAP_PURCHASE|IAP_DEFERRED|LightningStrike
            lightning: buy: 2642 SOURCE|BUY|RockIt|False, 2641 EVENT_BOOST_UPSELL|IAP_PURCHASE|IAP_SUCCESS|LightningStrike_Single|99
            use it: 2642 SINK||RockIt|False
            take it back: 2642 SOURCE|DESELECT|RockIt|False
            """);
    }

    private void OpenMap()
    {
        TestGame.WinLevels(12);
        _game.Load("metamap");
        // Eleven seconds let the map finish what it does on opening; the recorder comes afterwards
        // and so starts with an empty list.
        _game.Run(11f);
        _recorder = new EventRecorder();
    }

    /// <summary>
    /// Gives null despite its type if there is no such component. Passed as Find&lt;T&gt;().Method,
    /// the lookup happens before Do starts, so the dialog must already be there; inside a lambda it
    /// happens during the step.
    /// </summary>
    private T Find<T>() where T : Component => _game.Host.Scenes.FindComponent<T>()!;

    /// <summary>
    /// Clears the list, takes the step, then runs half a second, because events reach the recorder
    /// while the game runs. Whatever was still waiting from earlier calls is therefore counted to
    /// this step.
    /// </summary>
    private void Do(string what, Action action)
    {
        _recorder.Events.Clear();
        action();
        _game.Run(0.5f);
        _heard.AppendLine($"{what}: {(_recorder.Events.Count > 0 ? string.Join(", ", _recorder.Events.Select(Describe)) : "nothing")}");
    }

    /// <summary>
    /// Cuts empty values at the end but keeps those in between, so 2657 reads "map|close||1". Runs
    /// of eight or more hexadecimal digits become ID, because such ids change from run to run;
    /// short numbers such as 99 stay.
    /// </summary>
    private static string Describe(JsonMap data)
    {
        string values = string.Join('|', Enumerable.Range(4, 6).Select(number => data.GetText($"keyValue{number:00}"))).TrimEnd('|');
        return $"{data.GetText("eventType")} {Regex.Replace(values, "[0-9a-f]{8,}", "ID")}";
    }

    /// <summary>
    /// The last line of the transcript ends in a line break, which the raw text literal lacks, so
    /// it is added.
    /// </summary>
    private void Check(string expected) => Assert.Equal(expected + "\n", _heard.ToString());
}
