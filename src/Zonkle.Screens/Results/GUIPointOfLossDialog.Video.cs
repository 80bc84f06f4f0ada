using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Results;

/// <summary>A video earns a turn of the prize wheel, which may save the level without any coins.</summary>
public sealed partial class GUIPointOfLossDialog
{
    private static readonly (AdsPopUpButton.RVRewardType Reward, string TextKey, WheelId Wheel)[] Videos =
    [
        (AdsPopUpButton.RVRewardType.ExtraBalls, "ADS_EXTRA_BALLS", WheelId.MoreBalls),
        (AdsPopUpButton.RVRewardType.TimeBombExtender, "ADS_TIME_BOMB_EXTENDER", WheelId.MoreBomb),
        (AdsPopUpButton.RVRewardType.EggNet, "ADS_TIME_BOMB_EXTENDER", WheelId.MoreEggNet),
    ];

    public Template? adsButtonPrefab;
    public Template adsSpinnerDialog = null!;

    /// <summary>Takes the video's button. The panel grows for it, and what stands below moves down.</summary>
    public Node videoPlace = null!;
    public SpriteWidget panel = null!;

    [Within(0, 400)]
    public float videoHeight = 164f;

    private AdsPopUpButton? _adsButton;
    private PointOfLossType _lossType;

    private void OfferVideo()
    {
        if (freeBoostGrant && _lossType == PointOfLossType.EggDropped) return;
        _adsButton = AdsPopUpButton.Offer(adsButtonPrefab, videoPlace, AdsMissionControl.AdsServingLocation.PointOfLose);
        if (_adsButton is null) return;
        _adsButton.Show(Videos[(int)_lossType].Reward, Videos[(int)_lossType].TextKey);
        if (endGameButton is not null) endGameButton.Node.LocalPosition -= videoHeight * Vector3.UnitY;
        panel.Size += videoHeight * Vector2.UnitY;
        panel.Node.LocalPosition -= videoHeight / 2f * Vector3.UnitY;
    }

    private void OnRewardVideoAdRewarded()
    {
        _adsButton.Alive()?.Enable(false);
        IPrizeWheel.Open(adsSpinnerDialog, Videos[(int)_lossType].Wheel, Grant, OnAdsSpinnerDialogResult);
    }

    /// <summary>Gives prizes that can be kept. One that saves the level acts on the board instead, once the player has seen it.</summary>
    private static void Grant(AdsMissionControl.AdsRewardType reward, int amount)
    {
        if (!IsRescue(reward)) AdsMissionControl.GrantToInventory(reward, amount);
    }

    private static bool IsRescue(AdsMissionControl.AdsRewardType reward) =>
        reward is AdsMissionControl.AdsRewardType.ExtraBalls or AdsMissionControl.AdsRewardType.TimeBombExtender or AdsMissionControl.AdsRewardType.EggNet;

    private void OnAdsSpinnerDialogResult(AdsMissionControl.AdsRewardType reward, int amount)
    {
        _adsButton.Alive()?.Enable(true);
        switch (reward)
        {
            case var _ when IsRescue(reward) && this.Alive() is null:
                // The level was decided while the wheel turned, so the rescue goes into the player's stock for another level. Balls
                // on this board would keep the finale from ending.
                SharedManagers.boostManager.GrantBoosts(Offers[(int)_lossType].Boost, 1, isSeeded: false, isFree: true);
                break;
            case AdsMissionControl.AdsRewardType.ExtraBalls:
                AdsMissionControl.GrantReward(reward, amount);
                GoOn();
                break;
            case AdsMissionControl.AdsRewardType.TimeBombExtender:
                Managers.timeBombManager.AddTurnsToBombs(amount);
                GoOn();
                break;
            case AdsMissionControl.AdsRewardType.EggNet:
                SpreadNet(amount);
                GoOn();
                break;
        }
        SharedManagers.adsMissionControl.Tell(new VideoNews(VideoStep.Rewarded, IsOffered: true, AdsMissionControl.AdsServingLocation.PointOfLose, reward));
    }

    /// <summary>A net that holds for as many shots as the wheel says.</summary>
    private static void SpreadNet(int turns)
    {
        BoostManager boosts = SharedManagers.boostManager;
        var net = (EggNet)boosts.GetBoost(Boost.BoostType.EggNet)!;
        int usualTurns = net.numberOfTurns;
        boosts.GrantBoosts(Boost.BoostType.EggNet, 1, isSeeded: false, isFree: true);
        net.numberOfTurns = turns;
        boosts.ActivateBoost(Boost.BoostType.EggNet);
        net.numberOfTurns = usualTurns;
        // This shot's balls were destroyed without a call of BallFinished, which would have told the powers.
        Managers.masterPowersManager.OnShotEnd();
    }

    private static void GoOn()
    {
        Managers.pointOfLossPurchaseManager.DestroyPointOfLossDialog();
        Managers.boardManager.OnPointOfLossResumeGame();
    }
}
