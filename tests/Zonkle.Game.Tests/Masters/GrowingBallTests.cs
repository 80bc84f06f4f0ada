/*
 * Checks the power whose ball, a can, swells with each hit and finally bursts. Two tests play the
 * "big-fizz" board; the others build small levels in which the power holds for the entire level,
 * so that the ball waiting in the cannon is already a can. They take that ball before firing,
 * because it is followed through its flight afterwards. Where a precise case is needed,
 * collisions, places and the burst are brought about by hand rather than left to the physics.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Board;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Masters;

public sealed class GrowingBallTests
{
    [Fact]
    public void A_can_grows_with_its_hits_clears_them_at_once_and_bursts_when_full()
    {
        using var game = new TestGame();
        game.Load("big-fizz");
        game.RunUntilReady();
        var power = (GrowingBall)Managers.masterPowersManager.currentMasterPower!;
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        // The second shot shows that growth is not carried over: its can has to start at the
        // cannon's own size again.
        for (int shot = 0; shot < 2; shot++)
        {
            Ball can = cannon.nextBall!.Require<Ball>();
            SphereCollider body = can.Node.Require<SphereCollider>();
            float radius = body.Radius;
            Assert.Equal(cannon.ballColliderSize, radius, 0.001f);
            int pegs = Managers.pegManager.allPegsAndBricks.Count;
            cannon.Shoot(false, false);
            game.Run(0.5f);
            float largest = 0f;
            bool isClearedInFlight = false;
            // Waits for the next shot for at most 3000 frames, which is 50 seconds.
            for (int frame = 0; frame < 3000 && !Managers.boardManager.canShoot; frame++)
            {
                if (can.Alive() is not null)
                {
                    // Only a living can has a shape to measure, so the largest size is gathered
                    // while it flies.
                    largest = MathF.Max(largest, ((PhysShapeCircle)can.GetPhysShape()!).GetRadius());
                    // Fewer pegs than before the shot, with the can still alive, means that they
                    // were cleared in flight and not at the end of the shot.
                    isClearedInFlight |= Managers.pegManager.allPegsAndBricks.Count < pegs;
                }
                game.Run(1f / 60f);
            }
            // Grown by a tenth at least, and never beyond the power's limit; the 0.001 allows for
            // rounding.
            Assert.InRange(largest, radius * 1.1f, radius * power.maxScaleFactor + 0.001f);
            Assert.True(isClearedInFlight);
            Assert.True(Managers.boardManager.canShoot);
        }
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// Two hits of 0.5 add up to exactly 1, which just fills the can; two of 0.6 make 1.2 and
    /// overshoot. Only the first case waits for the explosion delay.
    /// </summary>
    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(0.6f, false)]
    public void Only_a_hit_that_just_fills_the_can_puts_its_burst_off(float step, bool isPutOff)
    {
        using var level = new TestLevel("""
            { "balls": 3, "orange": 1, "stars": [1, 2, 3], "pegs": { "goal": { "orange": "always" } },
              "layout": [ { "id": "goal", "points": { "at": [[-5, -6]] } }, { "id": "aside", "points": { "at": [[-5, 3], [5, 3]] } } ],
              "settings": { "MasterPowersManager": { "defaultMasterPowerID": "GROWING_BALL", "activateForEntireLevel": true } } }
            """);
        level.Game.RunUntilReady();
        var power = (GrowingBall)Managers.masterPowersManager.currentMasterPower!;
        (power.scaleIncreasePerHit, power.explosionDelay) = (step, 0.5f);
        Ball can = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        foreach (string peg in (string[])["aside/0", "aside/1"])
        {
            level.Game.Run(0.1f);
            // The hit is reported directly, so the can need not reach the peg, and the number of
            // hits is certain.
            can.OnCollision(level.Peg(peg).GetPhysShape());
            level.Game.Run(0.2f);
        }
        // Now 0.35 seconds after the second hit, which is less than the delay of 0.5: a burst that
        // was put off has not happened yet, while one that was not is over.
        level.Game.Run(0.15f);
        Assert.Equal(isPutOff, can.Alive() is not null);
    }

    [Fact]
    public void Its_burst_cracks_a_barrel_that_it_never_touched()
    {
        using var level = new TestLevel("""
            { "balls": 3, "orange": 1, "stars": [1, 2, 3],
              "layout": [ { "id": "far", "points": { "at": [[-5, -6], [5, -6]] } }, { "template": "elements/barrel", "name": "barrel", "position": [0, 0] } ],
              "settings": { "MasterPowersManager": { "defaultMasterPowerID": "GROWING_BALL", "activateForEntireLevel": true } } }
            """);
        level.Game.RunUntilReady();
        var barrel = Managers.objectRegistry.levelObjects.Find("barrel")!.Require<ExplodingBarrel>();
        Ball can = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        can.GetPhysShape()!.SetPos(barrel.Node.Position.X + 0.8f, barrel.Node.Position.Y);
        // No frame runs between the move and the burst, so the object is brought to the place of
        // its shape by hand.
        can.PushPhysicsStateToObject();
        Assert.True(barrel.stateProgression[0].ActiveSelf);
        Managers.boardManager.BallBurned(can);
        // The first stage of the barrel is switched off within the call to BallBurned, as no time
        // passes in between.
        Assert.False(barrel.stateProgression[0].ActiveSelf);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_the_bucket_it_foams_over_and_may_fly_again_for_one_free_ball(bool isRelaunched)
    {
        using var game = new TestGame();
        game.Load("big-fizz");
        ((GrowingBall)Managers.masterPowersManager.currentMasterPower!).launchFromBucketWhenGoingOffscreen = isRelaunched;
        game.RunUntilReady();
        Ball can = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        game.Run(0.5f);
        // Read after the shot, so that the ball just fired is already taken off and the free one
        // shows as exactly one more.
        int balls = Managers.boardManager.ballCount;
        Vector3 place = Managers.objectRegistry.bucket!.Node.Position;
        // Below the bucket and at rest, the can counts as caught within the next 0.1 seconds.
        can.GetPhysShape()!.SetPos(place.X, place.Y - 1f);
        can.GetPhysShape()!.SetVelocity(0f, 0f);
        game.Run(0.1f);

        Assert.Equal(balls + 1, Managers.boardManager.ballCount);
        Assert.Equal(isRelaunched, can.Alive() is not null);
        Assert.NotNull(game.Host.Scenes.FindComponent<SodaSpray>());
        game.Run(0.2f);
        // Still one more, so a can that flies again does not earn a second free ball on its way.
        Assert.Equal(balls + 1, Managers.boardManager.ballCount);
        for (int frame = 0; frame < 3000 && !Managers.boardManager.canShoot; frame++) game.Run(1f / 60f);
        Assert.True(Managers.boardManager.canShoot);
        // A relaunched can must come to its end too, or the shot would never be over.
        Assert.Null(can.Alive());
        Assert.Empty(game.Problems);
    }
}
