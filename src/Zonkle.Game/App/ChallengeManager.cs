namespace Zonkle.Game.App;

/// <summary>The day's challenges. None are set yet, so nothing is counted.</summary>
public sealed class ChallengeManager : Component
{
    public void RecordShotStats() { }

    public void OnLevelEnd(MasterPowersManager.MasterPowerID chosenMaster, bool outcome, bool earnedStar) { }
}
