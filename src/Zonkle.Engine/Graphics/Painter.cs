using System.Numerics;
using System.Runtime.InteropServices;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Graphics;

/// <summary>Draws the scene: for each camera, by depth, the renderers of its layers in their shared order.</summary>
public sealed class Painter : IFrameService
{
    private readonly List<Camera> cameras = [];
    private readonly List<Renderer> renderers = [];
    private readonly List<Entry> entries = [];
    private readonly List<MeshDraw> meshes = [];
    private EngineHost host = null!;
    private DrawList list = null!;

    public FrameStage Stage => FrameStage.Draw;

    /// <summary>The active camera tagged <see cref="Camera.MainTag"/>, else the first that draws to the window; null without one.</summary>
    public Camera? MainCamera =>
        cameras.Find(static c => c.Node.Tag == Camera.MainTag) ?? cameras.Find(static c => c.Target is null);

    /// <summary>Enabled cameras in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => cameras;

    /// <summary>Renderers drawn by all cameras of the last frame.</summary>
    public int DrawnLast { get; private set; }

    /// <summary>Runs of triangles that the display was given since the start.</summary>
    public long Runs => list.Runs;

    public void Attach(EngineHost host)
    {
        this.host = host;
        list = new DrawList(host.Display);
    }

    /// <summary>
    /// Draws a mesh in this frame only. It shows what the mesh holds when the frame is drawn, however often it was
    /// filled before. A tint takes the place of the material's own.
    /// </summary>
    public void DrawMesh(Mesh mesh, in Matrix4x4 toWorld, Material material, int layer = 0, Color? tint = null)
    {
        // Frames may run without being drawn.
        if (meshes.Count > 0 && meshes[^1].Frame != host.Clock.Frame) meshes.Clear();
        meshes.Add(new MeshDraw(mesh, toWorld, material, layer, tint ?? material.Tint, host.Clock.Frame));
    }

    public void RunFrame()
    {
        meshes.RemoveAll(static draw => draw.IsOver);
        renderers.Clear();
        Collect(host.Scenes.Root);
        Collect(host.Scenes.Survivors);
        DrawnLast = 0;
        SortCameras();
        for (int i = 0; i < cameras.Count; i++) Draw(cameras[i]);
    }

    internal void Add(Camera camera) => cameras.Add(camera);

    internal void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>Few and nearly always in order already; a stable sort keeps equal depths in the order of their creation.</summary>
    private void SortCameras()
    {
        for (int i = 1; i < cameras.Count; i++)
            for (int j = i; j > 0 && cameras[j - 1].Depth > cameras[j].Depth; j--)
                (cameras[j - 1], cameras[j]) = (cameras[j], cameras[j - 1]);
    }

    private void Collect(Node node)
    {
        IReadOnlyList<Component> components = node.Components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is Renderer { Visible: true, EnabledInTree: true } renderer) renderers.Add(renderer);
        IReadOnlyList<Node> children = node.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i].ActiveInTree) Collect(children[i]);
    }

    private void Draw(Camera camera)
    {
        Bounds visible = camera.VisibleBounds;
        entries.Clear();
        for (int i = 0; i < renderers.Count; i++)
        {
            Renderer renderer = renderers[i];
            if (!camera.Shows(renderer.Node.Layer)) continue;
            if (renderer.WorldBounds is { } bounds && !bounds.Overlaps(visible)) continue;
            entries.Add(new Entry(renderer.Queue, renderer.Node.ToWorld.M43, i));
        }
        for (int i = 0; i < meshes.Count; i++)
            if (camera.Shows(meshes[i].Layer)) entries.Add(new Entry(meshes[i].Material.Queue, meshes[i].ToWorld.M43, renderers.Count + i));
        entries.Sort(ByDrawOrder);
        DrawnLast += entries.Count;

        host.Display.BeginView(new View(
            camera.Target, new Bounds(camera.ViewportMin, camera.ViewportMax), camera.Projection, camera.ClearColor,
            camera.SaturationEnabled ? camera.Saturation : 1f));
        foreach (Entry entry in CollectionsMarshal.AsSpan(entries)) Emit(entry.Index);
        list.Flush();
        host.Display.EndView();
    }

    private void Emit(int index)
    {
        if (index >= renderers.Count)
        {
            MeshDraw draw = meshes[index - renderers.Count];
            draw.Mesh.Emit(list, draw.ToWorld, draw.Material, draw.Tint, host.Service<SpriteLibrary>());
            return;
        }
        try
        {
            renderers[index].Emit(list);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, renderers[index]);
        }
    }

    /// <summary>One thing to draw; Index says which, in the order of the tree.</summary>
    private readonly record struct Entry(int Queue, float Z, int Index);

    /// <summary>PERF: a comparer object would be made anew for each sort.</summary>
    private static readonly Comparison<Entry> ByDrawOrder = static (a, b) =>
    {
        if (a.Queue != b.Queue) return a.Queue < b.Queue ? -1 : 1;
        if (a.Z != b.Z) return a.Z > b.Z ? -1 : 1;
        return a.Index - b.Index;
    };

    private readonly record struct MeshDraw(Mesh Mesh, Matrix4x4 ToWorld, Material Material, int Layer, Color Tint, int Frame)
    {
        /// <summary>The window may be drawn more or less often than logic runs.</summary>
        public bool IsOver => Frame != EngineHost.Current.Clock.Frame;
    }
}
