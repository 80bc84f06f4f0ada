/*
 * Checks what the painter draws and in which order. Place puts a Marker into the scene that draws
 * nothing but adds its node's name to the shared list _drawn, so after a frame the list shows the
 * order of the Emit calls. The constructor adds the camera that the painter needs to have
 * something to draw for.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Graphics;

public sealed class PainterTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly List<string> _drawn = [];

    public PainterTests() => _content.Host.Scenes.Create("Camera").Add<Camera>();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void Queue_then_distance_then_the_tree_decide_what_lies_above()
    {
        // The markers are created out of order on purpose, so that only sorting can give the
        // expected list. The lower queue goes first, even for the nearest marker at -9; within a
        // queue the greater z goes first.
        Place("late queue", 0f, queue: 3010);
        Place("near", -1f);
        Place("first of two", 0f);
        Place("second of two", 0f);
        Place("far", 5f);
        Place("early queue", -9f, queue: 1000);
        _content.Run(0.02f);
        Assert.Equal(["early queue", "far", "first of two", "second of two", "near", "late queue"], _drawn);

        _drawn.Clear();
        // Both have the same queue and z, so the new place in the tree alone swaps them.
        _content.Host.Scenes.Find("first of two")!.SetParent(_content.Host.Scenes.Create("last of the tree"));
        _content.Run(0.02f);
        Assert.Equal(["second of two", "first of two"], _drawn[2..4]);
    }

    [Fact]
    public void Hidden_things_other_layers_and_what_lies_outside_are_left_out()
    {
        Place("hidden", 0f).Visible = false;
        Place("disabled", 0f).Enabled = false;
        Place("other layer", 0f).Node.Layer = 3;
        Place("outside", 0f).Node.Position = new Vector3(7f, 0f, 0f);
        // The bounds reach beyond the node's position, so at 6 the marker still touches the view,
        // while at 7 it is wholly outside.
        Place("at the rim", 0f).Node.Position = new Vector3(6f, 0f, 0f);
        _content.Host.Scenes.FindComponent<Camera>()!.LayerMask = 1;
        _content.Run(0.02f);
        Assert.Equal(["at the rim"], _drawn);
    }

    [Fact]
    public void A_mesh_drawn_for_one_frame_is_gone_in_the_next()
    {
        var display = (SilentDisplay)_content.Host.Display;
        var mesh = new Mesh();
        mesh.SetSize(3, 3);
        _content.Host.RunFrame(0.02f);
        // Queued between RunFrame and Draw, so that the meshes belong to the picture drawn next.
        _content.Host.Service<Painter>().DrawMesh(mesh, Matrix4x4.Identity, new Material());
        _content.Host.Service<Painter>().DrawMesh(mesh, Matrix4x4.Identity, new Material());
        _content.Host.Draw();
        Assert.Equal(2, display.Triangles);
        _content.Run(0.02f);
        // The count runs on from frame to frame: an unchanged 2 means that nothing was added,
        // where a repeat would give 4.
        Assert.Equal(2, display.Triangles);
    }

    private Marker Place(string name, float z, int queue = Renderer.DefaultQueue)
    {
        Node node = _content.Host.Scenes.Create(name);
        node.LocalPosition = new Vector3(0f, 0f, z);
        // All markers write to the test's one list, in place of the empty one they start with.
        return node.Add<Marker>(marker => (marker.Queue, marker.Drawn) = (queue, _drawn));
    }

    private sealed class Marker : Renderer
    {
        public List<string> Drawn { get; set; } = [];

        public override Bounds? WorldBounds => Bounds.Around(new Vector2(Node.Position.X, Node.Position.Y), Vector2.One);

        public override void Emit(DrawList list) => Drawn.Add(Node.Name);
    }
}
