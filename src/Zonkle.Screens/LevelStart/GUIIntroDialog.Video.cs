/*
 * Links a rewarded video to the prize wheel. PrepareVideos subscribes to the video's reward and
 * OfferVideo puts up the button; a watched video then opens the wheel, and the wheel's result is
 * reported and decides whether the button may stay. The button can be missing or destroyed by
 * then, so the later steps check it first.
 */
using Zonkle.Live.Store;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.LevelStart;

/// <summary>A video earns a turn of the prize wheel before the level begins.</summary>
public sealed partial class GUIIntroDialog
{
    public Template? adsButtonPrefab;
    public Template adsSpinnerDialog = null!;

    /// <summary>Takes the video's button.</summary>
    public Node videoPlace = null!;

    private AdsPopUpButton? _adsButton;

    private void PrepareVideos()
    {
        AdsMediatorManager videos = SharedManagers.adsMediatorManager;
        if (!videos.isInitialisationComplete())
        {
            ZDebug.Log("[Ads] starting init again");
            videos.Setup();
        }
        videos.OnRewardVideoAdRewarded += OnRewardVideoAdRewarded;
    }

    private void OfferVideo()
    {
        _adsButton = AdsPopUpButton.Offer(adsButtonPrefab, videoPlace, AdsMissionControl.AdsServingLocation.PreLevelStart);
        _adsButton?.Show(ChoosePromise(SharedManagers.adsMissionControl.GetRandomRewardType()), "ADS_PLAY_FOR_REWARD_DE");
    }

    /// <summary>The drawn reward if the wheel has it, else the first of its prizes that the button can show.</summary>
    private static AdsPopUpButton.RVRewardType ChoosePromise(AdsMissionControl.AdsRewardType drawn)
    {
        // Keeps only prizes whose names RVRewardType can parse, so the parse below can't fail. If
        // the drawn reward isn't among them, the first one left is promised; with none left,
        // Lives.
        string[] prizes = [.. AdsSpinnerDialog.GetPrizes(WheelId.PreGame).Where(static prize => Enum.TryParse<AdsPopUpButton.RVRewardType>(prize, out _))];
        string? promise = prizes.Contains($"{drawn}") ? $"{drawn}" : prizes.FirstOrDefault();
        return promise is null ? AdsPopUpButton.RVRewardType.Lives : Enum.Parse<AdsPopUpButton.RVRewardType>(promise);
    }

    private void OnRewardVideoAdRewarded()
    {
        // Off until the wheel gives its result, so that no second video is started from it
        // meanwhile.
        _adsButton.Alive()?.Enable(false);
        IPrizeWheel.Open(adsSpinnerDialog, WheelId.PreGame, AdsMissionControl.GrantReward, OnAdsSpinnerDialogResult);
    }

    private void OnAdsSpinnerDialogResult(AdsMissionControl.AdsRewardType reward, int amount)
    {
        _adsButton.Alive()?.Enable(true);
        SharedManagers.adsMissionControl.Tell(new VideoNews(VideoStep.Rewarded, IsOffered: true, AdsMissionControl.AdsServingLocation.PreLevelStart, reward));
        if (!AdsPopUpButton.CanWatch(Node) || !SharedManagers.adsMissionControl.ShouldShowAds(AdsMissionControl.AdsServingLocation.PreLevelStart)) _adsButton.Alive()?.Hide();
    }
}
