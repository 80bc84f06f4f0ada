using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>
/// Triangles that code builds and changes. Texture coordinates run from (0, 0) at the texture's lower left to (1, 1)
/// at its upper right; both windings are drawn.
/// </summary>
public sealed class Mesh
{
    private Vector3[] positions = [];
    private Color[] colors = [];
    private Vector2[] textureCoordinates = [];
    private int[] indices = [];
    private Vertex[] corners = [];

    public string Name { get; set; } = "";

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    public Span<Vector3> Vertices => positions.AsSpan(0, VertexCount);

    public Span<Color> Colors => colors.AsSpan(0, VertexCount);

    public Span<Vector2> TextureCoordinates => textureCoordinates.AsSpan(0, VertexCount);

    /// <summary>Three for each triangle.</summary>
    public Span<int> Indices => indices.AsSpan(0, IndexCount);

    /// <summary>Makes room; what was there stays, so that a mesh refilled every frame allocates nothing.</summary>
    public void SetSize(int vertexCount, int indexCount)
    {
        if (vertexCount > positions.Length)
        {
            int room = Math.Max(vertexCount, positions.Length * 2);
            int old = colors.Length;
            Array.Resize(ref positions, room);
            Array.Resize(ref colors, room);
            Array.Resize(ref textureCoordinates, room);
            Array.Fill(colors, Color.White, old, room - old);
        }
        if (indexCount > indices.Length) Array.Resize(ref indices, Math.Max(indexCount, indices.Length * 2));
        VertexCount = vertexCount;
        IndexCount = indexCount;
    }

    public void Clear() => SetSize(0, 0);

    internal void Emit(DrawList list, in Matrix4x4 toWorld, Material material, Color tint, SpriteLibrary library)
    {
        if (IndexCount == 0) return;
        if (corners.Length < VertexCount) corners = new Vertex[positions.Length];

        Texture texture = library.White;
        Vector2 lowerLeft = Vector2.UnitY;
        var size = new Vector2(1f, -1f);
        if (material.Texture != "")
        {
            if (material.Repeat) texture = library.GetRepeating(material.Texture);
            else
            {
                Sprite sprite = library.Get(material.Texture);
                texture = sprite.Texture;
                lowerLeft = new Vector2(sprite.TextureMin.X, sprite.TextureMax.Y);
                size = new Vector2(sprite.TextureMax.X, sprite.TextureMin.Y) - lowerLeft;
            }
        }
        for (int i = 0; i < VertexCount; i++)
        {
            Vector3 place = Vector3.Transform(positions[i], toWorld);
            corners[i] = new Vertex(
                new Vector2(place.X, place.Y), lowerLeft + (textureCoordinates[i] + material.TextureOffset) * size, colors[i] * tint);
        }
        list.Triangles(new DrawState(texture, material.Blend, Repeat: material.Repeat), corners.AsSpan(0, VertexCount), Indices);
    }
}
