using Zonkle.Engine.Assets;

namespace Zonkle.Engine.Graphics;

/// <summary>One texture of the atlas, loaded when something on it is first drawn.</summary>
internal sealed class SpritePage(SpriteLibrary library, AtlasPage file, Texture? texture = null)
{
    /// <summary>
    /// A page is kept through this many scenes without use. Map and board take turns, so what the player goes on seeing
    /// comes up again sooner.
    /// </summary>
    private const int ScenesKept = 6;

    private Texture? _texture = texture;
    private int _unusedScenes;

    public AtlasPage File { get; } = file;

    public Texture Texture
    {
        get
        {
            _unusedScenes = 0;
            return _texture ??= library.LoadPage(File);
        }
    }

    /// <summary>Another scene has begun: a page that several scenes in a row didn't use is given back.</summary>
    public void Age(IDisplay display)
    {
        if (++_unusedScenes > ScenesKept) Unload(display);
    }

    /// <summary>Gives the texture back; the next use loads it again, in the size that fits by then.</summary>
    public void Unload(IDisplay display)
    {
        if (_texture is { } loaded) display.Release(loaded);
        _texture = null;
    }
}
