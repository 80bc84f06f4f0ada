/*
 * Checks the power that lets the player drag the bucket, here a cart that answers a caught ball
 * with a rocket. Most tests load the "rocket-cart" board, wait until it is ready, fire, and then
 * move the ball or the cart by hand instead of waiting for a lucky flight. Time is advanced in
 * small steps, because the catch, the countdown, the rocket and the next shot follow one another.
 * The remaining tests cover arming the power in mid-flight, the reach of a boost's lightning and
 * the finale.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Physics;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Masters;

public sealed class DraggableBucketTests
{
    [Fact]
    public void The_cart_is_dragged_in_flight_and_fires_a_rocket_for_each_ball_it_catches()
    {
        using var game = new TestGame();
        game.Load("rocket-cart");
        game.RunUntilReady();
        Bucket bucket = Managers.objectRegistry.bucket!;
        Assert.True(bucket.isManuallyControlled);
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        game.Run(0.5f);

        // One drag: finger down at 0, two moves while it stays down, and up at 1.6, where the cart
        // has to stop.
        game.Touch(new(0f, 0f, 0f), true);
        game.Touch(new(0.8f, 0f, 0f), true);
        game.Touch(new(1.6f, 0f, 0f), true);
        game.Touch(new(1.6f, 0f, 0f), false);
        Assert.Equal(1.6f, bucket.Node.Position.X, 0.01f);
        Assert.Equal(0f, bucket.draggableBucketRoot!.LocalAngle);

        // Chosen before the rocket flies, as a list of its own, because pegs that are hit leave
        // the manager's collection. The band runs from 1.2 to 2.0 around the cart.
        List<Peg> above = [.. Managers.pegManager.allPegsAndBricks.Where(peg => MathF.Abs(peg.Node.Position.X - 1.6f) < 0.4f)];
        // Put at rest just above the cart, the ball drops in within the next 0.15 seconds.
        ball.GetPhysShape()!.SetPos(1.6f, bucket.Node.Position.Y + 0.4f);
        ball.GetPhysShape()!.SetVelocity(0f, 0f);
        game.Run(0.15f);
        Assert.Null(ball.Alive());
        // The ball is gone but the rocket is not there yet; it appears only during the next 0.15
        // seconds.
        Assert.Null(game.Host.Scenes.FindComponent<BucketPhoenix>());
        game.Run(0.15f);
        Assert.NotNull(game.Host.Scenes.FindComponent<BucketPhoenix>());

        // Waits frame by frame until the rocket has gone, for at most 600 frames or 10 seconds.
        for (int frame = 0; frame < 600 && game.Host.Scenes.FindComponent<BucketPhoenix>() is not null; frame++) game.Run(1f / 60f);
        // Assert.All passes on an empty list, so this makes sure there were pegs to hit.
        Assert.NotEmpty(above);
        Assert.All(above, peg => Assert.True(peg.IsRemoved));
        game.Run(0.2f);
        // The shot outlasts the rocket by at least this 0.2 seconds before the cannon is ready
        // again.
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
        game.RunUntil(() => Managers.boardManager.canShoot);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void The_countdown_goes_along_with_the_cart()
    {
        using var game = new TestGame();
        game.Load("rocket-cart");
        game.RunUntilReady();
        var power = (DraggableBucket)Managers.masterPowersManager.currentMasterPower!;
        power.showCountdownText = DraggableBucket.CountdownTextOptions.ABOVE_ROCKET;
        Bucket bucket = Managers.objectRegistry.bucket!;
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        game.Run(0.5f);
        ball.GetPhysShape()!.SetPos(bucket.Node.Position.X, bucket.Node.Position.Y + 0.4f);
        game.Run(0.1f);
        // The cart moves after the catch, so a number that stayed where the ball fell in would
        // fail the check of X.
        bucket.SetPositionX(1.6f);
        game.Run(0.05f);
        // Each number stands for a third of the delay, so running one third per pass leads from
        // "3" to "2".
        foreach (string count in (string[])["3", "2"])
        {
            Node number = Assert.Single(game.Host.Scenes.FindComponents<TextRenderer>(), text => text.Text == count && text.Get<GameTextController>() is not null).Node;
            Assert.Equal(1.5f, number.Position.X, 0.05f);
            Assert.InRange(number.Position.Y, bucket.Node.Position.Y + 1f, -5f);
            game.Run(power.phoenixActivationDelay / 3f);
        }
    }

    [Fact]
    public void Armed_in_flight_the_power_holds_the_ball_and_leaves_when_its_turns_are_spent()
    {
        using var game = new TestGame();
        game.Load("rocket-cart");
        // Turned off before the board gets ready; otherwise the power would be in force from the
        // first shot, as in the first test.
        Managers.masterPowersManager.activateForEntireLevel = false;
        game.RunUntilReady();
        Bucket bucket = Managers.objectRegistry.bucket!;
        Assert.False(bucket.isManuallyControlled);
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        game.Run(0.4f);
        Managers.boardManager.ActivateMasterPower(null, null);
        Assert.True(bucket.isManuallyControlled);
        // A modifier of 0 stops the physics, so the ball hangs still while the cart can be moved.
        Assert.Equal(0f, Managers.physLibManager.timeStepModifier);
        // A second of the slowed game.
        game.Run(3.5f);
        // Physics still stands and the clock runs at a quarter of its speed. Three seconds later
        // both are back at 1 without any input, so the hold ends by itself.
        Assert.Equal((0f, 0.25f), (Managers.physLibManager.timeStepModifier, game.Host.Clock.TimeScale));
        game.Run(3f);
        Assert.Equal((1f, 1f), (Managers.physLibManager.timeStepModifier, game.Host.Clock.TimeScale));

        // Spending the turns is not enough alone: the cart is given up when the ball is finished,
        // so this order matters.
        Managers.masterPowersManager.currentMasterPower!.SetTurnsLeft(0);
        Managers.boardManager.BallFinished(ball);
        Assert.False(bucket.isManuallyControlled);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Lightning_reaches_the_pegs_above_the_cart()
    {
        using var game = new TestGame();
        game.Load("rocket-cart");
        game.RunUntilReady();
        Peg lowest = Managers.pegManager.allPegsAndBricks[0];
        // The peg is brought to one unit above the cart, which puts it where the lightning is
        // aimed by the touch below.
        lowest.Node.Position = Managers.objectRegistry.bucket!.Node.Position + Vector3.UnitY;
        SharedManagers.boostManager.GrantBoosts(Boost.BoostType.RockIt, 1, isSeeded: false, isFree: true);
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.RockIt);
        game.Touch(lowest.Node.Position, true);
        game.Touch(lowest.Node.Position, false);
        game.Run(0.5f);
        Assert.True(lowest.IsTouched());
    }

    [Fact]
    public void In_the_finale_nothing_of_the_cart_is_in_the_way()
    {
        using var game = new TestGame();
        game.Load("rocket-cart");
        game.RunUntilReady();
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        game.Run(0.1f);
        Bucket bucket = Managers.objectRegistry.bucket!;
        PhysWorld world = Managers.physLibManager.world!;
        // Shows that the cart has shapes in the world before the finale, without which the last
        // check would prove nothing.
        Assert.Contains(world.GetActiveShapes(), shape => shape.GetUserData() == bucket);
        Managers.feverManager.SetFeverMode(FeverManager.Mode.Extreme, null);
        game.Run(0.1f);
        Assert.False(bucket.isManuallyControlled);
        Assert.DoesNotContain(world.GetActiveShapes(), shape => shape.GetUserData() == bucket);
    }
}
