using Zonkle.Engine.Assets;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Graphics;

/// <summary>
/// All sprites by name. A name that the atlas lacks is logged once and drawn as a plain square, as is everything when
/// no art was packed.
/// </summary>
public sealed class SpriteLibrary : IFrameService
{
    /// <summary>The name of a plain white square, for shades and bars.</summary>
    public const string Plain = "white";

    /// <summary>
    /// Up to this many pixels to a design pixel the small pages look as sharp, and the large ones would flicker in
    /// motion.
    /// </summary>
    private const float SmallPageScale = 2f / 3f;

    private readonly Dictionary<string, Sprite> _sprites = [];
    private readonly Dictionary<string, Texture> _repeating = [];
    private readonly List<SpritePage> _pages = [];
    private EngineHost _host = null!;
    private SpritePage _blankPage = null!;
    private string _folder = "";
    private bool _small;
    private Node? _scene;

    public FrameStage Stage => FrameStage.Draw;

    /// <summary>Whether art was packed; without it every name gets a placeholder.</summary>
    public bool HasArt { get; private set; }

    /// <summary>A single white texel.</summary>
    public Texture White => _blankPage.Texture;

    public void Attach(EngineHost host)
    {
        _host = host;
        _small = WantsSmall;
        Texture white = host.Display.CreateTexture(1, 1, [255, 255, 255, 255]);
        _blankPage = new SpritePage(this, new AtlasPage("", "", 1, 1), white);
        _sprites[Plain] = new Sprite(Plain, _blankPage, Whole(1, 1, 1f / Sprite.PixelsPerUnit));
        if (PackedContent.Find(host, AtlasFile.FileName) is not { } path) return;
        _folder = Path.GetDirectoryName(path)!;
        using FileStream file = File.OpenRead(path);
        AtlasFile atlas = AtlasFile.Read(file);
        foreach (AtlasPage page in atlas.Pages) _pages.Add(new SpritePage(this, page));
        foreach ((string name, AtlasSprite sprite) in atlas.Sprites) _sprites[name] = new Sprite(name, _pages[sprite.Page], sprite);
        HasArt = true;
    }

    /// <summary>Gives back pages that lie unused, and changes between small and large ones when the window's size asks for it.</summary>
    public void RunFrame()
    {
        if (_host.Scenes.Root != _scene)
        {
            _scene = _host.Scenes.Root;
            foreach (SpritePage page in _pages) page.Age(_host.Display);
        }
        if (WantsSmall == _small) return;
        _small = WantsSmall;
        foreach (SpritePage page in _pages) page.Unload(_host.Display);
    }

    public bool Has(string name) => _sprites.TryGetValue(name, out Sprite? sprite) && !sprite.IsPlaceholder;

    /// <summary>Gives back the texture that a sprite lies on, until something draws from it again.</summary>
    public void Unload(string name)
    {
        if (_sprites.TryGetValue(name, out Sprite? sprite) && !sprite.IsPlaceholder) sprite.Page.Unload(_host.Display);
    }

    /// <summary>Makes a texture known by a name, so that sprites and meshes can show it: whole, around its middle.</summary>
    public void Add(string name, Texture texture)
    {
        var page = new SpritePage(this, new AtlasPage("", "", texture.Width, texture.Height), texture);
        _sprites[name] = new Sprite(name, page, Whole(texture.Width, texture.Height));
        _repeating[name] = texture;
    }

    public void Remove(string name)
    {
        _sprites.Remove(name);
        _repeating.Remove(name);
    }

    public Sprite Get(string name)
    {
        if (_sprites.TryGetValue(name, out Sprite? sprite)) return sprite;
        if (HasArt) Log.Warning($"There is no sprite '{name}': add it to content/art/sprites.json.");
        return _sprites[name] = new Sprite(name, _blankPage, Whole(1, 1, 1f / Sprite.PixelsPerUnit)) { IsPlaceholder = true };
    }

    /// <summary>A sprite as a texture of its own, which can repeat over a mesh.</summary>
    public Texture GetRepeating(string name)
    {
        if (_repeating.TryGetValue(name, out Texture? texture)) return texture;
        Sprite sprite = Get(name);
        if (!Has(name)) return _repeating[name] = White;
        AtlasSprite area = sprite.Source;
        return _repeating[name] = _host.Display.LoadTexture(
            Path.Combine(_folder, _pages[area.Page].File.File), new TexelArea(area.TexelX, area.TexelY, area.TexelWidth, area.TexelHeight));
    }

    internal Texture LoadPage(AtlasPage page) => _host.Display.LoadTexture(Path.Combine(_folder, _small ? page.SmallFile : page.File));

    private static AtlasSprite Whole(int texelWidth, int texelHeight, float texelsPerPixel = 1f)
    {
        (float width, float height) = (texelWidth / texelsPerPixel, texelHeight / texelsPerPixel);
        return new AtlasSprite(0, 0, 0, texelWidth, texelHeight, texelsPerPixel, -width / 2f, -height / 2f, width, height) { PivotX = width / 2f, PivotY = height / 2f };
    }

    private bool WantsSmall => _host.Display.PixelScale <= SmallPageScale;
}
