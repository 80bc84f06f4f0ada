/*
 * Tests the ribbon that is drawn along a ball's path, with its fading ends and the extra corners
 * it gets at a bounce. Two tests use small paths whose corners can be counted, the third sends
 * many random paths through the same code and checks only what must hold for any of them. Build
 * sets the parameters they share, and Contains asks whether the triangles cover a point.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Presentation.Meshes;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Presentation.Meshes;

public sealed class PathRibbonTests
{
    [Fact]
    public void A_straight_path_gives_one_pair_of_corners_a_step_and_fades_in()
    {
        Mesh mesh = Build([new(0f, 0f), new(0f, 1f), new(0f, 2f)], 0);
        // One pair for each of the two steps and one more to close the path. Going up with a width
        // of 1, the left corner is at -0.5 and the right one at 0.5.
        Assert.Equal(2 * 2 + 2, mesh.VertexCount);
        Assert.Equal(new Vector3(-0.5f, 0f, 0f), mesh.Vertices[0]);
        Assert.Equal(new Vector3(0.5f, 0f, 0f), mesh.Vertices[1]);
        Assert.Equal(0, mesh.Colors[0].A);
        Assert.Equal(255, mesh.Colors[2].A);
    }

    [Fact]
    public void A_bounce_gets_a_whole_corner_on_its_outer_side()
    {
        Mesh mesh = Build([new(0f, 0f), new(1f, 0f), new(2f, 0f), new(1f, 0.5f), new(0f, 1f)], 0);
        // Four steps give ten corners as above, and the turn at (2, 0) adds six.
        Assert.Equal(2 * 4 + 2 + 6, mesh.VertexCount);
        // The block beyond the turn.
        Assert.True(Contains(mesh, new Vector2(2.2f, -0.1f)));
        // The corner must not be drawn out into a long spike: 0.8 beyond the turn there is nothing
        // any more.
        Assert.False(Contains(mesh, new Vector2(2.8f, 0f)));
    }

    [Theory]
    [InlineData(12, 0.2f)]
    [InlineData(2, 0.2f)]
    [InlineData(2, 0.02f)]
    [InlineData(2, 0f)]
    public void A_bouncing_path_leaves_no_corner_astray_and_fades_out(int stepsBetweenContacts, float stepLength)
    {
        // A fixed seed gives the same paths in each run, so a failure can be repeated.
        var random = new Random(5);
        for (int run = 0; run < 200; run++)
        {
            var path = new List<DromVector2>();
            var place = new Vector2();
            float angle = 0f;
            for (int i = 0; i < 120; i++)
            {
                path.Add(new DromVector2(place.X, place.Y));
                // One step in so many, on average, turns sharply by up to 6 radians like a bounce.
                // The others bend by 0.4 at most.
                angle += random.Next(stepsBetweenContacts) == 0 ? random.NextSingle() * 6f : random.NextSingle() * 0.4f;
                // About one step in eight is limited to the given length instead of 0.2. With a
                // length of 0 the point is repeated, which leaves a step without direction.
                place += new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * random.NextSingle() * (random.Next(8) == 0 ? stepLength : 0.2f);
            }
            Mesh mesh = Build(path, 5);
            Assert.Equal(0, mesh.Colors[mesh.VertexCount - 1].A);
            foreach (Vector3 corner in mesh.Vertices) Assert.True(float.IsFinite(corner.X) && float.IsFinite(corner.Y));
            foreach (int index in mesh.Indices) Assert.InRange(index, 0, mesh.VertexCount - 1);
        }
    }

    private static Mesh Build(List<DromVector2> path, int fade) => MeshUtil.CreateMeshFromPath(
        new PathMeshCreationParams { path = path, stopIndex = path.Count - 1, width = 1f, height = 1f, fadeEndVertices = fade }, new Mesh());

    /// <summary>
    /// A point is inside a triangle when its signed areas with all three sides have the same sign.
    /// Both signs are accepted, so the winding doesn't matter, and a point exactly on an edge
    /// counts as outside.
    /// </summary>
    private static bool Contains(Mesh mesh, Vector2 point)
    {
        for (int i = 0; i < mesh.IndexCount; i += 3)
        {
            float a = Area(mesh.Indices[i], mesh.Indices[i + 1]);
            float b = Area(mesh.Indices[i + 1], mesh.Indices[i + 2]);
            float c = Area(mesh.Indices[i + 2], mesh.Indices[i]);
            if ((a > 0f && b > 0f && c > 0f) || (a < 0f && b < 0f && c < 0f)) return true;
        }
        return false;

        float Area(int from, int to) => MeshUtil.Signed2DTriArea(At(from), At(to), point);
        Vector2 At(int corner) => new(mesh.Vertices[corner].X, mesh.Vertices[corner].Y);
    }
}
