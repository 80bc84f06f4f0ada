/*
 * Checks how a ball moves, bounces, slides and reports its contacts. The tests build a scene in an
 * Arena, advance it by UpdateWorld or call the ball collision directly, and then read position,
 * velocity and flags. A RecordingOwner set as user data notes contacts in a journal or calls
 * Touched. In a head-on bounce at restitution 0.8 a ball keeps 2 × 0.8 − 1 = 0.6 of its speed.
 */
namespace Zonkle.Physics.Tests;

public class CircleTests
{
    [Fact]
    public void Free_fall_changes_speed_before_position()
    {
        var arena = new Arena(gravity: 2f);
        PhysShapeCircle ball = arena.Ball(0f, 0f, 3f, 0f);
        for (int i = 0; i < 100; i++)
            arena.World.UpdateWorld(Arena.Step);
        // The speed falls by 0.04 a step and counts at once: 0.02 × 0.04 × (1 + … + 100) = 4.04.
        // Moving first would give 3.96.
        Arena.Near(6f, -4.04f, ball.GetPos());
        Arena.Near(3f, -4f, ball.GetVelocity());
    }

    [Fact]
    public void Forces_leave_a_new_shape_alone_until_it_is_activated()
    {
        var arena = new Arena(gravity: 2f);
        PhysShapeCircle ball = arena.Ball(0f, 0f, 0f, 0f);
        // Arena.Ball has activated it; left active, it would have a speed of -0.04 after the step.
        ball.SetActive(false);
        arena.World.UpdateWorld(Arena.Step);
        Assert.Equal(default, ball.GetVelocity());
    }

    /// <summary>
    /// The hard ball has 0.1 to go, touches after 0.01 s, turns from -10 to 6 and climbs about 0.06
    /// in the rest of the step. The soft one touches after about 0.009 s, but a speed of 1 does not
    /// bounce; it slides with -0.04 left.
    /// </summary>
    [Theory]
    [InlineData(0.5f, -10f, 0.4594f, 6f, false)]
    [InlineData(0.409f, -1f, 0.3998f, -0.04f, true)]
    public void A_peg_bounces_a_hard_touch_and_lets_a_soft_one_slide(float y, float vy, float endY, float endVy, bool slides)
    {
        var arena = new Arena();
        arena.Peg(0f, 0f);
        PhysShapeCircle ball = arena.Ball(0f, y, 0f, vy);
        arena.World.UpdateWorld(Arena.Step);
        Arena.Near(0f, endY, ball.GetPos());
        Arena.Near(0f, endVy, ball.GetVelocity());
        Assert.Equal(slides, ball.IsSliding());
        Assert.Equal(new DromVector2(0f, 1f), ball.GetCollideNormal());
    }

    [Fact]
    public void An_overlapped_peg_pushes_out_but_neither_deflects_nor_hears_a_ball_that_leaves()
    {
        var arena = new Arena();
        var journal = new List<string>();
        arena.Peg(0f, 0f).SetUserData(new RecordingOwner(journal, "peg"));
        PhysShapeCircle ball = arena.Ball(0f, 0.3f, 0f, 1f);
        arena.World.UpdateWorld(Arena.Step);
        // The centres are 0.3 apart where the radii need 0.4: the ball is put at 0.4 and then
        // moves its own 0.02.
        Arena.Near(0f, 0.42f, ball.GetPos());
        Arena.Near(0f, 1f, ball.GetVelocity());
        Assert.Empty(journal);
    }

    [Theory]
    [InlineData(3f)]
    [InlineData(30f)]
    public void A_bumper_throws_the_ball_off_at_one_speed(float speed)
    {
        var arena = new Arena();
        PhysShapeCircle bumper = arena.Peg(0f, 0f);
        // With the bumper strategy 9 is the speed of departure, not a factor: 3 and 30 both end at
        // 9.
        bumper.SetRestitution(9f);
        bumper.SetCollisionForceStrategy(new BumperCollisionForceStrategy());
        PhysShapeCircle ball = arena.Ball(0f, 0.45f, 0f, -speed);
        arena.World.UpdateWorld(Arena.Step);
        Arena.Near(0f, 9f, ball.GetVelocity());
    }

    [Fact]
    public void Two_balls_share_their_impact_and_separate()
    {
        var arena = new Arena();
        PhysShapeCircle a = arena.Ball(0f, 0f, 1f, 0f);
        PhysShapeCircle b = arena.Ball(0.39f, 0f, -1f, 0f);
        // The distance 0.39 is 0.01 short of the two radii; half of that is removed, 0.0025 by
        // either ball. Of the closing speed 2, 1.8 comes back, shared equally between equal
        // masses.
        Assert.True(a.CheckBallCollision(b));
        Arena.Near(-0.9f, 0f, a.GetVelocity());
        Arena.Near(0.9f, 0f, b.GetVelocity());
        Arena.Near(-0.0025f, a.GetXPos());
        Arena.Near(0.3925f, b.GetXPos());
    }

