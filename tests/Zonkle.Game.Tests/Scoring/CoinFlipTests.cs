/*
 * Tests the coin flip that can follow a shot: who wins it, which shots lead to it and how it fits
 * into the course of the game. Some tests drive the coin of the shooting range directly through
 * Flip; others build a level of their own and reach its board through the static Managers. Times
 * are checked shortly before and after the moment they are due, since frames do not land on it
 * exactly.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Scoring;
using Zonkle.Game.Tests.Board;
using Zonkle.Game.Tests.Elements;

namespace Zonkle.Game.Tests.Scoring;

public sealed class CoinFlipTests : IDisposable
{
    private readonly ShootingRange _range = new();

    private static CoinFlip Coin => Managers.objectRegistry.coinFlip;

    public void Dispose() => _range.Dispose();

    [Fact]
    public void The_first_flip_of_a_level_is_won_whatever_the_odds()
    {
        Coin.successRate = Coin.successRateZeroBalls = 0f;
        // Both odds are zero, so the win must come from the rule for the first flip. The array is
        // filled from left to right, which keeps the flips in order.
        Assert.Equal([true, false, false], new[] { Flip(), Flip(), Flip() });
    }

    [Fact]
    public void A_total_miss_is_told_while_the_coin_spins()
    {
        Ball ball = _range.Fire();
        _range.Game.Run(0.1f);
        Managers.boardManager.BallFinished(ball);
        TextRenderer words = Assert.Single(_range.Game.Host.Scenes.FindComponents<TextRenderer>(), static text => text.Text == "Total miss!");
        // Stops just short of the end of the spin; the 0.3 seconds after it go past the end.
        _range.Game.Run(Coin.spinTime - 0.1f);
        Assert.True(words.Node.ActiveInTree);
        _range.Game.Run(0.3f);
        Assert.False(words.Node.ActiveInTree);
    }

    [Fact]
    public void Without_balls_the_other_odds_count()
    {
        (Coin.alwaysWinFirstFlip, Coin.successRate, Coin.successRateZeroBalls) = (false, 0f, 1.01f);
        Assert.False(Flip());
        Managers.boardManager.SetBallCount(0);
        // With odds of 1.01 no draw between 0 and 1 can lose, so the win shows which rate was
        // used.
        Assert.True(Flip());
    }

    [Theory]
    [InlineData("vole")]
    [InlineData("puffer")]
    [InlineData("lighthouse")]
    public void A_ball_that_hits_nothing_but_an_element_flips_no_coin(string element)
    {
        using var level = new ElementLevel($$"""{ "template": "elements/{{element}}", "name": "thing", "position": [0, 2] }, { "id": "far", "points": { "at": [[-5, -6]] } }""");
        // Stays null if the event does not come, and Assert.False fails on null as well.
        bool? isCoinFlip = null;
        Managers.boardManager.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        Ball ball = level.Throw(new(0f, 6f), new(0f, 6f));
        level.Find<ZonklePhysicsComponent>("thing").OnCollision(ball.GetPhysShape());
        Managers.boardManager.BallFinished(ball);
        Assert.False(isCoinFlip);
    }

    /// <summary>A puffer may burst only after the ball that woke it is lost.</summary>
    [Theory]
    [InlineData(1, BoardManager.State.LevelFinished)]
    [InlineData(2, BoardManager.State.ReadyToShoot)]
    public void Pegs_that_are_lit_while_the_coin_flies_are_cleared_and_the_game_goes_on(int orange, BoardManager.State next)
    {
        // The late peg is sure to be orange. If it is the sole orange one, lighting it finishes
        // the level; with two, one remains and play goes on.
        using var level = new TestLevel($$"""
            { "balls": 1, "orange": {{orange}}, "stars": [1, 2, 3], "pegs": { "late": { "orange": "always" } },
              "layout": [ { "id": "late", "points": { "at": [[-5, 3]] } }, { "id": "rest", "points": { "at": [[5, 3], [5, 2]] } } ] }
            """);
        level.Game.RunUntilReady();
        BoardManager board = Managers.boardManager;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        // Keeps the shot from completing until the late peg is lit, so that it is touched while
        // the coin is still out. The release must name the same owner.
        board.shotCompleteLock.Acquire(this);
        level.Game.RunUntil(() => Coin.Node.ActiveSelf);
        level.Peg("late/0").OnCollision(null);
        board.shotCompleteLock.Release(this);
        level.Game.RunUntil(() => board.state == next);
        Assert.DoesNotContain(level.Pegs, static peg => peg.IsTouched());
    }

    private bool Flip()
    {
        var outcomes = new List<bool>();
        // Assigned, not added, so each flip reports to its own list alone.
        Coin.onCompleteCallback = outcomes.Add;
        Coin.Activate(true);
        _range.Game.Run(Coin.spinTime + Coin.postSpinTime - 0.1f);
        // The result may not come before both the spin and the pause after it are over; then it
        // must come exactly once.
        Assert.Empty(outcomes);
        _range.Game.Run(0.3f);
        Assert.False(Coin.Node.ActiveSelf);
        return Assert.Single(outcomes);
    }
}
