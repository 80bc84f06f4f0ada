using SkiaSharp;
using Zonkle.Engine.Assets;

namespace Zonkle.ArtPacker.Tests;

public sealed class AtlasPackerTests : IDisposable
{
    private const string Drawing = """
        <svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="400" height="400">
          <defs><clipPath id="half"><rect x="-50" y="-50" width="100" height="50"/></clipPath><g id="disc"><circle r="20" fill="#F00"/></g></defs>
          <g transform="translate(300 40) rotate(30)">
            <g id="sun" transform="scale(3)"><use xlink:href="#disc"/><text y="90" font-size="40">12,340</text></g>
            <g id="neighbour"><rect width="300" height="300"/></g>
          </g>
          <g id="arm" data-joint="5 10"><rect x="0" y="10" width="40" height="20" fill="#00F" opacity="0.5"/></g>
          <g id="dome" clip-path="url(#half)"><circle r="30"/></g>
        </svg>
        """;

    private readonly string _directory = Directory.CreateTempSubdirectory("art").FullName;

    public void Dispose() => Directory.Delete(_directory, true);

    private AtlasFile Pack(string sprites, string sheet = "\"density\": 1")
    {
        File.WriteAllText(Path.Combine(_directory, "a.svg"), Drawing);
        File.WriteAllText(Path.Combine(_directory, "sprites.json"), $$"""{ "sheets": [{ "file": "a.svg", "page": "a", {{sheet}}, "sprites": { {{sprites}} } }] }""");
        return new AtlasPacker(_directory, _directory, []).Pack();
    }

    [Fact]
    public void A_group_is_drawn_alone_in_its_own_coordinates_without_texts()
    {
        var sun = Pack("\"sun\": {}").Sprites["sun"];
        // The disc has a radius of 20; one transparent texel stays round it.
        Assert.Equal((42, 42, -21f, -21f, 21f, 21f), (sun.TexelWidth, sun.TexelHeight, sun.Left, sun.Top, sun.PivotX, sun.PivotY));
    }

    [Fact]
    public void A_clipped_group_and_a_joint_keep_their_places()
    {
        var atlas = Pack("\"dome\": {}, \"arm\": {}");
        Assert.Equal((-31f, 1f), (atlas.Sprites["dome"].Top, atlas.Sprites["dome"].Top + atlas.Sprites["dome"].DrawnHeight));
        var arm = atlas.Sprites["arm"];
        Assert.Equal((5f, 10f, -6f, -1f), (arm.SourceX, arm.SourceY, arm.Left, arm.Top));
    }

    [Fact]
    public void Scale_changes_sizes_but_not_texels()
    {
        var sun = Pack("\"sun\": { \"box\": [-15, -15, 30, 30], \"borders\": [10, 10, 10, 10] }", "\"density\": 1, \"scale\": 2").Sprites["sun"];
        Assert.Equal((42, 0.5f, 84f, 60f, 30f), (sun.TexelWidth, sun.TexelsPerPixel, sun.DrawnWidth, sun.Width, sun.PivotX));
        // Borders count from the drawn edge, which sticks out of the box by 6 units.
        Assert.Equal(new SliceBorders(32, 32, 32, 32), sun.Borders);
    }

    [Fact]
    public void A_page_holds_premultiplied_colours_and_repeats_the_edge_of_a_cropped_sprite()
    {
        var atlas = Pack("\"arm\": { \"crop\": [10, 15, 8, 8] }");
        var arm = atlas.Sprites["arm"];
        using var page = SKBitmap.Decode(Path.Combine(_directory, atlas.Pages[arm.Page].File), new SKImageInfo(atlas.Pages[0].Width, atlas.Pages[0].Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        Assert.Equal((8, 8), (arm.TexelWidth, arm.TexelHeight));
        foreach (var (x, y) in new[] { (arm.TexelX - 2, arm.TexelY - 2), (arm.TexelX + 4, arm.TexelY + 4), (arm.TexelX + 9, arm.TexelY + 9) })
            Assert.Equal(new SKColor(0, 0, 128, 128), page.GetPixel(x, y));
    }

    [Fact]
    public void Only_a_page_whose_drawings_or_entries_changed_is_drawn_again()
    {
        File.WriteAllText(Path.Combine(_directory, "b.svg"), Drawing);
        File.WriteAllText(Path.Combine(_directory, "b.sprites.json"), """{ "sheets": [{ "file": "b.svg", "page": "b", "sprites": { "moon": { "group": "sun" } } }] }""");
        int DrawnPages(string entry)
        {
            File.WriteAllText(Path.Combine(_directory, "a.svg"), Drawing);
            File.WriteAllText(Path.Combine(_directory, "sprites.json"), $$"""{ "sheets": [{ "file": "a.svg", "page": "a", "sprites": { "sun": {{entry}} } }] }""");
            var packer = new AtlasPacker(_directory, _directory, []);
            Assert.Equal(["moon", "sun"], packer.Pack().Sprites.Keys);
            return packer.DrawnPages;
        }
        Assert.Equal(2, DrawnPages("{}"));
        Assert.Equal(0, DrawnPages("{}"));
        Assert.Equal(1, DrawnPages("""{ "density": 1 }"""));
        File.AppendAllText(Path.Combine(_directory, "b.svg"), "<!-- changed -->");
        Assert.Equal(1, DrawnPages("""{ "density": 1 }"""));
        File.Delete(Path.Combine(_directory, "a-0.png"));
        Assert.Equal(1, DrawnPages("""{ "density": 1 }"""));
    }

    [Theory]
    [InlineData("\"moon\": {}", "moon")]
    [InlineData("\"sun\": { \"group\": \"sunn\" }", "sunn")]
    [InlineData("\"sun\": { \"crop\": [0, 0, 5000, 4] }", "lower density")]
    public void A_mistake_is_named(string sprites, string named) =>
        Assert.Contains(named, Assert.Throws<ArtException>(() => Pack(sprites)).Message);

    [Fact]
    public void Places_never_overlap()
    {
        var random = new Random(1);
        var sizes = Enumerable.Range(0, 400).Select(_ => (Width: random.Next(1, 700), Height: random.Next(1, 700))).ToArray();
        var (layout, places) = PageLayout.Place(sizes);
        var rectangles = places.Zip(sizes, (p, s) => (p.Page, Area: SKRectI.Create(p.X, p.Y, s.Width, s.Height))).ToArray();
        foreach (var (page, area) in rectangles)
        {
            Assert.True(SKRectI.Create(layout.Width, layout.Heights[page]).Contains(area));
            Assert.Single(rectangles, r => r.Page == page && r.Area.IntersectsWith(area));
        }
    }

    [Fact]
    public void A_distance_field_is_exact_round_an_outline()
    {
        using var builder = new SKPathBuilder();
        builder.AddRect(SKRect.Create(0, 0, 20 * DistanceField.Detail, 20 * DistanceField.Detail));
        using var path = builder.Detach();
        var field = DistanceField.Of(path, 8);
        Assert.Equal((-8, -8, 36, 36), (field.Left, field.Top, field.Width, field.Height));
        float Distance(int x, int y) => (field.Values[(y + 8) * field.Width + x + 8] - 127.5f) / 127.5f * 8;
        Assert.Equal(0.5f, Distance(0, 10), 0.07f);
        Assert.Equal(-2.5f, Distance(-3, 10), 0.07f);
        Assert.Equal(-3.5f * MathF.Sqrt(2), Distance(-4, -4), 0.07f);
    }
}
