using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Widgets;

/// <summary>A picture that is no sprite, such as one from the network, on a panel. Nothing is drawn while there is none.</summary>
public sealed class TextureWidget : Renderer, IWidget, IColored
{
    public Texture? Texture { get; set; }

    /// <summary>Width and height in design pixels, around the node.</summary>
    public Vector2 Size { get; set; } = new(100f, 100f);

    public Color Color { get; set; } = Color.White;

    public int Depth { get; set; }

    public override Bounds? WorldBounds => Bounds.Around(Vector2.Zero, Size).Transformed(Node.ToWorld);

    public bool Covers(Vector2 worldPoint) => Visible && WorldBounds!.Value.Contains(worldPoint);

    public override void Emit(DrawList list)
    {
        if (Texture is null) return;
        list.Picture(new DrawState(Texture, Clip: Clip), Node.ToWorld, Bounds.Around(Vector2.Zero, Size), Vector2.Zero, Vector2.One, Color.Faded(GroupAlpha));
    }
}
