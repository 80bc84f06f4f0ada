namespace Zonkle.Game.Scoring;

/// <summary>The row of buckets with point values that takes the bucket's place in Fever.</summary>
public sealed class BonusBuckets : Component
{
    public Node[] backs = [];
}
