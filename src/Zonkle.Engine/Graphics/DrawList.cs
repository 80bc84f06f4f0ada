using System.Numerics;
using System.Runtime.InteropServices;

namespace Zonkle.Engine.Graphics;

/// <summary>Gathers triangles and hands them to the display in as few runs as their states allow.</summary>
public sealed class DrawList(IDisplay display)
{
    private readonly List<Vertex> _vertices = new(4096);
    private readonly List<int> _indices = new(8192);
    private DrawState _state;

    /// <summary>Runs handed over since the start; for measurements.</summary>
    public long Runs { get; private set; }

    /// <summary>Four corners around a rectangle, two triangles.</summary>
    public void Quad(in DrawState drawState, in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        int first = Begin(drawState);
        _vertices.Add(a);
        _vertices.Add(b);
        _vertices.Add(c);
        _vertices.Add(d);
        _indices.Add(first);
        _indices.Add(first + 1);
        _indices.Add(first + 2);
        _indices.Add(first);
        _indices.Add(first + 2);
        _indices.Add(first + 3);
    }

    public void Triangles(in DrawState drawState, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> order)
    {
        int first = Begin(drawState);
        _vertices.AddRange(corners);
        foreach (int index in order) _indices.Add(first + index);
    }

    /// <summary>A rectangle of a texture (its corners given from 0 to 1, top left first) under a node's transformation.</summary>
    public void Picture(in DrawState drawState, in Matrix4x4 toWorld, Bounds local, Vector2 textureMin, Vector2 textureMax, Color color)
    {
        Quad(drawState,
            new Vertex(Vector2.Transform(new Vector2(local.Min.X, local.Max.Y), toWorld), textureMin, color),
            new Vertex(Vector2.Transform(local.Max, toWorld), new Vector2(textureMax.X, textureMin.Y), color),
            new Vertex(Vector2.Transform(new Vector2(local.Max.X, local.Min.Y), toWorld), textureMax, color),
            new Vertex(Vector2.Transform(local.Min, toWorld), new Vector2(textureMin.X, textureMax.Y), color));
    }

    /// <summary>Hands over what was gathered.</summary>
    public void Flush()
    {
        if (_indices.Count > 0)
        {
            display.Draw(_state, CollectionsMarshal.AsSpan(_vertices), CollectionsMarshal.AsSpan(_indices));
            Runs++;
        }
        _vertices.Clear();
        _indices.Clear();
    }

    private int Begin(in DrawState drawState)
    {
        if (drawState != _state)
        {
            Flush();
            _state = drawState;
        }
        return _vertices.Count;
    }
}
