using System.Numerics;
using Zonkle.Engine.Assets;

namespace Zonkle.Engine.Graphics;

/// <summary>A picture of the atlas, in world units around its pivot, y up.</summary>
public sealed class Sprite
{
    /// <summary>Design pixels to a world unit: a portrait screen of 1080 x 1920 shows 11.25 x 20 units.</summary>
    public const float PixelsPerUnit = 96f;

    internal Sprite(string name, SpritePage page, AtlasSprite source)
    {
        Name = name;
        Page = page;
        Source = source;
        TextureMin = new Vector2((float)source.TexelX / page.File.Width, (float)source.TexelY / page.File.Height);
        TextureMax = new Vector2((float)(source.TexelX + source.TexelWidth) / page.File.Width, (float)(source.TexelY + source.TexelHeight) / page.File.Height);
        Drawn = new Bounds(
            new Vector2(source.Left, -source.Top - source.DrawnHeight) / PixelsPerUnit,
            new Vector2(source.Left + source.DrawnWidth, -source.Top) / PixelsPerUnit);
        Whole = new Bounds(
            new Vector2(-source.PivotX, source.PivotY - source.Height) / PixelsPerUnit,
            new Vector2(source.Width - source.PivotX, source.PivotY) / PixelsPerUnit);
        if (source.Borders is { } borders)
            Borders = new Vector4(borders.Left, borders.Top, borders.Right, borders.Bottom) / PixelsPerUnit;
    }

    public string Name { get; }

    /// <summary>The texture that it lies on.</summary>
    public Texture Texture => Page.Texture;

    /// <summary>The upper left corner on the texture, from 0 to 1.</summary>
    public Vector2 TextureMin { get; }

    /// <summary>The lower right corner on the texture.</summary>
    public Vector2 TextureMax { get; }

    /// <summary>What is drawn: the transparent margin is cut off.</summary>
    public Bounds Drawn { get; }

    /// <summary>The whole sprite, for layout.</summary>
    public Bounds Whole { get; }

    /// <summary>Left, top, right and bottom borders that keep their size when the sprite is stretched; null for none.</summary>
    public Vector4? Borders { get; }

    /// <summary>The entry of the atlas; its measures are design pixels.</summary>
    public AtlasSprite Source { get; }

    internal SpritePage Page { get; }

    /// <summary>Set for the square that stands in for a picture that doesn't exist.</summary>
    internal bool IsPlaceholder { get; init; }

    public override string ToString() => Name;
}
