using System.Drawing;

namespace Zonkle.Physics;

/// <summary>
/// A straight segment with a unit normal. No step moves it; its owner does, and its velocity only pushes
/// what hits it.
/// </summary>
public sealed partial class PhysShapeLine : PhysShape
{
    // One for each thread, since boards may run side by side.
    [ThreadStatic]
    private static bool _allowKissCollision;

    private float _mdx, _mdy;
    private float _mx1, _mx2, _my1, _my2;
    private DromVector2 _normal;
    private float _mPDotN;
    private bool _vert;
    private bool _oneWayNormal;
    private bool _disableCollisionResponse;

    /// <summary>Circles can ignore a group of lines, as they can a group of circles.</summary>
    public int mGroupID;

    public PhysShapeLine()
        : this(null, false)
    {
    }

    public PhysShapeLine(PhysShapeContainer? container, bool resolvable)
        : base(container, resolvable, PhysCommon.PhysShapeType.ePhysShapeType_Line)
    {
    }

    public PhysShapeLine(PhysShapeContainer? container, bool resolvable, float x1, float y1, float x2, float y2)
        : this(container, resolvable) => Init(x1, y1, x2, y2);

    /// <summary>Permission for one contact with a vertical wall that the circle touches while moving along it.</summary>
    public static bool GetAllowKissCollision() => _allowKissCollision;

    public static void SetAllowKissCollision(bool allow) => _allowKissCollision = allow;

    public void Init(float x1, float y1, float x2, float y2)
    {
        _mx1 = x1;
        _my1 = y1;
        _mx2 = x2;
        _my2 = y2;
        _mdx = x2 - x1;
        _mdy = y2 - y1;
        _vert = MathF.Abs(y1 - y2) > MathF.Abs(x1 - x2);
        _normal = new DromVector2(y1 - y2, x2 - x1).Normalize();
        FollowEnds();
    }

    public float GetX1() => _mx1;

    public float GetX2() => _mx2;

    public float GetY1() => _my1;

    public float GetY2() => _my2;

    /// <summary>The direction from first to second end, turned a quarter turn counter-clockwise.</summary>
    public DromVector2 GetNormal() => _normal;

    /// <summary>Solid only from the side that the normal points to.</summary>
    public bool IsOneWayNormal() => _oneWayNormal;

    public void SetOneWayNormal(bool oneWay) => _oneWayNormal = oneWay;

    /// <summary>While disabled, contacts are reported but deflect nothing.</summary>
    public void DisableCollisionResponse(bool disabled) => _disableCollisionResponse = disabled;

    public bool CollisionResponseDisabled() => _disableCollisionResponse;

    public override float GetXPos() => _mx1;

    public override float GetYPos() => _my1;

    public override void SetPos(float x, float y)
    {
        _mx1 = x;
        _my1 = y;
        _mx2 = x + _mdx;
        _my2 = y + _mdy;
        FollowEnds();
    }

    public override void Translate(float dx, float dy) => SetPos(_mx1 + dx, _my1 + dy);

    public override void DoNonCollideUpdate(float dt) => Translate(mvx * dt, mvy * dt);

    /// <summary>The line's velocity along a normal.</summary>
    public void CalcEdgeHitVelocity(DromVector2 n, out DromVector2 vel) => vel = n * n.Dot(GetVelocity());

    public void CalcVertexHitVelocity(DromVector2 p, out DromVector2 vel) => vel = p * p.Dot(GetVelocity());

    public float GetDistanceFromPoint(float x, float y)
    {
        bool beside = _vert ? y >= mTop && y <= mBottom : x >= mLeft && x <= mRight;
        if (beside)
            return MathF.Abs(_normal.Dot(new DromVector2(x, y)) + _mPDotN);
        return MathF.Sqrt(MathF.Min(PhysCommon.distsqr(x, y, _mx1, _my1), PhysCommon.distsqr(x, y, _mx2, _my2)));
    }

    /// <summary>Which sides of the rectangle the point lies beyond: 1 and 4 for x, 2 and 8 for y.</summary>
    public static int CalcClipCode(float x, float y, RectangleF rect)
    {
        int code = 0;
        if (x < rect.X)
            code |= 1;
        if (y < rect.Y)
            code |= 2;
        if (rect.X + rect.Width < x)
            code |= 4;
        if (rect.Y + rect.Height < y)
            code |= 8;
        return code;
    }

    public bool IsPartlyInsideRect(RectangleF rect)
    {
        int code1 = CalcClipCode(_mx1, _my1, rect);
        int code2 = CalcClipCode(_mx2, _my2, rect);
        if (code1 == 0 || code2 == 0)
            return true;
        if ((code1 & code2) != 0)
            return false;

        float right = rect.X + rect.Width;
        float bottom = rect.Y + rect.Height;
        ReadOnlySpan<DromVector2> corners = [new(rect.X, rect.Y), new(right, rect.Y), new(right, bottom), new(rect.X, bottom)];
        ReadOnlySpan<DromVector2> ends = [new(_mx1, _my1), new(_mx2, _my2)];
        ReadOnlySpan<DromVector2> axes = [new(1f, 0f), new(0f, 1f), new(_my1 - _my2, _mx2 - _mx1)];
        foreach (DromVector2 axis in axes)
        {
            CalcMinMax(corners, corners.Length, axis, out float rectMin, out float rectMax);
            CalcMinMax(ends, ends.Length, axis, out float lineMin, out float lineMax);
            if (rectMin > lineMax || rectMax < lineMin)
                return false;
        }
        return true;
    }

    /// <summary>The span of the points' projections on an axis.</summary>
    public static void CalcMinMax(ReadOnlySpan<DromVector2> points, int count, DromVector2 axis, out float min, out float max)
    {
        min = 1e10f;
        max = -1e10f;
        foreach (DromVector2 point in points[..count])
        {
            float projection = axis.Dot(point);
            min = MathF.Min(min, projection);
            max = MathF.Max(max, projection);
        }
    }

    public override void DebugDraw(Action<DromVector2, DromVector2> drawLine) =>
        drawLine(new DromVector2(_mx1, _my1), new DromVector2(_mx2, _my2));

    private void FollowEnds()
    {
        SetRect(MathF.Min(_mx1, _mx2), MathF.Min(_my1, _my2), MathF.Max(_mx1, _mx2), MathF.Max(_my1, _my2));
        _mPDotN = -(_mx1 * _normal.x + _my1 * _normal.y);
    }
}
