namespace Zonkle.Game.Store;

/// <summary>Loads and shows rewarded videos. There are none yet.</summary>
public sealed class AdsMediatorManager : Component
{
    /// <summary>A video was watched to its end: whoever offered it gives the reward.</summary>
    public event Action? OnRewardVideoAdRewarded;

    public bool CanShowRewardVideoAd() => false;

    /// <summary>With no video to wait for, the reward comes at once.</summary>
    public void ShowRewardVideoAd() => OnRewardVideoAdRewarded.Raise();
}
