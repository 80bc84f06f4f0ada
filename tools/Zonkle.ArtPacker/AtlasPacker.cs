using SkiaSharp;
using Svg.Skia.TypefaceProviders;
using Zonkle.Engine.Assets;

namespace Zonkle.ArtPacker;

/// <summary>Draws every sprite of the table and lays them out on texture pages.</summary>
internal sealed class AtlasPacker(string artDirectory, string outputDirectory, CustomTypefaceProvider[] fonts)
{
    public AtlasFile Pack()
    {
        var table = SpriteTable.ReadAll(artDirectory);
        var images = Draw(table);
        var pages = new List<AtlasPage>();
        var sprites = new SortedDictionary<string, AtlasSprite>(StringComparer.Ordinal);
        var writing = new List<Action>();
        foreach (var group in images.GroupBy(i => i.Page))
        {
            var members = group.ToArray();
            var (layout, places) = PageLayout.Place([.. members.Select(i => (i.Bitmap.Width + 2 * i.Padding, i.Bitmap.Height + 2 * i.Padding))]);
            if (members[0].Padding == 0 && (layout.Width != members[0].Bitmap.Width || layout.Heights[0] != members[0].Bitmap.Height))
                throw new ArtException($"The sprite \"{members[0].Name}\" repeats: it must be a multiple of 256 texels wide and of 4 high.");
            var firstPage = pages.Count;
            for (var i = 0; i < members.Length; i++)
                sprites.Add(members[i].Name, members[i].Sprite with { Page = firstPage + places[i].Page, TexelX = places[i].X + members[i].Padding, TexelY = places[i].Y + members[i].Padding });
            for (var p = 0; p < layout.Heights.Count; p++)
            {
                var page = new AtlasPage($"{group.Key}-{p}.png", $"{group.Key}-{p}-small.png", layout.Width, layout.Heights[p]);
                pages.Add(page);
                var number = p;
                writing.Add(() => WritePage(page, members.Where((_, i) => places[i].Page == number).Select(m => (m, sprites[m.Name]))));
            }
        }
        Parallel.ForEach(writing, write => write());
        foreach (var image in images) image.Bitmap.Dispose();
        return new([.. pages], new(sprites));
    }

    private SpriteImage[] Draw(SpriteTable table)
    {
        var jobs = table.Sheets.SelectMany(sheet =>
        {
            var drawing = new Drawing(Path.Combine(artDirectory, sheet.File), fonts);
            return sheet.Sprites.Select(entry => (entry.Key, sheet, entry.Value, drawing));
        }).ToArray();
        if (jobs.GroupBy(j => j.Key).FirstOrDefault(g => g.Count() > 1) is { } twice) throw new ArtException($"The sprite \"{twice.Key}\" is in the table twice.");
        var images = new SpriteImage[jobs.Length];
        try
        {
            Parallel.For(0, jobs.Length, i => images[i] = SpriteImage.Draw(jobs[i].Key, jobs[i].sheet, jobs[i].Value, jobs[i].drawing));
        }
        catch (AggregateException mistakes) when (mistakes.InnerExceptions.All(m => m is ArtException))
        {
            throw new ArtException(string.Join(' ', mistakes.InnerExceptions.Select(m => m.Message)));
        }
        return images;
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

    private static unsafe SKBitmap Halve(SKBitmap page)
    {
        var small = new SKBitmap(page.Info.WithSize(page.Width / 2, page.Height / 2));
        for (var y = 0; y < small.Height; y++)
        {
            var upper = (byte*)page.GetPixels() + 2L * y * page.RowBytes;
            var lower = upper + page.RowBytes;
            var to = (byte*)small.GetPixels() + (long)y * small.RowBytes;
            for (var x = 0; x < small.Width; x++, upper += 8, lower += 8, to += 4)
                for (var channel = 0; channel < 4; channel++)
                    to[channel] = (byte)((upper[channel] + upper[channel + 4] + lower[channel] + lower[channel + 4] + 2) / 4);
        }
        return small;
    }
}
