namespace Zonkle.Screens.Dialogs;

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
        if (!AdsPopUpButton.CanWatch(Node) || Lives.GetLifeCount() >= LifeManager.CalculateMaxLives())
        {
            ReportVideo("", "", "");
            return;
        }
        if (!SharedManagers.adsMissionControl.ShouldShowAds(AdsMissionControl.AdsServingLocation.LifeBankDialog)) return;
        _adsButton = adsButtonPrefab.Instantiate<AdsPopUpButton>(videoPlace);
        _adsButton.Show(AdsPopUpButton.RVRewardType.Lives, "ADS_PLAY_FOR_REWARD_DE");
    }

    private void OnRewardVideoAdRewarded()
    {
        _adsButton.Alive()?.Enable(false);
        IPrizeWheel.Open(adsSpinnerDialog, WheelId.MoreLives, OnAdsSpinnerDialogResult);
    }

    /// <summary>The wheel has closed with a prize.</summary>
    public void OnAdsSpinnerDialogResult(AdsMissionControl.AdsRewardType reward, int amount)
    {
        _adsButton.Alive()?.Enable(true);
        // On the map there is no board for balls: they become a boost.
        if (Managers.InstanceInitialized()) AdsMissionControl.GrantReward(reward, amount);
        else AdsMissionControl.GrantToInventory(reward, amount);
        ReportVideo("click_watch", "complete", reward.ToString());
        DialogManager.Answer(this, OnClose);
    }

    private void ReportVideo(string click, string outcome, string reward) =>
        MetricsManager.SendQZDPCustomEvents("2654", "out_of_lives", _adsButton.Alive() is null ? "no_video_available" : "video_available", click, "", outcome, reward, false);
}
