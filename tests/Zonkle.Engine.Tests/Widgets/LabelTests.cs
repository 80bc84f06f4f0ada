/*
 * Checks the tags in a label's text: colours that nest, and links found from a point on the
 * screen. The constructor writes a font of a few equal glyphs before a label exists, so a letter's
 * place follows from its number in the text. One test reads the colours of the drawn rectangles,
 * the other turns a letter's place into screen coordinates through the camera.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine.Tests.Widgets;

public sealed class LabelTests : IDisposable
{
    private readonly TestContent _content = new();

    // Every letter is half an em wide.
    public LabelTests()
    {
        // The brackets have glyphs too, since a tag that is not understood is drawn as text.
        IEnumerable<string> glyphs = "abcd[]".Select(letter =>
            $$"""{ "code": {{(int)letter}}, "page": 0, "x": 0, "y": 0, "width": 30, "height": 40, "left": 1, "top": -40, "advance": 32 }""");
        _content.Write("fonts.json", $$"""
            { "emSize": 64, "spread": 12, "pages": [ { "file": "a.png", "width": 64, "height": 64 } ],
              "faces": { "LilitaOne": { "ascent": 60, "descent": 15, "lineHeight": 77, "capHeight": 45, "kerning": [],
                "glyphs": [ {{string.Join(", ", glyphs)}} ] } } }
            """);
        _content.Host.Scenes.Create("Camera").Add<Camera>();
    }

    public void Dispose() => _content.Dispose();

    [Fact]
    public void Tags_colour_parts_of_a_text_and_are_not_shown()
    {
        Label label = Add("a[0077FF]b[FF0000]c[-]b[-]a[d]");
        var display = new RecordingDisplay();
        var list = new DrawList(display);
        label.Emit(list);
        list.Flush();

        Color blue = new(0, 0x77, 0xFF), red = new(0xFF, 0, 0), white = Color.White;
        // Each [-] returns to the colour before: b is blue, c red, the next b blue again. "[d]" is
        // no tag, so its three characters are drawn in white, which makes eight rectangles.
        Assert.Equal([white, blue, red, blue, white, white, white, white], display.Rectangles.Select(r => r.UpperLeft.Color));
    }

    [Theory]
    [InlineData(0.5f, null)]
    [InlineData(2.5f, "0")]
    [InlineData(6.5f, "1")]
    public void A_link_is_found_by_the_point_that_was_touched(float letter, string? expected)
    {
        Label label = Add("aa[url=0]bb[/url]aa[url=1][0077FF]dd[-][/url]");
        Camera camera = _content.Host.Service<Painter>().MainCamera!;
        // A letter is 0.5 units wide at size 1 and tags take no room. Place 2.5 is therefore the
        // middle of the first b, at x = 1.25, and 6.5 that of the first d.
        Vector2 point = camera.WorldToScreen(new Vector3(letter * 0.5f, 0.1f, 0f));
        Assert.Equal(expected, label.LinkAt(point));
        Assert.Null(label.LinkAt(point + new Vector2(0f, 300f)));
    }

    /// <summary>
    /// Left alignment starts the text at the node's x of 0, which the link test needs to compute
    /// its points.
    /// </summary>
    private Label Add(string text) => _content.Host.Scenes.Create("Label").Add<Label>(
        label => (label.Text, label.Size, label.Alignment) = (text, 1f, TextAlignment.Left));
}
