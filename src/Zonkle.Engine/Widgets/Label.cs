using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Widgets;

/// <summary>
/// A text on a panel, in design pixels. Without a room it grows with its text; in one it shrinks or wraps.
/// </summary>
/// <remarks>"[FFC42E]gold[-]" colours a part of the text, "[url=0]here[/url]" makes it a link.</remarks>
public sealed class Label : TextRenderer, IWidget
{
    private readonly TextMarkup _markup = new();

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

    /// <summary>Switched off for what people write, such as their names: they can't colour it.</summary>
    public bool ReadsTags { get; set; } = true;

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

    /// <summary>The name of the link at a point of the screen, such as where a finger lifted; null when there is none.</summary>
    public string? LinkAt(Vector2 screenPosition)
    {
        if (Host.Service<Painter>().MainCamera is not { } camera) return null;
        Vector3 world = camera.ScreenToWorld(screenPosition) with { Z = Node.ToWorld.M43 };
        Vector3 point = Node.ToLocalPoint(world);
        // Fingers are thick: a link reaches over the gaps between its letters and lines.
        float reach = Layout.Size * 0.35f;
        foreach (TextLayout.Placed letter in Layout.Letters)
        {
            Vector2 end = letter.Pen + new Vector2(letter.Glyph.Advance, 0.7f) * Layout.Size;
            if (point.X < letter.Pen.X - reach || point.X > end.X + reach || point.Y < letter.Pen.Y - reach || point.Y > end.Y + reach) continue;
            if (_markup.LinkOf(letter.Index) is { } link) return link;
        }
        return null;
    }

    private protected override string Prepare(string text) => ReadsTags ? _markup.Read(text) : text;

    private protected override Color? ColorOf(int index) => _markup.ColorOf(index);

    private void FitInside()
    {
        if (Inside?.Picture is not { } picture) return;
        Vector2 whole = Inside.Size;
        Vector2 own = picture.Whole.Size * Graphics.Sprite.PixelsPerUnit;
        MaxWidth = (whole.X > 0f ? whole.X : own.X) - Margin.X * 2f;
        MaxHeight = (whole.Y > 0f ? whole.Y : own.Y) - Margin.Y * 2f;
    }
}