    [Fact]
    public void Speed_is_limited_at_the_start_of_a_step()
    {
        var arena = new Arena();
        PhysShapeCircle ball = arena.Ball(0f, 0f, 90f, 120f);
        arena.World.UpdateWorld(Arena.Step);
        // A speed of 150 is cut to 100 in the same direction before the ball moves, so it covers
        // 100 × 0.02 = 2, which is (1.2, 1.6).
        Arena.Near(60f, 80f, ball.GetVelocity());
        Arena.Near(1.2f, 1.6f, ball.GetPos());
    }

    // Between two pegs that it touches at once, a ball uses up one sub-step after the other without moving.
    [Theory]
    [InlineData(0.001f, 1)]
    [InlineData(0.02f, 10)]
    [InlineData(0.02f * 1.5f, 14)]
    [InlineData(0.035f, 17)]
    [InlineData(0.02f * 2f, 20)]
    public void The_number_of_contacts_in_a_step_is_capped(float dt, int contacts)
    {
        var arena = new Arena();
        int touched = 0;
        var owner = new RecordingOwner([], "peg") { Touched = () => touched++ };
        foreach (float x in new[] { -0.395f, 0.395f })
        {
            PhysShapeCircle peg = arena.Peg(x, 0f);
            peg.SetUserData(owner);
            peg.SetRestitution(1f);
        }
        arena.Ball(0f, 0f, 20f, 0f);
        arena.World.UpdateWorld(dt);
        // The counts fit one contact per 0.002 of step time, cut to a whole number but at least 1:
        // 0.035 gives 17 and 0.001 gives 1. The product 0.02f * 1.5f gives 14, not 15.
        Assert.Equal(contacts, touched);
    }

    [Fact]
    public void Sliding_drag_slows_a_rolling_ball()
    {
        var arena = new Arena(gravity: 2f);
        arena.Line(-5f, 0f, 5f, 0f);
        PhysShapeCircle ball = arena.Ball(0f, 0.198f, 1f, 0f);
        ball.SetSlidingDrag(5f);
        arena.World.UpdateWorld(Arena.Step);
        Assert.True(ball.IsSliding());
        // The ball starts 0.002 inside the floor, so it slides from the outset: 1 − 5 × 0.02 =
        // 0.9.
        Arena.Near(0.9f, 0f, ball.GetVelocity());
    }

    [Fact]
    public void Groups_pass_through_each_other_but_not_through_lines()
    {
        var arena = new Arena();
        arena.Peg(0f, 1f).mGroupID = 2;
        arena.Line(-5f, 0f, 5f, 0f);
        PhysShapeCircle thing = arena.Ball(0f, 2f, 0f, -10f);
        thing.mGroupID = 1;
        // Names the peg's group, not the line's. At 0.2 a step the ball gets to the line after
        // about nine steps and returns at 6.
        thing.mDoNotCollideWithGroupID = 2;
        for (int i = 0; i < 10; i++)
            arena.World.UpdateWorld(Arena.Step);
        Arena.Near(0f, 6f, thing.GetVelocity());
    }

    [Fact]
    public void Without_response_a_ball_reports_destructible_shapes_and_flies_on()
    {
        var arena = new Arena();
        var journal = new List<string>();
        PhysShapeCircle peg = arena.Peg(0f, 0f);
        peg.SetIsDestructible(true);
        peg.SetUserData(new RecordingOwner(journal, "peg"));
        PhysShapeCircle ball = arena.Ball(0f, 0.5f, 0f, -10f);
        ball.DisableCollisionResponse(true);
        arena.World.UpdateWorld(Arena.Step);
        Arena.Near(0f, -10f, ball.GetVelocity());
        Assert.NotEmpty(journal);
    }

    [Fact]
    public void A_hole_pause_rests_the_ball_beside_obstacles_too()
    {
        var arena = new Arena();
        PhysShapeCircle hole = arena.Peg(3f, 3f);
        arena.Peg(0f, 0.5f);
        PhysShapeCircle ball = arena.Ball(0f, 0f, 1f, 0f);
        // The count of 2 covers the next update, in which the ball rests, and the one after, which
        // puts it at the hole and moves it by 0.02.
        ball.SetHoleOut(hole, 2);
        arena.World.UpdateWorld(Arena.Step);
        Assert.Equal(default, ball.GetPos());
        // The ball reappears at the hole's centre, where a collidable hole would overlap it.
        hole.SetCollidable(false);
        arena.World.UpdateWorld(Arena.Step);
        Arena.Near(3.02f, 3f, ball.GetPos());
        Assert.True(ball.GetActive());
    }
}
