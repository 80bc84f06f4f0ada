/*
 * Fires balls on a ShootingRange and follows them through flight, rest, loss and drawing. Each
 * test builds its own range, with bars of its choice where the usual board would be in the way:
 * the funnel catches a ball, while a bar far off at -4, 20 leaves the fall clear. Time passes only
 * as the tests run frames, so timers and positions can be checked against exact spans. Some tests
 * move the physics shape by hand to reach a state that a shot would seldom produce.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;

namespace Zonkle.Game.Tests.Board.Balls;

public sealed class BallTests
{
    // Two bars that hold a ball between them.
    private static readonly string Funnel = ShootingRange.Bar("-0.95, 0, -1") + ", " + ShootingRange.Bar("-0.05, -1, 1");

    [Fact]
    public void The_same_seed_and_aim_give_the_same_flight_to_the_last_bit()
    {
        List<Vector3> way = Fly(7);
        // Vectors are compared by exact float values, so the smallest drift between two runs fails
        // the test.
        Assert.Equal(way, Fly(7));
        Assert.NotEqual(way, Fly(8));

        static List<Vector3> Fly(int seed)
        {
            using var range = new ShootingRange();
            // Seeded before aiming, so that all random numbers of the shot come from this seed.
            range.Game.Host.Random.Seed = seed;
            range.Cannon.shotRefinementIterationsTotal = 5;
            range.Cannon.shotRefinementIterationsPerFrame = 0;
            // Refinement within this range lets the seed influence the shot; without it, seeds 7
            // and 8 would give the same way.
            range.Cannon.playerShotRefinementAngularRange = 1f;
            range.Aim(33.3f);
            Node ball = range.Cannon.nextBall!;
            Assert.True(range.Cannon.Shoot(false, false));
            // The refinement gets a second to finish. The check below makes sure that the ball is
            // flying before its way is recorded.
            range.Game.Run(1f);
            Assert.Equal(BoardManager.State.ShotInProgress, ShootingRange.Board.state);
            var way = new List<Vector3>();
            // Ends with the ball or after 400 frames, about 6.7 seconds, whichever comes first.
            for (int i = 0; i < 400 && ball.Alive() is not null; i++)
            {
                range.Game.Run(1f / 60f);
                way.Add(ball.Position);
            }
            return way;
        }
    }

    [Fact]
    public void A_ball_at_rest_lets_the_touched_pegs_crumble_and_after_15_seconds_it_is_given_back()
    {
        using var range = new ShootingRange(Funnel);
        BoardManager board = ShootingRange.Board;
        int crumbles = 0;
        Managers.pegManager.OnCrumbleComplete += () => crumbles++;
        Ball ball = Drop(range);
        int timeouts = 0;
        ball.OnBallStuckTimeout += () => timeouts++;
        // Ten seconds are enough for several timeouts but stay below the 15 after which the ball
        // is given back.
        range.Game.Run(10f);
        Assert.True(timeouts > 0);
        // The pegs of the last timeout may still be crumbling.
        Assert.InRange(crumbles, timeouts - 1, timeouts);
        Assert.Equal(BoardManager.State.ShotInProgress, board.state);
        Assert.Equal(9, board.ballCount);

        // Stays null unless the event fires, and Assert.False rejects null, so a missing event
        // fails as well.
        bool? isCoinFlip = null;
        board.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        // 10 + 6 = 16 seconds pass the limit of 15: the ball goes, and the count returns from 9 to
        // 10.
        range.Game.Run(6f);
        Assert.Null(ball.Alive());
        Assert.False(isCoinFlip);
        Assert.Equal(10, board.ballCount);
    }

    [Fact]
    public void No_timer_of_a_ball_runs_while_the_physics_are_paused()
    {
        using var range = new ShootingRange(Funnel);
        Ball ball = Drop(range);
        range.Game.Run(1f);
        int timeouts = 0;
        ball.OnBallStuckTimeout += () => timeouts++;
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        // Twice the time after which a resting ball would be given back.
        range.Game.Run(30f);
        Assert.NotNull(ball.Alive());
        Assert.Equal(0, timeouts);
    }

    [Fact]
    public void A_ball_outside_the_walls_is_put_back_where_it_was_safe_and_slowed_down()
    {
        using var range = new ShootingRange();
        Ball ball = range.Fire();
        range.Game.Run(0.1f);
        float safe = ball.Node.Position.X;
        // Shape and node are both moved, and OnUpdate is called directly, so no physics step comes
        // between the jump and the correction.
        ball.GetPhysShape()!.SetPos(7f, 0f);
        ball.GetPhysShape()!.SetVelocity(10f, 0f);
        ball.Node.Position = new Vector3(7f, 0f, 0f);
        ball.OnUpdate();
        Assert.Equal(safe, ball.Node.Position.X);
        Assert.Equal(safe, ball.GetPhysShape()!.GetXPos());
        // From 10 to 9: being put back costs the ball a tenth of its speed.
        Assert.Equal(9f, ball.GetPhysShape()!.GetVelocity().x);
    }

    [Fact]
    public void Whoever_listens_for_a_ball_that_left_takes_over_its_end()
    {
        using var range = new ShootingRange(ShootingRange.Bar("-4, 20, 0"));
        Ball ball = range.Fire();
        int left = 0;
        // Subscribing is what changes the outcome. With a listener the ball stays alive and the
        // shot stays open, although it has left the screen.
        ball.OnBallLeftScreen += () => left++;
        range.Game.Run(3f);
        Assert.True(left > 0);
        Assert.NotNull(ball.Alive());
        Assert.Equal(BoardManager.State.ShotInProgress, ShootingRange.Board.state);
    }

    [Fact]
    public void A_ball_is_drawn_evenly_though_it_is_moved_less_often_than_drawn()
    {
        using var range = new ShootingRange(ShootingRange.Bar("-4, 20, 0"));
        Ball ball = range.Fire();
        range.Game.Run(0.1f);
        // The visible child has a position of its own, which is smoothed between physics steps;
        // the ball's node is not.
        Node look = ball.Node.Children[0];
        float last = look.Position.Y;
        for (int i = 0; i < 30; i++)
        {
            // The ball's trail follows every frame, drawn or not.
            range.Game.Host.RunFrame(1f / 60f);
            // 8 units a second and falling, at 60 frames a second.
            Assert.InRange(last - look.Position.Y, 0.13f, 0.16f);
            last = look.Position.Y;
        }
    }

    [Fact]
    public void A_loaded_ball_stays_in_the_barrel_when_the_cannon_has_turned()
    {
        using var range = new ShootingRange();
        Node ball = range.Cannon.nextBall!;
        range.Cannon.EaseCannonToRotation(Node.FromEuler(new Vector3(0f, 0f, 40f)), 0.1f);
        // Twelve frames are 0.2 seconds, twice the length of the turn, so the ball is checked both
        // during the movement and after it.
        for (int i = 0; i < 12; i++)
        {
            range.Game.Run(1f / 60f);
            Assert.Equal(ball.Position, ball.Children[0].Position);
        }
    }

    [Fact]
    public void The_streak_of_a_lost_ball_stays_behind_and_fades()
    {
        using var range = new ShootingRange(ShootingRange.Bar("-4, 20, 0"));
        Ball ball = range.Fire();
        // Fetched while the ball lives, since it cannot be found through the ball's node
        // afterwards.
        TrailRenderer streak = ball.Node.GetBelow<TrailRenderer>()!;
        while (ball.Alive() is not null) range.Game.Run(1f / 60f);
        // The pattern also fails on null, so this demands a streak that outlived its ball and
        // still has points to fade.
        Assert.True(streak.Alive() is { PointCount: > 2 });
        range.Game.Run(streak.Duration + 0.1f);
        Assert.Null(streak.Alive());
    }

    /// <summary>A ball in play that lies between the bars.</summary>
    private static Ball Drop(ShootingRange range)
    {
        Ball ball = range.Fire();
        // The shot only puts the ball in play. Moving the shape between the bars and stopping it
        // then brings it to rest without depending on the flight.
        ball.GetPhysShape()!.SetPos(0f, -0.5f);
        ball.GetPhysShape()!.ClearVelocity();
        return ball;
    }
}
