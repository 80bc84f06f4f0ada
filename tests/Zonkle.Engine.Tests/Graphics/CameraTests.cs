/*
 * Checks how a camera maps the world to the window, for several window shapes and for a camera
 * that is moved, turned and given a part of the window. Make sets the size of the silent display
 * and then adds the camera to be measured.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Tests.Graphics;

public sealed class CameraTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    /// <summary>
    /// The height stays 20 and the width follows the window: 20 * 1080 / 1920 = 11.25. If that
    /// falls below MinWidth, the height grows instead: 11.25 * 1920 / 540 = 40.
    /// </summary>
    [Theory]
    [InlineData(1080, 1920, 0f, 11.25f, 20f)]
    [InlineData(1920, 1920, 0f, 20f, 20f)]
    [InlineData(540, 1920, 0f, 5.625f, 20f)]
    [InlineData(540, 1920, 11.25f, 11.25f, 40f)]
    public void The_window_shows_more_of_the_world_and_never_stretches_it(int width, int height, float minWidth, float shownWidth, float shownHeight)
    {
        Camera camera = Make(width, height);
        camera.MinWidth = minWidth;
        Assert.Equal(shownWidth, camera.VisibleBounds.Size.X, 3);
        Assert.Equal(shownHeight, camera.VisibleBounds.Size.Y, 3);
    }

    [Fact]
    public void Screen_and_world_points_lead_back_to_each_other()
    {
        Camera camera = Make(1080, 1920);
        // 1920 pixels show 20 units, which makes 96 pixels per unit, counted from the middle of
        // the window.
        Assert.Equal(new Vector2(540f + 96f, 960f), camera.WorldToScreen(new Vector3(1f, 0f, 0f)));

        camera.Node.Position = new Vector3(3f, -2f, 0f);
        camera.Node.LocalAngle = 30f;
        camera.Size = 4f;
        camera.ViewportMin = new Vector2(0.5f, 0.25f);
        var point = new Vector3(3.5f, -1.5f, 0f);
        Assert.True(Vector3.Distance(point, camera.ScreenToWorld(camera.WorldToScreen(point))) < 1e-4f);
        // The camera's own position lies in the middle of its viewport, which now starts at half
        // the width and a quarter of the height: 0.75 * 1080 = 810 and 0.625 * 1920 = 1200.
        Assert.Equal(new Vector2(810f, 1200f), camera.WorldToScreen(camera.Node.Position));
    }

    private Camera Make(int width, int height)
    {
        var display = (SilentDisplay)_content.Host.Display;
        (display.Width, display.Height) = (width, height);
        return _content.Host.Scenes.Create("Camera").Add<Camera>();
    }
}
