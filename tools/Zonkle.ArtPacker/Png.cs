/*
 * Encodes a bitmap as a PNG in memory and then saves it, so a failed encoding leaves an existing
 * file untouched.
 */
using SkiaSharp;

namespace Zonkle.ArtPacker;

internal static class Png
{
    /// <summary>Writes the bytes as they stand: premultiplied colours stay so.</summary>
    public static void Write(string file, SKBitmap bitmap)
    {
        // Labelled as premultiplied, colours would be divided by their alpha; Gray8 has none.
        var info = bitmap.ColorType == SKColorType.Gray8 ? bitmap.Info : bitmap.Info.WithAlphaType(SKAlphaType.Unpremul);
        using var pixels = new SKPixmap(info, bitmap.GetPixels(), bitmap.RowBytes);
        using var data = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 4)) ?? throw new IOException($"{file} cannot be encoded.");
        using var output = File.Create(file);
        data.SaveTo(output);
    }
}
