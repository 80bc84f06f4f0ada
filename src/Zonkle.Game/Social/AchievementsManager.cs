namespace Zonkle.Game.Social;

/// <summary>Achievements over all levels. There are none yet.</summary>
public sealed class AchievementsManager : Component
{
    /// <summary>Counts what a finished level adds.</summary>
    public void AwardLevelAchievements() { }

    public void ProcessGenericAchievements() { }
}
