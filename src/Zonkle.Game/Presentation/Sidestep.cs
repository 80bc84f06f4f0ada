namespace Zonkle.Game.Presentation;

/// <summary>Things of one kind that a text keeps off.</summary>
/// <param name="Detour">
/// How many units further the text goes rather than cover one of them. No place is more than 10 away, so what is
/// worth 20 is covered only if no better place is left.
/// </param>
public readonly record struct Obstacle(IEnumerable<Bounds> Areas, float Detour);

/// <summary>Finds the nearest place for something that would cover others where it belongs.</summary>
public static class Sidestep
{
    /// <summary>All steps that are tried, the shortest first: up to 6 units to either side, 4 up and 2 down, in tenths.</summary>
    private static readonly Vector2[] Steps =
        [.. Enumerable.Range(0, 121 * 61).Select(static i => new Vector2(i % 121 - 60, 40 - i / 121) * 0.1f).OrderBy(LengthOf)];

    /// <summary>The step that costs least: its own length, and the detour for everything that is covered after it.</summary>
    /// <param name="area">What is covered without a step.</param>
    /// <param name="room">Its edges push the area inside.</param>
    /// <param name="unit">How far a step of 1 leads: in a close-up everything is smaller.</param>
    public static Vector2 Find(Bounds area, Bounds room, float unit, IEnumerable<Obstacle> obstacles)
    {
        (Bounds Area, float Detour)[] around = [.. obstacles.SelectMany(static kind => kind.Areas.Select(area => (area, kind.Detour)))];
        Vector2 best = Vector2.Zero;
        float least = float.MaxValue;
        foreach (Vector2 step in Steps)
        {
            float cost = LengthOf(step);
            if (cost >= least) break;
            Bounds there = area.Moved(Inside(room, area, step * unit));
            foreach ((Bounds obstacle, float detour) in around)
                if (there.Overlaps(obstacle)) cost += detour;
            if (cost < least) (least, best) = (cost, step);
        }
        return best;
    }

    /// <summary>How far the area moves if it is to stay in the room.</summary>
    public static Vector2 Inside(Bounds room, Bounds area, Vector2 way) => Vector2.Clamp(way, room.Min - area.Min, room.Max - area.Max);

    private static float LengthOf(Vector2 step) => MathF.Abs(step.X) + MathF.Abs(step.Y);
}
