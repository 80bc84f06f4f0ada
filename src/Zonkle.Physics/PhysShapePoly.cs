using System.Numerics;
using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

/// <summary>
/// A polygon: a chain of points with a line for each edge. The box always follows at once; the edges follow
/// when somebody needs them.
/// </summary>
public sealed partial class PhysShapePoly : PhysShape
{
    private readonly List<DromVector2> mLineDeltas = [];
    private readonly List<PhysShapeLine> mLines = [];

    // Relative to the position. A closed polygon repeats its first vertex as its last.
    private DromVector2[] mPoints;
    private int mPointIndex;
    private float mx, my;
    private float mRad;
    private float mScale;
    private bool mConvex = true;
    private bool mEnclosed = true;
    private int mNormalDir;
    private bool mNeedInitRotatedFromPoints;
    private bool mNeedSetPos;
    private bool _lineInitsDeferred;

    public PhysShapePoly(PhysShapeContainer? container, bool resolvable, int numPoints)
        : base(container, resolvable, PhysShapeType.ePhysShapeType_Poly)
    {
        mPoints = new DromVector2[numPoints];
        InitDefaults();
    }

    /// <summary>Length of the vertex array, all of which the polygon uses.</summary>
    public int mPointsLength => mPoints.Length;

    public bool IsConvex() => mConvex;

    /// <summary>The chain ends where it began.</summary>
    public bool IsEnclosed() => mEnclosed;

    public void InitDefaults()
    {
        mNormalDir = 1;
        mNeedInitRotatedFromPoints = false;
        mNeedSetPos = false;
        mRad = 0f;
        mScale = 1f;
    }

    public void Reset()
    {
        mPointIndex = 0;
        SetPos(0f, 0f);
    }

    /// <summary>The next vertices added overwrite the old ones.</summary>
    public void ClearPoints() => mPointIndex = 0;

    public void AddPoint(float x, float y)
    {
        if (mPointIndex == mPoints.Length)
        {
            PhysLog.Fail("Expanding points array for a single point - this is super inefficient and should be optimized out!");
            ExpandPoints(mPoints.Length + 1);
        }
        mPoints[mPointIndex++] = new DromVector2(x, y);
    }

    public void AddPoints(ReadOnlySpan<Vector3> points)
    {
        if (mPointIndex + points.Length > mPoints.Length)
            ExpandPoints(mPointIndex + points.Length);
        foreach (Vector3 point in points)
            AddPoint(point.X, point.Y);
    }

    public void ExpandPoints(int newSize)
    {
        PhysLog.Warn($"Expanding array from {mPoints.Length} to {newSize}");
        var grown = new DromVector2[newSize];
        Array.Copy(mPoints, grown, mPointIndex);
        mPoints = grown;
    }

    /// <summary>Adds the points, closes the chain and builds the edges.</summary>
    public void InitFromPoints(IReadOnlyList<DromVector2> points)
    {
        foreach (DromVector2 point in points)
            AddPoint(point.x, point.y);
        AddPoint(points[0].x, points[0].y);
        InitFromPoints(true);
    }

    /// <summary>Builds the edges from the vertices.</summary>
    /// <param name="initializeLines">False leaves the edges' geometry to their first use.</param>
    public void InitFromPoints(bool initializeLines)
    {
        if (mLines.Count != mPoints.Length - 1)
            CreateLines();
        if (mRad != 0f)
        {
            InitRotatedFromPoints(mRad);
        }
        else
        {
            if (initializeLines)
                InitializeLinesFromPoints();
            else
                _lineInitsDeferred = true;
            CalcBoundingBox();
        }
        CheckConvex();
    }

    public void InitializeLinesFromPoints()
    {
        _lineInitsDeferred = false;
        for (int i = 0; i < mLines.Count; i++)
            InitLine(i, mPoints[i], mPoints[i + 1]);
    }

