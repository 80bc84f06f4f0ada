using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Widgets;

/// <summary>A sprite on a panel, in design pixels. One with borders keeps them when it is stretched.</summary>
public sealed class SpriteWidget : SpriteRenderer, IWidget
{
    public SpriteWidget() => Mode = SpriteMode.Sliced;

    public int Depth { get; set; }

    /// <summary>
    /// The point of its rectangle that lies on the node: (0, 0) is the lower left corner, (1, 1) the upper right one.
    /// Null takes the point that the sprite is drawn around.
    /// </summary>
    public Vector2? Pivot { get; set; }

    /// <summary>Fits the sprite into its size instead of stretching it.</summary>
    public bool KeepAspect { get; set; }

    protected override float UnitScale => Graphics.Sprite.PixelsPerUnit;

    public bool Covers(Vector2 worldPoint) =>
        Visible && (Clip is not { } clip || clip.Contains(worldPoint)) && LocalBounds.Contains(ToLocal(worldPoint));

    protected override Bounds FrameOf(Sprite sprite)
    {
        Bounds frame = base.FrameOf(sprite);
        Vector2 room = frame.Size;
        Vector2 pivot = Pivot ?? -frame.Min / room;
        Vector2 size = room;
        if (KeepAspect)
        {
            Vector2 own = sprite.Whole.Size;
            size = own * MathF.Min(room.X / own.X, room.Y / own.Y);
        }
        Vector2 corner = -pivot * room + (room - size) * 0.5f;
        return new Bounds(corner, corner + size);
    }

    private Vector2 ToLocal(Vector2 worldPoint)
    {
        Vector3 local = Node.ToLocalPoint(new Vector3(worldPoint, Node.ToWorld.M43));
        return new Vector2(local.X, local.Y);
    }
}
