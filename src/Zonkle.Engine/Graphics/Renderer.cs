using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Graphics;

/// <summary>
/// Something that is drawn. Within a camera everything shares one order: queue, then z (smaller is nearer), then the
/// order of the tree.
/// </summary>
public abstract class Renderer : Component
{
    /// <summary>The queue of things that ask for none.</summary>
    public const int DefaultQueue = 3000;

    /// <summary>Later numbers are drawn above earlier ones.</summary>
    public virtual int Queue { get; set; } = DefaultQueue;

    /// <summary>The renderer's own switch, apart from the component's and the node's.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>How much the panel above it fades all that it holds.</summary>
    public float GroupAlpha { get; internal set; } = 1f;

    /// <summary>The rectangle of the world to which the panel above it cuts its contents; null for no limit.</summary>
    public Bounds? Clip { get; internal set; }

    /// <summary>What it covers in the world, or null when that isn't known: then it is always drawn.</summary>
    public virtual Bounds? WorldBounds => null;

    /// <summary>Adds its triangles, in world measures.</summary>
    public abstract void Emit(DrawList list);
}