    public void InitRotatedFromPoints(float rad)
    {
        if (mPoints.Length < 2)
            return;
        mNeedInitRotatedFromPoints = false;
        mNeedSetPos = false;
        _lineInitsDeferred = false;
        float cos = MathF.Cos(rad);
        float sin = MathF.Sin(rad);
        DromVector2 from = Rotate(mPoints[0], cos, sin);
        for (int i = 0; i < mLines.Count; i++)
        {
            DromVector2 to = Rotate(mPoints[i + 1], cos, sin);
            InitLine(i, from, to);
            from = to;
        }
        CalcBoundingBox();
    }

    /// <summary>Rotates the box now and the edges when they are next needed.</summary>
    public void DelayedInitRotatedFromPoints(float rad)
    {
        SetRectAround(rad);
        mNeedInitRotatedFromPoints = true;
    }

    public void CalcBoundingBox() => SetRectAround(mRad);

    public void CheckConvex()
    {
        int n = mPoints.Length;
        if (n < 3)
            return;
        mEnclosed = mPoints[n - 1] == mPoints[0];
        mConvex = mEnclosed && TurnsOneWay();
    }

    /// <summary>1: one-way edges with outward normals. 0: two-sided edges. -1: reversed.</summary>
    public int GetNormalDir() => mNormalDir;

    public void SetNormalDir(int dir)
    {
        if (mNormalDir == -dir)
        {
            ReverseLines(true);
        }
        else if (dir == 0)
        {
            foreach (PhysShapeLine line in mLines)
                line.SetOneWayNormal(false);
        }
        mNormalDir = dir;
    }

    public void ReverseLines(bool initializeLines)
    {
        Array.Reverse(mPoints);
        InitFromPoints(initializeLines);
    }

    /// <summary>Makes a closed chain run clockwise, so that every edge's normal points outward.</summary>
    /// <returns>True when the chain had to be reversed, which also builds the edges.</returns>
    public bool EnsureOutward(bool initializeLines)
    {
        int n = mPoints.Length;
        if (n < 2 || mPoints[n - 1] != mPoints[0])
            return false;
        SetNormalDir(1);
        float sum = 0f;
        for (int i = 0; i < n - 1; i++)
            sum += mPoints[i].x * mPoints[i + 1].y - mPoints[i].y * mPoints[i + 1].x;
        if (!(sum > 0f))
            return false;
        ReverseLines(initializeLines);
        return true;
    }

    /// <summary>Brings the edges up to date. Every reader of the edges calls it first.</summary>
    public void EnsureLines()
    {
        if (mNeedInitRotatedFromPoints)
        {
            InitRotatedFromPoints(mRad);
            return;
        }
        // A polygon may be moved before its edges were ever placed: both must then be settled.
        if (_lineInitsDeferred)
            InitializeLinesFromPoints();
        if (mNeedSetPos)
            ActualSetPos(mx, my);
    }

    public override void SetPos(float x, float y)
    {
        MoveRectTo(x, y);
        mNeedSetPos = true;
    }

    /// <summary>Moves the polygon with its edges.</summary>
    public void ActualSetPos(float x, float y)
    {
        MoveRectTo(x, y);
        mNeedSetPos = false;
        for (int i = 0; i < mLines.Count; i++)
            mLines[i].SetPos(mLineDeltas[i].x + x, mLineDeltas[i].y + y);
    }

    public override void Translate(float dx, float dy) => SetPos(mx + dx, my + dy);

    /// <summary>The edges carry the velocity: the one that is hit pushes.</summary>
    public override void SetVelocity(float vx, float vy)
    {
        foreach (PhysShapeLine line in mLines)
            line.SetVelocity(vx, vy);
    }

    public override void ModVelocity(float dt, float vx, float vy)
    {
        foreach (PhysShapeLine line in mLines)
            line.ModVelocity(dt, vx, vy);
    }

    public override void SetRotation(float rad)
    {
        if (rad == mRad)
            return;
        mRad = GetCanonicalAngleRad(rad);
        InitRotatedFromPoints(mRad);
    }

    public override float GetRotation() => mRad;

    public void SetScale(float s)
    {
        if (!(s > 0f))
            return;
        float factor = s / mScale;
        for (int i = 0; i < mPoints.Length; i++)
            mPoints[i] *= factor;
        mScale = s;
        InitFromPoints(true);
    }

