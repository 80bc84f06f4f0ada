/*
 * Draws a fixed set of characters from each typeface as distance fields, lays them out on shared
 * grey pages and gathers the metrics for setting text. Pack first draws in parallel, with the jobs
 * meeting only in a bag, then sorts what they left there, places it and writes the pages. After
 * that it goes through the typefaces again for line metrics and kerning, because the glyph entries
 * need their places first. Advances, metrics and kerning are in texels at an em of 64.
 */
using System.Collections.Concurrent;
using HarfBuzzSharp;
using SkiaSharp;
using Zonkle.Engine.Assets;
using Buffer = HarfBuzzSharp.Buffer;

namespace Zonkle.ArtPacker;

/// <summary>Turns the typefaces of content/fonts into one distance-field atlas. A face is named after its file.</summary>
internal sealed class FontPacker(string fontDirectory, string outputDirectory)
{
    private const float EmSize = 64;

    /// <summary>Wide enough for the outlines of the largest titles, 0.18 em to each side.</summary>
    private const int Spread = 12;

    private const char NoBreakSpace = '\u00A0';
    private const char NarrowNoBreakSpace = '\u202F';

    /// <summary>English, Spanish, French, German, Italian and Brazilian Portuguese, with the signs the game uses.</summary>
    private static readonly int[] Letters =
    [
        .. Enumerable.Range(' ', 95),
        .. Enumerable.Range(NoBreakSpace, 96),
        .. "ŒœŸ‘’‚“”„‹›–—…•−™€".Select(c => (int)c),
        NarrowNoBreakSpace,
    ];

    private sealed record Glyph(string Face, int Code, float Advance, DistanceField? Field);

    public FontFile Pack()
    {
        var files = Directory.GetFiles(fontDirectory, "*.ttf").Order(StringComparer.Ordinal).ToArray();
        // The jobs finish in no fixed order, so whatever is read from the bag is sorted before
        // use.
        var glyphs = new ConcurrentBag<Glyph>();
        Parallel.ForEach(files.SelectMany(file => Letters.Chunk(24).Select(codes => (file, codes))), job => DrawGlyphs(job.file, job.codes, glyphs));

        var drawn = glyphs.Where(g => g.Field != null).OrderBy(g => g.Face, StringComparer.Ordinal).ThenBy(g => g.Code).ToArray();
        // The extra texel each way leaves a gap to the next glyph, so that filtering doesn't blend
        // neighbours. places[i] belongs to drawn[i].
        var (layout, places) = PageLayout.Place([.. drawn.Select(g => (g.Field!.Width + 1, g.Field.Height + 1))]);
        var pages = layout.Heights.Select((height, i) => new FontPage($"fonts-{i}.png", layout.Width, height)).ToArray();
        // Both sides are filtered by the same page and keep their order, so the zip still pairs
        // each glyph with its own place.
        for (var i = 0; i < pages.Length; i++) WritePage(pages[i], drawn.Where((_, g) => places[g].Page == i).Zip(places.Where(p => p.Page == i)));

        var placed = drawn.Zip(places).ToDictionary(p => (p.First.Face, p.First.Code), p => p.Second);
        var faces = new Dictionary<string, FontFace>();
        foreach (var file in files)
        {
            var name = Path.GetFileNameWithoutExtension(file);
            // A glyph without an outline, such as a space, has no entry in placed. The lookup runs
            // only after the field test, and the other branch keeps just the advance.
            var own = glyphs.Where(g => g.Face == name).OrderBy(g => g.Code).Select(g => g.Field is { } field && placed[(name, g.Code)] is var place
                ? new FontGlyph(g.Code, place.Page, place.X, place.Y, field.Width, field.Height, field.Left, field.Top, g.Advance)
                : new FontGlyph(g.Code, 0, 0, 0, 0, 0, 0, 0, g.Advance)).ToArray();
            faces.Add(name, Measure(file, own));
        }
        return new(EmSize, Spread, pages, faces);
    }

