using Zonkle.Engine.Assets;

namespace Zonkle.Engine.Graphics;

/// <summary>A typeface. Its measures are parts of the text's size (1 is the height of an em).</summary>
public sealed class Font
{
    private readonly Dictionary<int, Glyph> _glyphs = [];
    private readonly Dictionary<(int, int), float> _kerning = [];

    internal Font(FontFile file, FontFace face, Func<int, Texture> page)
    {
        Spread = file.Spread / file.EmSize;
        float scale = 1f / file.EmSize;
        Ascent = face.Ascent * scale;
        Descent = face.Descent * scale;
        LineHeight = face.LineHeight * scale;
        CapHeight = face.CapHeight * scale;
        foreach (FontGlyph glyph in face.Glyphs)
        {
            if (glyph.Width == 0)
            {
                _glyphs[glyph.Code] = new Glyph(null, default, default, glyph.Advance * scale);
                continue;
            }
            FontPage area = file.Pages[glyph.Page];
            _glyphs[glyph.Code] = new Glyph(
                page(glyph.Page),
                new Bounds(new(glyph.Left * scale, -(glyph.Top + glyph.Height) * scale), new((glyph.Left + glyph.Width) * scale, -glyph.Top * scale)),
                new Bounds(new((float)glyph.X / area.Width, (float)glyph.Y / area.Height), new((float)(glyph.X + glyph.Width) / area.Width, (float)(glyph.Y + glyph.Height) / area.Height)),
                glyph.Advance * scale);
        }
        foreach (FontKerning pair in face.Kerning) _kerning[(pair.First, pair.Second)] = pair.Amount * scale;
    }

    /// <summary>A stand-in without letters, half an em to a character.</summary>
    internal Font() { }

    public float Ascent { get; } = 0.9f;

    public float Descent { get; } = 0.25f;

    public float LineHeight { get; } = 1.2f;

    public float CapHeight { get; } = 0.7f;

    /// <summary>How far the distance field reaches from a letter's rim: the widest outline.</summary>
    public float Spread { get; } = 0.1f;

    internal Glyph GetGlyph(int code) =>
        _glyphs.TryGetValue(code, out Glyph glyph) || _glyphs.TryGetValue('?', out glyph) ? glyph : new Glyph(null, default, default, 0.5f);

    internal float GetKerning(int first, int second) => _kerning.GetValueOrDefault((first, second));
}

/// <summary>A letter's picture around the pen (y up) and on its texture (y down); no texture when it has no outline.</summary>
internal readonly record struct Glyph(Texture? Texture, Bounds Drawn, Bounds Area, float Advance);
