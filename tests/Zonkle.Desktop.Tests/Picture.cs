using System.Numerics;
using Raylib_cs;

namespace Zonkle.Desktop.Tests;

/// <summary>What the window showed.</summary>
public sealed class Picture(Image image)
{
    public int Width => image.Width;

    public int Height => image.Height;

    /// <summary>The colour at a point of the 1080 x 1920 screen, which lies in the window's middle.</summary>
    public Color At(float x, float y)
    {
        float scale = MathF.Min(Width / 1080f, Height / 1920f);
        Vector2 place = new Vector2(Width, Height) * 0.5f + (new Vector2(x, y) - new Vector2(540f, 960f)) * scale;
        return Raylib.GetImageColor(image, (int)place.X, (int)place.Y);
    }

    /// <summary>How many different colours lie in a rectangle: 1 where nothing was drawn.</summary>
    public int ColorsWithin(float left, float top, float width, float height)
    {
        var colors = new HashSet<int>();
        for (float y = top; y < top + height; y += 2f)
            for (float x = left; x < left + width; x += 2f)
                colors.Add(Raylib.ColorToInt(At(x, y)));
        return colors.Count;
    }
}
