/*
 * Turns the sprite table into page images and one AtlasFile that says where each sprite lies.
 * Pack() groups the sprites by page name and, in parallel, hands PackedPart a stamp of each
 * group's inputs together with the function that draws it. That function draws the sprites, has
 * PageLayout place them, and writes each page in full and half size. The parts number their pages
 * from 0, so Pack() shifts the numbers when it joins them. Groups share only the fonts, the file
 * stamps and the page counter.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using SkiaSharp;
using Svg.Skia.TypefaceProviders;
using Zonkle.Engine.Assets;

namespace Zonkle.ArtPacker;

/// <summary>
/// Draws every sprite of the table and lays them out on texture pages. Only pages whose drawings or entries changed are
/// drawn again.
/// </summary>
internal sealed class AtlasPacker(string artDirectory, string outputDirectory, string[] fontFiles, string programStamp = "")
{
    private readonly CustomTypefaceProvider[] _fonts = [.. fontFiles.Select(f => new CustomTypefaceProvider(f))];
    /// <summary>
    /// Concurrent because several groups may draw from the same file at once. A stamp is kept as
    /// long as the packer lives, so a later change to the file is not noticed by the same instance.
    /// </summary>
    private readonly ConcurrentDictionary<string, string> _fileStamps = [];
    private int _drawnPages;

    /// <summary>How many pages had to be drawn.</summary>
    public int DrawnPages => _drawnPages;

    public AtlasFile Pack()
    {
        var entries = SpriteTable.ReadAll(artDirectory).Sheets.SelectMany(sheet => sheet.Sprites.Select(e => (Name: e.Key, Sheet: sheet, Entry: e.Value))).ToArray();
        // Names are the keys of the finished atlas. The check comes before the grouping because a
        // single group could not see its double in another.
        if (entries.GroupBy(e => e.Name).FirstOrDefault(g => g.Count() > 1) is { } twice) throw new ArtException($"The sprite \"{twice.Key}\" is in the table twice.");
        // A repeating sprite gets a group of its own under its own name, so that it fills a page
        // alone and can be tiled by wrapping round the page's edge.
        var groups = entries.GroupBy(e => e.Entry.Repeat ? e.Name : e.Sheet.Page).ToArray();
        var parts = new AtlasFile[groups.Length];
        try
        {
            // Each result goes to the slot of its group, so page numbers do not depend on which
            // thread finishes first.
            Parallel.For(0, groups.Length, i => parts[i] = PackedPart<AtlasFile>.Get(outputDirectory, groups[i].Key, StampOf(groups[i]), () => Pack(groups[i].Key, [.. groups[i]])).Content);
        }
        catch (AggregateException mistakes) when (mistakes.Flatten().InnerExceptions is var all && all.All(m => m is ArtException))
        {
            // Flatten is needed because drawing runs a parallel loop inside this one, which wraps
            // its mistakes once more. If any of them is not an ArtException, the
            // AggregateException passes through with its details.
            throw new ArtException(string.Join(' ', all.Select(m => m.Message)));
        }

        var pages = new List<AtlasPage>();
        var sprites = new SortedDictionary<string, AtlasSprite>(StringComparer.Ordinal);
        foreach (var part in parts)
        {
            // The offset is the number of pages already added, so the part's own pages may only be
            // added afterwards. After a first part with 2 pages, page 0 of the next becomes 2.
            foreach (var (name, sprite) in part.Sprites) sprites.Add(name, sprite with { Page = pages.Count + sprite.Page });
            pages.AddRange(part.Pages);
        }
        return new([.. pages], new(sprites));
    }

    /// <summary>
    /// Whatever can change a pixel or an entry has to go into the stamp, or an outdated page would
    /// be kept. The fonts count only for groups with text, so a new font leaves the others alone.
    /// </summary>
    private string StampOf(IEnumerable<(string Name, SpriteSheet Sheet, SpriteEntry Entry)> entries) => InputStamp.Of(
    [
        programStamp,
        .. entries.Select(e => $"{e.Name} {e.Sheet.Scale} {e.Sheet.Density} {JsonSerializer.Serialize(e.Entry)}"),
        .. entries.Select(e => e.Sheet.File).Distinct().Select(file => _fileStamps.GetOrAdd(file, f => InputStamp.OfFiles([Path.Combine(artDirectory, f)]))),
        .. entries.Any(e => e.Entry.Text) ? [InputStamp.OfFiles(fontFiles)] : Array.Empty<string>(),
    ]);

    /// <summary>Draws what shares a page name; pages are counted from 0.</summary>
    private (AtlasFile Atlas, IEnumerable<string> Files) Pack(string name, (string Name, SpriteSheet Sheet, SpriteEntry Entry)[] entries)
    {
        var drawings = entries.Select(e => e.Sheet.File).Distinct().ToDictionary(f => f, f => new Drawing(Path.Combine(artDirectory, f), _fonts));
        // The slots keep the order of the entries whatever the threads do; entries that yield no
        // image stay null and are dropped below.
        var drawn = new SpriteImage?[entries.Length];
        Parallel.For(0, drawn.Length, i => drawn[i] = SpriteImage.Draw(entries[i].Name, entries[i].Sheet, entries[i].Entry, drawings[entries[i].Sheet.File]));
        SpriteImage[] images = [.. drawn.OfType<SpriteImage>()];

        // The space asked for includes the padding on both sides, so neighbours cannot run into
        // each other's borders.
        var (layout, places) = PageLayout.Place([.. images.Select(i => (i.Bitmap.Width + 2 * i.Padding, i.Bitmap.Height + 2 * i.Padding))]);
        // Without padding the image has to fill the page exactly, since any strip left over would
        // show as a gap at each repetition.
        if (images[0].Padding == 0 && (layout.Width != images[0].Bitmap.Width || layout.Heights[0] != images[0].Bitmap.Height))
            throw new ArtException($"The sprite \"{name}\" repeats: it must be a multiple of 256 texels wide and of 4 high.");
        // The atlas points at the drawing itself, past the padding: placed at 10 with a padding of
        // 2, it starts at 12.
        var sprites = images.Zip(places).ToDictionary(
            i => i.First.Name,
            i => i.First.Sprite with { Page = i.Second.Page, TexelX = i.Second.X + i.First.Padding, TexelY = i.Second.Y + i.First.Padding });
        var pages = layout.Heights.Select((height, p) => new AtlasPage($"{name}-{p}.png", $"{name}-{p}-small.png", layout.Width, height)).ToArray();
        Parallel.For(0, pages.Length, p => WritePage(pages[p], images.Where((_, i) => places[i].Page == p).Select(m => (m, sprites[m.Name]))));
        // Only now, since WritePage reads these bitmaps and the loop above returns when all pages
        // are written.
        foreach (var image in images) image.Bitmap.Dispose();
        // Other groups may be adding their pages at the same moment.
        Interlocked.Add(ref _drawnPages, pages.Length);
        return (new(pages, sprites), pages.SelectMany(p => new[] { p.File, p.SmallFile }));
    }

    private void WritePage(AtlasPage page, IEnumerable<(SpriteImage Image, AtlasSprite Sprite)> members)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(page.Width, page.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        foreach (var (image, sprite) in members) Copy(image.Bitmap, bitmap, sprite.TexelX, sprite.TexelY, image.Padding);
        Png.Write(Path.Combine(outputDirectory, page.File), bitmap);
        using var small = Halve(bitmap);
        Png.Write(Path.Combine(outputDirectory, page.SmallFile), small);
    }

    /// <summary>
    /// Copies the image and repeats its outermost texels into the padding, so that smoothing at the
    /// edge does not pick up a neighbour. With a padding of 2 the row a b c becomes a a a b c c c,
    /// and the clamped y does the same above and below. Both bitmaps must have four bytes to a
    /// texel.
    /// </summary>
    private static unsafe void Copy(SKBitmap source, SKBitmap page, int left, int top, int padding)
    {
        for (var y = -padding; y < source.Height + padding; y++)
        {
            var from = new ReadOnlySpan<uint>((byte*)source.GetPixels() + (long)Math.Clamp(y, 0, source.Height - 1) * source.RowBytes, source.Width);
            var to = new Span<uint>((byte*)page.GetPixels() + (long)(top + y) * page.RowBytes + (left - padding) * 4, source.Width + 2 * padding);
            from.CopyTo(to[padding..]);
            to[..padding].Fill(from[0]);
            to[^padding..].Fill(from[^1]);
        }
    }

    /// <summary>
    /// Makes each texel the mean of a square of four. The colours are already multiplied by alpha,
    /// so transparent texels do not tint the result. An odd last row or column would be dropped.
    /// </summary>
    private static unsafe SKBitmap Halve(SKBitmap page)
    {
        var small = new SKBitmap(page.Info.WithSize(page.Width / 2, page.Height / 2));
        for (var y = 0; y < small.Height; y++)
        {
            var upper = (byte*)page.GetPixels() + 2L * y * page.RowBytes;
            var lower = upper + page.RowBytes;
            var to = (byte*)small.GetPixels() + (long)y * small.RowBytes;
            // Two texels are read for each one written, hence steps of 8 and 4 bytes. Adding 2
            // before dividing rounds to the nearest: 10, 11, 11 and 11 give 45 / 4 = 11, not 10.
            for (var x = 0; x < small.Width; x++, upper += 8, lower += 8, to += 4)
                for (var channel = 0; channel < 4; channel++)
                    to[channel] = (byte)((upper[channel] + upper[channel + 4] + lower[channel] + lower[channel + 4] + 2) / 4);
        }
        return small;
    }
}
