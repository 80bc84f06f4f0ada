/*
 * Turns one entry of a sprite table into a bitmap and the measures that go with it. Draw finds the
 * area in one of three ways: an exact crop, a piece trimmed to its ink, or the whole group trimmed
 * to its ink. For a whole group the extent isn't known, so it is searched at an eighth of the size
 * first and then at full density. Areas are in texels from the group's origin, and the measures
 * are turned into design pixels at the end.
 */
using SkiaSharp;
using Zonkle.Engine.Assets;

namespace Zonkle.ArtPacker;

/// <summary>A sprite drawn at its density, with the transparent margin cut off.</summary>
internal sealed class SpriteImage
{
    /// <summary>Bounds are first searched in a picture this much smaller.</summary>
    private const int Coarse = 8;

    public required string Name { get; init; }

    /// <summary>Each sprite's edge is repeated this far on its page, so that filtering never mixes in a neighbour.</summary>
    public required int Padding { get; init; }

    public required SKBitmap Bitmap { get; init; }

    /// <summary>Everything but the place on the page.</summary>
    public required AtlasSprite Sprite { get; init; }

    /// <summary>Null for a piece of a drawing in which there is nothing.</summary>
    public static SpriteImage? Draw(string name, SpriteSheet sheet, SpriteEntry entry, Drawing drawing)
    {
        var id = entry.Group ?? name;
        var picture = drawing.Draw(id, entry.Text);
        var density = entry.Density ?? sheet.Density;

        SKRect area; // in texels from the group's origin
        SKBitmap bitmap;
        if (entry.Crop is [var x, var y, var width, var height])
        {
            // Only the size is rounded, as a bitmap needs whole texels; the corner stays where the
            // table puts it. At a density of 4/3, an x of 10 gives 13.33 and a width of 31 gives
            // 41.
            area = SKRect.Create(x * density, y * density, MathF.Round(width * density), MathF.Round(height * density));
            bitmap = Render(picture, area, density);
        }
        else if (entry.Cut is [var cutX, var cutY, var cutWidth, var cutHeight])
        {
            var piece = SKRect.Create(MathF.Round(cutX * density), MathF.Round(cutY * density), MathF.Round(cutWidth * density), MathF.Round(cutHeight * density));
            using var whole = Render(picture, piece, density);
            if (FindInk(whole) is not { } inked) return null;
            inked.Inflate(1, 1);
            // The added margin may not reach beyond the piece, where a neighbouring piece can
            // begin.
            inked.Intersect(whole.Info.Rect);
            area = SKRect.Create(piece.Left + inked.Left, piece.Top + inked.Top, inked.Width, inked.Height);
            // The subset shares the texels of whole, which is disposed at the end of this block,
            // so they are copied into a bitmap of their own.
            bitmap = new SKBitmap();
            using var part = new SKBitmap();
            whole.ExtractSubset(part, inked);
            part.CopyTo(bitmap);
        }
        else
        {
            var rough = FindRoughBounds(picture) ?? throw new ArtException($"The sprite \"{name}\" is empty.");
            var whole = new SKRect(MathF.Floor(rough.Left * density), MathF.Floor(rough.Top * density), MathF.Ceiling(rough.Right * density), MathF.Ceiling(rough.Bottom * density));
            using var untrimmed = Render(picture, whole, density);
            var inked = FindInk(untrimmed) ?? throw new ArtException($"The sprite \"{name}\" is empty.");
            // One transparent texel all round keeps the edge soft when the sprite is turned or scaled.
            inked.Inflate(1, 1);
            area = SKRect.Create(whole.Left + inked.Left, whole.Top + inked.Top, inked.Width, inked.Height);
            // Drawn again rather than cut out, because the added margin may lie outside the first
            // picture.
            bitmap = Render(picture, area, density);
        }

        // With a scale of 1 and a density of 4/3, a texel is 0.75 design pixels, so 40 texels are
        // 30.
        var unit = sheet.Scale / density; // design pixels for a texel
        var pivot = entry.Pivot is [var px, var py] ? new SKPoint(px, py) : drawing.Joint(id);
        var drawn = new SKRect(area.Left * unit, area.Top * unit, area.Right * unit, area.Bottom * unit);
        var box = entry.Box is [var bx, var by, var bw, var bh]
            ? SKRect.Create(bx * sheet.Scale, by * sheet.Scale, bw * sheet.Scale, bh * sheet.Scale)
            : drawn;
        var (pivotX, pivotY) = (pivot.X * sheet.Scale, pivot.Y * sheet.Scale);
        // PivotX and PivotY run from the corner of the box, not of the picture. Borders are given
        // from the box and moved out to the picture's edges: a left border of 10 at scale 1, with
        // a shadow sticking out by 4, becomes 14.
        return new()
        {
            Name = name,
            Padding = entry.Repeat ? 0 : 2,
            Bitmap = bitmap,
            Sprite = new(0, 0, 0, bitmap.Width, bitmap.Height, density / sheet.Scale, Round(drawn.Left - pivotX), Round(drawn.Top - pivotY), Round(box.Width), Round(box.Height))
            {
                PivotX = Round(pivotX - box.Left),
                PivotY = Round(pivotY - box.Top),
                SourceX = Round(pivotX),
                SourceY = Round(pivotY),
                IsOpaque = IsOpaque(bitmap),
                Borders = entry.Borders is [var left, var top, var right, var bottom]
                    ? new(Round(left * sheet.Scale + box.Left - drawn.Left), Round(top * sheet.Scale + box.Top - drawn.Top),
                        Round(right * sheet.Scale + drawn.Right - box.Right), Round(bottom * sheet.Scale + drawn.Bottom - box.Bottom))
                    : null,
            },
        };
    }

