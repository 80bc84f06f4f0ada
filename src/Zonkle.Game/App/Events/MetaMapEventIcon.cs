namespace Zonkle.Game.App.Events;

/// <summary>The event's icon on the map.</summary>
public sealed class MetaMapEventIcon : Component
{
    private static readonly PerHost<EventPuzzleData?> WonPuzzle = new();

    public static void NotifyWonTodaysPuzzle(EventPuzzleData puzzle) => WonPuzzle.Value = puzzle;
}
