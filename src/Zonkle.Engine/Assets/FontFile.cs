namespace Zonkle.Engine.Assets;

/// <summary>
/// The typefaces as distance fields: "fonts.json", written by the art packer. Measures are texels at the size at
/// which the glyphs were drawn (<see cref="EmSize"/> to an em): text of size s scales them by s / EmSize.
/// A texel's value is 0.5 on the outline, more inside, and reaches 1 or 0 at <see cref="Spread"/> texels from it.
/// </summary>
public sealed record FontFile(float EmSize, float Spread, FontPage[] Pages, Dictionary<string, FontFace> Faces)
{
    public const string FileName = "fonts.json";

    public static FontFile Read(Stream json) => AssetJson.Read(json, AssetJson.Default.FontFile);

    public void Write(Stream json) => AssetJson.Write(json, this, AssetJson.Default.FontFile);
}

/// <summary>One texture with a single channel (an 8-bit grey PNG).</summary>
public sealed record FontPage(string File, int Width, int Height);

/// <summary>Heights are positive; the baseline of the next line lies LineHeight below.</summary>
public sealed record FontFace(float Ascent, float Descent, float LineHeight, float CapHeight, FontGlyph[] Glyphs, FontKerning[] Kerning);

/// <summary>
/// A glyph's rectangle on its page, the distance field's margin included. Its upper left corner is drawn at
/// (Left, Top) from the pen on the baseline, y down. A glyph without an outline has width 0.
/// </summary>
public sealed record FontGlyph(int Code, int Page, int X, int Y, int Width, int Height, float Left, float Top, float Advance);

/// <summary>Added to the advance of First when Second follows.</summary>
public sealed record FontKerning(int First, int Second, float Amount);
