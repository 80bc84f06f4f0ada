/*
 * Tests the helpers that build meshes from paths, and the crossing of two segments. The mesh tests
 * pass in short paths with round numbers and compare corners, texture coordinates and indices with
 * values worked out by hand. Others only demand finite corners, since a division by a zero length
 * would spread NaN or infinity through the mesh.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Presentation.Meshes;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Presentation.Meshes;

public sealed class MeshUtilTests
{
    private static readonly Vector2[] Corners = [new(0f, 1f), new(1f, 1f), new(0f, 0f), new(1f, 0f)];

    [Fact]
    public void A_ribbon_lies_along_its_path_in_the_nodes_own_measures()
    {
        using var game = new TestGame();
        Node node = game.Host.Scenes.Create("Ribbon");
        node.Position = new Vector3(1f, 0f, 3f);
        node.LocalScale = new Vector3(2f);

        Mesh mesh = MeshUtil.CreateMeshAlongPath([Vector3.Zero, new Vector3(4f, 0f, 0f)], 2f, node, new Vector2(0f, 0.5f), Vector2.One);

        // World corners are moved by the node's position and divided by its scale: (0, 1) becomes
        // ((0 - 1) / 2, 1 / 2) = (-0.5, 0.5). The node's Z of 3 has no influence, the ribbon stays
        // at 0.
        Assert.Equal([new(-0.5f, 0.5f, 0f), new(-0.5f, -0.5f, 0f), new(1.5f, -0.5f, 0f), new(1.5f, 0.5f, 0f)], mesh.Vertices.ToArray());
        Assert.Equal([new(0f, 1f), new(0f, 0.5f), new(1f, 0.5f), new(1f, 1f)], mesh.TextureCoordinates.ToArray());
        Assert.Equal([0, 1, 2, 0, 2, 3], mesh.Indices.ToArray());
    }

    [Fact]
    public void The_shorter_side_of_a_strip_goes_on_straight()
    {
        DromVector2[] left = [new(0f, 0f), new(0f, 1f), new(0f, 2f), new(0f, 3f), new(0f, 4f)];
        DromVector2[] right = [new(1f, 0f), new(1f, 1f), new(1f, 1.5f)];

        Mesh mesh = MeshUtil.CreateMeshFromTwoPaths(
            left, right, Color.White, Color.Clear, Corners[0], Corners[1], Corners[2], Corners[3], 0.25f, 4f, new Mesh());

        // Each row has two corners, so the fifth has numbers 8 and 9. The right path ends at (1,
        // 1.5) but must go on straight up to the height of the left one. Both corners stand 0.25
        // inside their paths.
        Assert.Equal(new Vector3(0.25f, 4f, 0f), mesh.Vertices[8]);
        Assert.Equal(new Vector3(0.75f, 4f, 0f), mesh.Vertices[9]);
        Assert.Equal(Color.Clear, mesh.Colors[9]);
        Assert.All(mesh.Vertices.ToArray(), vertex => Assert.True(float.IsFinite(vertex.X) && float.IsFinite(vertex.Y)));
    }

    [Fact]
    public void Repeated_points_leave_no_holes_in_a_strip()
    {
        // The first two points are the same, so the step between them has no direction of its own.
        DromVector2[] path = [new(0f, 0f), new(0f, 0f), new(0f, 1f)];
        Mesh mesh = MeshUtil.CreateMeshFromTwoPaths(
            path, path, Color.White, Color.White, Corners[0], Corners[1], Corners[2], Corners[3], 1f, 1f, new Mesh());
        Assert.All(mesh.Vertices.ToArray(), vertex => Assert.True(float.IsFinite(vertex.X)));
    }

    /// <summary>
    /// The diagonals of a square cross at (1, 1). Segments that merely touch at their ends, and
    /// parallel ones, don't count as crossing and must leave the point as it was.
    /// </summary>
    [Theory]
    [InlineData(0f, 0f, 2f, 2f, 0f, 2f, 2f, 0f, true)]
    [InlineData(0f, 0f, 1f, 1f, 1f, 1f, 2f, 0f, false)]
    [InlineData(0f, 0f, 1f, 0f, 0f, 1f, 1f, 1f, false)]
    public void Segments_cross_at_a_point_inside_both(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy, bool cross)
    {
        Vector2 point = default;
        Assert.Equal(cross, MeshUtil.Test2DSegmentSegment(ref point, new(ax, ay), new(bx, by), new(cx, cy), new(dx, dy)));
        Assert.Equal(cross ? Vector2.One : default, point);
    }
}
