/*
 * Watches the built-in films as a player would: starting one, leaving it, finishing it and
 * collecting the prize. Start loads a scene, opens the services and counts each reward in _won;
 * Watch then asks the ads manager for a film and returns its screen. A film moves only as frames
 * run, so _game.Run with the story's length plays it to its end. The last test goes by way of the
 * button before a level and the wheel.
 */
using System.Numerics;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Practice;
using Zonkle.Screens.Shop;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Practice;

/// <summary>The films that the game plays itself, from the button to the prize.</summary>
public sealed class PracticeVideoTests : IDisposable
{
    private readonly TestGame _game = new();
    /// <summary>
    /// Raised by the handler that Start adds. It belongs to the test and not to the game, so it
    /// lasts through a restart.
    /// </summary>
    private int _won;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_film_runs_to_its_end_and_the_next_one_is_another()
    {
        Start("videos");
        var seen = new HashSet<string>();
        for (int i = 1; i <= 3; i++)
        {
            PracticeVideo film = Watch();
            VideoStory story = film.stage.GetBelow<VideoStory>()!;
            seen.Add(story.Node.Name);
            Assert.InRange(story.Length, 15f, 30f);
            _game.Run(story.Length);
            Assert.True(film.ending.ActiveSelf);
            // Reaching the end is not enough: the prize comes only after the player continues.
            Assert.Equal(i - 1, _won);
            film.OnContinueClicked();
            // A second click must not pay out again, so the count grows by one for each film.
            film.OnContinueClicked();
            _game.Run(0.5f);
            Assert.Equal(i, _won);
        }
        // Three films watched in a row had three different names.
        Assert.Equal(3, seen.Count);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Who_leaves_is_asked_first_while_the_film_waits_and_wins_nothing()
    {
        Start("videos");
        PracticeVideo film = Watch();
        VideoStory story = film.stage.GetBelow<VideoStory>()!;
        _game.PressBack();
        float watched = story.Watched;
        _game.Run(2f);
        // The film stands still while the question is open, yet its panel stays fully visible
        // behind it.
        Assert.Equal(watched, story.Watched);
        Assert.Equal(1f, film.Node.Require<Panel>().Alpha);
        // Presses the first button by a real touch at its place, down and up, which also shows
        // that the question can be reached above the film.
        Vector3 watchOn = Find<PracticeSheet>()!.buttons[0].Node.Position;
        _game.Touch(watchOn, true);
        _game.Touch(watchOn, false);
        _game.Run(0.5f);
        Assert.True(story.Watched > watched);

        _game.PressBack();
        // Leaving for good gives no prize, but another film can be asked for straight away.
        Find<PracticeSheet>()!.OnClose();
        _game.Run(0.5f);
        Assert.Null(Find<PracticeVideo>());
        Assert.Equal(0, _won);
        Assert.True(SharedManagers.adsMediatorManager.CanShowRewardVideoAd());
    }

    /// <summary>
    /// An interstitial shows no promise and needs no confirmation. It closes by itself at its end,
    /// or at once on going back, and neither way counts as a win.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_film_without_a_prize_promises_none_and_closes_without_a_question(bool isWatched)
    {
        Start("videos");
        IMediator mediator = SharedManagers.adsMediatorManager.Mediator!;
        mediator.LoadInterstitial();
        _game.Run(0.1f);
        mediator.ShowInterstitial();
        _game.Run(0.1f);
        PracticeVideo film = Find<PracticeVideo>()!;
        Assert.All(film.promises, static promise => Assert.False(promise.ActiveSelf));
        if (isWatched) _game.Run(film.stage.GetBelow<VideoStory>()!.Length);
        else _game.PressBack();
        _game.Run(0.5f);
        Assert.Null(Find<PracticeVideo>());
        Assert.Null(Find<PracticeSheet>());
        Assert.Equal(0, _won);
    }

    [Fact]
    public void A_game_that_ends_in_the_middle_of_a_film_gives_no_prize_and_offers_the_next_one()
    {
        Start("videos");
        Watch();
        _game.Run(3f);
        // Restarts in the middle of the film. The following Start adds the counter to the new run,
        // so a prize given late would be noticed.
        _game.Start();
        Start("videos");
        _game.Run(0.5f);
        Assert.Null(Find<PracticeVideo>());
        Assert.Equal(0, _won);
        Assert.True(SharedManagers.adsMediatorManager.safeToRestart && SharedManagers.adsMediatorManager.CanShowRewardVideoAd());
    }

    [Fact]
    public void Before_a_level_a_film_earns_a_turn_of_the_wheel_as_often_as_the_place_allows()
    {
        Start("videos");
        PersistedDataManager.instance.UnlockLevel("level010");
        // Has the film answered as watched, so the wheel can be expected half a second after the
        // button is pressed.
        ServiceSettings.Set("answers.video", "watched");
        _game.Load("level002", withIntro: true);
        _game.Run(0.5f);
        // This place allows two turns: after the first the button is still offered, after the
        // second it is gone.
        for (int left = 1; left >= 0; left--)
        {
            int held = Held();
            string promised = Find<AdsPopUpButton>()!.icon.Sprite;
            Find<AdsPopUpButton>()!.OnButtonClicked();
            _game.Run(0.5f);
            AdsSpinnerDialog wheel = Find<AdsSpinnerDialog>()!;
            // The picture on the button must be one of the slices, so that what it promises can
            // really be won.
            Assert.Contains(promised, wheel.sliceIcons.Select(slice => slice.Sprite));
            // The prize is the player's before he sees it.
            Assert.True(Held() > held);
            wheel.OnSpinButtonRelease();
            _game.Run(8f);
            wheel.OnSpinButtonRelease();
            _game.Run(0.5f);
            Assert.Equal(left > 0, Find<AdsPopUpButton>() is not null);
        }
        Assert.Empty(_game.Problems);

        // One prize is a play with Kasso.
        static int Held() => Enum.GetValues<Boost.BoostType>().Sum(BoostManager.GetBoostInventoryCount)
            + MasterPowersManager.GetCreditCount(Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.KASSO)!);
    }

    /// <summary>
    /// Adds a reward handler on each call, so it is meant to be called once for each run of the
    /// game.
    /// </summary>
    private void Start(string scene)
    {
        _game.Load(scene);
        _game.Run(0.1f);
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        SharedManagers.adsMediatorManager.OnRewardVideoAdRewarded += () => _won++;
        _game.Run(0.5f);
    }

    private PracticeVideo Watch()
    {
        SharedManagers.adsMediatorManager.ShowRewardVideoAd();
        _game.Run(0.1f);
        return Find<PracticeVideo>()!;
    }

    /// <summary>
    /// Gives null when no such component is in the scenes, which the tests use to show that a
    /// screen has closed.
    /// </summary>
    private T? Find<T>() where T : class => _game.Host.Scenes.FindComponent<T>();
}