    private static SKBitmap Render(SKPicture picture, SKRect area, float density)
    {
        var bitmap = new SKBitmap(new SKImageInfo((int)area.Width, (int)area.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        // The last call acts on a point first. At a density of 4/3 and an area that starts at 10,
        // a point at Reach + 30 in the picture goes to 30, then to 40 texels, then to column 30 of
        // the bitmap.
        canvas.Translate(-area.Left, -area.Top);
        canvas.Scale(density);
        canvas.Translate(-Drawing.Reach, -Drawing.Reach);
        canvas.DrawPicture(picture);
        return bitmap;
    }

    private static unsafe bool IsOpaque(SKBitmap bitmap)
    {
        // Alpha is the highest byte of each texel. One span covers the whole picture, so the rows
        // must follow each other without gaps.
        foreach (var texel in new ReadOnlySpan<uint>((void*)bitmap.GetPixels(), bitmap.Width * bitmap.Height))
            if (texel >> 24 != 255) return false;
        return true;
    }

    private static SKRect? FindRoughBounds(SKPicture picture)
    {
        const int size = 2 * Drawing.Reach / Coarse;
        using var bitmap = Render(picture, SKRect.Create(-size / 2, -size / 2, size, size), 1f / Coarse);
        if (FindInk(bitmap) is not { } ink) return null;
        // One coarse texel more, 8 units, makes up for faint edges that vanish at this size.
        ink.Inflate(1, 1);
        return new((ink.Left - size / 2) * Coarse, (ink.Top - size / 2) * Coarse, (ink.Right - size / 2) * Coarse, (ink.Bottom - size / 2) * Coarse);
    }

    /// <summary>The smallest rectangle that holds every texel that isn't fully transparent.</summary>
    private static unsafe SKRectI? FindInk(SKBitmap bitmap)
    {
        // The starting values lie beyond the opposite edges, so any ink replaces them; a bottom
        // still at -1 means there was none.
        var (left, top, right, bottom) = (bitmap.Width, bitmap.Height, -1, -1);
        for (var y = 0; y < bitmap.Height; y++)
        {
            var row = new ReadOnlySpan<uint>((byte*)bitmap.GetPixels() + (long)y * bitmap.RowBytes, bitmap.Width);
            var first = 0;
            while (first < row.Length && row[first] >> 24 == 0) first++;
            if (first == row.Length) continue;
            var last = row.Length - 1;
            while (row[last] >> 24 == 0) last--;
            (left, right, top, bottom) = (Math.Min(left, first), Math.Max(right, last), Math.Min(top, y), y);
        }
        // The far edges are exclusive: ink in columns 3 to 5 gives 3 and 6, a width of 3.
        return bottom < 0 ? null : new SKRectI(left, top, right + 1, bottom + 1);
    }

    private static float Round(float value) => MathF.Round(value, 3);
}
