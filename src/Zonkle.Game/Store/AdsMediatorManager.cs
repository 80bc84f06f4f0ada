namespace Zonkle.Game.Store;

/// <summary>Loads and shows rewarded videos. There are none yet.</summary>
public sealed class AdsMediatorManager : Component
{
    public bool CanShowRewardVideoAd() => false;

    public void ShowRewardVideoAd() { }
}
