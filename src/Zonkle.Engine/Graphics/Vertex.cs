using System.Numerics;
using System.Runtime.InteropServices;

namespace Zonkle.Engine.Graphics;

/// <summary>
/// A corner of a triangle. With <see cref="Edge"/> 0 the texture's colour times <see cref="Color"/> is drawn; else the
/// texture is a distance field and the shape ends where the field equals Edge. A texture is used in one way only.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector2 position, Vector2 texture, Color color, float edge = 0f, float softness = 0f)
{
    public Vector2 Position = position;
    public Vector2 Texture = texture;
    public Color Color = color;
    public float Edge = edge;

    /// <summary>Extra blur of a distance field's rim, for soft shadows.</summary>
    public float Softness = softness;
}
