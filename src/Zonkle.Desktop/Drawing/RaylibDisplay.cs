/*
 * Turns views into calls to the graphics device. BeginView picks the window or a texture as the
 * target and limits drawing to the view's part of it, Draw copies corners and indices into arrays
 * of fixed size, and Send uploads them and draws the runs in the order they came. Send runs at
 * EndView, or earlier when the arrays would overflow, and relies on the view and viewArea that
 * BeginView set. Refresh belongs between frames, since BeginView takes the window's size from it.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Logging;
using Texture = Zonkle.Engine.Graphics.Texture;

namespace Zonkle.Desktop.Drawing;

/// <summary>
/// Draws into the window. The runs of a view are gathered and go to the device together: one upload, then a call for
/// each run.
/// </summary>
internal sealed unsafe class RaylibDisplay : IDisplay
{
    /// <summary>The device's indices have 16 bits.</summary>
    private const int MaxVertices = 65536;

    /// <summary>
    /// Three indices for each corner; a rectangle of two triangles has 4 corners and needs only 6
    /// of its 12.
    /// </summary>
    private const int MaxIndices = MaxVertices * 3;

    private readonly Vertex[] vertices = new Vertex[MaxVertices];
    private readonly ushort[] indices = new ushort[MaxIndices];
    private readonly List<Run> runs = [];
    private readonly TextureStore textures = new();
    private readonly ShaderProgram pictures = new(forLetters: false);
    private readonly ShaderProgram letters = new(forLetters: true);
    private readonly uint arrays;
    private readonly uint vertexBuffer;
    private readonly uint indexBuffer;
    /// <summary>
    /// How far the two arrays are filled since the last Send; both go back to zero together with
    /// the runs.
    /// </summary>
    private int vertexCount;
    private int indexCount;
    private View view;
    private PixelArea viewArea;

    public RaylibDisplay((string Name, string Vendor) device)
    {
        (DeviceName, DeviceVendor) = device;
        // The vertex array records the attributes and the index buffer set while it is bound, so
        // Send only has to bind this one object.
        arrays = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(arrays);
        vertexBuffer = Rlgl.LoadVertexBuffer(null, MaxVertices * sizeof(Vertex), true);
        // The first number is the location in the vertex shader, the last the byte where the part
        // begins in Vertex. Colours are bytes that reach the shader as 0 to 1.
        Attribute(0, 2, Rlgl.FLOAT, false, 0);
        Attribute(1, 2, Rlgl.FLOAT, false, 8);
        Attribute(2, 4, Rlgl.UNSIGNED_BYTE, true, 16);
        Attribute(3, 2, Rlgl.FLOAT, false, 20);
        indexBuffer = Rlgl.LoadVertexBufferElement(null, MaxIndices * sizeof(ushort), true);
        Rlgl.DisableVertexArray();
        Refresh();
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public int ScreenWidth => Raylib.GetMonitorWidth(Raylib.GetCurrentMonitor());

    public int ScreenHeight => Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor());

    public float Density { get; private set; } = 1f;

    /// <summary>
    /// Zero if the monitor doesn't tell its physical width. For example 1920 pixels on 508 mm at
    /// density 1 give 1920 * 25.4 / 508 = 96.
    /// </summary>
    public float DotsPerInch
    {
        get
        {
            const float MillimetresPerInch = 25.4f;
            int monitor = Raylib.GetCurrentMonitor();
            int millimetres = Raylib.GetMonitorPhysicalWidth(monitor);
            return millimetres > 0 ? Raylib.GetMonitorWidth(monitor) * Density * MillimetresPerInch / millimetres : 0f;
        }
    }

    public string DeviceName { get; }

    public string DeviceVendor { get; }

    /// <summary>
    /// Starts as true without a call to ScreenSleep; only a change of the value gets there.
    /// </summary>
    public bool AllowSleep
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ScreenSleep.Allow(value);
        }
    } = true;

    /// <summary>Takes over the window's size; once a frame, so that it doesn't change within one.</summary>
    public void Refresh()
    {
        textures.UploadNext();
        // At least 1, so that a window without any area still gives a usable size.
        Width = Math.Max(Raylib.GetRenderWidth(), 1);
        Height = Math.Max(Raylib.GetRenderHeight(), 1);
        Density = MathF.Max(Raylib.GetWindowScaleDPI().X, 1f);
    }

    public Texture LoadTexture(string path, TexelArea? area = null) => textures.Load(path, area);

    /// <summary>
    /// Checks and decodes the file at once; the function it returns does the upload, so call that
    /// where the graphics context is current, and only once, as it uses up the decoded picture.
    /// </summary>
    public Func<Texture> ReadTexture(byte[] file) => textures.Read(file);

    public Texture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => textures.Create(width, height, pixels);

    public Texture CreateTarget(int width, int height) => textures.CreateTarget(width, height);

    /// <summary>
    /// Runs look up their texture only in Send, so release a texture after the EndView of the view
    /// that draws it.
    /// </summary>
    public void Release(Texture texture) => textures.Release(texture);

    public void BeginView(in View next)
    {
        view = next;
        (int width, int height) = next.Target is { } target ? (target.Width, target.Height) : (Width, Height);
        // The viewport is given in parts of the target, 0 to 1. The flip below turns Y 10 with
        // height 30 in a target 100 high into 100 - 10 - 30 = 60.
        viewArea = PixelArea.Of(next.Viewport, new PixelArea(0, 0, width, height));
        // Targets are drawn upside down, see ShaderProgram.
        if (next.Target is not null) viewArea = viewArea with { Y = height - viewArea.Y - viewArea.Height };

        if (next.Target is { } into) Rlgl.EnableFramebuffer(textures.FrameOf(into));
        else Rlgl.DisableFramebuffer();
        Rlgl.Viewport(viewArea.X, viewArea.Y, viewArea.Width, viewArea.Height);
        // The scissor limits clearing too, which the viewport doesn't: without it
        // ClearScreenBuffers would wipe the whole target.
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(viewArea.X, viewArea.Y, viewArea.Width, viewArea.Height);
        if (next.ClearColor is not { } clear) return;
        // Results are premultiplied, so the clear colour must be as well: 200 at alpha 128 becomes
        // 200 * 128 / 255 = 100.
        Rlgl.ClearColor(Faded(clear.R), Faded(clear.G), Faded(clear.B), clear.A);
        Rlgl.ClearScreenBuffers();

        byte Faded(byte part) => (byte)(part * clear.A / 255);
    }

    public void Draw(in DrawState state, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> order)
    {
        if (corners.Length > MaxVertices || order.Length > MaxIndices)
            throw new ArgumentException($"{corners.Length} corners are more than one run can have ({MaxVertices}).");
        // With 65000 corners gathered, 600 more would pass 65536, so the earlier runs are drawn
        // first. The view stays open and gathering begins again at zero.
        if (vertexCount + corners.Length > MaxVertices || indexCount + order.Length > MaxIndices) Send();
        corners.CopyTo(vertices.AsSpan(vertexCount));
        // The order counts from the run's own first corner; behind 4 gathered corners, 0, 1, 2
        // become 4, 5, 6. The check above keeps the sum within 16 bits as long as the order points
        // only at the run's corners.
        for (int i = 0; i < order.Length; i++) indices[indexCount + i] = (ushort)(vertexCount + order[i]);
        // The first corner decides the shader for the whole run, so a run needs at least one
        // corner and mustn't mix letters with pictures.
        runs.Add(new Run(state, corners[0].Edge > 0f ? letters : pictures, indexCount, order.Length));
        vertexCount += corners.Length;
        indexCount += order.Length;
    }

    public void EndView()
    {
        Send();
        Rlgl.DisableScissorTest();
        if (view.Target is not null) Rlgl.DisableFramebuffer();
    }

    public void OpenAddress(Uri address)
    {
        // The address must be absolute. The system's shell gets it below and would start other
        // programs for other schemes.
        if (address.Scheme is not ("http" or "https")) throw new ArgumentException($"Only web pages are opened, not '{address.Scheme}:'.");
        try
        {
            Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception exception)
        {
            // Its message holds the whole address, which may say who the player is.
            Log.Warning($"There is no browser to open {address.Host} with (error {exception.NativeErrorCode}).");
        }
    }

    public void Notify(string text) => DesktopNotice.Show(text);

    public void Minimize() => Raylib.MinimizeWindow();

    public void ComeForward()
    {
        if (Raylib.IsWindowMinimized()) Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    private void Send()
    {
        if (runs.Count == 0) return;
        // Bound before the uploads, because the binding of the index buffer belongs to the vertex
        // array.
        Rlgl.EnableVertexArray(arrays);
        fixed (Vertex* first = vertices) Rlgl.UpdateVertexBuffer(vertexBuffer, first, vertexCount * sizeof(Vertex), 0);
        fixed (ushort* first = indices) Rlgl.UpdateVertexBufferElements(indexBuffer, first, indexCount * sizeof(ushort), 0);

        // Drawing a target upside down reverses the winding of its triangles, so culling would
        // drop them. All corners have depth 0, and the order of the runs alone decides what is on
        // top.
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.ActiveTextureSlot(0);

        // State goes to the device only where a run differs from the one before. No clip matches
        // the scissor that BeginView set; no blend and no program match no run, so the first run
        // sets both.
        Bounds? clip = null;
        Blend? blend = null;
        ShaderProgram? used = null;
        foreach (Run run in runs)
        {
            if (run.State.Clip != clip)
            {
                clip = run.State.Clip;
                PixelArea area = clip is { } bounds ? Clipped(bounds) : viewArea;
                Rlgl.Scissor(area.X, area.Y, area.Width, area.Height);
            }
            if (run.State.Blend != blend)
            {
                blend = run.State.Blend;
                if (blend == Blend.Opaque)
                {
                    Rlgl.DisableColorBlend();
                }
                else
                {
                    Rlgl.EnableColorBlend();
                    // The library draws what it gathered itself at each change, which leaves its own shader and arrays bound.
                    Rlgl.SetBlendMode(ModeOf(run.State.Blend));
                    Rlgl.EnableVertexArray(arrays);
                    used = null;
                }
            }
            if (run.Program != used) (used = run.Program).Use(view);
            // IdOf comes before SetRepeat: it may have to upload the texture first, and an upload
            // sets the wrap back to clamping.
            uint texture = textures.IdOf(run.State.Texture);
            textures.SetRepeat(run.State.Texture, run.State.Repeat);
            Rlgl.EnableTexture(texture);
            // First and Count are in indices, not triangles; null means that they are read from
            // the bound index buffer.
            Rlgl.DrawVertexArrayElements(run.First, run.Count, null);
        }
        // The next Send of this view assumes the scissor of the whole view again.
        if (clip is not null) Rlgl.Scissor(viewArea.X, viewArea.Y, viewArea.Width, viewArea.Height);

        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.DisableVertexArray();
        runs.Clear();
        vertexCount = indexCount = 0;
    }

    /// <summary>A rectangle of the world in pixels of the target.</summary>
    private PixelArea Clipped(Bounds world)
    {
        // The projection leads to the device's range of -1 to 1, which is halved and shifted to 0
        // to 1 below: -0.5 to 0.5 becomes 0.25 to 0.75, or pixels 200 to 600 of a view 800 wide.
        Bounds clip = world.Transformed(view.Projection);
        // Mirrored like the corners in ShaderProgram.Use. Min and Max change places, so that 0.2
        // to 0.6 becomes -0.6 to -0.2 and stays in order.
        if (view.Target is not null) clip = new Bounds(new Vector2(clip.Min.X, -clip.Max.Y), new Vector2(clip.Max.X, -clip.Min.Y));
        Vector2 half = new(0.5f);
        // Clamping keeps the clip inside the view; a rectangle wholly outside ends up with no area
        // and hides its runs.
        return PixelArea.Of(new Bounds(Vector2.Clamp(clip.Min * half + half, Vector2.Zero, Vector2.One), Vector2.Clamp(clip.Max * half + half, Vector2.Zero, Vector2.One)), viewArea);
    }

    /// <summary>
    /// Opaque never gets here, since Send turns blending off for it. The default mode expects
    /// colours already multiplied by alpha, as the shader delivers them.
    /// </summary>
    private static BlendMode ModeOf(Blend blend) => blend switch
    {
        Blend.Additive => BlendMode.AddColors,
        Blend.Multiply => BlendMode.Multiplied,
        _ => BlendMode.AlphaPremultiply,
    };

    private static void Attribute(uint index, int parts, int type, bool normalised, int offset)
    {
        Rlgl.SetVertexAttribute(index, parts, type, normalised, Unsafe.SizeOf<Vertex>(), offset);
        Rlgl.EnableVertexAttribute(index);
    }

    private readonly record struct Run(DrawState State, ShaderProgram Program, int First, int Count);

    private readonly record struct PixelArea(int X, int Y, int Width, int Height)
    {
        /// <summary>The pixels that a part (0 to 1) of an area covers.</summary>
        public static PixelArea Of(Bounds part, PixelArea whole)
        {
            // Edges are rounded, not sizes, so neighbours share an edge without gap or overlap:
            // halves of 101 pixels cover 0 to 50 and 50 to 101.
            int left = (int)MathF.Round(part.Min.X * whole.Width), right = (int)MathF.Round(part.Max.X * whole.Width);
            int low = (int)MathF.Round(part.Min.Y * whole.Height), high = (int)MathF.Round(part.Max.Y * whole.Height);
            return new PixelArea(whole.X + left, whole.Y + low, right - left, high - low);
        }
    }
}
