/*
 * Covers the cannon itself: its turning limits, firing and reloading, the guide path, the split
 * barrel, ball sizes and a second cannon that catches balls. Tests set an aim, call Shoot or Fire
 * and step game time, because an ordinary shot leaves only after its animation. Results are read
 * from the board's state and ball count, from the loaded ball and from the simulated path. Which
 * cannon is in charge is shared state in Managers.objectRegistry, and the catcher test follows it
 * from one cannon to the other and back.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Physics;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Board.Cannon;

public sealed class ShooterTests
{
    /// <summary>
    /// The cannon may not point between 110 and 250 degrees. The side is chosen by the direction of
    /// the turn and not by where it would end: 350 - 340 gives 10, an allowed angle, yet the cannon
    /// has to stop at 250 because it meets that limit on the way.
    /// </summary>
    [Theory]
    [InlineData(100f, 20f, 110f)]
    [InlineData(250f, -5f, 250f)]
    [InlineData(30f, 10f, 40f)]
    [InlineData(80f, 120f, 110f)]
    [InlineData(350f, -340f, 250f)]
    public void The_cannon_stops_at_the_limit_of_the_side_it_turns_to(float from, float degrees, float expected)
    {
        using var range = new ShootingRange();
        range.Aim(from);
        range.Cannon.Rotate(degrees, true);
        Assert.Equal(expected, range.Cannon.rotationPoint.LocalAngle, 1e-3f);
    }

    [Fact]
    public void A_click_fires_one_ball_after_the_animation_and_the_next_one_is_loaded()
    {
        using var range = new ShootingRange();
        BoardManager board = ShootingRange.Board;
        Node loaded = range.Cannon.nextBall!;
        Assert.True(range.Cannon.Shoot(false, false));
        // A second click is refused both at once and 0.05 s later, while the board still says
        // ReadyToShoot. The cannon itself therefore has to remember that a shot is under way.
        Assert.False(range.Cannon.Shoot(false, false));
        range.Game.Run(0.05f);
        Assert.False(range.Cannon.Shoot(false, false));
        Assert.Equal(BoardManager.State.ReadyToShoot, board.state);
        Assert.Same(loaded, range.Cannon.nextBall);

        range.Game.Run(0.2f);
        Assert.Equal(BoardManager.State.ShotInProgress, board.state);
        Assert.Equal(9, board.ballCount);
        Assert.Null(range.Cannon.nextBall);

        board.PreventCoinFlip();
        // Fifteen seconds cover the flight and the reloading. The count stays at 9, so loading
        // takes nothing off it, and the single ball in the list cannot be the fired one, whose
        // node is gone.
        range.Game.Run(15f);
        Assert.Null(loaded.Alive());
        Assert.Equal(BoardManager.State.ReadyToShoot, board.state);
        Assert.NotNull(range.Cannon.nextBall.Alive());
        Assert.Equal(9, board.ballCount);
        Assert.Single(board.GetBallList());
        Assert.Empty(range.Game.Problems);
    }

    [Theory]
    [InlineData(2f, 3f)]
    [InlineData(-4f, -8f)]
    [InlineData(3f, -9f)]
    public void Aimed_at_a_point_the_ball_flies_there(float x, float y)
    {
        // The bar sits at height 20, well away from the targets, whose heights run from -9 to 3.
        using var range = new ShootingRange(ShootingRange.Bar("-4, 20, 0"));
        range.Cannon.AimAtWorldPoint(new Vector3(x, y, 0f));
        // One frame lets the path be simulated for the new aim. Its closest point may miss the
        // target by 0.15 at most.
        range.Game.Run(1f / 60f);
        Assert.InRange(range.Cannon.GetSimulationPath().Min(point => Vector2.Distance(new Vector2(point.x, point.y), new Vector2(x, y))), 0f, 0.15f);
    }

    [Fact]
    public void A_fire_button_fires_the_cannon()
    {
        using var level = new TestLevel(File.ReadAllText(Path.Combine(ContentFolder.Find(), "scenes/board-cannons.json")));
        // The press goes to the button's node, so the way from the input to the cannon is tested
        // as well.
        level.Game.Press(level.Game.Host.Scenes.FindComponent<FireButton>()!.Node);
        level.Game.Run(0.3f);
        Assert.Equal((BoardManager.State.ShotInProgress, 8), (Managers.boardManager.state, Managers.boardManager.ballCount));
    }

    [Fact]
    public void A_split_cannon_fires_a_second_ball_to_the_other_side()
    {
        using var range = new ShootingRange(ShootingRange.Bar("-4, 20, 0"));
        Shooter cannon = range.Cannon;
        cannon.splitCannon = range.Game.Host.Scenes.Create("Second Barrel", cannon.Node);
        cannon.splitCannonFirePoint = range.Game.Host.Scenes.Create("Fire Point", cannon.splitCannon);
        // Both fire points get the same offset within their barrels, so the two shots can be
        // compared as mirror images.
        cannon.splitCannonFirePoint.LocalPosition = cannon.firePoint.LocalPosition;
        // One turn comes before the split and one after it, so the second barrel must take over
        // the present angle and also follow later turns. Together they make 30 degrees, and the
        // balls leave with sideways speeds of 4 and -4.
        cannon.Rotate(20f, true);
        cannon.EnableSplitCannon(true);
        cannon.Rotate(10f, true);
        range.Game.Run(1f / 60f);
        Assert.True(cannon.GetSimulationPath()[^1].x < -1f);

        range.Fire();
        Assert.Equal([-4f, 4f], ShootingRange.Board.GetBallList().Select(ball => ball.GetPhysShape()!.GetVelocity().x).Order().Select(x => MathF.Round(x, 2)));
        Assert.Empty(range.Game.Problems);
    }

    [Fact]
    public void The_small_ball_is_smaller_in_play_and_in_the_picture()
    {
        using var range = new ShootingRange();
        float large = range.Cannon.nextBall!.LocalScale.X;
        // The preference is set before the new ball is spawned; the ball already in the barrel
        // serves as the large one to compare with.
        Preferences.SetPreference(Preferences.useSmallerBall, true);
        range.Cannon.SpawnNextBall(null, null, false);
        Node ball = range.Cannon.nextBall!;
        Assert.Equal(0.13f, ball.Require<SphereCollider>().Radius);
        // The picture shrinks by 0.45 / 0.65, to about 0.69 of its former scale.
        Assert.Equal(large * 0.45f / 0.65f, ball.LocalScale.X, 1e-4f);
    }

    [Fact]
    public void After_a_Masters_own_ball_the_usual_one_is_loaded_again()
    {
        using var range = new ShootingRange();
        string usual = range.Cannon.nextBall!.Name;
        // The names of the nodes tell the templates apart. The special ball replaces one load
        // only, and the next plain spawn must bring back the usual name.
        Ball slime = range.Cannon.LoadSpecialBall(range.Game.Host.Content.GetTemplate("board/slime-ball"));
        Assert.NotEqual(usual, slime.Node.Name);
        range.Cannon.SpawnNextBall(null, null, false);
        Assert.Equal(usual, range.Cannon.nextBall!.Name);
    }

    [Fact]
    public void A_catcher_takes_a_ball_in_and_fires_it_again_for_free()
    {
        // The catcher is an ordinary cannon that may catch balls and starts with an empty barrel,
        // so a ball found in it later must have been caught.
        const string catcher = """
            { "template": "board/cannon", "name": "Catcher", "tag": "", "position": [0, -2, 0],
              "components": { "Shooter": { "canCatchBall": true, "spawnBallAtStart": false }, "SphereCollider": { "radius": 0.8 } } }
            """;
        using var range = new ShootingRange(catcher);
        BoardManager board = ShootingRange.Board;
        range.Game.Run(1f / 60f);
        // The guide ends about where the catcher takes the ball: when its centre is 0.8 away.
        DromVector2 end = Assert.Single(range.Cannon.GetCollisionPoints());
        Vector3 catcherPlace = range.Game.Host.Scenes.Root.FindBelow("Catcher")!.Position;
        Assert.Equal(0.88f, (end - new DromVector2(catcherPlace.X, catcherPlace.Y)).Magnitude(), 0.01f);

        Ball ball = range.Fire();
        range.Game.Run(2f);
        // The very same ball node is now loaded at the catcher's fire point, and the catcher has
        // become the active shooter.
        Assert.Equal(BoardManager.State.ReadyToShootFromSecondaryCannon, board.state);
        Assert.NotSame(range.Cannon, Managers.objectRegistry.activeShooter);
        Assert.Same(ball.Node, Managers.objectRegistry.activeShooter.nextBall);
        Assert.Equal(0f, Vector3.Distance(ball.Node.Position, Managers.objectRegistry.activeShooter.firePoint.Position), 0.01f);

        Shooter catcherCannon = Managers.objectRegistry.activeShooter;
        // The catcher has limits of its own, 85 and 340 degrees. From 85, a turn of -140 would end
        // at 305, so it is cut at 340.
        catcherCannon.Rotate(100f, true);
        Assert.Equal(85f, catcherCannon.rotationPoint.LocalAngle, 1e-3f);
        catcherCannon.Rotate(-140f, true);
        Assert.Equal(340f, catcherCannon.rotationPoint.LocalAngle, 1e-3f);
        // With these arguments the shot leaves within the call, without any game time passing. The
        // count stays at 9 because the ball was paid for by the first shot, and control returns to
        // the main cannon.
        Assert.True(catcherCannon.Shoot(true, true));
        Assert.Equal(BoardManager.State.ShotInProgress, board.state);
        Assert.Equal(9, board.ballCount);
        Assert.Same(range.Cannon, Managers.objectRegistry.activeShooter);
    }
}
