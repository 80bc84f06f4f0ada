using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Zonkle.Engine.Content;

namespace Zonkle.Engine.Graphics;

/// <summary>
/// Draws a text from a distance field: sharp at any size, with an outline and a shadow. Changes are laid out when the
/// text is next drawn or measured, or at once by <see cref="Commit"/>.
/// </summary>
public class TextRenderer : Renderer, IColored
{
    private readonly TextLayout _layout = new();
    private bool _changed = true;

    /// <summary>What is drawn; null for the text that <see cref="Key"/> names.</summary>
    [AllowNull]
    public string Text { get => field ??= Host.FindText(Key); set => Change(ref field, value); } = "";

    /// <summary>Names a text in the player's language. It is looked up when first asked for: the tables may come after the label.</summary>
    public string Key
    {
        get;
        set
        {
            field = value;
            Text = null;
        }
    } = "";

    public string Font { get; set => Change(ref field, value); } = FontLibrary.Display;

    /// <summary>The height of an em in units of the node.</summary>
    [Within(0, 1000)]
    public float Size { get; set => Change(ref field, value); } = 0.5f;

    public Color Color { get; set; } = Color.White;

    /// <summary>The colour at the foot of each line when <see cref="UseGradient"/> is set; Color is the one at its head.</summary>
    public Color SecondColor { get; set; } = Color.White;

    public bool UseGradient { get; set; }

    /// <summary>Fades the whole text: letters, outline and shadow.</summary>
    [Within(0, 1)]
    public float Alpha { get; set; } = 1f;

    /// <summary>Set through the interface, the colour's alpha fades the text as a whole.</summary>
    Color IColored.Color
    {
        get => Color.WithAlpha(Alpha);
        set
        {
            Color = value with { A = Color.A };
            Alpha = value.A / 255f;
        }
    }

    public Color OutlineColor { get; set; } = Color.Black;

    /// <summary>In units of the node; 0 for none.</summary>
    public float OutlineWidth { get; set; }

    /// <summary>Outline and shadow are given as parts of the text's size instead, and shrink with it.</summary>
    public bool RimFollowsSize { get; set; }

    /// <summary>The shadow has the shape of the outlined text.</summary>
    public Color ShadowColor { get; set; } = Color.Clear;

    public Vector2 ShadowOffset { get; set; }

    /// <summary>How far the shadow's rim is blurred, in units of the node.</summary>
    public float ShadowSoftness { get; set; }

    public TextAlignment Alignment { get; set => Change(ref field, value); } = TextAlignment.Center;

    public TextAnchor Anchor { get; set => Change(ref field, value); } = TextAnchor.Middle;

    /// <summary>The room that the text has; 0 for any.</summary>
    public float MaxWidth { get; set => Change(ref field, value); }

    /// <summary>A text that is higher than this shrinks; 0 for any.</summary>
    public float MaxHeight { get; set => Change(ref field, value); }

    public TextOverflow Overflow { get; set => Change(ref field, value); }

    public float LineSpacing { get; set => Change(ref field, value); } = 1f;

    /// <summary>Sets the text on a circle of this radius, in units of the node, as on a ribbon: 0 for a straight line, below 0 to sag.</summary>
    public float ArcRadius { get; set; }

    /// <summary>The letters in their places.</summary>
    public TextLayout Layout
    {
        get
        {
            if (_changed) Commit();
            return _layout;
        }
    }

    /// <summary>The text's rectangle in units of the node.</summary>
    public Bounds DrawnBounds => Layout.Bounds;

    public override Bounds? WorldBounds
    {
        get
        {
            Bounds bounds = DrawnBounds;
            Font font = Host.Service<FontLibrary>().Get(Font);
            // Accents, tails, outline and shadow stick out of the box that a text is placed by.
            float margin = Size * (font.Descent + font.Ascent - font.CapHeight) + (OutlineWidth + ShadowSoftness + ShadowOffset.Length()) * RimUnit;
            // The ends of an arc lie this much lower or higher than its middle.
            if (ArcRadius != 0f) margin += bounds.Size.X * bounds.Size.X / (8f * MathF.Abs(ArcRadius));
            return new Bounds(bounds.Min - new Vector2(margin), bounds.Max + new Vector2(margin)).Transformed(Node.ToWorld);
        }
    }

