using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Widgets;

/// <summary>
/// A text on a panel, in design pixels. Without a room it grows with its text; in one it shrinks or wraps.
/// </summary>
public sealed class Label : TextRenderer, IWidget
{
    public Label()
    {
        Size = 48f;
        RimFollowsSize = true;
    }

    public int Depth { get; set; }

    /// <summary>The sprite that the text keeps within, such as its button, instead of a room of its own.</summary>
    public SpriteRenderer? Inside { get; set; }

    /// <summary>What stays free between text and sprite, on each side.</summary>
    public Vector2 Margin { get; set; }

    public override void OnCreate() => FitInside();

    public override void OnBeforeDraw()
    {
        if (Inside is not null) FitInside();
    }

    public bool Covers(Vector2 worldPoint)
    {
        if (!Visible || Clip is { } clip && !clip.Contains(worldPoint)) return false;
        Vector3 local = Node.ToLocalPoint(new Vector3(worldPoint, Node.ToWorld.M43));
        return DrawnBounds.Contains(new Vector2(local.X, local.Y));
    }

    private void FitInside()
    {
        if (Inside?.Picture is not { } picture) return;
        Vector2 whole = Inside.Size;
        Vector2 own = picture.Whole.Size * Graphics.Sprite.PixelsPerUnit;
        MaxWidth = (whole.X > 0f ? whole.X : own.X) - Margin.X * 2f;
        MaxHeight = (whole.Y > 0f ? whole.Y : own.Y) - Margin.Y * 2f;
    }
}
