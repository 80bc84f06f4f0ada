/*
 * Follows the camera, the slow motion and the Master's screen around the close-up of the last
 * shot. A ball nearing the last target moves FeverManager from Default to ZoomIn; a hit leads on
 * to Fevering, a miss through MissZoomOut back to Default. Most tests send the ball straight at
 * the target with ShootAndWaitFor, then let it hit or move the target away. Others report
 * collisions and slides to the pegs and the ball directly, and AssertCameraNeverJumps compares the
 * camera's size from frame to frame.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Scoring;

/// <summary>The close-up of a ball that is about to hit the last orange peg.</summary>
public sealed class LastShotTests : IDisposable
{
    /// <summary>
    /// The target is always the orange peg and stands straight below the cannon, so a shot at angle
    /// 0 meets it and redPegsAndBricks[0] is this peg. The two pegs aside are out of that line.
    /// </summary>
    private readonly TestLevel _level = new("""
        { "balls": 3, "orange": 1, "stars": [10, 20, 30], "pegs": { "target": { "orange": "always" } },
          "layout": [ { "id": "target", "points": { "at": [[0, -2]] } }, { "id": "aside", "points": { "at": [[-4, -4], [4, -4]] } } ] }
        """);

    private static FeverManager Fever => Managers.feverManager;

    /// <summary>How far the row of boosts is from its place beside the board.</summary>
    private static float BoostsAside => Managers.objectRegistry.boostButtons[0].Parent!.LocalPosition.X;

    /// <summary>
    /// Looked up at each use, so it is the camera the painter has at that moment.
    /// </summary>
    private Camera Camera => _level.Game.Host.Service<Painter>().MainCamera!;

    public void Dispose() => _level.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_ball_on_its_way_to_the_last_orange_peg_is_followed_in_slow_motion_until_it_hits(bool isAnotherInPlay)
    {
        // A second ball far from the target must not keep the close-up from coming.
        if (isAnotherInPlay) Managers.objectRegistry.primaryShooter.SpawnBall(new(-5f, 6f, 0f), Managers.objectRegistry.levelObjects);
        ShootAndWaitFor(FeverManager.State.ZoomIn);
        // A tenth of a second more than the zoom takes, so the size below is the final one.
        _level.Game.Run(Fever.zoomInTime + 0.1f);
        // The usual size is 10; a zoom factor of 2, for example, would make it 5.
        Assert.Equal(10f / Fever.zoomFactor, Camera.Size, 0.01f);
        // Time must be clearly slowed but need not have reached its slowest yet. The small margin
        // below only absorbs rounding.
        Assert.InRange(Managers.physLibManager.timeStepModifier, Fever.maxSlowdownFactor - 0.001f, 0.7f);
        WaitFor(FeverManager.State.Fevering);
        Assert.Equal(FeverManager.Mode.Extreme, Fever.feverMode);
        _level.Game.Run(1.1f);
        Assert.Equal(10f, Camera.Size, 0.01f);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void A_target_that_gets_away_zooms_back_and_play_goes_on()
    {
        ((SilentDisplay)_level.Game.Host.Display).Width = 2560;
        // One step lets the layout follow the wider window before the place of the boosts is read.
        _level.Game.Run(0.1f);
        Assert.Equal(0f, BoostsAside);
        ShootAndWaitFor(FeverManager.State.ZoomIn);
        // The close-up shows the board where the boosts stand.
        _level.Game.Run(0.3f);
        Assert.InRange(BoostsAside, 500f, 1500f);
        // Takes the target out of the path of the falling ball while the close-up is on. MarkDirty
        // has to follow the move, as wherever a test shifts the target.
        _level.Manager.redPegsAndBricks[0].Node.Position = new Vector3(4f, 4f, 0f);
        _level.Manager.redPegsAndBricks[0].MarkDirty();
        WaitFor(FeverManager.State.MissZoomOut);
        WaitFor(FeverManager.State.Default);
        // Default is reached before everything is back in place, so the camera gets another 1.1
        // seconds to return to the middle.
        _level.Game.Run(1.1f);
        Assert.Equal(1f, Managers.physLibManager.timeStepModifier);
        Assert.Equal(Vector2.Zero, new Vector2(Camera.Node.Position.X, Camera.Node.Position.Y));
        Assert.False(Fever.IsFeverModeActive());
        Assert.Equal(0f, BoostsAside);
    }

    [Fact]
    public void After_a_miss_the_Masters_screen_leaves_once_he_has_despaired()
    {
        ShootAndWaitFor(FeverManager.State.ZoomIn);
        _level.Manager.redPegsAndBricks[0].Node.Position = new Vector3(4f, 4f, 0f);
        _level.Manager.redPegsAndBricks[0].MarkDirty();
        WaitFor(FeverManager.State.Default);
        // Play is back in its normal state while the Master is still on view, so his screen has to
        // leave on its own afterwards.
        Assert.True(Managers.objectRegistry.masterTVScreen.Node.ActiveSelf);
        _level.Game.RunUntil(static () => !Managers.objectRegistry.masterTVScreen.Node.ActiveSelf);
        Assert.False(Managers.objectRegistry.feverUICamera.Enabled);
    }

    [Fact]
    public void In_a_wide_window_too_the_Masters_screen_is_out_of_sight_until_it_slides_in()
    {
        ((SilentDisplay)_level.Game.Host.Display).Width = 2560;
        _level.Game.Run(0.1f);
        Managers.masterPowersManager.currentMasterPower!.SetupMasterFeverTVAnimation();
        Node screen = Managers.objectRegistry.masterTVScreen.Node;
        Assert.True(screen.ActiveSelf);
        // A wider window moves the visible edge outwards, and the screen has to start beyond it:
        // with the edge at -17 it would have to stand left of -18.4.
        Assert.True(screen.Position.X + 1.4f < Camera.VisibleBounds.Min.X);
    }

    /// <summary>The ball stands still once a shot. A slide after that is shown while the ball goes on.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_the_close_up_of_a_slide_the_camera_stays_with_the_ball_until_it_hits(bool hasStoodStill)
    {
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        Ball ball = Managers.boardManager.GetBallList()[0];
        if (hasStoodStill)
        {
            // Wall first and peg second make a bank shot, which uses up the one standstill before
            // the slide begins.
            ball.OnCollision(Managers.objectRegistry.leftWall!.Get<LinePhysics>()!.GetPhysShape()!);
            _level.Peg("aside/1").type = Peg.Type.Purple;
            _level.Peg("aside/1").OnCollision(ball.GetPhysShape());
        }
        while (ball.Node.Position.Y > 3.7f) _level.Game.Run(1f / 60f);
        // Twelve entries, the two pegs in turn, make a slide without the ball having to roll along
        // anything.
        for (int i = 0; i < 12; i++) ball.AddPegToSlide(_level.Pegs[i % 2]);
        AssertCameraNeverJumps(() =>
        {
            // Looks at the moment when the last peg is hit but the finale has not zoomed out yet.
            // The camera must still be at its full close-up then, not on its way there from the
            // wide view.
            if (Fever.IsFeverModeActive() && Fever.state == FeverManager.State.ZoomIn) Assert.Equal(10f / Fever.zoomFactor, Camera.Size, 0.01f);
        });
    }

    [Fact]
    public void The_finale_zooms_out_from_the_close_up_of_a_slide()
    {
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        Ball ball = Managers.boardManager.GetBallList()[0];
        // The target is hit first, so the finale is already under way when the slide asks for its
        // own close-up 0.4 seconds later.
        _level.Peg("target/0").OnCollision(ball.GetPhysShape());
        _level.Game.Run(0.4f);
        for (int i = 0; i < 12; i++) ball.AddPegToSlide(_level.Pegs[i % 2]);
        AssertCameraNeverJumps();
    }

    [Fact]
    public void The_board_dims_for_a_bank_shot_that_wins()
    {
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        Ball ball = Managers.boardManager.GetBallList()[0];
        // The order matters: the peg counts as a bank shot only because the ball has met the wall
        // before.
        ball.OnCollision(Managers.objectRegistry.leftWall!.Get<LinePhysics>()!.GetPhysShape()!);
        _level.Peg("target/0").OnCollision(ball.GetPhysShape());
        // The finale begins within the collision itself, before another frame has run.
        Assert.True(Fever.IsFeverModeActive());
        _level.Game.Run(1.5f);
        // The shade is found by the name of its node, and an alpha above 0 means that it is drawn.
        Assert.Contains(_level.Game.Host.Scenes.FindComponents<SpriteRenderer>(), static cover => cover.Node.Name == "Level Shade" && cover.Color.A > 0);
    }

    /// <summary>Runs until the finale's balls fly, and looks at each frame.</summary>
    private void AssertCameraNeverJumps(Action? look = null)
    {
        while (Fever.state != FeverManager.State.Fevering)
        {
            float before = Camera.Size;
            _level.Game.Run(1f / 60f);
            // A smooth zoom changes the size a little per frame. A cut from 10 to 5 would differ
            // by 5 and fail.
            Assert.InRange(MathF.Abs(Camera.Size - before), 0f, 1.2f);
            look?.Invoke();
        }
    }

    [Fact]
    public void The_camera_leaves_a_ball_that_a_whirl_takes_elsewhere()
    {
        // The target stands just beside the way down to the whirl, so the ball comes close enough
        // for the close-up and then vanishes. The exit is about 9.8 units from the whirl; a camera
        // that went with the ball would cover that in one frame.
        using var level = new TestLevel("""
            { "balls": 3, "orange": 1, "stars": [10, 20, 30], "pegs": { "target": { "orange": "always" } },
              "layout": [ { "id": "target", "points": { "at": [[0.62, -2]] } }, { "id": "aside", "points": { "at": [[-4, -4]] } },
                { "template": "elements/whirl", "position": [0, -3], "components": { "Warp": { "warpTo": "#exit" } } },
                { "id": "exit", "template": "elements/whirl-exit", "position": [4, 6] } ] }
            """);
        Camera camera = level.Game.Host.Service<Painter>().MainCamera!;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        float farthest = 0f;
        bool isClose = false;
        for (int i = 0; i < 300; i++)
        {
            Vector3 before = camera.Node.Position;
            level.Game.Run(1f / 60f);
            // isClose still tells the state after the previous frame, so the frame in which the
            // close-up begins is not measured.
            if (isClose) farthest = MathF.Max(farthest, Vector3.Distance(before, camera.Node.Position));
            isClose = Fever.state != FeverManager.State.Default;
        }
        // The lower bound proves that a close-up took place, as the distance would otherwise stay
        // 0. The upper one rules out a leap to the exit.
        Assert.InRange(farthest, 0.1f, 1f);
    }

    [Fact]
    public void A_ball_that_hits_after_all_while_the_camera_leaves_is_cheered()
    {
        ShootAndWaitFor(FeverManager.State.ZoomIn);
        Peg target = _level.Manager.redPegsAndBricks[0];
        target.Node.Position = new Vector3(4f, 4f, 0f);
        target.MarkDirty();
        WaitFor(FeverManager.State.MissZoomOut);
        // The hit is reported by hand with the real ball, at a time when the game has already
        // given the shot up.
        target.OnCollision(Managers.boardManager.GetBallList()[0].GetPhysShape());
        WaitFor(FeverManager.State.Fevering);
        // Inactive nodes are searched too, so the character is found whether or not his screen is
        // showing.
        CharacterAnimation master = Managers.objectRegistry.masterTVScreen.characterRoot.GetBelow<CharacterAnimation>(includeInactive: true)!;
        Assert.NotEqual(CharacterAnimation.State.FeverDisappointed, master.GetState());
        Assert.Equal(FeverManager.Mode.Extreme, Fever.feverMode);
    }

    [Fact]
    public void The_camera_leaves_the_place_of_the_last_egg_where_treasures_are_left()
    {
        using var level = new TestLevel("""
            { "balls": 3, "orange": 1, "layout": [
                { "template": "elements/egg", "name": "egg", "position": [0, 0] }, { "id": "seat", "position": [0, -0.69], "line": { "length": 0.9, "count": 2 } },
                { "template": "elements/treasure", "position": [4, 0] }, { "id": "perch", "position": [4, -0.69], "line": { "length": 0.9, "count": 2 } },
                { "id": "aside", "points": { "at": [[-4, -4], [4, -4]] } } ] }
            """);
        EggHatcher egg = Managers.objectRegistry.levelObjects.Find("egg")!.Require<EggHatcher>();
        // The hits come before the shot, so that the egg is far enough along for the ball to call
        // up the close-up awaited below.
        egg.TakeHits(2);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        level.Game.RunUntil(() => Fever.state == FeverManager.State.ZoomIn);
        // The target disappears in the middle of its close-up. The camera has to let go of it, and
        // no finale may start while the treasure is left.
        level.Game.Host.Destroy(egg.Node);
        level.Game.Run(3f);
        Assert.Equal(FeverManager.State.Default, Fever.state);
        Assert.False(Fever.IsFeverModeActive());
    }

    [Fact]
    public void Looking_ahead_leaves_the_world_as_it_was()
    {
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = 0f;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        _level.Game.Run(0.1f);
        // Counted after the ball is in play, so its own shape is in both numbers. Anything the
        // prediction added and left behind would raise the second one.
        int shapes = Managers.physLibManager.world!.GetActiveShapes().Count();
        _level.Game.Run(0.1f);
        Assert.Equal(shapes, Managers.physLibManager.world!.GetActiveShapes().Count());
    }

    private void ShootAndWaitFor(FeverManager.State state)
    {
        // Without a fixed angle the ball could miss the target, and the state waited for might not
        // come.
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = 0f;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        WaitFor(state);
    }

    private void WaitFor(FeverManager.State state) => _level.Game.RunUntil(() => Fever.state == state);
}
