/*
 * A circle measured directly in world space, so that its bounds and distances agree on one radius
 * even where the node is scaled unevenly.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Shapes;

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    /// <summary>The radius in the world. A sphere stays round: the larger scale counts.</summary>
    public float WorldRadius
    {
        get
        {
            // Mirrored nodes have negative scales: radius 0.5 at scale (-2, 1) gives 1.
            Vector3 scale = Vector3.Abs(Node.WorldScale);
            return Radius * MathF.Max(scale.X, scale.Y);
        }
    }

    public Vector2 WorldCenter => Vector2.Transform(Center, Node.ToWorld);

    public override Bounds LocalBounds => Bounds.Around(Center, new Vector2(Radius * 2f));

    public override Bounds WorldBounds => Bounds.Around(WorldCenter, new Vector2(WorldRadius * 2f));

    public override float DistanceTo(Vector2 worldPoint) => MathF.Max(Vector2.Distance(worldPoint, WorldCenter) - WorldRadius, 0f);
}
