/*
 * Holds triangles in growable arrays that callers fill through spans and Emit turns into
 * world-space corners for a DrawList. Call SetSize first and take the spans afterwards, because
 * growth replaces the arrays and leaves older spans on the old ones. The material picks the
 * texture and how coordinates map onto it.
 */
using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>
/// Triangles that code builds and changes. Texture coordinates run from (0, 0) at the texture's lower left to (1, 1)
/// at its upper right; both windings are drawn.
/// </summary>
public sealed class Mesh
{
    /// <summary>
    /// The three vertex arrays keep equal lengths, which may exceed VertexCount.
    /// </summary>
    private Vector3[] _positions = [];
    private Color[] _colors = [];
    private Vector2[] _textureCoordinates = [];
    private int[] _indices = [];
    private Vertex[] _corners = [];

    public string Name { get; set; } = "";

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    public Span<Vector3> Vertices => _positions.AsSpan(0, VertexCount);

    public Span<Color> Colors => _colors.AsSpan(0, VertexCount);

    public Span<Vector2> TextureCoordinates => _textureCoordinates.AsSpan(0, VertexCount);

    /// <summary>Three for each triangle.</summary>
    public Span<int> Indices => _indices.AsSpan(0, IndexCount);

    /// <summary>Makes room; what was there stays, so that a mesh refilled every frame allocates nothing.</summary>
    public void SetSize(int vertexCount, int indexCount)
    {
        if (vertexCount > _positions.Length)
        {
            // At least doubling spares a copy for each added vertex: going from 100 to 101 makes
            // room for 200.
            int room = Math.Max(vertexCount, _positions.Length * 2);
            int old = _colors.Length;
            Array.Resize(ref _positions, room);
            Array.Resize(ref _colors, room);
            Array.Resize(ref _textureCoordinates, room);
            // Only new places turn white; colours from an earlier, larger filling return when the
            // count grows again.
            Array.Fill(_colors, Color.White, old, room - old);
        }
        if (indexCount > _indices.Length) Array.Resize(ref _indices, Math.Max(indexCount, _indices.Length * 2));
        VertexCount = vertexCount;
        IndexCount = indexCount;
    }

    public void Clear() => SetSize(0, 0);

    internal void Emit(DrawList list, in Matrix4x4 toWorld, Material material, Color tint, SpriteLibrary library)
    {
        if (IndexCount == 0) return;
        // Sized by capacity rather than count, so it is replaced no more often than the vertex
        // arrays grow.
        if (_corners.Length < VertexCount) _corners = new Vertex[_positions.Length];

        Texture texture = library.White;
        // Mesh coordinates run upwards but texture rows run downwards, so v is flipped: 0.25 lands
        // at 1 - 0.25 = 0.75.
        Vector2 lowerLeft = Vector2.UnitY;
        var size = new Vector2(1f, -1f);
        if (material.Texture != "")
        {
            if (material.Repeat) texture = library.GetRepeating(material.Texture);
            else
            {
                Sprite sprite = library.Get(material.Texture);
                texture = sprite.Texture;
                // For a sprite from (0.5, 0.25) to (0.75, 0.5), this is (0.5, 0.5) and size (0.25,
                // -0.25), so (1, 1) lands at (0.75, 0.25).
                lowerLeft = new Vector2(sprite.TextureMin.X, sprite.TextureMax.Y);
                size = new Vector2(sprite.TextureMax.X, sprite.TextureMin.Y) - lowerLeft;
            }
        }
        for (int i = 0; i < VertexCount; i++)
        {
            Vector3 place = Vector3.Transform(_positions[i], toWorld);
            _corners[i] = new Vertex(
                new Vector2(place.X, place.Y), lowerLeft + (_textureCoordinates[i] + material.TextureOffset) * size, _colors[i] * tint);
        }
        list.Triangles(new DrawState(texture, material.Blend, Repeat: material.Repeat), _corners.AsSpan(0, VertexCount), Indices);
    }
}
