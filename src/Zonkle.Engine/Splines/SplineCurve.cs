using System.Numerics;

namespace Zonkle.Engine.Splines;

/// <summary>
/// A smooth line through points. Parameters run from 0 to 1 by length, so that equal steps are equally long on the
/// curve; beyond its ends a closed curve goes round and an open one stands still.
/// </summary>
public sealed class SplineCurve
{
    /// <summary>Samples for each stretch between two points: enough for a tenth of a pixel on a full board.</summary>
    private const int SamplesPerStretch = 32;

    private readonly Vector3[] _points;
    private readonly bool _closed;
    private readonly float[] _lengths;

    public SplineCurve(IEnumerable<Vector3> points, bool closed = false)
    {
        _points = [.. points];
        _closed = closed;
        if (_points.Length < 2) throw new ArgumentException("A spline needs two points or more.", nameof(points));
        _lengths = new float[Stretches * SamplesPerStretch + 1];
        Vector3 last = Raw(0f);
        for (int i = 1; i < _lengths.Length; i++)
        {
            Vector3 next = Raw((float)i / SamplesPerStretch);
            _lengths[i] = _lengths[i - 1] + Vector3.Distance(last, next);
            last = next;
        }
    }

    public float Length => _lengths[^1];

    private int Stretches => _closed ? _points.Length : _points.Length - 1;

    public Vector3 PointAt(float parameter) => Raw(Stretch(parameter));

    /// <summary>The side of the curve, to the left of its direction: up where it runs to the right.</summary>
    public Vector3 UpAt(float parameter)
    {
        float at = Stretch(parameter);
        const float step = 1e-2f;
        Vector3 along = Raw(MathF.Min(at + step, Stretches)) - Raw(MathF.Max(at - step, 0f));
        return Vector3.Normalize(new Vector3(-along.Y, along.X, 0f));
    }

    public float ParameterAtDistance(float distance) => Length == 0f ? 0f : distance / Length;

    public Vector3 PointAtDistance(float distance) => PointAt(ParameterAtDistance(distance));

    /// <summary>The stretch, counted from 0, and the part of it that is reached at a parameter.</summary>
    private float Stretch(float parameter)
    {
        // The end of a closed curve stays its end, so that the last brick of a ring meets the first.
        if (_closed && parameter is < 0f or > 1f) parameter -= MathF.Floor(parameter);
        float length = Math.Clamp(parameter, 0f, 1f) * Length;
        int after = Array.BinarySearch(_lengths, length);
        if (after >= 0) return (float)after / SamplesPerStretch;
        after = Math.Clamp(~after, 1, _lengths.Length - 1);
        float part = (length - _lengths[after - 1]) / (_lengths[after] - _lengths[after - 1]);
        return (after - 1 + part) / SamplesPerStretch;
    }

    private Vector3 Raw(float stretch)
    {
        int first = Math.Min((int)stretch, Stretches - 1);
        float t = stretch - first;
        Vector3 a = Point(first - 1), b = Point(first), c = Point(first + 1), d = Point(first + 2);
        // Roots of the distances keep the line free of loops where points lie unevenly.
        float before = Root(a, b), here = Root(b, c), after = Root(c, d);
        Vector3 leaving = c - b + here * ((b - a) / before - (c - a) / (before + here));
        Vector3 arriving = c - b + here * ((d - c) / after - (d - b) / (here + after));
        float t2 = t * t, t3 = t2 * t;
        return b * (2f * t3 - 3f * t2 + 1f) + leaving * (t3 - 2f * t2 + t) + c * (3f * t2 - 2f * t3) + arriving * (t3 - t2);
    }

    private static float Root(Vector3 a, Vector3 b) => MathF.Max(MathF.Sqrt(Vector3.Distance(a, b)), 1e-4f);

    private Vector3 Point(int index)
    {
        if (_closed) return _points[(index + _points.Length) % _points.Length];
        if (index < 0) return 2f * _points[0] - _points[1];
        return index < _points.Length ? _points[index] : 2f * _points[^1] - _points[^2];
    }
}
