using System.Numerics;
using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

/// <summary>
/// A polygon: a chain of points with a line for each edge. The box always follows at once; the edges follow
/// when somebody needs them.
/// </summary>
public sealed partial class PhysShapePoly : PhysShape
{
    private readonly List<DromVector2> _lineDeltas = [];
    private readonly List<PhysShapeLine> _lines = [];

    // Relative to the position. A closed polygon repeats its first vertex as its last.
    private DromVector2[] _points;
    private int _pointIndex;
    private float _mx, _my;
    private float _rad;
    private float _scale;
    private bool _convex = true;
    private bool _enclosed = true;
    private int _normalDir;
    private bool _needInitRotatedFromPoints;
    private bool _needSetPos;
    private bool _lineInitsDeferred;

    public PhysShapePoly(PhysShapeContainer? container, bool resolvable, int numPoints)
        : base(container, resolvable, PhysShapeType.ePhysShapeType_Poly)
    {
        _points = new DromVector2[numPoints];
        InitDefaults();
    }

    /// <summary>Length of the vertex array, all of which the polygon uses.</summary>
    public int mPointsLength => _points.Length;

    public bool IsConvex() => _convex;

    /// <summary>The chain ends where it began.</summary>
    public bool IsEnclosed() => _enclosed;

    public void InitDefaults()
    {
        _normalDir = 1;
        _needInitRotatedFromPoints = false;
        _needSetPos = false;
        _rad = 0f;
        _scale = 1f;
    }

    public void Reset()
    {
        _pointIndex = 0;
        SetPos(0f, 0f);
    }

    /// <summary>The next vertices added overwrite the old ones.</summary>
    public void ClearPoints() => _pointIndex = 0;

    public void AddPoint(float x, float y)
    {
        if (_pointIndex == _points.Length)
        {
            PhysLog.Fail("Expanding points array for a single point - this is super inefficient and should be optimized out!");
            ExpandPoints(_points.Length + 1);
        }
        _points[_pointIndex++] = new DromVector2(x, y);
    }

    public void AddPoints(ReadOnlySpan<Vector3> points)
    {
        if (_pointIndex + points.Length > _points.Length)
            ExpandPoints(_pointIndex + points.Length);
        foreach (Vector3 point in points)
            AddPoint(point.X, point.Y);
    }

