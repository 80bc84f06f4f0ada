namespace Zonkle.Game.Scoring;

/// <summary>One side's score.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class ScoreManager : ZonkleSerializableManager
{
    public bool isPlayerScoreManager = true;
    public int[] starThresholds = [];

    /// <summary>No floating texts.</summary>
    public bool suppressGameText;

    public int runningTotalScore { get; private set; }

    public override SerializableManagerType serializableType =>
        isPlayerScoreManager ? SerializableManagerType.PlayerScoreManager : SerializableManagerType.BossScoreManager;

    public void AddStylePoints(int points) { }

    /// <summary>How many star thresholds the total has reached.</summary>
    public int GetStarsReached() => starThresholds.Count(threshold => runningTotalScore >= threshold);
}