    private static void DrawGlyphs(string file, int[] codes, ConcurrentBag<Glyph> glyphs)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        using var typeface = SKTypeface.FromFile(file);
        using var font = new SKFont(typeface, EmSize) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        using var large = new SKFont(typeface, EmSize * DistanceField.Detail) { Hinting = SKFontHinting.None, Subpixel = true };
        foreach (var code in codes)
        {
            // French sets both no-break spaces in numbers and before signs, whether the typeface has them or not.
            var glyph = font.GetGlyph(code is NoBreakSpace or NarrowNoBreakSpace && !font.ContainsGlyph(code) ? ' ' : code);
            // Glyph 0 stands for a missing character; such a code gets no entry, so a face lists
            // only what it can show.
            if (glyph == 0) continue;
            using var path = large.GetGlyphPath(glyph);
            var advance = MathF.Round(font.GetGlyphWidths([glyph])[0], 3);
            glyphs.Add(new(name, code, advance, path is null || path.IsEmpty ? null : DistanceField.Of(path, Spread)));
        }
    }

    private static FontFace Measure(string file, FontGlyph[] glyphs)
    {
        using var typeface = SKTypeface.FromFile(file);
        using var font = new SKFont(typeface, EmSize) { Hinting = SKFontHinting.None };
        var metrics = font.Metrics;
        // Skia counts y downwards, so the ascent is negative: with -60, 16 and a leading of 4, the
        // line is 16 + 60 + 4 = 80 high.
        return new(-metrics.Ascent, metrics.Descent, metrics.Descent - metrics.Ascent + metrics.Leading, metrics.CapHeight, glyphs, FindKerning(file, glyphs));
    }

    private static FontKerning[] FindKerning(string file, FontGlyph[] glyphs)
    {
        using var blob = Blob.FromFile(file);
        using var face = new Face(blob, 0);
        using var font = new Font(face);
        font.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        using var buffer = new Buffer();
        // Ligatures are switched off, because a pair merged into one glyph would pass off its
        // different width as kerning.
        Feature[] plain = [new(new Tag('l', 'i', 'g', 'a'), 0)];
        int Width(params ReadOnlySpan<int> codes)
        {
            // One buffer serves every call, so the last text must go first. Script and direction
            // are guessed from the codepoints, hence after they are added.
            buffer.ClearContents();
            buffer.AddCodepoints(codes);
            buffer.GuessSegmentProperties();
            font.Shape(buffer, plain);
            var width = 0;
            foreach (var position in buffer.GetGlyphPositionSpan()) width += position.XAdvance;
            return width;
        }
        var single = glyphs.ToDictionary(g => g.Code, g => Width(g.Code));
        var inked = glyphs.Where(g => g.Width > 0).ToArray();
        // Kerning is what a pair measures beyond its two characters alone: at 1000 units an em,
        // 1150 - 600 - 600 = -50 becomes -50 * 64 / 1000 = -3.2 texels.
        return
        [
            .. from first in inked
               from second in inked
               let difference = Width(first.Code, second.Code) - single[first.Code] - single[second.Code]
               where difference != 0
               select new FontKerning(first.Code, second.Code, MathF.Round(difference * EmSize / face.UnitsPerEm, 3)),
        ];
    }

    private void WritePage(FontPage page, IEnumerable<(Glyph Glyph, (int Page, int X, int Y) Place)> glyphs)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(page.Width, page.Height, SKColorType.Gray8, SKAlphaType.Opaque));
        // Rows may be longer than the page is wide, so offsets count in RowBytes; at one byte a
        // texel, x is added as it stands.
        var pixels = bitmap.GetPixelSpan();
        pixels.Clear();
        foreach (var (glyph, place) in glyphs)
            for (var y = 0; y < glyph.Field!.Height; y++)
                glyph.Field.Values.AsSpan(y * glyph.Field.Width, glyph.Field.Width).CopyTo(pixels[((place.Y + y) * bitmap.RowBytes + place.X)..]);
        Png.Write(Path.Combine(outputDirectory, page.File), bitmap);
    }
}
