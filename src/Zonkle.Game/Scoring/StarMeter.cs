namespace Zonkle.Game.Scoring;

public sealed class StarMeter : Component
{
    /// <summary>Star thresholds reached so far.</summary>
    public int nActiveThresholds { get; private set; }
}
