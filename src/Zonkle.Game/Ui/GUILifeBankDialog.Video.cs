/*
 * Offers a rewarded video to a player below the maximum of lives, and pays out what the prize
 * wheel gives. OfferVideo listens for the reward and puts up a button if the checks allow it; a
 * watched video opens the wheel, whose result is granted, reported and answers the dialog. The
 * button also records whether a video was on offer, which ReportVideo reads.
 */
namespace Zonkle.Game.Ui;

/// <summary>A video earns a turn of the prize wheel.</summary>
public sealed partial class GUILifeBankDialog
{
    public Template adsButtonPrefab = null!;
    public Template adsSpinnerDialog = null!;

    /// <summary>The row that takes the video's button.</summary>
    public Node videoPlace = null!;

    private AdsPopUpButton? adsButton;

    private void OfferVideo()
    {
        AdsMediatorManager videos = SharedManagers.adsMediatorManager;
        videos.OnRewardVideoAdRewarded += OnRewardVideoAdRewarded;
        if (!videos.CanShowRewardVideoAd() || !NetworkHelper.CheckForActiveNetworkConnection(Node, showWarning: false)
            || Lives.GetLifeCount() >= LifeManager.CalculateMaxLives())
        {
            ReportVideo("", "", "");
            return;
        }
        // Held back here, the offer ends without a button and without a report.
        if (!SharedManagers.adsMissionControl.ShouldShowAds(AdsMissionControl.AdsServingLocation.LifeBankDialog)) return;
        adsButton = adsButtonPrefab.Instantiate<AdsPopUpButton>(videoPlace);
        adsButton.Show(AdsPopUpButton.RVRewardType.Lives, "ADS_PLAY_FOR_REWARD_DE");
    }

    private void OnRewardVideoAdRewarded()
    {
        // Disabled until the wheel gives its result. There may be no button at all, since the
        // reward event is subscribed before the checks.
        adsButton.Alive()?.Enable(false);
        var wheel = DialogManager.SpawnDialog(adsSpinnerDialog).Require<AdsSpinnerDialog>();
        wheel.OnClose += OnAdsSpinnerDialogResult;
        wheel.SetWheelId(AdsSpinnerDialog.WheelId.MoreLives);
    }

    /// <summary>The wheel has closed with a prize.</summary>
    public void OnAdsSpinnerDialogResult(AdsMissionControl.AdsRewardType reward, int amount)
    {
        adsButton.Alive()?.Enable(true);
        if (reward == AdsMissionControl.AdsRewardType.ExtraBalls && Managers.InstanceInitialized())
        {
            // The board takes the amount in one go, the shooter one ball per call: 3 balls mean
            // three calls.
            Managers.boardManager.AlterBallCount(amount);
            for (int i = 0; i < amount; i++) Managers.objectRegistry.primaryShooter.IncrementRemainingBalls();
        }
        else
        {
            // On the map there is no board for balls: they become a boost.
            AdsMissionControl.GrantToInventory(reward, amount);
        }
        ReportVideo("click_watch", "complete", reward.ToString());
        DialogManager.Answer(this, OnClose);
    }

    private void ReportVideo(string click, string outcome, string reward) =>
        MetricsManager.SendQZDPCustomEvents("2654", "out_of_lives", adsButton.Alive() is null ? "no_video_available" : "video_available", click, "", outcome, reward, false);
}
