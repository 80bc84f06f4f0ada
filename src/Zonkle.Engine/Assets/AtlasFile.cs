using System.Text.Json.Serialization;

namespace Zonkle.Engine.Assets;

/// <summary>
/// All sprites of the game and the texture pages they lie on: "atlas.json", written by the art packer.
/// Measures are design pixels (1080 x 1920 to a screen, 96 to a world unit, y down), except those named "texel".
/// </summary>
public sealed record AtlasFile(AtlasPage[] Pages, Dictionary<string, AtlasSprite> Sprites)
{
    public const string FileName = "atlas.json";

    public static AtlasFile Read(Stream json) => AssetJson.Read(json, AssetJson.Default.AtlasFile);

    public void Write(Stream json) => AssetJson.Write(json, this, AssetJson.Default.AtlasFile);
}

/// <summary>
/// One texture. Its pixels are premultiplied with alpha: blend with (one, one minus source alpha), and multiply
/// a vertex colour's red, green and blue with its alpha. The small picture has half as many pixels each way; texture
/// coordinates (texel / page size) are the same for both.
/// </summary>
public sealed record AtlasPage(string File, string SmallFile, int Width, int Height);

/// <summary>
/// A sprite's place on its page and in the world. It is drawn as a rectangle of <see cref="DrawnWidth"/> by
/// <see cref="DrawnHeight"/> whose upper left corner lies at (Left, Top) from the pivot; the transparent margin
/// around it is cut off. Width and Height are those of the whole sprite, for layout.
/// </summary>
public sealed record AtlasSprite(
    int Page, int TexelX, int TexelY, int TexelWidth, int TexelHeight, float TexelsPerPixel,
    float Left, float Top, float Width, float Height)
{
    /// <summary>The pivot, measured from the upper left corner of the whole sprite.</summary>
    public float PivotX { get; init; }
    public float PivotY { get; init; }

    /// <summary>
    /// Where the pivot lay in the drawing the sprite was taken from: parts of one drawing fit together when each
    /// is put at this place.
    /// </summary>
    public float SourceX { get; init; }
    public float SourceY { get; init; }

    /// <summary>Set when nothing shows through any of its texels: such a sprite needs no blending.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool IsOpaque { get; init; }

    /// <summary>Borders that keep their size when the sprite is stretched, measured from the drawn rectangle; null if it isn't nine-sliced.</summary>
    public SliceBorders? Borders { get; init; }

    [JsonIgnore] public float DrawnWidth => TexelWidth / TexelsPerPixel;
    [JsonIgnore] public float DrawnHeight => TexelHeight / TexelsPerPixel;
}

public sealed record SliceBorders(float Left, float Top, float Right, float Bottom);
