namespace Zonkle.Game.App.Map;

/// <summary>The event's icon on the map.</summary>
public sealed class MetaMapEventIcon : Component
{
    private static readonly PerHost<bool> HasWon = new();

    public static bool HasWonTodaysPuzzle => HasWon.Value;

    public static void NotifyWonTodaysPuzzle() => HasWon.Value = true;
}
