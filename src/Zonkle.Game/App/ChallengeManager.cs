namespace Zonkle.Game.App;

/// <summary>The day's challenges. None are set yet, so nothing is counted.</summary>
public sealed class ChallengeManager : Component
{
    /// <summary>Since the shot before.</summary>
    public int pinatasExplodedThisTurn { get; private set; }

    public int frogsHitThisTurn { get; private set; }

    public int spidersHitThisTurn { get; private set; }

    public int warpsEnteredThisTurn { get; private set; }

    public void RecordShotStats() => pinatasExplodedThisTurn = frogsHitThisTurn = spidersHitThisTurn = warpsEnteredThisTurn = 0;

    /// <summary>A barrel burst.</summary>
    public void RecordPinataExploded() => pinatasExplodedThisTurn++;

    /// <summary>A hopping puffer burst.</summary>
    public void RecordFrogHit() => frogsHitThisTurn++;

    /// <summary>A ball went into a whirl.</summary>
    public void RecordWarpEntered() => warpsEnteredThisTurn++;

    /// <summary>A crab was made dizzier.</summary>
    public void RecordSpiderHit() => spidersHitThisTurn++;

    public void OnLevelEnd(MasterPowersManager.MasterPowerID chosenMaster, bool outcome, bool earnedStar) { }
}
