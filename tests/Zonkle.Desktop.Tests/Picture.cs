using System.Numerics;
using SDL;
using Zonkle.Engine.Graphics;
using static SDL.SDL3;

namespace Zonkle.Desktop.Tests;

/// <summary>What the window showed.</summary>
public sealed unsafe class Picture
{
    private readonly SDL_Surface* _image;

    public Picture(string file)
    {
        _image = SDL_LoadPNG(file);
        if (_image == null) throw new FileNotFoundException(SDL_GetError(), file);
    }

    public int Width => _image->w;

    public int Height => _image->h;

    /// <summary>The colour at a point of the 1080 x 1920 screen, which lies in the window's middle.</summary>
    public Color At(float x, float y)
    {
        float scale = MathF.Min(Width / 1080f, Height / 1920f);
        Vector2 place = new Vector2(Width, Height) * 0.5f + (new Vector2(x, y) - new Vector2(540f, 960f)) * scale;
        byte r, g, b, a;
        SDL_ReadSurfacePixel(_image, (int)place.X, (int)place.Y, &r, &g, &b, &a);
        return new Color(r, g, b, a);
    }

    /// <summary>How many different colours lie in a rectangle: 1 where nothing was drawn.</summary>
    public int ColorsWithin(float left, float top, float width, float height)
    {
        var colors = new HashSet<Color>();
        for (float y = top; y < top + height; y += 2f)
            for (float x = left; x < left + width; x += 2f)
                colors.Add(At(x, y));
        return colors.Count;
    }
}
