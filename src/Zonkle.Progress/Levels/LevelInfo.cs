namespace Zonkle.Progress.Levels;

/// <summary>One level of the list.</summary>
public sealed record LevelInfo
{
    /// <summary>The level's scene: "level" and three digits; members of a series carry a letter.</summary>
    public required string sceneName { get; init; }

    /// <summary>For people who edit the list; the game doesn't read it.</summary>
    public string humanReadableName { get; init; } = "";

    /// <summary>Neighbours with the same id are one series and share one number; "" for a level by itself.</summary>
    public string seriesID { get; init; } = "";

    public bool isBossLevel { get; init; }

    /// <summary>What its node on the map shows; a boss battle needs none.</summary>
    public MetaMapNodeType nodeType { get; init; } = MetaMapNodeType.OrangePeg;
}
