using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

// When and where a moving circle first touches the segment. In every test orig and dir are the circle's
// centre and velocity, r its radius and t the earliest time of impact so far; the results are the circle's
// centre at the contact, the normal towards it and the line's velocity along that normal.
public sealed partial class PhysShapeLine
{
    /// <param name="bothVerts">False within a polygon, where each end belongs to the next edge too.</param>
    public bool CheckCollision(
        DromVector2 orig, DromVector2 dir, float r, ref float t,
        out DromVector2 point, out DromVector2 normal, out DromVector2 velocity, bool bothVerts)
    {
        point = normal = velocity = default;
        if (IsOutOfReach(orig, r))
            return false;
        if (CheckPenetration(orig, r, ref point, ref normal, ref velocity))
        {
            t = 0f;
            return true;
        }
        bool hit = CheckEdgeTimeCollision(orig, dir, r, ref t, ref point, ref normal, ref velocity);
        hit |= CheckVertexTimeCollision(orig, dir, r, ref t, new DromVector2(_mx1, _my1), ref point, ref normal, ref velocity);
        if (bothVerts)
            hit |= CheckVertexTimeCollision(orig, dir, r, ref t, new DromVector2(_mx2, _my2), ref point, ref normal, ref velocity);
        return hit;
    }

    /// <summary>Does the circle overlap the segment already?</summary>
    private bool CheckPenetration(DromVector2 orig, float r, ref DromVector2 point, ref DromVector2 normal, ref DromVector2 velocity)
    {
        float side = _mPDotN + _normal.Dot(orig);
        if (MathF.Abs(side) > r - PHYS_Epsilon)
            return false;
        if (_vert ? orig.y + r < mTop || orig.y - r > mBottom : orig.x + r < mLeft || orig.x - r > mRight)
            return false;

        switch (CircleIntersect(orig.x, orig.y, r - PHYS_Epsilon))
        {
            case 0:
                return false;
            case 1:
                DromVector2 fromFirst = new DromVector2(orig.x - _mx1, orig.y - _my1);
                DromVector2 fromSecond = new DromVector2(orig.x - _mx2, orig.y - _my2);
                DromVector2 fromEnd = fromFirst.MagnitudeSquared() < fromSecond.MagnitudeSquared() ? fromFirst : fromSecond;
                float h = fromEnd.Magnitude();
                // A centre exactly on the end has no direction of its own.
                normal = h == 0f ? _normal : fromEnd / h;
                point = orig + normal * ((r - h) + PHYS_Epsilon);
                break;
            default:
                normal = _normal;
                if (side < 0f && !_oneWayNormal)
                {
                    normal = -normal;
                    side = -side;
                }
                point = orig + normal * (r - side);
                break;
        }
        CalcEdgeHitVelocity(normal, out velocity);
        return true;
    }

    /// <summary>How the segment crosses a circle: 0 not at all, 1 with one end inside, 2 with both ends outside.</summary>
    private int CircleIntersect(float cx, float cy, float radius)
    {
        float fx = _mx1 - cx;
        float fy = _my1 - cy;
        float dx = _mx2 - _mx1;
        float dy = _my2 - _my1;
        float a = dx * dx + dy * dy;
        float b = 2f * (fx * dx + fy * dy);
        float c = (fx * fx + fy * fy) - radius * radius;
        float disc = b * b + c * (-4f * a);
        if (disc < 0f)
            return 0;
        float root = MathF.Sqrt(disc);
        float s1 = (root - b) / (2f * a);
        float s0 = (-b - root) / (2f * a);
        bool leaves = s1 >= 0f && s1 <= 1f;
        bool enters = s0 >= 0f && s0 <= 1f;
        return (leaves ? 1 : 0) + (enters ? 1 : 0);
    }

    /// <summary>The circle's rim meets the segment's face.</summary>
    private bool CheckEdgeTimeCollision(
        DromVector2 orig, DromVector2 dir, float r, ref float t,
        ref DromVector2 point, ref DromVector2 normal, ref DromVector2 velocity)
    {
        DromVector2 n = _normal;
        float offset = _mPDotN;
        if (!_oneWayNormal && n.Dot(new DromVector2(orig.x - _mx1, orig.y - _my1)) < 0f)
        {
            n = -n;
            offset = -offset;
        }

        float approach = dir.Dot(n);
        if (approach > 0f)
            return false;
        if (approach == 0f)
        {
            if (!IsKissing(orig, r, n, offset))
                return false;
            _allowKissCollision = false;
            t = 0f;
            point = orig;
            normal = n;
            velocity = default;
            return true;
        }

        float s = ((r - PHYS_Epsilon) - offset - n.Dot(orig)) / approach;
        if (s < 0f || s >= t)
            return false;
        DromVector2 centre = orig + dir * s;
        if (!IsBesideFace(centre, r, n))
            return false;
        t = s;
        point = centre + n * PHYS_Epsilon;
        normal = n;
        CalcEdgeHitVelocity(n, out velocity);
        return true;
    }

    /// <summary>
    /// A circle that moves exactly along a vertical wall and touches it. Along any other line there is no
    /// contact: without an approach there is no time of impact.
    /// </summary>
    private bool IsKissing(DromVector2 orig, float r, DromVector2 n, float offset) =>
        n.y == 0f && n.x != 0f && _allowKissCollision
        && IsBesideFace(orig, r, n)
        && MathF.Abs(offset + n.Dot(orig)) <= r;

    private bool IsBesideFace(DromVector2 centre, float r, DromVector2 n)
    {
        if (_vert)
        {
            float y = centre.y - n.y * r;
            return y >= mTop && y <= mBottom;
        }
        float x = centre.x - n.x * r;
        return x >= mLeft && x <= mRight;
    }

    /// <summary>The circle's rim meets an end point.</summary>
    private bool CheckVertexTimeCollision(
        DromVector2 orig, DromVector2 dir, float r, ref float t, DromVector2 vertex,
        ref DromVector2 point, ref DromVector2 normal, ref DromVector2 velocity)
    {
        float a = dir.Dot(dir);
        if (a < 1e-5f)
            return false;
        DromVector2 d = orig - vertex;
        float b = 2f * dir.Dot(d);
        float reach = r - PHYS_Epsilon;
        float disc = b * b + (-4f * a) * (d.Dot(d) - reach * reach);
        if (disc < 0f)
            return false;
        float s = (-b - MathF.Sqrt(disc)) / (2f * a);
        if (s < 0f || s >= t)
            return false;

        s += -PHYS_Epsilon / MathF.Sqrt(a);
        point = orig + dir * s;
        t = s <= 0f ? 0f : s;
        normal = (point - vertex).Normalize();
        CalcVertexHitVelocity(normal, out velocity);
        return true;
    }
}
