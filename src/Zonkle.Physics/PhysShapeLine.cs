using System.Drawing;

namespace Zonkle.Physics;

/// <summary>
/// A straight segment with a unit normal. No step moves it; its owner does, and its velocity only pushes
/// what hits it.
/// </summary>
public sealed partial class PhysShapeLine : PhysShape
{
    // One permission for each thread, on which a board may run beside others.
    [ThreadStatic]
    private static bool mAllowKissCollision;

    private float mdx, mdy;
    private float mx1, mx2, my1, my2;
    private DromVector2 mNormal;
    private float mPDotN;
    private bool mVert;
    private bool mOneWayNormal;
    private bool mDisableCollisionResponse;

    /// <summary>Circles can leave a group of lines out, as they do with circles.</summary>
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
    public static bool GetAllowKissCollision() => mAllowKissCollision;

    public static void SetAllowKissCollision(bool allow) => mAllowKissCollision = allow;

    public void Init(float x1, float y1, float x2, float y2)
    {
        mx1 = x1;
        my1 = y1;
        mx2 = x2;
        my2 = y2;
        mdx = x2 - x1;
        mdy = y2 - y1;
        mVert = MathF.Abs(y1 - y2) > MathF.Abs(x1 - x2);
        mNormal = new DromVector2(y1 - y2, x2 - x1).Normalize();
        FollowEnds();
    }

    public float GetX1() => mx1;

    public float GetX2() => mx2;

    public float GetY1() => my1;

    public float GetY2() => my2;

    /// <summary>The direction from first to second end, turned a quarter turn counter-clockwise.</summary>
    public DromVector2 GetNormal() => mNormal;

    /// <summary>Solid only from the side that the normal points to.</summary>
    public bool IsOneWayNormal() => mOneWayNormal;

    public void SetOneWayNormal(bool oneWay) => mOneWayNormal = oneWay;

    /// <summary>While disabled, contacts are reported but deflect nothing.</summary>
    public void DisableCollisionResponse(bool disabled) => mDisableCollisionResponse = disabled;

    public bool CollisionResponseDisabled() => mDisableCollisionResponse;

    public override float GetXPos() => mx1;

    public override float GetYPos() => my1;

    public override void SetPos(float x, float y)
    {
        mx1 = x;
        my1 = y;
        mx2 = x + mdx;
        my2 = y + mdy;
        FollowEnds();
    }

    public override void Translate(float dx, float dy) => SetPos(mx1 + dx, my1 + dy);

    public override void DoNonCollideUpdate(float dt) => Translate(mvx * dt, mvy * dt);

    /// <summary>The line's velocity along a normal.</summary>
    public void CalcEdgeHitVelocity(DromVector2 n, out DromVector2 vel) => vel = n * n.Dot(GetVelocity());

    public void CalcVertexHitVelocity(DromVector2 p, out DromVector2 vel) => vel = p * p.Dot(GetVelocity());

    public float GetDistanceFromPoint(float x, float y)
    {
        bool beside = mVert ? y >= mTop && y <= mBottom : x >= mLeft && x <= mRight;
        if (beside)
            return MathF.Abs(mNormal.Dot(new DromVector2(x, y)) + mPDotN);
        return MathF.Sqrt(MathF.Min(PhysCommon.distsqr(x, y, mx1, my1), PhysCommon.distsqr(x, y, mx2, my2)));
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
        int code1 = CalcClipCode(mx1, my1, rect);
        int code2 = CalcClipCode(mx2, my2, rect);
        if (code1 == 0 || code2 == 0)
            return true;
        if ((code1 & code2) != 0)
            return false;

        float right = rect.X + rect.Width;
        float bottom = rect.Y + rect.Height;
        ReadOnlySpan<DromVector2> corners = [new(rect.X, rect.Y), new(right, rect.Y), new(right, bottom), new(rect.X, bottom)];
        ReadOnlySpan<DromVector2> ends = [new(mx1, my1), new(mx2, my2)];
        ReadOnlySpan<DromVector2> axes = [new(1f, 0f), new(0f, 1f), new(my1 - my2, mx2 - mx1)];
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
        drawLine(new DromVector2(mx1, my1), new DromVector2(mx2, my2));

    private void FollowEnds()
    {
        SetRect(MathF.Min(mx1, mx2), MathF.Min(my1, my2), MathF.Max(mx1, mx2), MathF.Max(my1, my2));
        mPDotN = -(mx1 * mNormal.x + my1 * mNormal.y);
    }
}
