namespace Zonkle.Game.App;

/// <summary>The day's challenges. None are set yet, so nothing is counted.</summary>
public sealed class ChallengeManager : Component
{
    /// <summary>Since the shot before.</summary>
    public int pinatasExplodedThisTurn { get; private set; }

    public void RecordShotStats() => pinatasExplodedThisTurn = 0;

    /// <summary>A barrel burst.</summary>
    public void RecordPinataExploded() => pinatasExplodedThisTurn++;

    public void RecordFrogHit() { }

    public void RecordSpiderHit() { }

    public void OnLevelEnd(MasterPowersManager.MasterPowerID chosenMaster, bool outcome, bool earnedStar) { }
}
