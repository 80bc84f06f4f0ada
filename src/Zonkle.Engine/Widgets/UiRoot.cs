using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>
/// The top of a tree that is laid out in design pixels: 1080 x 1920 always fit into the window, around (0, 0) with y up.
/// It goes with the main camera, so that what lies below it stays where it is on the screen. Each frame it is fitted
/// before the anchors, which are placed by its visible area, and these before what they carry.
/// </summary>
[ExecutionOrder(-500)]
public sealed class UiRoot : Component
{
    public const float DesignWidth = 1080f;
    public const float DesignHeight = 1920f;

    /// <summary>What the window shows, in design pixels: more than the design size one way unless the window has its shape.</summary>
    public Bounds VisibleArea { get; private set; } = Bounds.Around(Vector2.Zero, new Vector2(DesignWidth, DesignHeight));

    public override void OnCreate() => Fit();

    public override void OnBeforeDraw() => Fit();

    private void Fit()
    {
        Vector2 visible = new Vector2(DesignWidth, DesignHeight) / Sprite.PixelsPerUnit;
        Vector3 middle = Node.Position;
        if (Host.Service<Painter>().MainCamera is { } camera)
        {
            visible = camera.HalfExtent * 2f;
            middle = camera.Node.Position with { Z = middle.Z };
        }
        float unitsPerPixel = MathF.Min(visible.X / DesignWidth, visible.Y / DesignHeight);
        VisibleArea = Bounds.Around(Vector2.Zero, visible / unitsPerPixel);
        var scale = new Vector3(unitsPerPixel, unitsPerPixel, 1f);
        if (Node.Position != middle) Node.Position = middle;
        if (Node.WorldScale != scale) Node.WorldScale = scale;
    }
}
