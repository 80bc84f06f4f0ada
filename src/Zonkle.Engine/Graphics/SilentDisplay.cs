namespace Zonkle.Engine.Graphics;

/// <summary>A display without a window: it takes every call, draws nothing and counts what it was given.</summary>
public sealed class SilentDisplay(int width = 1080, int height = 1920) : IDisplay
{
    private int _lastTexture;

    public int Width { get; set; } = width;

    public int Height { get; set; } = height;

    public float Density => 1f;

    public string DeviceName => "Silent";

    public bool AllowSleep { get; set; } = true;

    /// <summary>Triangles drawn since the start.</summary>
    public long Triangles { get; private set; }

    /// <summary>The pages that were asked for.</summary>
    public List<Uri> OpenedAddresses { get; } = [];

    /// <summary>What the player was told outside the window.</summary>
    public List<string> Notices { get; } = [];

    public Texture LoadTexture(string path, TexelArea? area = null) => new(++_lastTexture, 1, 1);

    public Func<Texture> ReadTexture(byte[] file) => () => new(++_lastTexture, 1, 1);

    public Texture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => new(++_lastTexture, width, height);

    public Texture CreateTarget(int width, int height) => new(++_lastTexture, width, height);

    public void Release(Texture texture) { }

    public void BeginView(in View view) { }

    public void Draw(in DrawState state, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indices) => Triangles += indices.Length / 3;

    public void EndView() { }

    public void OpenAddress(Uri address) => OpenedAddresses.Add(address);

    public void Notify(string text) => Notices.Add(text);

    public void ShowMessage(string title, string text) => Notices.Add($"{title}: {text}");
}
