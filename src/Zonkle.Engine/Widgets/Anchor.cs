using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

public enum AnchorPoint { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

/// <summary>
/// Holds its node to an edge or corner of what the window shows. It moves the node only when the window changes: what
/// slides in and out is a child of it.
/// </summary>
[ExecutionOrder(-490)]
public sealed class Anchor : Component
{
    private Bounds _placedIn;

    public AnchorPoint Point { get; set; } = AnchorPoint.Center;

    /// <summary>From that point to the node, in design pixels with y up.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Makes the node's sprite as wide as what is visible.</summary>
    public bool FillWidth { get; set; }

    public bool FillHeight { get; set; }

    /// <summary>Added to the filled size.</summary>
    public Vector2 Margin { get; set; }

    private UiRoot Root => field ??= Node.GetAbove<UiRoot>() ?? throw new InvalidOperationException($"'{Node.Path}' has an Anchor, but no UiRoot above it.");

    public override void OnCreate() => Place();

    public override void OnBeforeDraw()
    {
        if (_placedIn != Root.VisibleArea) Place();
    }

    /// <summary>Puts the node in its place after <see cref="Point"/> or <see cref="Offset"/> changed, also before it is first switched on.</summary>
    public void Place()
    {
        _placedIn = Root.VisibleArea;
        int column = (int)Point % 3;
        int row = (int)Point / 3;
        Vector2 point = _placedIn.Center + _placedIn.Size * new Vector2(column - 1, 1 - row) * 0.5f + Offset;
        float z = Node.LocalPosition.Z;
        Node.Position = Root.Node.ToWorldPoint(new Vector3(point, 0f));
        Node.LocalPosition = Node.LocalPosition with { Z = z };

        if (!(FillWidth || FillHeight) || !Node.TryGet(out SpriteRenderer? sprite)) return;
        Vector2 filled = _placedIn.Size + Margin;
        sprite.Size = new Vector2(FillWidth ? filled.X : sprite.Size.X, FillHeight ? filled.Y : sprite.Size.Y);
    }
}
