namespace Zonkle.Game.App.Map;

/// <summary>The event's icon on the map.</summary>
public sealed class MetaMapEventIcon : Component
{
    public static bool HasWonTodaysPuzzle { get; private set; }

    public static void NotifyWonTodaysPuzzle() => HasWonTodaysPuzzle = true;
}
