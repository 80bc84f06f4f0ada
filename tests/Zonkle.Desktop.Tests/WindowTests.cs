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
        Color peg = picture.At(156f, 269f);
        Assert.True(peg.B > 200 && peg.R < 100, $"The blue peg is {peg}.");
        Assert.True(picture.ColorsWithin(130f, 390f, 820f, 50f) > 10, "The English line is missing.");
        Assert.Equal("", play.Output);
    }
}
