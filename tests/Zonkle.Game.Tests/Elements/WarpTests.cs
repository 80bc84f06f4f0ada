/*
 * Tests the whirls, which take in a ball or a rolling barrel, hold it for a while and let it out
 * at their exit. The shared level has one whirl on the left and its exit on the right; tests that
 * need barrels, keys or traps build their own. Most of them throw something, run until isInWarp
 * changes and then check position, speed, effects and the state of the board. Each also watches
 * for a shot that never ends, because RunUntil waits for a named event.
 */
using System.Numerics;
using Zonkle.Engine.Particles;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Elements;
using Zonkle.Live;
using Zonkle.Physics;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Elements;

public sealed class WarpTests : IDisposable
{
    private readonly ElementLevel _level = new("""
        { "template": "elements/whirl", "name": "whirl", "position": [-3, 2], "components": { "Warp": { "warpTo": "#exit" } } },
        { "id": "exit", "template": "elements/whirl-exit", "name": "exit", "position": [3, 3] },
        { "id": "far", "points": { "at": [[-4, -6]] } }
        """);

    private Warp Whirl => _level.Find<Warp>("whirl");

    public void Dispose() => _level.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_ball_is_away_for_a_while_and_leaves_the_exit_as_it_came_or_just_falls(bool keepsSpeed)
    {
        Whirl.maintainBallVelocity = keepsSpeed;
        Ball ball = _level.ThrowOnto(Whirl.Node);
        // An unusual sprite and a ring of fire are set beforehand, to see that the swallowing
        // effect takes on the ball's picture and that the flames vanish and return together with
        // the ball.
        ball.SetBallSprite("ball-fire");
        ball.EnableRingOfFire(true);
        ParticleSystem flames = ball.ringOfFireFX!.Require<ParticleSystem>();
        _level.RunUntil(() => ball.isInWarp, "it is taken in");
        Assert.False(ball.Node.ActiveInTree);
        Assert.False(flames.Node.ActiveInTree);
        Assert.Equal(["ball-fire"], Whirl.Node.Find("WhirlSwallow")!.Require<ParticleSystem>().Sprites);
        Assert.Equal(1, SharedManagers.challengeManager.warpsEnteredThisTurn);
        // The ball must not come out at once: after a further 0.3 seconds it is still held.
        _level.Game.Run(0.3f);
        Assert.True(ball.isInWarp);
        _level.RunUntil(() => !ball.isInWarp, "it comes out");
        Assert.True(ball.Node.ActiveInTree);
        Assert.True(flames.Node.ActiveInTree && flames.Emission);
        var exit = Managers.objectRegistry.levelObjects.Find("exit")!.Position;
        Assert.InRange(ball.Node.Position.X, exit.X - 0.01f, exit.X + 0.01f);
        // The ball may have fallen a little by the time the loop notices that it is out, so y is
        // allowed up to 0.3 below the exit.
        Assert.InRange(ball.Node.Position.Y, exit.Y - 0.3f, exit.Y);
        // With its speed kept, the ball leaves downward at about the pace it came in with;
        // otherwise it starts from rest, and the range leaves room for the first moments of
        // falling.
        Assert.InRange(ball.GetPhysShape()!.GetVelocity().y, keepsSpeed ? -8f : -0.5f, keepsSpeed ? -5.9f : 0f);
        Assert.Empty(_level.Game.Problems);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Sparks_fall_where_the_ball_flew_and_from_the_exit_on_but_not_between_the_ends(bool isLastShot)
    {
        Vector3 entrance = Whirl.Node.Position;
        Ball ball = _level.Throw(new(entrance.X, entrance.Y + 3f), new(0f, -6f));
        _level.Game.Run(0.1f);
        ball.StartFeverTrail();
        _level.RunUntil(() => ball.isInWarp, "it is taken in");
        // The close-up may end while the ball is away.
        if (!isLastShot) ball.StopFeverTrail();
        _level.RunUntil(() => !ball.isInWarp, "it comes out");
        _level.Game.Run(0.1f);
        var sparks = new Particle[100];
        int count = ball.Node.GetAllBelow<ParticleSystem>().Single(static system => system.Node.Name == "Ball Sparkles").GetParticles(sparks);
        float[] places = [.. sparks.Take(count).Select(static spark => spark.Position.X)];
        // The entrance is at x = -3 and the exit at x = 3. Sparks in the middle would mean that
        // the trail was drawn along the jump from one to the other.
        Assert.DoesNotContain(places, static x => x is > -1.5f and < 1.5f);
        // Sparks to the right of 1.5 can only stem from the exit side, so they are expected just
        // when the trail was left running.
        Assert.Equal(isLastShot, places.Any(static x => x > 1.5f));
    }

    [Fact]
    public void A_ball_that_ends_on_its_way_is_left_alone_and_one_whose_whirl_ends_comes_back()
    {
        Ball ball = _level.ThrowOnto(Whirl.Node);
        _level.RunUntil(() => ball.isInWarp, "it is taken in");
        // The ball is finished while the whirl still holds it. The whirl must not bring it back or
        // log a problem when its time is up.
        Managers.boardManager.BallFinished(ball);
        _level.RunUntil(() => Managers.boardManager.canShoot, "the next shot");
        Assert.Empty(_level.Game.Problems);

        ball = _level.ThrowOnto(Whirl.Node);
        _level.RunUntil(() => ball.isInWarp, "it is taken in");
        // Destroying the whirl has to release the ball it holds; an inactive ball would never fall
        // out of the board and the shot could not end.
        _level.Game.Host.Destroy(Whirl.Node);
        _level.Game.Run(0.1f);
        Assert.True(ball.Node.ActiveInTree);
        _level.RunUntil(() => Managers.boardManager.canShoot, "the next shot");
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void Without_an_exit_balls_bounce_off_it()
    {
        Whirl.warpTo = null;
        Ball ball = _level.ThrowOnto(Whirl.Node);
        PhysShape shape = ball.GetPhysShape()!;
        // Gravity alone gives no upward speed, so more than 1 upward means that the ball hit the
        // whirl as a solid thing.
        _level.RunUntil(() => shape.GetVelocity().y > 1f, "it bounces");
        Assert.False(ball.isInWarp);
    }

    /// <summary>
    /// Three ways for a ball to be caught: a whirl whose exit lies straight above it, two cannons
    /// that face each other, and a lighthouse on which a ball dropped from above keeps bouncing on
    /// the spot.
    /// </summary>
    [Theory]
    [InlineData("""
        { "template": "elements/whirl", "name": "first", "position": [0, 2], "components": { "Warp": { "warpTo": "#exit" } } },
        { "id": "exit", "template": "elements/whirl-exit", "position": [0, 4] }
        """)]
    [InlineData("""
        { "template": "elements/board-cannon", "name": "first", "position": [0, -2] },
        { "template": "elements/board-cannon", "position": [0, 4], "rotation": 180 }
        """)]
    [InlineData("""{ "template": "elements/lighthouse", "name": "first", "position": [0, 2] }""")]
    public void A_ball_that_finds_no_way_out_is_given_back(string layout)
    {
        using ElementLevel trap = new(layout + """, { "id": "far", "points": { "at": [[-4, -6]] } }""");
        Ball ball = trap.ThrowOnto(Managers.objectRegistry.levelObjects.Find("first")!);
        // Nobody ends the shot here; the game itself has to notice that the ball is stuck and take
        // it away.
        trap.RunUntil(() => ball.Alive() is null, "it is given back");
        Assert.Equal(9, Managers.boardManager.ballCount);
    }

    [Fact]
    public void The_shot_waits_for_what_rolls_also_while_a_whirl_holds_it()
    {
        using ElementLevel loose = new("""
            { "template": "elements/barrel", "name": "barrel", "position": [-3, 3.4] },
            { "template": "elements/whirl", "position": [-3, 2], "components": { "Warp": { "warpTo": "#exit", "warpTime": 2 } } },
            { "id": "exit", "template": "elements/whirl-exit", "position": [3, 3] },
            { "id": "far", "points": { "at": [[-4, -6]] } }
            """);
        var barrel = loose.Find<ExplodingBarrel>("barrel");
        Ball ball = loose.Throw(new(0f, 3f), default);
        // The long warp time of 2 seconds leaves room to finish the ball while the barrel is held,
        // when no active body is rolling on the board.
        loose.RunUntil(() => barrel.isInWarp, "the barrel is taken in");
        Managers.boardManager.PreventCoinFlip();
        Managers.boardManager.BallFinished(ball);
        loose.RunUntil(() => Managers.boardManager.canShoot, "the next shot");
        // The next shot comes only after the barrel is gone, so the board counted it as still
        // under way while it was hidden.
        Assert.Null(barrel.Alive());
    }

    [Fact]
    public void What_rolls_goes_through_as_well_and_opens_keys()
    {
        using ElementLevel loose = new("""
            { "template": "elements/barrel", "name": "barrel", "position": [-3, 3.4] },
            { "template": "elements/whirl", "name": "whirl", "position": [-3, 2], "components": { "Warp": { "warpTo": "#exit" } } },
            { "id": "exit", "template": "elements/whirl-exit", "position": [3, 3] },
            { "template": "elements/key", "name": "key", "position": [3, -2], "components": { "Key": { "unlockObjects": ["#far"] } } },
            { "id": "far", "points": { "at": [[-4, -6]] } }, { "id": "rest", "points": { "at": [[4.5, -6]] } }
            """, orange: 2);
        var barrel = loose.Find<ExplodingBarrel>("barrel");
        var key = loose.Find<Key>("key");
        // The ball is thrown upward in the middle, away from the barrel's path, and merely keeps a
        // shot going.
        loose.Throw(new(0f, 3f), new(0f, 9f));
        loose.RunUntil(() => barrel.isInWarp, "the barrel is taken in");
        loose.RunUntil(() => !barrel.isInWarp, "it comes out");
        Assert.InRange(barrel.Node.Position.X, 2f, 3f);
        // The challenge counter is for balls, so a barrel's passage leaves it at zero.
        Assert.Equal(0, SharedManagers.challengeManager.warpsEnteredThisTurn);
        loose.RunUntil(() => key.Alive() is null, "it falls onto the key");
        // The key lies straight below the exit. Once the barrel opens it, the far peg it unlocks
        // is gone from the list and one of the two pegs remains.
        Assert.Single(Managers.pegManager.allPegsAndBricks);
        loose.RunUntil(() => Managers.boardManager.canShoot, "the next shot");
        Assert.Empty(loose.Game.Problems);
    }
}
