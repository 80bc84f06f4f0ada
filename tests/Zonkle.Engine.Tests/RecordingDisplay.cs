/*
 * Stands in for a screen and remembers what was drawn, so that tests can check positions and draw
 * states. Textures come from a SilentDisplay, which also gives the size, while views, releases and
 * opened addresses are ignored.
 */
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Tests;

/// <summary>Keeps the rectangles that it was given to draw.</summary>
public sealed class RecordingDisplay : IDisplay
{
    private readonly SilentDisplay _silent = new();

    /// <summary>
    /// Grows with each Draw and is not emptied between views or frames, so a test that wants a
    /// single frame has to clear it first.
    /// </summary>
    public List<(Vertex UpperLeft, Vertex LowerRight, DrawState State)> Rectangles { get; } = [];

    public int Width => _silent.Width;

    public int Height => _silent.Height;

    public float Density => 1f;

    public string DeviceName => "Recording";

    public bool AllowSleep { get; set; }

    public Texture LoadTexture(string path, TexelArea? area = null) => _silent.LoadTexture(path, area);

    /// <summary>The thread that last decoded a picture.</summary>
    public int ReadingThread { get; private set; }

    public Func<Texture> ReadTexture(byte[] file)
    {
        // Noted when reading is asked for, not when the returned function is called to get the
        // texture.
        ReadingThread = Environment.CurrentManagedThreadId;
        return _silent.ReadTexture(file);
    }

    public Texture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => _silent.CreateTexture(width, height, pixels);

    public Texture CreateTarget(int width, int height) => _silent.CreateTarget(width, height);

    public void Release(Texture texture) { }

    public void BeginView(in View view) { }

    public void Draw(in DrawState state, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indices)
    {
        // Takes four vertices in a row as one rectangle and keeps corners 0 and 2, which lie
        // opposite each other. Eight vertices give the pairs 0, 2 and 4, 6; a rest of fewer than
        // four is skipped, and the indices play no part.
        for (int i = 0; i + 3 < vertices.Length; i += 4) Rectangles.Add((vertices[i], vertices[i + 2], state));
    }

    public void EndView() { }

    public void OpenAddress(Uri address) { }
}
