/*
 * Checks the spread of the shotgun power's four balls, both as fired and as drawn by the guide.
 * Each test selects the power, activates it and then sets up the shot, in that order, because the
 * set-up loads the balls. One test follows a whole shot until the normal ball size is back, the
 * other sweeps the cannon through small steps of angle and inspects the guides at each.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;

namespace Zonkle.Game.Tests.Masters;

public sealed class ShotgunTests
{
    [Fact]
    public void Four_small_balls_leave_in_a_fan_and_the_next_one_is_large_again()
    {
        using var level = new ElementLevel("""{ "id": "row", "points": { "at": [[4, -6], [-4, -6], [0, -7], [1, -7]] } }""");
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.SHOTGUN, false);
        powers.ActivateCurrentPower(null, null);
        // Read before OnShotSetup loads the small balls, so that it holds the normal size to
        // compare with at the end.
        float size = Managers.objectRegistry.primaryShooter.ballColliderSize;
        powers.OnShotSetup();
        Assert.Distinct(Managers.objectRegistry.primaryShooter.load!.balls.Select(static ball => ball.Node.Position));
        level.Game.Run(0.3f);
        var shotgun = (Shotgun)powers.currentMasterPower!;
        shotgun.GetGuideSimulationPaths(out var left, out var right);
        Assert.True(left!.Count > 2 && right!.Count > 2 && left[^1].x < right[^1].x);
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        List<Ball> balls = Managers.boardManager.GetBallList();
        // Angles are measured from straight down: a velocity of (0, -1) gives Atan2(0, 1) = 0, and
        // positive values lean right. The four balls thus lie 10 degrees apart, evenly about the
        // aim. Sorting makes the order in the ball list irrelevant.
        Assert.Equal([-15, -5, 5, 15], balls.Select(ball => ball.GetPhysShape()!.GetVelocity()).Select(way => (int)MathF.Round(float.RadiansToDegrees(MathF.Atan2(way.x, -way.y)))).Order());
        level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShoot || Managers.feverManager.IsFeverModeActive(), "the end of the shot");
        Assert.Equal(size, Managers.objectRegistry.primaryShooter.ballColliderSize);
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void The_fan_points_ahead_wherever_the_cannon_aims()
    {
        using var game = new TestGame();
        game.Load("level025");
        game.RunUntilReady();
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.SetCurrentMaster(MasterPowersManager.MasterPowerID.SHOTGUN, false);
        powers.ActivateCurrentPower(null, null);
        powers.OnShotSetup();
        // About 400 angles in steps of 0.025 degrees, to catch a guide that flips at single
        // angles. One frame after each change lets the guides follow, and both must end lower than
        // they begin.
        for (float angle = 0f; angle < 10f; angle += 0.025f)
        {
            Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = angle;
            game.Run(1f / 60f);
            ((Shotgun)powers.currentMasterPower!).GetGuideSimulationPaths(out var left, out var right);
            Assert.True(left![^1].y < left[0].y && right![^1].y < right[0].y, $"at {angle} degrees");
        }
    }
}
