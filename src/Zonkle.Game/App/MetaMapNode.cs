namespace Zonkle.Game.App;

/// <summary>One level on the map.</summary>
public sealed class MetaMapNode : Component
{
    /// <summary>Levels in the middle of a series that show their own stars.</summary>
    public static bool ShowStarsForSeriesLevel(string levelName) => levelName is "level200a" or "level204a";
}
