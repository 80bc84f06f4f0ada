using System.Numerics;
using System.Runtime.InteropServices;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Graphics;

/// <summary>Draws the scene: for each camera, by depth, the renderers of its layers in their shared order.</summary>
public sealed class Painter : IFrameService
{
    private readonly List<Camera> _cameras = [];
    private readonly List<Renderer> _renderers = [];
    private readonly List<Entry> _entries = [];
    private readonly List<MeshDraw> _meshes = [];
    private EngineHost _host = null!;
    private DrawList _list = null!;

    public FrameStage Stage => FrameStage.Draw;

    /// <summary>The active camera tagged <see cref="Camera.MainTag"/>, else the first that draws to the window; null without one.</summary>
    public Camera? MainCamera =>
        _cameras.Find(static c => c.Node.Tag == Camera.MainTag) ?? _cameras.Find(static c => c.Target is null);

    /// <summary>Renderers drawn by all cameras of the last frame.</summary>
    public int DrawnLast { get; private set; }

    /// <summary>Runs of triangles that the display was given since the start.</summary>
    public long Runs => _list.Runs;

    public void Attach(EngineHost host)
    {
        _host = host;
        _list = new DrawList(host.Display);
    }

    /// <summary>
    /// Draws a mesh in this frame only. It shows what the mesh holds when the frame is drawn, however often it was
    /// filled before. A tint takes the place of the material's own.
    /// </summary>
    public void DrawMesh(Mesh mesh, in Matrix4x4 toWorld, Material material, int layer = 0, Color? tint = null)
    {
        // Frames may run without being drawn.
        if (_meshes.Count > 0 && _meshes[^1].Frame != _host.Clock.Frame) _meshes.Clear();
        _meshes.Add(new MeshDraw(mesh, toWorld, material, layer, tint ?? material.Tint, _host.Clock.Frame));
    }

    public void RunFrame()
    {
        _meshes.RemoveAll(static draw => draw.IsOver);
        _renderers.Clear();
        Collect(_host.Scenes.Root);
        Collect(_host.Scenes.Survivors);
        DrawnLast = 0;
        SortCameras();
        for (int i = 0; i < _cameras.Count; i++) Draw(_cameras[i]);
    }

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);

    /// <summary>Few and nearly always in order already; a stable sort keeps equal depths in the order of their creation.</summary>
    private void SortCameras()
    {
        for (int i = 1; i < _cameras.Count; i++)
            for (int j = i; j > 0 && _cameras[j - 1].Depth > _cameras[j].Depth; j--)
                (_cameras[j - 1], _cameras[j]) = (_cameras[j], _cameras[j - 1]);
    }

    private void Collect(Node node)
    {
        IReadOnlyList<Component> components = node.Components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is Renderer { Visible: true, EnabledInTree: true } renderer) _renderers.Add(renderer);
        IReadOnlyList<Node> children = node.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i].ActiveInTree) Collect(children[i]);
    }

    private void Draw(Camera camera)
    {
        Bounds visible = camera.VisibleBounds;
        _entries.Clear();
        for (int i = 0; i < _renderers.Count; i++)
        {
            Renderer renderer = _renderers[i];
            if (!camera.Shows(renderer.Node.Layer)) continue;
            if (renderer.WorldBounds is { } bounds && !bounds.Overlaps(visible)) continue;
            _entries.Add(new Entry(renderer.Queue, renderer.Node.ToWorld.M43, i));
        }
        for (int i = 0; i < _meshes.Count; i++)
            if (camera.Shows(_meshes[i].Layer)) _entries.Add(new Entry(_meshes[i].Material.Queue, _meshes[i].ToWorld.M43, _renderers.Count + i));
        _entries.Sort(ByDrawOrder);
        DrawnLast += _entries.Count;

        _host.Display.BeginView(new View(
            camera.Target, new Bounds(camera.ViewportMin, camera.ViewportMax), camera.Projection, camera.ClearColor,
            camera.SaturationEnabled ? camera.Saturation : 1f));
        foreach (Entry entry in CollectionsMarshal.AsSpan(_entries)) Emit(entry.Index);
        _list.Flush();
        _host.Display.EndView();
    }

    private void Emit(int index)
    {
        if (index >= _renderers.Count)
        {
            MeshDraw draw = _meshes[index - _renderers.Count];
            draw.Mesh.Emit(_list, draw.ToWorld, draw.Material, draw.Tint, _host.Service<SpriteLibrary>());
            return;
        }
        try
        {
            _renderers[index].Emit(_list);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, _renderers[index]);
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
        /// <summary>True from the next frame of logic on, however often the window was drawn meanwhile.</summary>
        public bool IsOver => Frame != EngineHost.Current.Clock.Frame;
    }
}
