using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Animation;

/// <summary>Draws a mesh whose corners follow nodes. Its queue is that of its first material, which others may share.</summary>
public sealed class SkinnedMeshRenderer : Renderer, IColored
{
    private Vertex[] _corners = [];

    public SkinnedMesh? SharedMesh { get; set; }

    /// <summary>The nodes that the mesh's bone indices refer to.</summary>
    public Node[] Bones { get; set; } = [];

    /// <summary>One for each sub-mesh; as its texture it names any sprite on the atlas page.</summary>
    public Material[] Materials { get; set; } = [];

    public Color Color { get; set; } = Color.White;

    public override int Queue
    {
        get => Materials.Length > 0 && Materials[0].Queue >= 0 ? Materials[0].Queue : base.Queue;
        set => base.Queue = value;
    }

    public override void Emit(DrawList list)
    {
        if (SharedMesh is not { } mesh) return;
        Color tint = Color.Faded(GroupAlpha);
        if (tint.A == 0) return;
        int count = mesh.Vertices.Length;
        if (_corners.Length < count) _corners = new Vertex[count];
        for (int i = 0; i < count; i++)
        {
            int bone = mesh.BoneIndices[i];
            Vector3 place = Vector3.Transform(Vector3.Transform(mesh.Vertices[i], mesh.BindPoses[bone]), Bones[bone].ToWorld);
            Vector2 texture = mesh.TextureCoordinates[i];
            _corners[i] = new Vertex(new Vector2(place.X, place.Y), new Vector2(texture.X, 1f - texture.Y), mesh.Colors[i] * tint);
        }
        var library = Host.Service<SpriteLibrary>();
        for (int i = 0; i < mesh.SubMeshCount && i < Materials.Length; i++)
        {
            Material material = Materials[i];
            var state = new DrawState(library.Get(material.Texture).Texture, material.Blend, Clip);
            list.Triangles(state, _corners.AsSpan(0, count), mesh.GetTriangles(i));
        }
    }
}
