using Zonkle.Live.Store;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Hearts;

/// <summary>A video earns a turn of the prize wheel.</summary>
public sealed partial class GUILifeBankDialog
{
    public Template adsButtonPrefab = null!;
    public Template adsSpinnerDialog = null!;

    /// <summary>The row that takes the video's button.</summary>
    public Node videoPlace = null!;

    private AdsPopUpButton? _adsButton;

    private void OfferVideo()
    {
        SharedManagers.adsMediatorManager.OnRewardVideoAdRewarded += OnRewardVideoAdRewarded;
        if (Lives.GetLifeCount() >= LifeManager.CalculateMaxLives())
        {
            TellVideo(VideoStep.Missing);
            return;
        }
        _adsButton = AdsPopUpButton.Offer(adsButtonPrefab, videoPlace, AdsMissionControl.AdsServingLocation.LifeBankDialog);
        _adsButton?.Show(AdsPopUpButton.RVRewardType.Lives, "ADS_PLAY_FOR_REWARD_DE");
    }

    private void OnRewardVideoAdRewarded()
    {
        _adsButton.Alive()?.Enable(false);
        // The last heart may have come by itself during the film: then there are boosts to win.
        WheelId wheel = Lives.GetLifeCount() < LifeManager.CalculateMaxLives() ? WheelId.MoreLives : WheelId.PreGame;
        // No board has a use for balls now, not even the one that was just lost: they become a boost.
        IPrizeWheel.Open(adsSpinnerDialog, wheel, AdsMissionControl.GrantToInventory, OnAdsSpinnerDialogResult);
    }

    /// <summary>The wheel has closed with a prize.</summary>
    public void OnAdsSpinnerDialogResult(AdsMissionControl.AdsRewardType reward, int amount)
    {
        _adsButton.Alive()?.Enable(true);
        TellVideo(VideoStep.Rewarded, reward);
        DialogManager.Answer(this, OnClose);
    }

    private void TellVideo(VideoStep step, AdsMissionControl.AdsRewardType? reward = null) =>
        SharedManagers.adsMissionControl.Tell(new VideoNews(step, _adsButton.Alive() is not null, AdsMissionControl.AdsServingLocation.LifeBankDialog, reward));
}
