/*
 * Checks the rewarded videos from two sides. The first tests drive the mediator through the
 * setting answers.video, which decides how a load or a showing ends, and watch whether a video is
 * ready. The others ask AdsMissionControl whether a place may offer one; asking uses up the
 * place's cap, so the order of the calls matters. Time passes there by moving the game's Now, and
 * restarts show what has been saved.
 */
using System.Text.Json.Nodes;
using Zonkle.Live;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Services.ZibSdk;
using static Zonkle.Live.Store.AdsMissionControl.AdsServingLocation;

namespace Zonkle.Game.Tests.Store;

/// <summary>Videos for a prize: when one is ready, what comes of it, and how often one is offered.</summary>
public sealed class RewardedVideoTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("watched", 1)]
    [InlineData("closed", 0)]
    public void Only_who_watches_to_the_end_wins_and_the_next_one_is_loaded(string answer, int prizes)
    {
        AdsMediatorManager videos = Start(answer);
        int won = 0, loaded = 0;
        videos.OnRewardVideoAdRewarded += () => won++;
        videos.Mediator!.Events.OnRewardVideoAdLoaded += () => loaded++;
        _game.Run(0.1f);
        Assert.True(videos.CanShowRewardVideoAd());
        // The first video may have been counted already. From here on only the load that follows
        // the showing counts.
        loaded = 0;

        videos.ShowRewardVideoAd();
        Assert.False(videos.safeToRestart);
        _game.Run(0.3f);
        // Closing the video early wins nothing, but the next one is loaded once in either case.
        Assert.Equal((prizes, 1), (won, loaded));
        Assert.True(videos.safeToRestart && videos.CanShowRewardVideoAd());
    }

    [Fact]
    public void After_a_failure_the_next_load_comes_within_two_seconds()
    {
        AdsMediatorManager videos = Start("fail");
        _game.Run(0.5f);
        Assert.False(videos.CanShowRewardVideoAd());
        // The failed load is not repeated by the test. The manager has to try again by itself, and
        // the new answer lets that try succeed.
        ServiceSettings.Set("answers.video", "watched");
        _game.Run(2f);
        Assert.True(videos.CanShowRewardVideoAd());
    }

    [Fact]
    public void Whoever_played_offline_finds_a_video_once_the_network_is_back()
    {
        ServiceSettings.Set("offline", "true");
        AdsMediatorManager videos = Start("");
        _game.Run(10f);
        Assert.False(videos.CanShowRewardVideoAd());
        ServiceSettings.Set("offline", "false");
        // After ten seconds of failures the next try must still come within about two, so the
        // pause between tries may not grow with their number.
        _game.Run(2.1f);
        Assert.True(videos.CanShowRewardVideoAd());
    }

    [Fact]
    public void A_video_that_has_expired_is_replaced_by_one_other()
    {
        AdsMediatorManager videos = Start("watched");
        _game.Run(0.1f);
        int loaded = 0;
        videos.Mediator!.Events.OnRewardVideoAdLoaded += () => loaded++;
        ServiceSettings.Set("answers.video", "expired");
        // Asking is what finds the video expired. The answer is changed back before the game runs
        // on, so that the replacement can load.
        Assert.False(videos.CanShowRewardVideoAd());
        ServiceSettings.Set("answers.video", "watched");
        _game.Run(3f);
        // Three seconds leave time for a second load, which must not happen.
        Assert.Equal(1, loaded);
        Assert.True(videos.CanShowRewardVideoAd());
    }

    [Fact]
    public void Each_place_offers_from_its_level_on_and_only_so_often()
    {
        _game.Load("empty");
        _game.Run(0.1f);
        AdsMissionControl limits = SharedManagers.adsMissionControl;
        // Neither place offers anything before its level is reached.
        Assert.False(limits.ShouldShowAds(PointOfLose) || limits.ShouldShowAds(LifeBankDialog));
        PersistedDataManager.instance.UnlockLevel("level010");
        // Each yes uses up one offer: this place has two, the life bank three. ResetCap gives back
        // the full number.
        Assert.Equal([true, true, false], Ask(PointOfLose, 3));
        limits.ResetCap(PointOfLose);
        Assert.Equal([true, true, false], Ask(PointOfLose, 3));
        Assert.Equal([true, true, true, false], Ask(LifeBankDialog, 4));
        PersistedDataManager.instance.SaveImmediate(false, false);

        _game.Start();
        _game.Load("empty");
        _game.Run(0.1f);
        // The used-up cap was saved, so a new start doesn't bring the offers back.
        Assert.Equal([false], Ask(LifeBankDialog, 1));
        // Half an hour later, and after a clock that ran ahead by a day was set right.
        foreach (int seconds in (int[])[1801, -86_400])
        {
            // 1801 seconds are one more than half an hour. Each round uses up the cap again, so
            // the second round, with the clock a day back, also begins with nothing left.
            _game.Now = _game.Now.AddSeconds(seconds);
            _game.Run(0.1f);
            Assert.Equal([true, true, true, false], Ask(LifeBankDialog, 4));
        }
    }

    [Fact]
    public void The_life_bank_waits_as_long_as_the_server_says_whoever_starts_anew_meanwhile()
    {
        _game.UseTunables(static data => data["qz2"] = new JsonObject { ["timecap_life"] = "7200" });
        Open();
        PersistedDataManager.instance.UnlockLevel("level010");
        // One offer is used and given back first, so the three below must come from a full cap.
        SharedManagers.adsMissionControl.ShouldShowAds(LifeBankDialog);
        SharedManagers.adsMissionControl.ResetCap(LifeBankDialog);
        Assert.Equal([true, true, true, false], Ask(LifeBankDialog, 4));
        PersistedDataManager.instance.SaveImmediate(false, false);
        // The steps add up: 3600 seconds after the last offer is too early, 7201 is one more than
        // the 7200 set above. The game starts anew in both rounds, so the wait must run from the
        // saved time and not from the start.
        foreach ((int seconds, bool isOffered) in ((int, bool)[])[(3600, false), (3601, true)])
        {
            _game.Now = _game.Now.AddSeconds(seconds);
            _game.Start();
            Open();
            Assert.Equal([isOffered], Ask(LifeBankDialog, 1));
        }

        void Open()
        {
            _game.Load("empty");
            _game.Run(0.1f);
        }
    }

    [Fact]
    public void Tests_change_weights_and_limits()
    {
        _game.Load("empty");
        _game.Run(0.1f);
        AdsMissionControl limits = SharedManagers.adsMissionControl;
        PersistedDataManager.instance.UnlockLevel("level003");
        // The level is found although it is written with a capital here. A cap of 0 still lets one
        // offer through, and the huge weight leaves the other rewards practically no chance in
        // twenty draws.
        limits.ApplyABTestVariables(new() { ["POLLevel"] = "Level003", ["turncap_pol"] = "0", ["prob_extraBalls"] = "1000000" });
        Assert.Equal([true, false], Ask(PointOfLose, 2));
        Assert.All(Enumerable.Range(0, 20), _ => Assert.Equal(AdsMissionControl.AdsRewardType.ExtraBalls, limits.GetRandomRewardType()));
    }

    /// <summary>
    /// Asks for real, so each yes counts against the cap of the place.
    /// </summary>
    private static bool[] Ask(AdsMissionControl.AdsServingLocation place, int times) =>
        [.. Enumerable.Range(0, times).Select(_ => SharedManagers.adsMissionControl.ShouldShowAds(place))];

    /// <summary>
    /// The answer is set before anything is loaded, so that the very first video already meets it.
    /// </summary>
    private AdsMediatorManager Start(string answer)
    {
        ServiceSettings.Set("answers.video", answer);
        _game.Load("empty");
        _game.Run(0.1f);
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        _game.Run(0.1f);
        return SharedManagers.adsMediatorManager;
    }
}
