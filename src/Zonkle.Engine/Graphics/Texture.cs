namespace Zonkle.Engine.Graphics;

/// <summary>A picture that the display holds; made by <see cref="IDisplay"/>.</summary>
public sealed class Texture(int id, int width, int height)
{
    public int Id { get; } = id;

    public int Width { get; } = width;

    public int Height { get; } = height;
}
