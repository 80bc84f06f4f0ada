using System.Numerics;

namespace Zonkle.Physics;

/// <summary>
/// Vector functions of the board code around the physics. Written out per component, because the
/// library's own interpolation may fuse its multiplications and so round differently between machines.
/// </summary>
public static class VectorUtils
{
    public static Vector3 LerpUnclamped(Vector3 from, Vector3 to, float t)
    {
        float rest = 1f - t;
        return new Vector3(to.X * t + from.X * rest, to.Y * t + from.Y * rest, to.Z * t + from.Z * rest);
    }

    /// <summary>Turns a point counter-clockwise about a pivot; its z is kept.</summary>
    public static Vector3 RotateAround(Vector3 rotateMe, Vector3 pivot, float degrees)
    {
        float radians = degrees * (PhysCommon.PHYS_PI / 180f);
        float cos = MathF.Cos(radians);
        float sin = MathF.Sin(radians);
        float dx = rotateMe.X - pivot.X;
        float dy = rotateMe.Y - pivot.Y;
        return new Vector3(pivot.X + (dx * cos - dy * sin), pivot.Y + (dx * sin + dy * cos), rotateMe.Z);
    }

    /// <summary>
    /// The signed angle swept about the pivot, in [-90, 90] degrees, positive counter-clockwise.
    /// A point on the pivot has swept nothing.
    /// </summary>
    public static float GetAngleChangeDegrees(Vector3 initial, Vector3 final, Vector3 pivot)
    {
        var a = new DromVector2(initial.X - pivot.X, initial.Y - pivot.Y);
        var b = new DromVector2(final.X - pivot.X, final.Y - pivot.Y);
        float lengths = a.Magnitude() * b.Magnitude();
        if (lengths == 0f)
            return 0f;
        // Rounding can carry the sine of a quarter turn just past 1.
        float sine = Math.Clamp((a.x * b.y - a.y * b.x) / lengths, -1f, 1f);
        return (float)Math.Asin(sine) * 180f / PhysCommon.PHYS_PI;
    }

    /// <summary>The point at a fraction (0 to 1) along a polyline, each segment taking an equal share.</summary>
    public static Vector3 ListLerp(IReadOnlyList<Vector3> list, float param)
    {
        if (list.Count == 0)
            return Vector3.Zero;
        int last = list.Count - 1;
        float position = last * param;
        int index = Math.Min((int)MathF.Floor(position), last);
        Vector3 a = list[index];
        Vector3 b = index < last ? list[index + 1] : a;
        float u = Math.Clamp(position - index, 0f, 1f);
        return new Vector3(a.X + (b.X - a.X) * u, a.Y + (b.Y - a.Y) * u, a.Z + (b.Z - a.Z) * u);
    }

    public static float Get2DDistanceSquared(Vector3 a, Vector3 b)
    {
        float dx = a.X - b.X;
        float dy = a.Y - b.Y;
        return dx * dx + dy * dy;
    }
}
