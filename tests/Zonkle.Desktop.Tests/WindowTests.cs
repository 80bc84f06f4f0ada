using Raylib_cs;

namespace Zonkle.Desktop.Tests;

/// <summary>The real program in a real window. A step is a call on <see cref="Play"/>, a check a look at its pictures.</summary>
public sealed class WindowTests
{
    [Theory]
    [InlineData(540, 960)]
    [InlineData(900, 960)]
    [InlineData(480, 960)]
    public void The_demonstration_draws_the_same_things_in_every_shape_of_window(int width, int height)
    {
        using var play = new Play("demo");
        Picture picture = play.Window(width, height).Wait(0.5f).TakePicture().Run()[0];

        Assert.Equal((width, height), (picture.Width, picture.Height));
        Color peg = picture.At(79f, 106f);
        Assert.True(peg.B > 200 && peg.R < 100, $"The blue peg is {peg}.");
        Assert.True(picture.ColorsWithin(130f, 220f, 820f, 40f) > 10, "The English line is missing.");
        Color surface = picture.At(886f, 940f);
        Assert.True(surface.G > surface.R, $"The texture that a camera draws into is {surface}.");
        Assert.DoesNotContain("[", play.Output);
    }

    [Fact]
    public void A_click_goes_to_the_button_under_it()
    {
        using var play = new Play("demo");
        List<Picture> pictures = play.Window(540, 960).Wait(0.3f).TakePicture().Click(560f, 1640f).TakePicture().Run();

        Color before = pictures[0].At(536f, 1662f), after = pictures[1].At(536f, 1662f);
        Assert.True(before.G < 100 && after.G > 120, $"The tick turned from {before} to {after}.");
    }
}
