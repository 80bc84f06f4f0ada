namespace Zonkle.Game.Store;

/// <summary>Which rewarded videos may be offered, and how often. There are none yet.</summary>
public sealed class AdsMissionControl : Component
{
    public enum AdsServingLocation { PointOfLose = 0, PreLevelStart = 1, LifeBankDialog = 2 }

    /// <summary>A new turn begins: its offers count from the start again.</summary>
    public void ResetCap(AdsServingLocation location) { }
}
