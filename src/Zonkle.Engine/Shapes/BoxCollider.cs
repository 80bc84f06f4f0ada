/*
 * A box that measures distance in the node's own space, where its sides lie along the axes.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Shapes;

public sealed class BoxCollider : Collider
{
    public Vector2 Size { get; set; } = Vector2.One;

    public override Bounds LocalBounds => Bounds.Around(Center, Size);

    public override float DistanceTo(Vector2 worldPoint)
    {
        Vector3 local = Node.ToLocalPoint(new Vector3(worldPoint, Node.Position.Z));
        var point = new Vector2(local.X, local.Y);
        // Inside, clamping changes nothing and gives 0; outside, the gap is scaled back to world
        // units.
        return Vector2.TransformNormal(point - Vector2.Clamp(point, LocalBounds.Min, LocalBounds.Max), Node.ToWorld).Length();
    }
}