    public void ExpandPoints(int newSize)
    {
        PhysLog.Warn($"Expanding array from {_points.Length} to {newSize}");
        var grown = new DromVector2[newSize];
        Array.Copy(_points, grown, _pointIndex);
        _points = grown;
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
        if (_lines.Count != _points.Length - 1)
            CreateLines();
        if (_rad != 0f)
        {
            InitRotatedFromPoints(_rad);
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
        for (int i = 0; i < _lines.Count; i++)
            InitLine(i, _points[i], _points[i + 1]);
    }

    public void InitRotatedFromPoints(float rad)
    {
        if (_points.Length < 2)
            return;
        _needInitRotatedFromPoints = false;
        _needSetPos = false;
        _lineInitsDeferred = false;
        float cos = MathF.Cos(rad);
        float sin = MathF.Sin(rad);
        DromVector2 from = Rotate(_points[0], cos, sin);
        for (int i = 0; i < _lines.Count; i++)
        {
            DromVector2 to = Rotate(_points[i + 1], cos, sin);
            InitLine(i, from, to);
            from = to;
        }
        CalcBoundingBox();
    }

    /// <summary>Rotates the box now and the edges when they are next needed.</summary>
    public void DelayedInitRotatedFromPoints(float rad)
    {
        SetRectAround(rad);
        _needInitRotatedFromPoints = true;
    }

    public void CalcBoundingBox() => SetRectAround(_rad);

    public void CheckConvex()
    {
        int n = _points.Length;
        if (n < 3)
            return;
        _enclosed = _points[n - 1] == _points[0];
        _convex = _enclosed && TurnsOneWay();
    }

    /// <summary>1: one-way edges with outward normals. 0: two-sided edges. -1: reversed.</summary>
    public int GetNormalDir() => _normalDir;

    public void SetNormalDir(int dir)
    {
        if (_normalDir == -dir)
        {
            ReverseLines(true);
        }
        else if (dir == 0)
        {
            foreach (PhysShapeLine line in _lines)
                line.SetOneWayNormal(false);
        }
        _normalDir = dir;
    }

    public void ReverseLines(bool initializeLines)
    {
        Array.Reverse(_points);
        InitFromPoints(initializeLines);
    }

    /// <summary>Makes a closed chain run clockwise, so that every edge's normal points outward.</summary>
    /// <returns>True when the chain had to be reversed, which also builds the edges.</returns>
    public bool EnsureOutward(bool initializeLines)
    {
        int n = _points.Length;
        if (n < 2 || _points[n - 1] != _points[0])
            return false;
        SetNormalDir(1);
        float sum = 0f;
        for (int i = 0; i < n - 1; i++)
            sum += _points[i].x * _points[i + 1].y - _points[i].y * _points[i + 1].x;
        if (!(sum > 0f))
            return false;
        ReverseLines(initializeLines);
        return true;
    }

    /// <summary>Brings the edges up to date. Every reader of the edges calls it first.</summary>
    public void EnsureLines()
    {
        if (_needInitRotatedFromPoints)
        {
            InitRotatedFromPoints(_rad);
            return;
        }
        // A polygon may be moved before its edges were ever placed: both must then be settled.
        if (_lineInitsDeferred)
            InitializeLinesFromPoints();
        if (_needSetPos)
            ActualSetPos(_mx, _my);
    }

    public override void SetPos(float x, float y)
    {
        MoveRectTo(x, y);
        _needSetPos = true;
    }

    /// <summary>Moves the polygon with its edges.</summary>
    public void ActualSetPos(float x, float y)
    {
        MoveRectTo(x, y);
        _needSetPos = false;
        for (int i = 0; i < _lines.Count; i++)
            _lines[i].SetPos(_lineDeltas[i].x + x, _lineDeltas[i].y + y);
    }

    public override void Translate(float dx, float dy) => SetPos(_mx + dx, _my + dy);

    /// <summary>The edges carry the velocity: the one that is hit pushes.</summary>
    public override void SetVelocity(float vx, float vy)
    {
        foreach (PhysShapeLine line in _lines)
            line.SetVelocity(vx, vy);
    }

    public override void ModVelocity(float dt, float vx, float vy)
    {
        foreach (PhysShapeLine line in _lines)
            line.ModVelocity(dt, vx, vy);
    }

    public override void SetRotation(float rad)
    {
        if (rad == _rad)
            return;
        _rad = GetCanonicalAngleRad(rad);
        InitRotatedFromPoints(_rad);
    }

    public override float GetRotation() => _rad;

    public void SetScale(float s)
    {
        if (!(s > 0f))
            return;
        float factor = s / _scale;
        for (int i = 0; i < _points.Length; i++)
            _points[i] *= factor;
        _scale = s;
        InitFromPoints(true);
    }

    /// <summary>Moves the position while the edges stay where they are.</summary>
    public void MoveCenterTo(float x, float y)
    {
        var shift = new DromVector2(x - _mx, y - _my);
        for (int i = 0; i < _points.Length; i++)
            _points[i] -= shift;
        _mx = x;
        _my = y;
        InitFromPoints(true);
    }

    /// <summary>Moves the position to the mean of the vertices.</summary>
    public void CalcCenter()
    {
        int count = _points.Length;
        if (count == 0)
            return;
        if (count > 1 && _points[count - 1] == _points[0])
            count--;
        DromVector2 sum = default;
        for (int i = 0; i < count; i++)
            sum += _points[i];
        MoveCenterTo(_mx + sum.x / count, _my + sum.y / count);
    }

    /// <summary>Joins the chain's ends, or adds the missing edge when they lie far apart.</summary>
    public void Close()
    {
        if (_pointIndex < 2)
            return;
        DromVector2 first = _points[0];
        DromVector2 last = _points[_pointIndex - 1];
        if ((last - first).MagnitudeSquared() < 100f)
            _points[0] = last;
        else
            AddPoint(first.x, first.y);
        InitFromPoints(true);
    }

    public override void DoNonCollideUpdate(float dt)
    {
    }

    public override float GetXPos() => _mx;

    public override float GetYPos() => _my;

    public override DromVector2 GetCenter() => new(_mx, _my);

    public int GetLineCount() => _lines.Count;

    public PhysShapeLine GetLine(int i) => _lines[i];

    public override void DebugDraw(Action<DromVector2, DromVector2> drawLine)
    {
        EnsureLines();
        foreach (PhysShapeLine line in _lines)
            line.DebugDraw(drawLine);
    }

    private static DromVector2 Rotate(DromVector2 v, float cos, float sin) =>
        new(cos * v.x + sin * v.y, cos * v.y - sin * v.x);

    private void CreateLines()
    {
        _lines.Clear();
        _lineDeltas.Clear();
        for (int i = 0; i < _points.Length - 1; i++)
        {
            var line = new PhysShapeLine(GetShapeContainer(), false)
            {
                mUserdata = mUserdata,
                mIsDestructible = mIsDestructible,
            };
            line.SetOneWayNormal(_normalDir != 0);
            _lines.Add(line);
            _lineDeltas.Add(default);
        }
    }

    private void InitLine(int i, DromVector2 from, DromVector2 to)
    {
        PhysShapeLine line = _lines[i];
        line.Init(from.x + _mx, from.y + _my, to.x + _mx, to.y + _my);
        _lineDeltas[i] = new DromVector2(line.GetX1() - _mx, line.GetY1() - _my);
    }

    private void MoveRectTo(float x, float y)
    {
        float dx = x - _mx;
        float dy = y - _my;
        AdjustRect(dx, dy, dx, dy);
        _mx = x;
        _my = y;
    }

    private void SetRectAround(float rad)
    {
        float left = 1e12f, top = 1e12f, right = -1e12f, bottom = -1e12f;
        float cos = MathF.Cos(rad);
        float sin = MathF.Sin(rad);
        foreach (DromVector2 point in _points)
        {
            DromVector2 rotated = Rotate(point, cos, sin);
            left = MathF.Min(left, rotated.x + _mx);
            top = MathF.Min(top, rotated.y + _my);
            right = MathF.Max(right, rotated.x + _mx);
            bottom = MathF.Max(bottom, rotated.y + _my);
        }
        SetRect(left, top, right, bottom);
    }

    private bool TurnsOneWay()
    {
        int n = _points.Length;
        DromVector2 previous = _points[0] - _points[n - 2];
        float sign = 0f;
        for (int k = 1; k < n; k++)
        {
            DromVector2 edge = _points[k] - _points[k - 1];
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
