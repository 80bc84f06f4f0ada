/*
 * Checks how a text is broken or made smaller to fit its greatest width, by the number of lines,
 * the drawn width and the final size.
 */
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Tests.Graphics;

/// <summary>Without packed fonts every letter is half as wide as the text's size.</summary>
public sealed class TextLayoutTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    /// <summary>
    /// A width of 0 sets no limit. At size 1 the 13 characters of "one two three" take 6.5, so
    /// Shrink halves them for 3.25. "one two a" takes 4.5 and must break at 4: Wrap fills the first
    /// line with "one two" (3.5), WrapEvenly prefers "one" and "two a" (2.5). An empty text still
    /// counts as one line.
    /// </summary>
    [Theory]
    [InlineData("one two three", 0f, TextOverflow.Wrap, 1, 6.5f, 1f)]
    [InlineData("one two three", 4f, TextOverflow.Wrap, 2, 3.5f, 1f)]
    [InlineData("one two three", 2.5f, TextOverflow.Wrap, 3, 2.5f, 1f)]
    [InlineData("one two a", 4f, TextOverflow.Wrap, 2, 3.5f, 1f)]
    [InlineData("one two a", 4f, TextOverflow.WrapEvenly, 2, 2.5f, 1f)]
    [InlineData("one two", 4f, TextOverflow.WrapEvenly, 1, 3.5f, 1f)]
    [InlineData("one\ntwo", 0f, TextOverflow.Shrink, 2, 1.5f, 1f)]
    [InlineData("one two three", 3.25f, TextOverflow.Shrink, 1, 3.25f, 0.5f)]
    [InlineData("", 1f, TextOverflow.Wrap, 1, 0f, 1f)]
    public void A_text_keeps_to_its_room(string text, float maxWidth, TextOverflow overflow, int lines, float width, float size)
    {
        TextRenderer renderer = _content.Host.Scenes.Create("Text").Add<TextRenderer>();
        (renderer.Text, renderer.Size, renderer.MaxWidth, renderer.Overflow) = (text, 1f, maxWidth, overflow);

        Assert.Equal(lines, renderer.Layout.LineCount);
        Assert.Equal(width, renderer.DrawnBounds.Size.X, 3);
        Assert.Equal(size, renderer.Layout.Size, 3);
    }

    [Fact]
    public void A_word_that_is_too_long_for_its_line_makes_the_text_smaller()
    {
        TextRenderer renderer = _content.Host.Scenes.Create("Text").Add<TextRenderer>();
        (renderer.Text, renderer.Size, renderer.MaxWidth, renderer.Overflow) = ("a Windschutzscheibe", 1f, 5f, TextOverflow.Wrap);
        // The long word has 17 letters and needs 8.5 at full size, so the size must drop to about
        // 0.59 or less. The lower limit of 4 keeps it from shrinking much more than that.
        Assert.InRange(renderer.DrawnBounds.Size.X, 4f, 5f);
        Assert.Equal(2, renderer.Layout.LineCount);
    }
}
