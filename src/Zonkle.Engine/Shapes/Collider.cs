using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Shapes;

/// <summary>
/// The size of a thing and the area in which it can be touched. What balls bounce off is the physics' business;
/// switching a collider off only makes its node deaf to touches.
/// </summary>
public abstract class Collider : Component, ITouchArea
{
    /// <summary>The middle, in the node's own measures.</summary>
    public Vector2 Center { get; set; }

    public abstract Bounds LocalBounds { get; }

    public virtual Bounds WorldBounds => LocalBounds.Transformed(Node.ToWorld);

    /// <summary>World units from a point to the shape's nearest one; 0 inside it.</summary>
    public abstract float DistanceTo(Vector2 worldPoint);

    public bool Covers(Vector2 worldPoint) => DistanceTo(worldPoint) == 0f;
}
