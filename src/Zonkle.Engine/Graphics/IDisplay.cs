using System.Numerics;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine.Graphics;

/// <summary>How a drawing mixes with what is already there. Opaque replaces it, whatever the alpha.</summary>
public enum Blend { Alpha, Additive, Multiply, Opaque }

/// <summary>What one run of triangles is drawn with.</summary>
public readonly record struct DrawState(Texture Texture, Blend Blend = Blend.Alpha, Bounds? Clip = null, bool Repeat = false);

/// <summary>A rectangle of a picture in texels, from its upper left corner.</summary>
public readonly record struct TexelArea(int X, int Y, int Width, int Height);

/// <summary>A view onto the world: where it goes, what it shows and how its colours come out. The viewport is a part of
/// the target, from 0 to 1 with y up.</summary>
public readonly record struct View(Texture? Target, Bounds Viewport, Matrix4x4 Projection, Color? ClearColor, float Saturation = 1f);

/// <summary>
/// The window, as far as the engine knows it. Sizes are in pixels of the frame buffer. The desktop program draws;
/// <see cref="SilentDisplay"/> only counts.
/// </summary>
public interface IDisplay
{
    int Width { get; }

    int Height { get; }

    /// <summary>Of the whole screen, of which the window is a part.</summary>
    int ScreenWidth => Width;

    int ScreenHeight => Height;

    /// <summary>Pixels to a design pixel: 1080 x 1920 of them always fit.</summary>
    float PixelScale => MathF.Min(Width / UiRoot.DesignWidth, Height / UiRoot.DesignHeight);

    /// <summary>Pixels of the frame buffer for each unit of the system's own scale; 2 on high-density screens.</summary>
    float Density { get; }

    /// <summary>Pixels to an inch of the screen; 0 when the screen doesn't tell its size.</summary>
    float DotsPerInch => 0f;

    string DeviceName { get; }

    /// <summary>Who made the graphics device, as far as that is known.</summary>
    string DeviceVendor => "";

    /// <summary>The language and region that the system speaks.</summary>
    string Locale => "en-US";

    /// <summary>Whether the screen may go to sleep while nothing is pressed.</summary>
    bool AllowSleep { get; set; }

    /// <summary>A texture from a PNG file whose pixels are premultiplied with alpha, or from a part of it.</summary>
    Texture LoadTexture(string path, TexelArea? area = null);

    /// <summary>
    /// Decodes a picture file from memory, on any thread. The function that it returns makes the texture: call it once,
    /// on the game's own thread.
    /// </summary>
    /// <exception cref="InvalidDataException">The bytes are no picture, or one of a kind that can't be read.</exception>
    Func<Texture> ReadTexture(byte[] file);

    /// <summary>A texture from rows of four-byte pixels premultiplied with alpha, top row first.</summary>
    Texture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels);

    Texture CreateTarget(int width, int height);

    void Release(Texture texture);

    void BeginView(in View view);

    /// <summary>Draws triangles in world measures of the current view.</summary>
    void Draw(in DrawState state, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indices);

    void EndView();

    /// <summary>Opens a web page in the system's browser; http and https only.</summary>
    void OpenAddress(Uri address);

    /// <summary>Tells the player something outside the window, in the system's own way.</summary>
    void Notify(string text) { }

    /// <summary>Tells the player what the game can't show any more, and waits until it is read.</summary>
    void ShowMessage(string title, string text) { }

    /// <summary>Puts the window out of the way without ending the program.</summary>
    void Minimize() { }

    /// <summary>Brings the window back before the player's eyes.</summary>
    void ComeForward() { }
}
