/*
 * Ties a mesh and a material to a node for the painter, which reads Queue and WorldBounds to sort
 * and cull before it calls Emit.
 */
using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>Draws a mesh at its node.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh Mesh { get; set; } = new();

    public Material Material { get; set; } = new();

    /// <summary>The material's own number.</summary>
    public override int Queue
    {
        get => Material.Queue;
        // Writes through to the material, so every renderer sharing it changes queue too.
        set => Material.Queue = value;
    }

    public override Bounds? WorldBounds
    {
        get
        {
            // Null means unknown bounds, so the painter keeps the entry.
            if (Mesh.VertexCount == 0) return null;
            Matrix4x4 toWorld = Node.ToWorld;
            // Starting from a real vertex keeps the world's origin from stretching the box.
            Vector3 first = Vector3.Transform(Mesh.Vertices[0], toWorld);
            var bounds = new Bounds(new Vector2(first.X, first.Y), new Vector2(first.X, first.Y));
            foreach (Vector3 vertex in Mesh.Vertices)
            {
                Vector3 place = Vector3.Transform(vertex, toWorld);
                bounds = bounds.Including(new Vector2(place.X, place.Y));
            }
            return bounds;
        }
    }

    public override void Emit(DrawList list) => Mesh.Emit(list, Node.ToWorld, Material, Material.Tint, Host.Service<SpriteLibrary>());
}
