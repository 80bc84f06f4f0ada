/*
 * Tells whether a point lies in the polygon and when a moving circle meets it. Both queries settle
 * pending moves and rotations through EnsureLines before reading the edges. The circle test passes
 * one shared t through all edges, then pushes a centre that starts inside out through the nearest
 * edge. Crosses supplies the parity count for points and non-convex polygons.
 */
using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

public sealed partial class PhysShapePoly
{
    public bool PointInside(float x, float y)
    {
        EnsureLines();
        bool inside = false;
        foreach (PhysShapeLine line in _lines)
            inside ^= Crosses(line, x, y);
        return inside;
    }

    /// <summary>
    /// When a moving circle first touches an edge. A circle whose centre is inside a closed polygon touches
    /// at once and is put outside the nearest edge.
    /// </summary>
    public bool CheckCollision(
        DromVector2 orig, DromVector2 dir, float r, ref float t,
        out DromVector2 point, out DromVector2 normal, out DromVector2 velocity)
    {
        point = normal = velocity = default;
        if (IsOutOfReach(orig, r))
            return false;
        EnsureLines();

        bool testInside = _normalDir == 1 && _enclosed;
        bool hit = false;
        bool oddCrossings = false;
        PhysShapeLine? nearest = null;
        float nearestDepth = PHYS_MaxFloat;
        foreach (PhysShapeLine line in _lines)
        {
            if (line.CheckCollision(orig, dir, r, ref t, out DromVector2 linePoint, out DromVector2 lineNormal, out DromVector2 lineVelocity, bothVerts: false))
            {
                hit = true;
                point = linePoint;
                normal = lineNormal;
                velocity = lineVelocity;
            }
            if (!testInside)
                continue;

            float depth = -line.GetNormal().Dot(new DromVector2(orig.x - line.GetX1(), orig.y - line.GetY1()));
            if (!_convex)
                oddCrossings ^= Crosses(line, orig.x, orig.y);
            // A convex polygon keeps even a negative depth, since one such edge proves the centre
            // outside. Otherwise only positive depths compete and parity decides.
            if ((_convex || depth > 0f) && depth < nearestDepth)
            {
                nearest = line;
                nearestDepth = depth;
            }
        }

        bool isInside = oddCrossings || (_convex && nearestDepth > 0f);
        if (nearest == null || !isInside || t == 0f)
            return hit;
        t = 0f;
        normal = nearest.GetNormal();
        // This is the circle's centre: at depth 2 with radius 5 it moves 7 and ends 5 in front of
        // the edge.
        point = orig + normal * (nearestDepth + r);
        nearest.CalcEdgeHitVelocity(normal, out velocity);
        return true;
    }

    /// <summary>Does a ray from the point towards +x cross the edge?</summary>
    private static bool Crosses(PhysShapeLine line, float x, float y)
    {
        float x1 = line.GetX1();
        float y1 = line.GetY1();
        float x2 = line.GetX2();
        float y2 = line.GetY2();
        // The lower y counts, the higher does not: at y = 10, edges spanning 0 to 10 and 10 to 20
        // give one crossing. Level edges never span, so the division is never by zero.
        bool spans = (y < y2 && y >= y1 && y1 != y2) || (y < y1 && y >= y2);
        return spans && x < x1 + (y - y1) * (x2 - x1) / (y2 - y1);
    }
}
