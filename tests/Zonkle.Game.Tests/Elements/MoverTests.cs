/*
 * Checks where the different movers put a node after a given time: wheels, swings, snapping
 * wheels, slides and paths, as well as a paused game and one that has run for a very long time.
 * Most tests go through the Move helper, which builds a node with a child, adds the mover, applies
 * the settings, runs the game and hands back the node to be measured. The shooting range is
 * created anew for each test case and disposed after it, and it supplies the board, the scenes and
 * the managers that the helper reads.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Splines;
using Zonkle.Engine.Time;
using Zonkle.Game.Board;
using Zonkle.Game.Elements;
using Zonkle.Game.Elements.Movers;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class MoverTests : IDisposable
{
    private readonly ShootingRange _range = new();

    public void Dispose() => _range.Dispose();

    [Theory]
    [InlineData(0f, 1f, -90f)]
    [InlineData(0.25f, 0.02f, -90f)]
    [InlineData(1.5f, 1f, 90f)]
    public void A_wheel_turns_clockwise_from_its_phase(float phase, float seconds, float angle)
    {
        // Phase counts in whole turns and clockwise is negative. With a turn of 4 seconds, phase
        // 1.5 after 1 second makes 1.5 + 0.25 = 1.75 turns, or -630 degrees, which is the same
        // direction as 90.
        Node wheel = Move<MoverRotate>(seconds, mover => (mover.time, mover.phase) = (4f, phase));
        // Angles above 180 are brought to their negative twin, so 270 is compared as -90. The
        // tolerance of 3 degrees covers the 1.8 degrees that a wheel turns in the 0.02 seconds of
        // the second case.
        Assert.Equal(angle, wheel.LocalAngle is > 180f ? wheel.LocalAngle - 360f : wheel.LocalAngle, 3f);
    }

    [Theory]
    [InlineData(0.5f, 60f)]
    [InlineData(1f, 120f)]
    [InlineData(2f, 0f)]
    public void A_swing_comes_back(float seconds, float clockwise)
    {
        Node swing = Move<MoverConstrainedRotate>(seconds, mover => (mover.time, mover.degreeRange) = (2f, 120f));
        // Turns the angle into degrees clockwise: 300 becomes 60, and the remainder keeps an angle
        // of 0 from being read as 360. The swing is at its full 120 degrees after half its time
        // and back at 0 after all of it.
        Assert.Equal(clockwise, (360f - swing.LocalAngle) % 360f, 4f);
    }

    [Fact]
    public void A_snapping_wheel_stands_between_its_jumps_and_survives_steps_of_nothing()
    {
        // Steps of 90 degrees in a turn of 4 seconds make one jump a second. At 1.5 seconds the
        // wheel has jumped once and rests, at 270, midway between two jumps, so small timing
        // differences don't matter.
        Node wheel = Move<MoverSnapRotate>(1.5f, mover => (mover.time, mover.degreeStep) = (4f, 90f));
        Assert.Equal(270f, wheel.LocalAngle, 0.01f);
        Node still = Move<MoverSnapRotate>(0.5f, mover => mover.degreeStep = 0f);
        Assert.Equal(0f, still.LocalAngle);
    }

    [Fact]
    public void A_slide_is_measured_in_board_units_and_flips_on_its_way_back()
    {
        // One second is half of the slide's time, so it stands at the far end, where the delta of
        // 2 is multiplied by the board scale.
        Node slide = Move<MoverTranslateFlip>(1f, mover => (mover.time, mover.delta) = (2f, new Vector2(2f, 0f)), out Node container);
        Assert.Equal(2f * Managers.boardManager.boardScale, slide.Position.X, 0.02f);
        Assert.Equal(1f, container.LocalPosition.X);
        // At 1.3 seconds the slide is on its way back. The flip shows in the mirrored x of the
        // child, while the scale of the slide itself stays at one.
        _range.Game.Run(0.3f);
        Assert.Equal(-1f, container.LocalPosition.X);
        Assert.Equal(Vector3.One, slide.LocalScale);
        // 2.2 seconds in all is past the full time of 2, so the slide is on its way out again and
        // the child is back on its first side.
        _range.Game.Run(0.9f);
        Assert.Equal(1f, container.LocalPosition.X);
    }

    /// <summary>
    /// The path is 4 long and the group starts at x = 1, so x is 1 plus the distance covered. Back
    /// and forth, the 4 seconds cover both ways. Wrapping, one way takes 2 seconds: after 2.5
    /// seconds it is 1.25 rounds, a quarter of the path, and x = 2.
    /// </summary>
    [Theory]
    [InlineData(PathMover.EndOfPathActionType.PINGPONG, 0f, 2f, 5f)]
    [InlineData(PathMover.EndOfPathActionType.PINGPONG, 0f, 4f, 1f)]
    [InlineData(PathMover.EndOfPathActionType.PINGPONG, 0.5f, 2f, 1f)]
    [InlineData(PathMover.EndOfPathActionType.WRAP, 0f, 1f, 3f)]
    [InlineData(PathMover.EndOfPathActionType.WRAP, 0f, 2.5f, 2f)]
    [InlineData(PathMover.EndOfPathActionType.WRAP, 0.5f, 0.5f, 4f)]
    public void A_path_is_followed_back_and_forth_or_round_and_round(PathMover.EndOfPathActionType action, float phase, float seconds, float x)
    {
        Spline path = _range.Game.Host.Scenes.Create("Path").Add<Spline>(spline => spline.Points = [Vector3.Zero, new Vector3(4f, 0f, 0f)]);
        Node group = Move<PathMover>(seconds, mover =>
        {
            mover.Node.Position = Vector3.UnitX;
            (mover.Path, mover.EndOfPathAction, mover.NoEasingOnWraps, mover.time, mover.phase) = (path, action, true, 4f, phase);
        });
        Assert.Equal(x, group.Position.X, 0.06f);
    }

    [Fact]
    public void Nothing_moves_while_the_game_is_paused()
    {
        Managers.physLibManager.ApplyTimeStepModifier(0f, this);
        Assert.Equal(0f, Move<MoverRotate>(1f, static _ => { }).LocalAngle);
    }

    [Fact]
    public void A_board_that_was_left_open_for_a_week_moves_as_before()
    {
        const float week = 7f * 24f * 3600f;
        Bucket tub = Managers.objectRegistry.bucket!;
        tub.movementFrequency = 0.5f;
        // Makes one fixed step count as a week, so the tenth of a second that Move runs carries
        // the clock weeks ahead. The normal step must be back before the measuring starts.
        Managers.physLibManager.ApplyTimeStepModifier(week / Clock.FixedDelta, this);
        Node slide = Move<MoverTranslate>(0.1f, static mover => (mover.time, mover.delta) = (2f, Vector2.UnitX));
        Managers.physLibManager.ResetTimeStep();

        (float slideTo, float tubTo) = (0f, 0f);
        // 130 frames are about 2.17 seconds, a little more than the slide's period of 2. The
        // largest x is therefore met wherever in its cycle the long jump left it. Movement that
        // had grown coarse from large times would miss the expected extremes.
        for (int i = 0; i < 130; i++)
        {
            _range.Game.Run(1f / 60f);
            (slideTo, tubTo) = (MathF.Max(slideTo, slide.Position.X), MathF.Max(tubTo, tub.Node.Position.X));
        }
        Assert.Equal(Managers.boardManager.boardScale, slideTo, 0.02f);
        Assert.Equal(Managers.boardManager.boardScale * tub.movementAmplitude, tubTo, 0.02f);
    }

    private Node Move<T>(float seconds, Action<T> settings) where T : Mover, new() => Move(seconds, settings, out _);

    /// <summary>
    /// The child stands one unit to the side so that a flip can be seen in its position. The
    /// settings are applied after the component is added but before the game runs, so the first
    /// step already uses them.
    /// </summary>
    private Node Move<T>(float seconds, Action<T> settings, out Node child) where T : Mover, new()
    {
        Node node = _range.Game.Host.Scenes.Create("Mover", Managers.objectRegistry.levelObjects);
        child = _range.Game.Host.Scenes.Create("Container", node);
        child.LocalPosition = Vector3.UnitX;
        settings(node.Add<T>());
        _range.Game.Run(seconds);
        return node;
    }
}
