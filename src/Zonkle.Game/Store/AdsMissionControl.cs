namespace Zonkle.Game.Store;

/// <summary>Which rewarded videos may be offered, and how often. There are none yet.</summary>
public sealed class AdsMissionControl : Component
{
    public enum AdsServingLocation { PointOfLose = 0, PreLevelStart = 1, LifeBankDialog = 2 }

    /// <summary>What can be won on the prize wheel; the tunables name them like this.</summary>
    public enum AdsRewardType
    {
        ExtraBalls = 0,
        ExtraGreenPegs = 1,
        SuperGuide = 2,
        RingOfFire = 3,
        ExtraPurplePegs = 4,
        RainbowBall = 5,
        ExtraLives = 6,
        TimeBombExtender = 7,
        EggNet = 8,
        RockIt = 19,
        ExtraBallsBoost = 20,
    }

    /// <summary>Nothing limits videos yet.</summary>
    public bool ShouldShowAds(AdsServingLocation location) => true;

    /// <summary>A new turn begins: its offers count from the start again.</summary>
    public void ResetCap(AdsServingLocation location) { }
}
