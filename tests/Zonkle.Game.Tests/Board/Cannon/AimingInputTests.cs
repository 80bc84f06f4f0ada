/*
 * Sends touches in world coordinates through the game and checks what they do to the cannon and
 * the board. Report passes on a single press, move or release, and Swept computes where a finger
 * ends up after circling the cannon by an angle. A press and release on one spot is a tap and
 * fires; a movement in between is a drag and turns the cannon. A shot follows its release with a
 * delay, so tests run the game for a moment before they look at the board's state.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;
using Zonkle.Physics;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Board.Cannon;

public sealed class AimingInputTests
{
    private static readonly Vector2 Start = new(0f, -4f);

    [Fact]
    public void A_drag_turns_the_cannon_by_the_swept_angle_and_never_fires()
    {
        using var range = new ShootingRange();
        // Slow drags would otherwise be scaled down, and the cannon would not turn by the full 10
        // degrees.
        Preferences.SetPreference(Preferences.decelerateOnSlowPan, false);
        Report(range, Start, true);
        Report(range, Swept(range, 10f), true);
        Report(range, Swept(range, 10f), false);
        Assert.Equal(10f, range.Cannon.rotationPoint.LocalAngle, 0.01f);
        // Gives a shot time to happen, in case the release were taken for a tap.
        range.Game.Run(0.5f);
        Assert.Equal(BoardManager.State.ReadyToShoot, ShootingRange.Board.state);
    }

    /// <summary>The last balls leave in a fan: each is aimed from where the one before left.</summary>
    [Fact]
    public void In_the_finale_no_drag_turns_the_cannon()
    {
        using var level = new TestLevel("""{ "balls": 5, "orange": 1, "layout": [ { "id": "row", "line": { "length": 6, "count": 4 } } ] }""");
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        Assert.True(cannon.Shoot(true, true));
        // Walks over a copy, because a hit may change the manager's list during the loop. With the
        // targets hit, the fever mode starts.
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.ToArray()) peg.OnCollision(null);
        Assert.True(Managers.feverManager.IsFeverModeActive());
        level.Game.Touch(new(0f, -4f, 0f), true);
        // Two units to the side would turn the cannon visibly in normal play, so an angle of
        // exactly 0 shows that the drag is ignored.
        level.Game.Touch(new(2f, -4f, 0f), true);
        Assert.Equal(0f, cannon.rotationPoint.LocalAngle);
    }

    [Fact]
    public void A_tap_fires_and_doesnt_turn_the_cannon()
    {
        using var range = new ShootingRange();
        // Far to the side, so that a cannon turning towards the finger would show in the angle.
        Report(range, new Vector2(3f, -4f), true);
        Assert.True(Managers.objectRegistry.touchTarget.IsTouched());
        Report(range, new Vector2(3f, -4f), false);
        range.Game.Run(0.3f);
        Assert.False(Managers.objectRegistry.touchTarget.IsTouched());
        Assert.Equal(0f, range.Cannon.rotationPoint.LocalAngle);
        Assert.Equal(BoardManager.State.ShotInProgress, ShootingRange.Board.state);
    }

    [Theory]
    [InlineData(80, 0.3f)]
    [InlineData(200, 0.15f)]
    public void A_resting_finger_aims_finely_and_more_so_with_a_long_guide(int steps, float expected)
    {
        using var range = new ShootingRange();
        // This is the cannon's own list, not a copy, so refilling it sets the length of the guide.
        // Only the count matters: 80 points give 0.3, and 200 give half of that.
        List<DromVector2> path = range.Cannon.GetSimulationPath();
        path.Clear();
        path.AddRange(new DromVector2[steps]);
        Assert.Equal(expected, Managers.objectRegistry.touchTarget.GetMotionMultiplier(), 1e-4f);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(60)]
    [InlineData(150)]
    public void The_cannon_follows_the_hand_whether_it_is_quick_or_slow(int frames)
    {
        using var range = new ShootingRange();
        Report(range, Start, true);
        // The same 20 degrees are spread over the frames: about 1.7 degrees per report with 12,
        // but only 0.13 with 150.
        for (int i = 1; i <= frames; i++) Report(range, Swept(range, 20f * i / frames), true);
        Report(range, Swept(range, 20f), false);
        // The bounds are wide because the turn depends on the speed of the hand; at any speed it
        // must stay between 45 and 125 percent of the 20 degrees swept.
        Assert.InRange(range.Cannon.rotationPoint.LocalAngle, 9f, 25f);
    }

    [Fact]
    public void A_tap_beside_the_board_fires_nothing()
    {
        using var range = new ShootingRange();
        // Doubles the visible area, so that the places beside the board are within the camera's
        // view.
        range.Game.Host.Service<Painter>().MainCamera!.Size *= 2f;
        foreach (Vector2 place in (ReadOnlySpan<Vector2>)[new(8f, 0f), new(-8f, 0f), new(0f, -12f)])
        {
            Report(range, place, true);
            Report(range, place, false);
            range.Game.Run(0.3f);
        }
        Assert.Equal(BoardManager.State.ReadyToShoot, ShootingRange.Board.state);
    }

    [Theory]
    [InlineData(0.08f)]
    [InlineData(0.25f)]
    public void A_double_click_on_continue_fires_no_ball(float pause)
    {
        using var range = new ShootingRange();
        // Opens the pause dialog; the run that follows gives it time to appear before the first
        // click.
        ShootingRange.Board.OnBackButtonClicked();
        range.Game.Run(0.6f);
        var button = new Vector2(0f, 1.6f);
        // The first click closes the dialog. The second lands where the button was, now over the
        // board, and must not count as a tap there.
        for (int i = 0; i < 2; i++)
        {
            Report(range, button, true);
            Report(range, button, false);
            range.Game.Run(pause);
        }
        range.Game.Run(0.5f);
        // Shows that the first click did hit the button. If the game were still paused, the
        // missing shot below would prove nothing.
        Assert.Equal(1f, range.Game.Host.Clock.TimeScale);
        Assert.Equal(BoardManager.State.ReadyToShoot, ShootingRange.Board.state);
    }

    [Fact]
    public void A_paused_program_lets_go_of_the_board_until_it_comes_back()
    {
        using var range = new ShootingRange();
        TouchTargetController target = Managers.objectRegistry.touchTarget;
        Report(range, Start, true);
        // The pause has to release the touch by itself, as the finger is still down at this point.
        target.OnPause(true);
        Assert.False(target.IsTouched());
        Report(range, Start, false);
        // A fresh press during the pause must be ignored as well, not just the old one dropped.
        Report(range, Start, true);
        Assert.False(target.IsTouched());
        // Lifts the finger before the program resumes, so that the next report counts as a new
        // press.
        Report(range, Start, false);
        target.OnPause(false);
        Report(range, Start, true);
        Assert.True(target.IsTouched());
    }

    [Fact]
    public void The_wheel_shows_its_frames_backwards_when_dragged_to_the_right()
    {
        using var range = new ShootingRange();
        WheelController wheel = Managers.objectRegistry.wheel!;
        // Two and a half frames of movement show two whole steps back, from 0 to FrameCount - 2.
        // The remaining half is kept: with another half it makes the third step.
        wheel.UpdateAnimator(2.5f * wheel.pixelsPerFrame);
        Assert.Equal(wheel.animator.FrameCount - 2, wheel.animator.CurrentFrame);
        wheel.UpdateAnimator(0.5f * wheel.pixelsPerFrame);
        Assert.Equal(wheel.animator.FrameCount - 3, wheel.animator.CurrentFrame);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void A_finger_that_rests_on_the_board_for_a_second_opens_the_magnifier(bool isWanted, bool opens)
    {
        using var range = new ShootingRange(ShootingRange.Bar("-0.5, 0, 0"));
        Preferences.SetPreference(Preferences.zoomOnHold, isWanted);
        var magnifier = range.Game.Host.Scenes.Root.GetBelow<GuideHitFollower>()!;
        Report(range, Start, true);
        // 0.9 and then 0.9 + 0.3 = 1.2 seconds lie on either side of the one second that the
        // finger has to rest.
        range.Game.Run(0.9f);
        Assert.False(magnifier.renderSurface.Node.ActiveSelf);
        range.Game.Run(0.3f);
        Assert.Equal(opens, magnifier.renderSurface.Node.ActiveSelf);

        Report(range, Start + new Vector2(0.05f, 0f), false);
        range.Game.Run(4f);
        Assert.False(magnifier.renderSurface.Node.ActiveSelf);
    }

    [Fact]
    public void A_power_can_take_the_touches_on_the_board_from_the_cannon()
    {
        using var range = new ShootingRange("""{ "template": "elements/switch-master", "position": [3, -4, 0] }""");
        MasterPowersManager powers = Managers.masterPowersManager;
        MasterPower? before = powers.currentMasterPower;
        // From here on a touch on the open board goes to the power, so the tap that follows leaves
        // the cannon ready.
        powers.SetTouchTargetEnabled(true);
        Tap(Start);
        Assert.Equal(BoardManager.State.ReadyToShoot, ShootingRange.Board.state);

        // What lies on the board keeps its touches.
        Tap(new Vector2(3f, -4f) * ShootingRange.Board.boardScale);
        Assert.NotSame(before, powers.currentMasterPower);

        powers.SetTouchTargetEnabled(false);
        // The same tap as before now fires, which shows that it was the switch that held the shot
        // back.
        Tap(Start);
        Assert.Equal(BoardManager.State.ShotInProgress, ShootingRange.Board.state);
        Assert.Empty(range.Game.Problems);

        void Tap(Vector2 place)
        {
            Report(range, place, true);
            Report(range, place, false);
            range.Game.Run(0.3f);
        }
    }

    /// <summary>The start, turned about the cannon.</summary>
    private static Vector2 Swept(ShootingRange range, float degrees)
    {
        // Turns about the cannon's node, so the angle swept as seen from the cannon equals the
        // given degrees whatever the distance.
        Vector3 place = VectorUtils.RotateAround(new Vector3(Start, 0f), range.Cannon.Node.Position, degrees);
        return new Vector2(place.X, place.Y);
    }

    private static void Report(ShootingRange range, Vector2 world, bool isDown) => range.Game.Touch(new Vector3(world, 0f), isDown);
}
