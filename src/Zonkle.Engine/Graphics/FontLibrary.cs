using Zonkle.Engine.Assets;
using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Graphics;

/// <summary>The typefaces by name; a plain stand-in with even widths when none were packed.</summary>
public sealed class FontLibrary : IFrameService
{
    /// <summary>The face for titles, buttons and numbers.</summary>
    public const string Display = "LilitaOne";

    private readonly Dictionary<string, Font> _fonts = [];
    private bool _packed;

    public FrameStage Stage => FrameStage.Draw;

    public void Attach(EngineHost host)
    {
        if (PackedContent.Find(host, FontFile.FileName) is not { } path) return;
        using FileStream stream = File.OpenRead(path);
        FontFile file = FontFile.Read(stream);
        string folder = Path.GetDirectoryName(path)!;
        Texture[] pages = [.. file.Pages.Select(page => host.Display.LoadTexture(Path.Combine(folder, page.File)))];
        // All faces share one set of page textures, loaded in file order so that a glyph's page
        // number indexes them.
        foreach ((string name, FontFace face) in file.Faces) _fonts[name] = new Font(file, face, page => pages[page]);
        _packed = true;
    }

    public void RunFrame() { }

    public Font Get(string name)
    {
        if (_fonts.TryGetValue(name, out Font? font)) return font;
        if (_packed) Log.Warning($"There is no font '{name}': add it to content/fonts.");
        // Storing the substitute under the requested name limits the warning to once per name.
        return _fonts[name] = _packed ? Get(Display) : new Font();
    }
}
