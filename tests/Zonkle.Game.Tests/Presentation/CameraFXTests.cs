/*
 * Checks the camera and the covers that lie over the board: its size in different windows, zooms,
 * shakes, flashes, shade and saturation. Each test starts an effect on the camera manager, runs
 * the game of a shooting range for a set time, and reads the main camera or the visible shade
 * sprites. Effects advance with the frames, so the run times decide which moment of an effect is
 * seen.
 */
using System.Numerics;
using Zonkle.Engine;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Game.Tests.Board;
using Zonkle.Screens;

namespace Zonkle.Game.Tests.Presentation;

public sealed class CameraFXTests : IDisposable
{
    private readonly ShootingRange _range = new();

    private static CameraFXManager Effects => Managers.cameraFXManager;

    private Camera Camera => _range.Game.Host.Service<Painter>().MainCamera!;

    /// <summary>The shade and the flashes that show on the board.</summary>
    private List<Color> Covers =>
        [.. _range.Game.Host.Scenes.FindComponents<SpriteRenderer>().Where(static cover => cover.Node.Name == "Level Shade" && cover.Color.A > 0).Select(static cover => cover.Color)];

    public void Dispose() => _range.Dispose();

    /// <summary>
    /// Size is half the height shown. A window of 9 to 16 shows 10 high and 5.625 wide to each
    /// side; at 1 to 2 the size grows to 5.625 / 0.5 = 11.25 to keep that width. Wider windows stay
    /// at 10, and so does 560 by 1000, which is narrower by a hair.
    /// </summary>
    [Theory]
    [InlineData(1080, 1920, 10f)]
    [InlineData(560, 1000, 10f)]
    [InlineData(1000, 2000, 11.25f)]
    [InlineData(1500, 2000, 10f)]
    public void A_narrow_window_keeps_the_width_of_the_board(int width, int height, float size)
    {
        var host = new EngineHost(new HostSettings { Display = new SilentDisplay(width, height), DataFolder = _range.Game.DataFolder });
        GameProgram.TeachContent(host);
        // A second camera outlives the change of scene, so the test also shows that the board's
        // camera becomes the main one.
        Node loadingScreen = host.Scenes.Create("Loading screen");
        loadingScreen.Add<Camera>();
        host.Scenes.KeepAlive(loadingScreen);
        host.Scenes.LoadNow("board-test");
        Assert.Equal(size, host.Service<Painter>().MainCamera!.Size, 0.001f);
    }

    [Fact]
    public void A_zoom_follows_its_target_and_never_shows_more_than_the_board()
    {
        // The target lies far outside the board. Twice as close, the size is 5, and x stops at 5
        // times the aspect, where the view meets the board's edge; y = 1 fits and is kept.
        Effects.DoCameraZoom(2f, 0.5f, static () => new Vector3(100f, 1f, 0f));
        _range.Game.Run(0.7f);
        Assert.Equal(5f, Camera.Size, 0.001f);
        Assert.Equal(new Vector3(5f * Camera.Aspect, 1f, Camera.Node.Position.Z), Camera.Node.Position);

        var window = (SilentDisplay)_range.Game.Host.Display;
        (int width, window.Width) = (window.Width, window.Height / 2);
        // The window is now half as wide as high, so the full size is 11.25 and the zoomed one
        // half of it. The centre may move 5.625 - 2.8125 = 2.8125 to the side.
        _range.Game.Run(0.05f);
        Assert.Equal(11.25f / 2f, Camera.Size, 0.001f);
        Assert.Equal(11.25f / 4f, Camera.Node.Position.X, 0.001f);
        window.Width = width;

        Effects.DoCameraZoomToDefault(0.5f);
        _range.Game.Run(0.7f);
        Assert.Equal(10f, Camera.Size, 0.001f);
        Assert.Equal(Vector2.Zero, new Vector2(Camera.Node.Position.X, Camera.Node.Position.Y));
    }

    [Fact]
    public void A_shake_ends_where_it_began()
    {
        Vector3 place = Camera.Node.Position;
        Effects.DoCameraShake(0.5f, 0.1f, 0.3f);
        _range.Game.Run(0.1f);
        Assert.NotEqual(place, Camera.Node.Position);
        // The shake is over after 0.5 seconds, and the place must match exactly, without any
        // drift.
        _range.Game.Run(0.4f);
        Assert.Equal(place, Camera.Node.Position);
    }

    [Fact]
    public void A_flash_that_comes_too_soon_after_another_is_left_out()
    {
        Flash();
        Assert.Contains(Covers, IsWhite);
        _range.Game.Run(0.25f);
        // Comes 0.3 seconds after the first flash and is dropped. The third, 0.6 seconds after the
        // first, shows again.
        Flash();
        Assert.DoesNotContain(Covers, IsWhite);
        _range.Game.Run(0.25f);
        Flash();
        Assert.Contains(Covers, IsWhite);

        static bool IsWhite(Color cover) => cover.R == 255;

        void Flash()
        {
            Effects.Flash(0.15f, Color.White);
            _range.Game.Run(0.05f);
        }
    }

    [Fact]
    public void A_dim_board_does_not_light_up_when_it_is_dimmed_again()
    {
        Effects.ShadeLevel(0.2f);
        _range.Game.Run(0.3f);
        // Only 0.05 seconds of this second fade pass, yet the cover must be fully black already,
        // and there must be just one.
        Effects.ShadeLevel(0.2f);
        _range.Game.Run(0.05f);
        Assert.Equal(Color.Black, Assert.Single(Covers));
    }

    [Fact]
    public void The_pause_menu_keeps_its_colours_when_those_of_the_board_glow()
    {
        Effects.EaseSaturation(1.5f, 0.5f);
        _range.Game.Run(0.2f);
        Managers.boardManager.PauseLevel();
        _range.Game.Run(0.1f);
        Assert.False(Camera.SaturationEnabled);
        Managers.boardManager.UnpauseLevel();
        // Saturation is back at once, without a frame in between.
        Assert.True(Camera.SaturationEnabled);
    }

    [Fact]
    public void An_ease_that_interrupts_another_starts_a_moment_later()
    {
        Effects.EaseSaturation(0f, 0.5f);
        _range.Game.Run(0.2f);
        float saturation = Camera.Saturation;
        Effects.EaseSaturation(0.5f, 2f);
        // Replaces the ease of 2 seconds just asked for. At first the saturation holds still, and
        // 0.55 seconds later it has reached 1, the neutral value at which the effect is switched
        // off.
        Effects.EaseSaturation(1f, 0.3f);
        _range.Game.Run(0.05f);
        Assert.Equal(saturation, Camera.Saturation);
        _range.Game.Run(0.5f);
        Assert.Equal(1f, Camera.Saturation);
        Assert.False(Camera.SaturationEnabled);
    }
}
