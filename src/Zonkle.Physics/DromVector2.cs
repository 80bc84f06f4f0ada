/*
 * Supplies the vector arithmetic of the physics code as a small value type. Operators and methods
 * return new values and leave their operands unchanged, though x and y themselves can be written.
 */
using System.Numerics;

namespace Zonkle.Physics;

/// <summary>A point or direction of the physics plane: the engine's world x and y, +y up.</summary>
public struct DromVector2 : IEquatable<DromVector2>
{
    public float x;
    public float y;

    public DromVector2(float x, float y)
    {
        this.x = x;
        this.y = y;
    }

    public static DromVector2 operator +(DromVector2 a, DromVector2 b) => new(a.x + b.x, a.y + b.y);

    public static DromVector2 operator -(DromVector2 a, DromVector2 b) => new(a.x - b.x, a.y - b.y);

    public static DromVector2 operator *(DromVector2 v, float scale) => new(v.x * scale, v.y * scale);

    public static DromVector2 operator *(float scale, DromVector2 v) => new(v.x * scale, v.y * scale);

    /// <summary>
    /// A divisor of 0 doesn't throw; it yields infinities or NaN.
    /// </summary>
    public static DromVector2 operator /(DromVector2 v, float divisor) => new(v.x / divisor, v.y / divisor);

    public static DromVector2 operator -(DromVector2 v) => new(-v.x, -v.y);

    /// <summary>
    /// Exact comparison without tolerance, so results of different calculations may differ by
    /// rounding. A vector holding NaN doesn't even equal itself.
    /// </summary>
    public static bool operator ==(DromVector2 a, DromVector2 b) => a.x == b.x && a.y == b.y;

    public static bool operator !=(DromVector2 a, DromVector2 b) => a.y != b.y || a.x != b.x;

    public readonly bool Equals(DromVector2 other) => this == other;

    public override readonly bool Equals(object? obj) => obj is DromVector2 other && this == other;

    public override readonly int GetHashCode() => HashCode.Combine(x, y);

    /// <summary>
    /// With a unit vector on one side, this is the signed length of the other along it.
    /// </summary>
    public readonly float Dot(DromVector2 v) => v.x * x + v.y * y;

    public readonly float Magnitude() => MathF.Sqrt(x * x + y * y);

    /// <summary>
    /// Enough for comparing lengths, and saves the square root.
    /// </summary>
    public readonly float MagnitudeSquared() => x * x + y * y;

    /// <summary>The unit vector, or the vector itself when its length is 0.</summary>
    public readonly DromVector2 Normalize()
    {
        float length = Magnitude();
        // (3,4) has length 5 and gives (0.6,0.8). Without the test, a zero vector would become
        // NaN.
        return length == 0f ? this : new DromVector2(x / length, y / length);
    }

    /// <summary>The vector turned a quarter turn counter-clockwise.</summary>
    public readonly DromVector2 Perp() => new(-y, x);

    public readonly Vector3 ToMotraVec() => new(x, y, 0f);

    public override readonly string ToString() => $"({x},{y})";
}
