namespace Zonkle.ArtPacker;

/// <summary>Places rectangles on pages, each as low as it fits above those already placed (a skyline).</summary>
internal sealed class PageLayout
{
    private const int MaxSize = 4096;

    private readonly List<int[]> _skylines = [];
    private readonly List<int> _heights = [];

    private PageLayout(int width) => Width = width;

    /// <summary>Height of each page that was needed.</summary>
    public IReadOnlyList<int> Heights => _heights;

    public int Width { get; }

    /// <summary>
    /// Lays everything out on pages of that width that wastes least. Places are returned in the order of the sizes;
    /// x and y are multiples of 4, so that smaller versions of the page cut between texels.
    /// </summary>
    public static (PageLayout Layout, (int Page, int X, int Y)[] Places) Place(IReadOnlyList<(int Width, int Height)> sizes)
    {
        var order = Enumerable.Range(0, sizes.Count).OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width).ToArray();
        (PageLayout Layout, (int, int, int)[] Places) best = default;
        var (leastTexels, widest) = (long.MaxValue, sizes.Max(s => s.Width));
        for (var width = 256; width <= MaxSize; width += 256)
        {
            if (width < widest) continue;
            var layout = new PageLayout(width);
            var places = new (int, int, int)[sizes.Count];
            foreach (var i in order) places[i] = layout.Add(sizes[i].Width, sizes[i].Height);
            var texels = (long)width * layout.Heights.Sum();
            if (layout.Heights.Count > best.Layout?.Heights.Count || texels >= leastTexels && layout.Heights.Count == best.Layout?.Heights.Count) continue;
            (best, leastTexels) = ((layout, places), texels);
        }
        return best.Layout != null ? best : throw new ArtException($"A sprite is {widest} texels wide, more than a page; give it a lower density.");
    }

    private (int Page, int X, int Y) Add(int width, int height)
    {
        // The skyline is kept in columns of 4 texels.
        var columns = (width + 3) / 4;
        if (height > MaxSize) throw new ArtException($"A sprite is {height} texels high, more than a page; give it a lower density.");
        for (var page = 0; ; page++)
        {
            if (page == _skylines.Count)
            {
                _skylines.Add(new int[Width / 4]);
                _heights.Add(0);
            }
            var skyline = _skylines[page];
            var (bestX, bestY) = (-1, int.MaxValue);
            for (var x = 0; x + columns <= skyline.Length; x++)
            {
                var y = 0;
                for (var i = 0; i < columns && y < bestY; i++) y = Math.Max(y, skyline[x + i]);
                if (y < bestY) (bestX, bestY) = (x, y);
            }
            var top = bestY + (height + 3) / 4 * 4;
            if (top > MaxSize) continue;
            Array.Fill(skyline, top, bestX, columns);
            _heights[page] = Math.Max(_heights[page], top);
            return (page, bestX * 4, bestY);
        }
    }
}
