using System.Numerics;
using System.Runtime.InteropServices;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Animation;

/// <summary>
/// Triangles whose corners each hang on one node. Texture coordinates are those of a whole atlas page, y up. Parts
/// with a material of their own are sub-meshes, drawn in their order.
/// </summary>
public sealed class SkinnedMesh
{
    private readonly List<List<int>> _triangles = [];

    public Vector3[] Vertices { get; private set; } = [];

    public Vector2[] TextureCoordinates { get; private set; } = [];

    public Vector3[] Normals { get; set; } = [];

    public Color[] Colors { get; private set; } = [];

    /// <summary>For each vertex the node that carries it.</summary>
    public int[] BoneIndices { get; set; } = [];

    public Matrix4x4[] BindPoses { get; set; } = [];

    public Bounds Bounds { get; private set; }

    public int SubMeshCount { get; private set; }

    public void SetVertices(ReadOnlySpan<Vector3> vertices) => Vertices = Copy(vertices, Vertices);

    public void SetTextureCoordinates(ReadOnlySpan<Vector2> coordinates) => TextureCoordinates = Copy(coordinates, TextureCoordinates);

    /// <summary>Takes colours whose parts run from 0 to 1.</summary>
    public void SetColors(ReadOnlySpan<Vector4> colors)
    {
        if (Colors.Length != colors.Length) Colors = new Color[colors.Length];
        for (int i = 0; i < colors.Length; i++) Colors[i] = Color.FromUnit(colors[i].X, colors[i].Y, colors[i].Z, colors[i].W);
    }

    public void ClearTriangles() => SubMeshCount = 0;

    /// <summary>Adds a sub-mesh and gives its empty list, for three indices a triangle. Lists are reused after a clearing.</summary>
    public List<int> AddSubMesh()
    {
        if (SubMeshCount == _triangles.Count) _triangles.Add([]);
        _triangles[SubMeshCount].Clear();
        return _triangles[SubMeshCount++];
    }

    public ReadOnlySpan<int> GetTriangles(int subMesh) => CollectionsMarshal.AsSpan(_triangles[subMesh]);

    public void RecalculateBounds()
    {
        Bounds = default;
        foreach (Vector3 vertex in Vertices) Bounds = Bounds.Including(new Vector2(vertex.X, vertex.Y));
    }

    private static T[] Copy<T>(ReadOnlySpan<T> source, T[] target)
    {
        if (target.Length != source.Length) return source.ToArray();
        source.CopyTo(target);
        return target;
    }
}
