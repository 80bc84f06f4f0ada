using Zonkle.Engine.Widgets;
using Zonkle.Live.Store;

namespace Zonkle.Screens.Shop;

/// <summary>A floating button that offers a video for a reward. Whoever made it hears from the mediator that the video was watched.</summary>
public sealed class AdsPopUpButton : Component
{
    public enum RVRewardType { Lives = 0, ExtraBalls = 1, ExtraGreenPegs = 2, SuperGuide = 3, RingOfFire = 4, TimeBombExtender = 5, EggNet = 6 }

    /// <summary>In the order of the rewards.</summary>
    public List<string> rewardSprites = [];
    public SpriteWidget icon = null!;
    public Label label = null!;
    public Button button = null!;

    /// <summary>Whether a dialog has a video to offer now.</summary>
    public static bool CanWatch(Node dialog) =>
        SharedManagers.adsMediatorManager.CanShowRewardVideoAd() && NetworkHelper.CheckForActiveNetworkConnection(dialog, showWarning: false);

    /// <summary>Makes the button in its place in a dialog. Null if there is no video, or the player has been offered enough of them there.</summary>
    public static AdsPopUpButton? Offer(Template? template, Node place, AdsMissionControl.AdsServingLocation location)
    {
        AdsMissionControl videos = SharedManagers.adsMissionControl;
        if (template is null || !CanWatch(place))
        {
            videos.Tell(new VideoNews(VideoStep.Missing, IsOffered: false, location));
            return null;
        }
        return videos.ShouldShowAds(location) ? template.Instantiate<AdsPopUpButton>(place) : null;
    }

    public void Show(RVRewardType type, string textId)
    {
        icon.Sprite = rewardSprites[(int)type];
        label.Text = DialogManager.Localized(textId);
    }

    public void Enable(bool isEnabled) => button.Interactable = isEnabled;

    /// <param name="param">The alert that there is no video calls this with nothing.</param>
    public void Hide(string param = "") => Host.Destroy(Node);

    /// <summary>Called by the button.</summary>
    public void OnButtonClicked()
    {
        if (!NetworkHelper.CheckForActiveNetworkConnection(Node)) return;
        if (SharedManagers.adsMediatorManager.CanShowRewardVideoAd()) SharedManagers.adsMediatorManager.ShowRewardVideoAd();
        else NativeAlertHelper.ShowNativeAlert(DialogManager.Localized("ADS_NETWORK_ERROR_TITLE"), DialogManager.Localized("ADS_NETWORK_ERROR_BODY"), Node, nameof(Hide), "", cancelable: true);
        SharedManagers.adsMissionControl.Tell(new VideoNews(VideoStep.Started, IsOffered: true));
    }
}
