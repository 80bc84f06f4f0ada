/*
 * Draws the packed sprites whose names contain the filter into a grid, each with its name and size
 * beneath, and saves it as one PNG. Write loads the pages from disk rather than taking the drawn
 * images, so mistakes in packing show up too.
 */
using SkiaSharp;
using Zonkle.Engine.Assets;

namespace Zonkle.ArtPacker;

/// <summary>A picture of all sprites with their names, read back from the packed pages, for people to look through.</summary>
internal static class ContactSheet
{
    private const int Cell = 168, Label = 30, Columns = 9;

    public static void Write(string file, AtlasFile atlas, string packedDirectory, SKTypeface typeface, string filter)
    {
        var sprites = atlas.Sprites.Where(s => s.Key.Contains(filter, StringComparison.Ordinal)).OrderBy(s => s.Value.Page).ThenBy(s => s.Key, StringComparer.Ordinal).ToArray();
        var pages = atlas.Pages.Select(p => Load(Path.Combine(packedDirectory, p.File))).ToArray();
        // The number of rows is rounded up: 10 sprites in 9 columns give 18 / 9 = 2.
        using var sheet = new SKBitmap(Columns * Cell, (sprites.Length + Columns - 1) / Columns * (Cell + Label));
        using var canvas = new SKCanvas(sheet);
        using var font = new SKFont(typeface, 13);
        using var frame = new SKPaint { Color = new(0xFF8A83B8), Style = SKPaintStyle.Stroke };
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Clear(new(0xFF5A5688));
        for (var i = 0; i < sprites.Length; i++)
        {
            var (name, sprite) = sprites[i];
            var cell = SKRect.Create(i % Columns * Cell, i / Columns * (Cell + Label), Cell, Cell);
            canvas.DrawRect(cell.Left, cell.Top, Cell, Cell + Label, frame);
            // Large sprites shrink to leave 4 pixels free on each side, so one 400 wide is scaled
            // by 160 / 400 = 0.4; small ones are never enlarged.
            var scale = Math.Min(1, Math.Min((Cell - 8) / sprite.DrawnWidth, (Cell - 8) / sprite.DrawnHeight));
            var place = SKRect.Create(cell.MidX - sprite.DrawnWidth * scale / 2, cell.MidY - sprite.DrawnHeight * scale / 2, sprite.DrawnWidth * scale, sprite.DrawnHeight * scale);
            canvas.DrawImage(pages[sprite.Page], SKRect.Create(sprite.TexelX, sprite.TexelY, sprite.TexelWidth, sprite.TexelHeight), place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            Write(name, cell.Bottom + 12);
            Write($"{sprite.Width:0} x {sprite.Height:0}", cell.Bottom + 26);

            void Write(string text, float y)
            {
                // The font is shared by all labels, so it goes back to 13 before measuring. A text
                // 324 wide at that size is then drawn at 13 * 162 / 324 = 6.5.
                font.Size = 13;
                font.Size = Math.Min(13, 13 * (Cell - 6) / font.MeasureText(text));
                canvas.DrawText(text, cell.MidX, y, SKTextAlign.Center, font, ink);
            }
        }
        Png.Write(file, sheet);
    }

    private static SKImage Load(string file)
    {
        // Decoding as Unpremul leaves the stored numbers untouched. The same memory is then
        // declared Premul without any arithmetic, so the colours in the file are taken as already
        // multiplied by alpha.
        using var bitmap = SKBitmap.Decode(file, SKBitmap.DecodeBounds(file).WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Unpremul));
        using var pixels = new SKPixmap(bitmap.Info.WithAlphaType(SKAlphaType.Premul), bitmap.GetPixels(), bitmap.RowBytes);
        // The pixels must be copied, because the bitmap that owns them is disposed on return.
        return SKImage.FromPixelCopy(pixels);
    }
}
