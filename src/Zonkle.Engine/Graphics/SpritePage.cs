using Zonkle.Engine.Assets;

namespace Zonkle.Engine.Graphics;

/// <summary>One texture of the atlas, loaded when something on it is first drawn.</summary>
internal sealed class SpritePage(SpriteLibrary library, AtlasPage file, Texture? texture = null)
{
    private Texture? _texture = texture;

    public AtlasPage File { get; } = file;

    public Texture Texture => _texture ??= library.LoadPage(File);

    /// <summary>Gives the texture back; the next use loads it again, in the size that fits by then.</summary>
    public void Unload(IDisplay display)
    {
        if (_texture is { } loaded) display.Release(loaded);
        _texture = null;
    }
}
