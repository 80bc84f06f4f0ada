/*
 * Checks how the banner with the level's objective comes and goes. The constructor loads a level
 * and makes sure the banner is up, so each test starts at that moment. The board's state tells
 * when the banner has released the game, which is earlier than its removal from the scene.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Screens.LevelStart;

namespace Zonkle.Game.Tests.LevelStart;

public sealed class ObjectiveBannerTests : IDisposable
{
    private readonly TestGame _game = new();

    public ObjectiveBannerTests()
    {
        _game.Load("fever-test");
        _game.Run(0.05f);
        Assert.Equal(BoardManager.State.ObjectiveBanner, Managers.boardManager.state);
    }

    private ObjectiveBanner Banner => _game.Host.Scenes.FindComponent<ObjectiveBanner>()!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_tap_sends_it_on_but_not_while_it_comes()
    {
        // Half the minimum time has passed, so this tap is ignored. After another full minimum,
        // one and a half in all, the next tap counts.
        _game.Run(0.5f * Banner.minimumTimeOnScreen);
        Tap();
        Assert.Equal(BoardManager.State.ObjectiveBanner, Managers.boardManager.state);
        _game.Run(Banner.minimumTimeOnScreen);
        Tap();
        Assert.Equal(BoardManager.State.RevealBoard, Managers.boardManager.state);
    }

    [Fact]
    public void It_tells_the_objective_and_leaves_by_itself()
    {
        Assert.Contains("1", Banner.text.Text);
        Assert.False(Banner.bossBattleText!.Node.ActiveSelf);
        _game.Run(Banner.autoDismissTime);
        Assert.Equal(BoardManager.State.RevealBoard, Managers.boardManager.state);
        // The board is already being revealed while the banner is still leaving; it is gone about
        // a second later.
        Assert.NotNull(Banner);
        _game.Run(1.1f);
        Assert.Null(_game.Host.Scenes.FindComponent<ObjectiveBanner>());
    }

    [Fact]
    public void It_counts_the_boards_of_a_series()
    {
        _game.Load("level030c");
        _game.Run(0.05f);
        // The third board of the series, level030c, reads as round 3, and the total counts all
        // boards of the series.
        Assert.Equal("Round 3 of 3", Banner.bossBattleText!.Text);
    }

    private void Tap()
    {
        _game.Touch(Vector3.Zero, true);
        _game.Touch(Vector3.Zero, false);
    }
}
