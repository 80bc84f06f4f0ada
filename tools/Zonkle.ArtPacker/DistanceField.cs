using SkiaSharp;

namespace Zonkle.ArtPacker;

/// <summary>
/// For each texel the distance of its centre from an outline: 128 on it, more inside. Left and Top are those of
/// the upper left corner from the outline's origin.
/// </summary>
internal sealed record DistanceField(int Left, int Top, int Width, int Height, byte[] Values)
{
    /// <summary>The outline is drawn this much larger than the field; odd, so that a texel's centre is that of a pixel.</summary>
    public const int Detail = 9;

    public static DistanceField Of(SKPath path, int spread)
    {
        var bounds = path.TightBounds;
        var left = (int)MathF.Floor(bounds.Left / Detail) - spread;
        var top = (int)MathF.Floor(bounds.Top / Detail) - spread;
        var width = (int)MathF.Ceiling(bounds.Right / Detail) + spread - left;
        var height = (int)MathF.Ceiling(bounds.Bottom / Detail) + spread - top;

        using var bitmap = new SKBitmap(new SKImageInfo(width * Detail, height * Detail, SKColorType.Alpha8, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        using (var paint = new SKPaint { IsAntialias = false })
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Translate(-left * Detail, -top * Detail);
            canvas.DrawPath(path, paint);
        }
        var fromInside = Distances(bitmap, width, height, inside: true);
        var fromOutside = Distances(bitmap, width, height, inside: false);
        var values = new byte[width * height];
        for (var i = 0; i < values.Length; i++)
        {
            // The outline runs half a pixel from the centre of the nearest pixel beyond it.
            var distance = fromInside[i] > 0 ? 0.5f - fromInside[i] : fromOutside[i] - 0.5f;
            values[i] = (byte)Math.Clamp(MathF.Round(127.5f + 127.5f * distance / (Detail * spread)), 0, 255);
        }
        return new(left, top, width, height, values);
    }

    /// <summary>
    /// Exact distance, in pixels, from each texel's centre to the nearest pixel that is inside (or outside) the shape:
    /// first along the columns, then along each needed row by the lower envelope of the columns' parabolas.
    /// </summary>
    private static float[] Distances(SKBitmap shape, int width, int height, bool inside)
    {
        const float far = 1e10f;
        var (columns, rows) = (shape.Width, shape.Height);
        var pixels = shape.GetPixelSpan();
        var squared = new float[columns * height];
        var column = new float[rows];
        for (var x = 0; x < columns; x++)
        {
            var last = far;
            for (var y = 0; y < rows; y++) column[y] = last = pixels[y * shape.RowBytes + x] > 127 == inside ? 0 : last + 1;
            last = far;
            for (var y = rows - 1; y >= 0; y--)
            {
                last = Math.Min(column[y], last + 1);
                if (y % Detail == Detail / 2) squared[y / Detail * columns + x] = last * last;
            }
        }

        var result = new float[width * height];
        var vertices = new int[columns];
        var borders = new float[columns + 1];
        for (var row = 0; row < height; row++)
        {
            var heights = squared.AsSpan(row * columns, columns);
            var k = 0;
            (vertices[0], borders[0], borders[1]) = (0, float.NegativeInfinity, float.PositiveInfinity);
            for (var q = 1; q < columns; q++)
            {
                float crossing;
                while ((crossing = (heights[q] - heights[vertices[k]] + (float)q * q - (float)vertices[k] * vertices[k]) / (2 * (q - vertices[k]))) <= borders[k]) k--;
                k++;
                (vertices[k], borders[k], borders[k + 1]) = (q, crossing, float.PositiveInfinity);
            }
            k = 0;
            for (var texel = 0; texel < width; texel++)
            {
                var x = texel * Detail + Detail / 2;
                while (borders[k + 1] < x) k++;
                result[row * width + texel] = MathF.Sqrt((float)(x - vertices[k]) * (x - vertices[k]) + heights[vertices[k]]);
            }
        }
        return result;
    }
}
