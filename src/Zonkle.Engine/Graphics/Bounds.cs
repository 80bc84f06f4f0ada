/*
 * Computes with rectangles given by their lowest and highest corners, each operation returning a
 * new value. Nothing sorts the corners, so callers keep Min at or below Max on both axes; only
 * then do the tests and unions mean what they say.
 */
using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>An upright rectangle in the plane, y up.</summary>
public readonly record struct Bounds(Vector2 Min, Vector2 Max)
{
    public Vector2 Center => (Min + Max) * 0.5f;

    public Vector2 Size => Max - Min;

    public static Bounds Around(Vector2 center, Vector2 size) => new(center - size * 0.5f, center + size * 0.5f);

    public bool Contains(Vector2 point) => point.X >= Min.X && point.X <= Max.X && point.Y >= Min.Y && point.Y <= Max.Y;

    /// <summary>
    /// Edges count: 0..1 and 1..2 overlap, and their common part has width 0.
    /// </summary>
    public bool Overlaps(Bounds other) => Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y;

    /// <summary>What both cover; Min lies beyond Max when they don't meet.</summary>
    public Bounds Common(Bounds other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));

    public Bounds Moved(Vector2 way) => new(Min + way, Max + way);

    public Bounds Including(Vector2 point) => new(Vector2.Min(Min, point), Vector2.Max(Max, point));

    public Bounds Including(Bounds other) => new(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    /// <summary>The bounds of this rectangle after a transformation.</summary>
    public Bounds Transformed(in Matrix4x4 matrix)
    {
        // Starting from a transformed corner keeps the origin out of the result. All four are
        // needed, since a turn can make any of them outermost: a square from -1 to 1 turned by 45°
        // reaches about 1.41 each way.
        Vector2 first = Vector2.Transform(Min, matrix);
        return new Bounds(first, first)
            .Including(Vector2.Transform(new Vector2(Max.X, Min.Y), matrix))
            .Including(Vector2.Transform(Max, matrix))
            .Including(Vector2.Transform(new Vector2(Min.X, Max.Y), matrix));
    }
}
