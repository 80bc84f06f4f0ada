/*
 * Checks that the sprite library lets go of a texture which scenes no longer ask for, and keeps
 * one that stays in use. Textures are compared by reference: a different object for the same
 * sprite shows that the first was dropped and loaded anew.
 */
using Zonkle.Engine.Assets;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Tests.Graphics;

public sealed class SpriteLibraryTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_texture_goes_when_scene_after_scene_did_without_it()
    {
        // Each sprite has a page to itself; on a common page, asking for one would keep the
        // other's texture too.
        var atlas = new AtlasFile(
            [new AtlasPage("board.png", "board.png", 8, 8), new AtlasPage("wheel.png", "wheel.png", 8, 8)],
            new() { ["peg"] = new AtlasSprite(0, 0, 0, 8, 8, 1f, 0f, 0f, 8f, 8f), ["wheel"] = new AtlasSprite(1, 0, 0, 8, 8, 1f, 0f, 0f, 8f, 8f) });
        using (FileStream file = File.Create(Path.Combine(_content.Folder, AtlasFile.FileName))) atlas.Write(file);
        _content.Write("scenes/next.json", """{ "objects": [] }""");

        var library = _content.Host.Service<SpriteLibrary>();
        Texture peg = library.Get("peg").Texture, wheel = library.Get("wheel").Texture;
        for (int scene = 0; scene < 10; scene++)
        {
            _content.Host.Scenes.LoadNow("next");
            _content.Run(0.02f);
            // This request is also what keeps the peg in use in each scene, while the wheel isn't
            // asked for until the loop is over.
            Assert.Same(peg, library.Get("peg").Texture);
        }
        Assert.NotSame(wheel, library.Get("wheel").Texture);
    }
}
