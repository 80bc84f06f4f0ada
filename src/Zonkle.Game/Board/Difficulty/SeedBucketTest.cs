namespace Zonkle.Game.Board.Difficulty;

/// <summary>A test that gives a level chosen colourings, easier ones the more often it was tried.</summary>
public sealed class SeedBucketTest
{
    public string testName = "";

    /// <summary>In ascending order of their thresholds.</summary>
    public SeedBucket[] progression = [];
}

/// <summary>The seeds from some attempt on.</summary>
public sealed class SeedBucket
{
    public int attemptThreshold;
    public int[] seedChoices = [];
}