    /// <summary>Lays the text out now.</summary>
    public void Commit()
    {
        _changed = false;
        Font font = Host.Service<FontLibrary>().Get(Font);
        _layout.Set(Prepare(Text), new TextFrame(font, Size, MaxWidth, MaxHeight, Overflow, Alignment, Anchor, LineSpacing));
    }

    /// <summary>The letters that are shown of a text.</summary>
    private protected virtual string Prepare(string text) => text;

    /// <summary>The colour of a single letter of what <see cref="Prepare"/> gave; null for that of the text.</summary>
    private protected virtual Color? ColorOf(int index) => null;

    public override void Emit(DrawList list)
    {
        float alpha = Alpha * GroupAlpha;
        if (Text == "" || alpha <= 0f) return;
        Font font = Host.Service<FontLibrary>().Get(Font);
        TextLayout letters = Layout;
        // The field falls from 1 to 0 over twice its spread, and is a half on the letter's rim.
        float slope = 0.5f / (font.Spread * letters.Size) * RimUnit;
        float outline = MathF.Max(0.5f - OutlineWidth * slope, 0.04f);
        // Outline and shadow fade sooner, or they would show through the letters and turn them muddy.
        float below = alpha * alpha * alpha;
        if (ShadowColor.A > 0) EmitPass(list, font, ShadowOffset * RimUnit, ShadowColor.Faded(below), ShadowColor.Faded(below), outline, ShadowSoftness * slope);
        if (OutlineWidth > 0f) EmitPass(list, font, Vector2.Zero, OutlineColor.Faded(below), OutlineColor.Faded(below), outline, 0f);
        // PERF: letters in the colour of their outline, as in a text that is the rim of another, are drawn by it
        // already.
        bool isDrawn = OutlineWidth > 0f && Color == OutlineColor && !UseGradient && alpha == 1f;
        EmitPass(list, font, Vector2.Zero, Color.Faded(alpha), (UseGradient ? SecondColor : Color).Faded(alpha), 0.5f, 0f, alpha, isDrawn);
    }

    private float RimUnit => RimFollowsSize ? _layout.Size : 1f;

    private void EmitPass(DrawList list, Font font, Vector2 offset, Color head, Color foot, float edge, float softness, float ownColorAlpha = 0f, bool ownColorsOnly = false)
    {
        Matrix4x4 toWorld = Node.ToWorld;
        float size = _layout.Size;
        foreach (TextLayout.Placed letter in _layout.Letters)
        {
            Bounds drawn = letter.Glyph.Drawn;
            Bounds area = letter.Glyph.Area;
            Vector2 low = letter.Pen + drawn.Min * size;
            Vector2 high = letter.Pen + drawn.Max * size;
            float middle = (low.X + high.X) * 0.5f;
            Color? own = ownColorAlpha > 0f ? ColorOf(letter.Index)?.Faded(ownColorAlpha) : null;
            if (ownColorsOnly && own is null) continue;
            Color top = own ?? (head == foot ? head : Color.Lerp(foot, head, drawn.Max.Y / font.CapHeight));
            Color bottom = own ?? (head == foot ? head : Color.Lerp(foot, head, drawn.Min.Y / font.CapHeight));
            list.Quad(new DrawState(letter.Glyph.Texture!, Clip: Clip),
                new Vertex(Place(new Vector2(low.X, high.Y)), area.Min, top, edge, softness),
                new Vertex(Place(high), new Vector2(area.Max.X, area.Min.Y), top, edge, softness),
                new Vertex(Place(new Vector2(high.X, low.Y)), area.Max, bottom, edge, softness),
                new Vertex(Place(low), new Vector2(area.Min.X, area.Max.Y), bottom, edge, softness));

            Vector2 Place(Vector2 corner) => Vector2.Transform((ArcRadius == 0f ? corner : Bent(corner, middle)) + offset, toWorld);
        }
    }

    /// <summary>A corner of a letter, turned with the letter's middle about the centre of the arc.</summary>
    private Vector2 Bent(Vector2 corner, float middle)
    {
        (float sin, float cos) = MathF.SinCos(middle / ArcRadius);
        float along = corner.X - middle;
        return new Vector2(
            ArcRadius * sin + along * cos + corner.Y * sin,
            ArcRadius * (cos - 1f) - along * sin + corner.Y * cos);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        _changed = true;
    }
}