    /// <summary>Moves the position while the edges stay where they are.</summary>
    public void MoveCenterTo(float x, float y)
    {
        var shift = new DromVector2(x - mx, y - my);
        for (int i = 0; i < mPoints.Length; i++)
            mPoints[i] -= shift;
        mx = x;
        my = y;
        InitFromPoints(true);
    }

    /// <summary>Moves the position to the mean of the vertices.</summary>
    public void CalcCenter()
    {
        int count = mPoints.Length;
        if (count == 0)
            return;
        if (count > 1 && mPoints[count - 1] == mPoints[0])
            count--;
        DromVector2 sum = default;
        for (int i = 0; i < count; i++)
            sum += mPoints[i];
        MoveCenterTo(mx + sum.x / count, my + sum.y / count);
    }

    /// <summary>Joins the chain's ends, or adds the missing edge when they lie far apart.</summary>
    public void Close()
    {
        if (mPointIndex < 2)
            return;
        DromVector2 first = mPoints[0];
        DromVector2 last = mPoints[mPointIndex - 1];
        if ((last - first).MagnitudeSquared() < 100f)
            mPoints[0] = last;
        else
            AddPoint(first.x, first.y);
        InitFromPoints(true);
    }

    public override void DoNonCollideUpdate(float dt)
    {
    }

    public override float GetXPos() => mx;

    public override float GetYPos() => my;

    public override DromVector2 GetCenter() => new(mx, my);

    public int GetLineCount() => mLines.Count;

    public PhysShapeLine GetLine(int i) => mLines[i];

    public override void DebugDraw(Action<DromVector2, DromVector2> drawLine)
    {
        EnsureLines();
        foreach (PhysShapeLine line in mLines)
            line.DebugDraw(drawLine);
    }

    private static DromVector2 Rotate(DromVector2 v, float cos, float sin) =>
        new(cos * v.x + sin * v.y, cos * v.y - sin * v.x);

    private void CreateLines()
    {
        mLines.Clear();
        mLineDeltas.Clear();
        for (int i = 0; i < mPoints.Length - 1; i++)
        {
            var line = new PhysShapeLine(GetShapeContainer(), false)
            {
                mUserdata = mUserdata,
                mIsDestructible = mIsDestructible,
            };
            line.SetOneWayNormal(mNormalDir != 0);
            mLines.Add(line);
            mLineDeltas.Add(default);
        }
    }

    private void InitLine(int i, DromVector2 from, DromVector2 to)
    {
        PhysShapeLine line = mLines[i];
        line.Init(from.x + mx, from.y + my, to.x + mx, to.y + my);
        mLineDeltas[i] = new DromVector2(line.GetX1() - mx, line.GetY1() - my);
    }

    private void MoveRectTo(float x, float y)
    {
        float dx = x - mx;
        float dy = y - my;
        AdjustRect(dx, dy, dx, dy);
        mx = x;
        my = y;
    }

    private void SetRectAround(float rad)
    {
        float left = 1e12f, top = 1e12f, right = -1e12f, bottom = -1e12f;
        float cos = MathF.Cos(rad);
        float sin = MathF.Sin(rad);
        foreach (DromVector2 point in mPoints)
        {
            DromVector2 rotated = Rotate(point, cos, sin);
            left = MathF.Min(left, rotated.x + mx);
            top = MathF.Min(top, rotated.y + my);
            right = MathF.Max(right, rotated.x + mx);
            bottom = MathF.Max(bottom, rotated.y + my);
        }
        SetRect(left, top, right, bottom);
    }

    private bool TurnsOneWay()
    {
        int n = mPoints.Length;
        DromVector2 previous = mPoints[0] - mPoints[n - 2];
        float sign = 0f;
        for (int k = 1; k < n; k++)
        {
            DromVector2 edge = mPoints[k] - mPoints[k - 1];
            float cross = previous.x * edge.y - previous.y * edge.x;
            if ((sign < 0f && cross > 0f) || (sign > 0f && cross < 0f))
                return false;
            if (sign == 0f)
                sign = cross;
            previous = edge;
        }
        return true;
    }
}
