/*
 * Checks the rectangles that a SpriteRenderer makes of a sprite when it is sliced, partly filled
 * or shifted. The constructor writes an atlas with a single sprite, and Draw emits it into a
 * DrawList whose display records the rectangles. Positions are in world units around the node at
 * the origin, texture coordinates are shares of the page.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Tests.Graphics;

public sealed class SpriteShapeTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly RecordingDisplay _display = new();

    // One unit wide and high, of which the outer quarter is border; its shadow reaches a quarter farther down.
    public SpriteShapeTests() => _content.Write("atlas.json", """
        { "pages": [ { "file": "a.png", "smallFile": "a.png", "width": 96, "height": 120 } ],
          "sprites": { "box": { "page": 0, "texelX": 0, "texelY": 0, "texelWidth": 96, "texelHeight": 120, "texelsPerPixel": 1,
            "left": -48, "top": -48, "width": 96, "height": 96, "pivotX": 48, "pivotY": 48,
            "borders": { "left": 24, "top": 24, "right": 24, "bottom": 48 } } } }
        """);

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_sliced_sprite_keeps_its_corners_and_its_shadow()
    {
        // The frame spans -2 to 2 and -1.5 to 1.5.
        Draw(s => (s.Mode, s.Size) = (SpriteMode.Sliced, new Vector2(4, 3)));

        Assert.Equal(9, _display.Rectangles.Count);
        Assert.Equal(new Vector2(-2, 1.5f), _display.Rectangles[0].UpperLeft.Position);
        Assert.Equal(new Vector2(-1.75f, 1.25f), _display.Rectangles[0].LowerRight.Position);
        // The corner is 24 texels in both directions, on a page of 96 by 120: 24 / 96 = 0.25 and
        // 24 / 120 = 0.2.
        Assert.Equal(new Vector2(0.25f, 0.2f), _display.Rectangles[0].LowerRight.Texture);
        // The shadow hangs below the frame, at -1.5 - 0.25 = -1.75, and the slice begins at -1.5 +
        // 0.25 = -1.25. Its height of 0.5 is the bottom border of 48 texels, unstretched.
        Assert.Equal(new Vector2(2, -1.75f), _display.Rectangles[8].LowerRight.Position);
        Assert.Equal(new Vector2(1.75f, -1.25f), _display.Rectangles[8].UpperLeft.Position);
    }

    [Theory]
    [InlineData(FillDirection.FromLeft, -0.5f, -0.25f)]
    [InlineData(FillDirection.FromRight, 0.25f, 0.5f)]
    public void A_partly_filled_sprite_is_cut_not_squeezed(FillDirection direction, float left, float right)
    {
        Draw(s => (s.Fill, s.FillDirection) = (0.25f, direction));

        (Vertex upperLeft, Vertex lowerRight, _) = Assert.Single(_display.Rectangles);
        Assert.Equal((left, right), (upperLeft.Position.X, lowerRight.Position.X));
        // The sprite is one unit wide, so an uncut picture has its texture coordinate at x + 0.5.
        // From the right, 0.25 to 0.5 must show 0.75 to 1.
        Assert.Equal((left + 0.5f, right + 0.5f), (upperLeft.Texture.X, lowerRight.Texture.X));
    }

    [Fact]
    public void A_moved_picture_comes_in_again_on_the_other_side()
    {
        Draw(s => s.TextureOffset = new Vector2(0.25f, 0f));

        // The first piece starts a quarter into the picture and ends at 0.25, where the picture is
        // used up; the second fills the rest from its beginning.
        Assert.Equal([-0.5f, 0.25f], _display.Rectangles.Select(r => r.UpperLeft.Position.X));
        Assert.Equal([0.25f, 0f], _display.Rectangles.Select(r => r.UpperLeft.Texture.X));
    }

    private void Draw(Action<SpriteRenderer> setUp)
    {
        var list = new DrawList(_display);
        SpriteRenderer renderer = _content.Host.Scenes.Create("Box").Add<SpriteRenderer>(s => s.Sprite = "box");
        setUp(renderer);
        // Emit is called directly, without a frame or a camera, and the rectangles reach the
        // display by Flush at the latest, so it has to come before the asserts.
        renderer.Emit(list);
        list.Flush();
    }
}
