/*
 * Collects triangles in memory and sends them to OpenGL in batches, and answers for the window's
 * size, screen and system services. A view goes through BeginView, any number of Draw calls and
 * EndView; Draw only gathers corners, indices and runs, and Send uploads and draws them when the
 * view ends or the arrays are full. Runs keep the order of the calls, so later things cover
 * earlier ones. Clip areas, blending and shaders depend on the current view, which is why nothing
 * gathered may outlive it. Refresh belongs before the views of a frame.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Logging;
using static SDL.SDL3;
using Texture = Zonkle.Engine.Graphics.Texture;

namespace Zonkle.Desktop.Drawing;

/// <summary>
/// Draws into the window. Triangles that are drawn in the same way make a run. All runs of a view go to the graphics
/// device together: one upload, then a call for each run.
/// </summary>
internal sealed unsafe class GlDisplay : IDisplay
{
    /// <summary>The device's indices have 16 bits.</summary>
    private const int MaxVertices = 65536;

    /// <summary>
    /// Three indices for each corner, 196,608 in all. Rectangles need only 6 for 4 corners, so with
    /// them the corners run out first.
    /// </summary>
    private const int MaxIndices = MaxVertices * 3;

    private readonly Vertex[] _vertices = new Vertex[MaxVertices];
    private readonly ushort[] _indices = new ushort[MaxIndices];
    private readonly List<Run> _runs = [];
    private readonly Options _options;
    private readonly SDL_Window* _window;
    /// <summary>
    /// Made before the constructor's body runs, so the window's context must already be current
    /// when a display is created.
    /// </summary>
    private readonly Gl _gl = new();
    private readonly TextureStore _textures;
    private readonly ShaderProgram _pictures;
    private readonly ShaderProgram _smallPictures;
    private readonly ShaderProgram _letters;
    private int _vertexCount;
    private int _indexCount;
    private View _view;
    private PixelArea _viewArea;

    /// <summary>Pixels in a square unit of the world.</summary>
    private float _pixelsPerUnit;

    public GlDisplay(SDL_Window* window, Options options)
    {
        _window = window;
        _options = options;
        _textures = new TextureStore(_gl);
        _pictures = new ShaderProgram(_gl, "PICTURES");
        _smallPictures = new ShaderProgram(_gl, "SMALL_PICTURES");
        _letters = new ShaderProgram(_gl, "LETTERS");
        (DeviceName, DeviceVendor) = (Marshal.PtrToStringUTF8(_gl.GetString(Gl.Renderer)) ?? "", Marshal.PtrToStringUTF8(_gl.GetString(Gl.Vendor)) ?? "");
        // These buffers take everything that is drawn.
        _gl.BindVertexArray(Gl.Make(_gl.GenVertexArrays));
        _gl.BindBuffer(Gl.ArrayBuffer, Gl.Make(_gl.GenBuffers));
        _gl.BufferData(Gl.ArrayBuffer, MaxVertices * sizeof(Vertex), null, Gl.DynamicDraw);
        // The binding of the index buffer is stored in the vertex array, so the vertex array has
        // to be bound before it. All three stay bound, and Send relies on that.
        _gl.BindBuffer(Gl.ElementArrayBuffer, Gl.Make(_gl.GenBuffers));
        _gl.BufferData(Gl.ElementArrayBuffer, MaxIndices * sizeof(ushort), null, Gl.DynamicDraw);
        // The offsets repeat the layout of Vertex in bytes: 2 floats end at 8, 2 more at 16, 4
        // bytes at 20. A change to Vertex or to the shaders' inputs has to be made here, too.
        Attribute(0, 2, Gl.Float, false, 0);
        Attribute(1, 2, Gl.Float, false, 8);
        // Normalised: bytes from 0 to 255 reach the shader as 0 to 1.
        Attribute(2, 4, Gl.UnsignedByte, true, 16);
        Attribute(3, 2, Gl.Float, false, 20);
        // Sets the size and density at once, so that they are valid before the first frame.
        Refresh();
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>
    /// SDL gives the mode's size in its own units: 1512 wide at a pixel density of 2 makes 3024
    /// pixels.
    /// </summary>
    public int ScreenWidth => (int)(Screen->w * Screen->pixel_density);

    public int ScreenHeight => (int)(Screen->h * Screen->pixel_density);

    public float Density { get; private set; } = 1f;

    /// <summary>SDL doesn't tell how large a screen is: its density is estimated from the system's scale.</summary>
    public float DotsPerInch => Density * 96f;

    public string DeviceName { get; }

    public string DeviceVendor { get; }

    public string Locale
    {
        // LC_ALL comes last, so it wins. Only SDL's copy of the environment is changed. Without a
        // usable language the answer is "en-US"; without a country it is the language alone, such
        // as "de".
        get
        {
            // On Linux SDL begins with LANG, although LC_MESSAGES overrides it, and LC_ALL overrides both.
            foreach (string variable in (ReadOnlySpan<string>)["LC_MESSAGES", "LC_ALL"])
                if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } locale) SDL_SetEnvironmentVariable(SDL_GetEnvironment(), "LANG"u8, locale, true);
            using SDLPointerArray<SDL_Locale>? wanted = SDL_GetPreferredLocales();
            if (wanted is not { Count: > 0 } || Marshal.PtrToStringUTF8((nint)wanted[0].language) is not { } language || language == "POSIX") return "en-US";
            return Marshal.PtrToStringUTF8((nint)wanted[0].country) is { } country ? $"{language}-{country}" : language;
        }
    }

    public bool AllowSleep
    {
        get => SDL_ScreenSaverEnabled();
        // The discard only makes a statement of the choice; whether SDL succeeded is ignored.
        set => _ = value ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
    }

    /// <summary>
    /// Asked anew each time, so the answer follows the window to another screen.
    /// </summary>
    private SDL_DisplayMode* Screen => SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(_window));

    /// <summary>Takes over the window's size; once a frame, so that it doesn't change within one.</summary>
    public void Refresh()
    {
        _textures.UploadNext();
        int width, height;
        SDL_GetWindowSizeInPixels(_window, &width, &height);
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        // Like the size, which is at least 1 x 1, the density has a lower limit, so calculations
        // with them never meet a zero.
        Density = MathF.Max(SDL_GetWindowDisplayScale(_window), 1f);
    }

    public Texture LoadTexture(string path, TexelArea? area = null) => _textures.Load(path, area);

    public Func<Texture> ReadTexture(byte[] file) => _textures.Read(file);

    public Texture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => _textures.Create(width, height, pixels);

    public Texture CreateTarget(int width, int height) => _textures.CreateTarget(width, height);

    public void Release(Texture texture) => _textures.Release(texture);

    /// <summary>Writes what was drawn last into a PNG file.</summary>
    public void Save(string file)
    {
        // Reads the framebuffer that is bound, which is the window's after EndView. Within a view
        // with a target it would be the target's.
        byte[] pixels = new byte[Width * Height * 4];
        fixed (byte* first = pixels)
        {
            _gl.ReadPixels(0, 0, Width, Height, Gl.Rgba, Gl.UnsignedByte, first);
            // The surface uses the array's memory without copying it, so it must be done with
            // before the array is unpinned. The X in the format leaves alpha out of the picture.
            SDL_Surface* picture = SDL_CreateSurfaceFrom(Width, Height, SDL_PIXELFORMAT_RGBX32, (nint)first, Width * 4);
            // The device's first row is the lowest.
            bool saved = SDL_FlipSurface(picture, SDL_FlipMode.SDL_FLIP_VERTICAL) && SDL_SavePNG(picture, file);
            SDL_DestroySurface(picture);
            if (!saved) throw new IOException($"'{file}' could not be written: {SDL_GetError()}");
        }
    }

    public void BeginView(in View next)
    {
        _view = next;
        (int width, int height) = next.Target is { } target ? (target.Width, target.Height) : (Width, Height);
        _viewArea = PixelArea.Of(next.Viewport, new PixelArea(0, 0, width, height));
        // Targets are drawn upside down, see ShaderProgram.
        if (next.Target is not null) _viewArea = _viewArea with { Y = height - _viewArea.Y - _viewArea.Height };
        // The second column's length is how far a unit of the world reaches in clip space, where
        // the view is 2 high. Length * height / 2 is pixels along a unit, and its square is pixels
        // in a square unit. With 0.1 and a height of 1920 that is 96 * 96 = 9216. This takes the
        // scale to be the same both ways.
        _pixelsPerUnit = new Vector2(next.Projection.M12, next.Projection.M22).LengthSquared() * _viewArea.Height * _viewArea.Height / 4f;

        _gl.BindFramebuffer(Gl.Framebuffer, next.Target is { } into ? _textures.FrameOf(into) : 0);
        _gl.Viewport(_viewArea.X, _viewArea.Y, _viewArea.Width, _viewArea.Height);
        _gl.Enable(Gl.ScissorTest);
        // Clear ignores the viewport but obeys the scissor, so this must come first, or clearing
        // one view would wipe the others.
        Scissor(_viewArea);
        // Without a clear colour the view is drawn over what is already there.
        if (next.ClearColor is not { } clear) return;
        float alpha = clear.A / 255f;
        // Premultiplied like the textures: red 255 with alpha 128 becomes about 0.5, 0, 0, 0.5.
        _gl.ClearColor(clear.R / 255f * alpha, clear.G / 255f * alpha, clear.B / 255f * alpha, alpha);
        _gl.Clear(Gl.ColorBufferBit);
    }

    /// <summary>
    /// The indices in order come in threes, count from the start of corners and must stay within
    /// it. Nothing reaches the device yet, unless the arrays are too full for this call.
    /// </summary>
    public void Draw(in DrawState state, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> order)
    {
        if (corners.Length > MaxVertices || order.Length > MaxIndices)
            throw new ArgumentException($"{corners.Length} corners are more than one run can have ({MaxVertices}).");
        if (_vertexCount + corners.Length > MaxVertices || _indexCount + order.Length > MaxIndices) Send();
        corners.CopyTo(_vertices.AsSpan(_vertexCount));
        // Moves the indices to where the corners now lie: after 100 corners, 0, 1, 2 become 100,
        // 101, 102. The check above keeps the sum within 16 bits.
        for (int i = 0; i < order.Length; i++) _indices[_indexCount + i] = (ushort)(_vertexCount + order[i]);
        ShaderProgram? program = null;
        for (int i = 0; i < order.Length; i += 3)
        {
            ShaderProgram next = ProgramFor(state.Texture, corners[order[i]], corners[order[i + 1]], corners[order[i + 2]]);
            // The first triangle always starts a run, since no program is set yet; after that only
            // a change of program does. One call can thus make several runs with the same state.
            if (next != program) _runs.Add(new Run(state, program = next, _indexCount + i));
        }
        _vertexCount += corners.Length;
        _indexCount += order.Length;
    }

    public void EndView()
    {
        // Has to happen while the target is still bound and the view's scissor applies.
        Send();
        _gl.Disable(Gl.ScissorTest);
        if (_view.Target is not null) _gl.BindFramebuffer(Gl.Framebuffer, 0);
    }

    public void OpenAddress(Uri address)
    {
        if (address.Scheme is not ("http" or "https")) throw new ArgumentException($"Only web pages are opened, not '{address.Scheme}:'.");
        // Only the host is logged: the whole address may tell who the player is.
        if (!SDL_OpenURL(address.AbsoluteUri)) Log.Warning($"There is no browser to open {address.Host} with.");
    }

    public void Notify(string text) => DesktopNotice.Show(text);

    public void ShowMessage(string title, string text) => MessageBox.Show(_options, text, title);

    public void Minimize() => SDL_MinimizeWindow(_window);

    public void ComeForward()
    {
        // A minimised window is restored first; raising it is meant for one that is on the screen.
        if (SDL_GetWindowFlags(_window).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) SDL_RestoreWindow(_window);
        SDL_RaiseWindow(_window);
    }

    /// <summary>What draws a triangle. A picture is small where a pixel covers more than two texels each way.</summary>
    private ShaderProgram ProgramFor(Texture texture, in Vertex a, in Vertex b, in Vertex c)
    {
        // The first corner decides for the whole triangle.
        if (a.Edge > 0f) return _letters;
        // A cross product is twice the triangle's area. Both sides are doubled alike, so the
        // comparison holds without halving.
        float texels = Vector2.Cross(b.Texture - a.Texture, c.Texture - a.Texture) * texture.Width * texture.Height;
        float pixels = Vector2.Cross(b.Position - a.Position, c.Position - a.Position) * _pixelsPerUnit;
        // The 4 is two texels each way. A picture of 128 x 128 has 16,384 texels: on 50 x 50
        // pixels that is more than 10,000 and counts as small, on 100 x 100 it is less than 40,000
        // and doesn't. Mirrored triangles have negative areas, hence the absolute values.
        return MathF.Abs(texels) > MathF.Abs(pixels) * 4f ? _smallPictures : _pictures;
    }

    /// <summary>
    /// Uploads what was gathered, draws it run by run and empties the lists. Draw may call it in
    /// the middle of a view, so it leaves the scissor as BeginView set it.
    /// </summary>
    private void Send()
    {
        if (_runs.Count == 0) return;
        fixed (Vertex* first = _vertices) _gl.BufferSubData(Gl.ArrayBuffer, 0, _vertexCount * sizeof(Vertex), first);
        fixed (ushort* first = _indices) _gl.BufferSubData(Gl.ElementArrayBuffer, 0, _indexCount * sizeof(ushort), first);

        // These remember what the device is set to, to skip needless calls. Null means the view's
        // whole area for the clip, and not yet set for the others, so the first run sets blending,
        // program and texture afresh.
        Bounds? clip = null;
        Blend? blend = null;
        ShaderProgram? used = null;
        Texture? texture = null;
        for (int i = 0; i < _runs.Count; i++)
        {
            Run run = _runs[i];
            // A run ends where the next begins, the last one at the end of all indices.
            int end = i + 1 < _runs.Count ? _runs[i + 1].First : _indexCount;
            if (run.State.Clip != clip)
            {
                clip = run.State.Clip;
                Scissor(clip is { } bounds ? Clipped(bounds) : _viewArea);
            }
            if (run.State.Blend != blend) SetBlend((blend = run.State.Blend).Value);
            if (run.Program != used) (used = run.Program).Use(_view);
            if (run.State.Texture != texture) _gl.BindTexture(Gl.Texture2D, _textures.IdOf(texture = run.State.Texture));
            // Done for each run, even with an unchanged texture, because neighbouring runs may
            // differ in whether it repeats.
            _textures.SetRepeat(texture, run.State.Repeat);
            // The start is given in bytes: index 300 lies at 600.
            _gl.DrawElements(Gl.Triangles, end - run.First, Gl.UnsignedShort, run.First * sizeof(ushort));
        }
        if (clip is not null) Scissor(_viewArea);
        _runs.Clear();
        _vertexCount = _indexCount = 0;
    }

    private void Scissor(PixelArea area) => _gl.Scissor(area.X, area.Y, area.Width, area.Height);

    /// <summary>Textures are premultiplied with alpha.</summary>
    private void SetBlend(Blend blend)
    {
        if (blend == Blend.Opaque)
        {
            _gl.Disable(Gl.Blend);
            return;
        }
        _gl.Enable(Gl.Blend);
        // The first factor applies to the new colour, the second to the one already there.
        // Multiply gives new * old + old * (1 - alpha), additive new + old, and the rest new + old
        // * (1 - alpha).
        _gl.BlendFunc(blend == Blend.Multiply ? Gl.DstColor : Gl.One, blend == Blend.Additive ? Gl.One : Gl.OneMinusSrcAlpha);
    }

    /// <summary>A rectangle of the world in pixels of the target.</summary>
    private PixelArea Clipped(Bounds world)
    {
        Bounds clip = world.Transformed(_view.Projection);
        // Targets are upside down, so the lower and upper edges swap as well as change sign: -0.5
        // to 1 becomes -1 to 0.5.
        if (_view.Target is not null) clip = new Bounds(new Vector2(clip.Min.X, -clip.Max.Y), new Vector2(clip.Max.X, -clip.Min.Y));
        Vector2 half = new(0.5f);
        // Clip space from -1 to 1 becomes 0 to 1, so -0.5 turns into 0.25. Clamping keeps the
        // result inside the view; a rectangle wholly outside shrinks to no width or height, and
        // nothing of its run is drawn.
        return PixelArea.Of(new Bounds(Vector2.Clamp(clip.Min * half + half, Vector2.Zero, Vector2.One), Vector2.Clamp(clip.Max * half + half, Vector2.Zero, Vector2.One)), _viewArea);
    }

    /// <summary>
    /// Describes one input of the shaders for the vertex array and buffer bound at the moment, so
    /// both must be bound before.
    /// </summary>
    private void Attribute(uint index, int parts, uint type, bool normalised, nint offset)
    {
        _gl.VertexAttribPointer(index, parts, type, (byte)(normalised ? 1 : 0), sizeof(Vertex), offset);
        _gl.EnableVertexAttribArray(index);
    }

    /// <summary>Triangles that are drawn in one way, from an index on up to the next run.</summary>
    private readonly record struct Run(DrawState State, ShaderProgram Program, int First);

    /// <summary>
    /// Y counts upwards from the lowest row, as OpenGL does.
    /// </summary>
    private readonly record struct PixelArea(int X, int Y, int Width, int Height)
    {
        /// <summary>The pixels that a part (0 to 1) of an area covers.</summary>
        public static PixelArea Of(Bounds part, PixelArea whole)
        {
            // The edges are rounded, not the sizes, so areas that share an edge meet without a gap
            // or overlap: two halves of 101 pixels both use 50 and come out 50 and 51 wide.
            int left = (int)MathF.Round(part.Min.X * whole.Width), right = (int)MathF.Round(part.Max.X * whole.Width);
            int low = (int)MathF.Round(part.Min.Y * whole.Height), high = (int)MathF.Round(part.Max.Y * whole.Height);
            return new PixelArea(whole.X + left, whole.Y + low, right - left, high - low);
        }
    }
}
