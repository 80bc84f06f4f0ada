using System.Numerics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Splines;

/// <summary>A curve on a node. Points are the node's own; all answers are the world's, wherever the node stands by then.</summary>
public sealed class Spline : Component
{
    private SplineCurve? _curve;

    public List<Vector3> Points { get; set; } = [];

    public bool Closed { get; set; }

    /// <summary>Length in the world; both directions must be scaled alike.</summary>
    public float Length => Curve.Length * MathF.Abs(Node.WorldScale.X);

    private SplineCurve Curve => _curve ??= new SplineCurve(Points, Closed);

    /// <summary>Takes over changed points.</summary>
    public void Refresh() => _curve = null;

    public Vector3 PointAt(float parameter) => Node.ToWorldPoint(Curve.PointAt(parameter));

    public Vector3 UpAt(float parameter) => Vector3.Normalize(Vector3.TransformNormal(Curve.UpAt(parameter), Node.ToWorld));

    public float ParameterAtDistance(float distance) => Length == 0f ? 0f : distance / Length;

    public Vector3 PointAtDistance(float distance) => PointAt(ParameterAtDistance(distance));
}
