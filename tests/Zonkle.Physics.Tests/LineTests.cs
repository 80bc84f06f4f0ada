/*
 * Checks lines as obstacles that bounce, slide, move or merely report, and two plain geometry
 * queries. Some tests run a world in an Arena; others make a PhysShapeLine without a world and
 * call it directly. In CheckCollision, t goes in as the time available and comes out as the time
 * to the contact.
 */
using System.Drawing;

namespace Zonkle.Physics.Tests;

public class LineTests
{
    [Fact]
    public void A_floor_returns_its_share_of_the_speed()
    {
        var arena = new Arena();
        arena.Line(-5f, 0f, 5f, 0f);
        PhysShapeCircle ball = arena.Ball(0f, 0.3f, 0f, -10f);
        arena.World.UpdateWorld(Arena.Step);
        // Half the step brings the ball to 0.2, the other half at speed 6 takes it back to about
        // 0.26.
        Arena.Near(0f, 0.25893f, ball.GetPos());
        Arena.Near(0f, 6f, ball.GetVelocity());
    }

    // An impact of 0.5 slides along a floor, but counts five times at a side wall.
    [Theory]
    [InlineData(false, 0f)]
    [InlineData(true, 0.3f)]
    public void A_side_wall_bounces_even_a_soft_touch(bool wall, float returned)
    {
        var arena = new Arena();
        PhysShapeCircle ball;
        if (wall)
        {
            arena.Line(0f, -5f, 0f, 5f);
            ball = arena.Ball(0.201f, 0f, -0.5f, 0f);
        }
        else
        {
            arena.Line(-5f, 0f, 5f, 0f);
            ball = arena.Ball(0f, 0.201f, 0f, -0.5f);
        }
        arena.World.UpdateWorld(Arena.Step);
        // The fivefold count only decides that the ball bounces; the speed returned is still 0.6 ×
        // 0.5 = 0.3.
        Arena.Near(returned, wall ? ball.mvx : ball.mvy);
    }

    [Theory]
    [InlineData(false, 1f, true)]
    [InlineData(false, -1f, true)]
    [InlineData(true, 1f, true)]
    [InlineData(true, -1f, false)]
    public void A_one_way_line_stops_only_what_comes_from_its_normal(bool oneWay, float side, bool stops)
    {
        var line = new PhysShapeLine(null, false, -5f, 0f, 5f, 0f);
        line.SetOneWayNormal(oneWay);
        float t = 1f;
        bool hit = line.CheckCollision(
            new DromVector2(0f, side), new DromVector2(0f, -10f * side), 0.2f, ref t, out _, out DromVector2 normal, out _, true);
        Assert.Equal(stops, hit);
        // The line's own normal points up. A two-way line reports the side from which the ball
        // comes, and a miss leaves the normal zero.
        Assert.Equal(stops ? side : 0f, normal.y);
    }

    [Fact]
    public void The_end_of_a_line_pushes_away_from_itself()
    {
        var line = new PhysShapeLine(null, false, 0f, 0f, 5f, 0f);
        float t = 1f;
        Assert.True(line.CheckCollision(
            new DromVector2(-1f, 0f), new DromVector2(1f, 0f), 0.2f, ref t, out DromVector2 point, out DromVector2 normal, out _, true));
        // The centre stops one radius before the end, 0.8 away at speed 1. The point returned is
        // the ball's centre at that moment, not the place touched.
        Arena.Near(0.8f, t);
        Arena.Near(-0.2f, 0f, point);
        Arena.Near(-1f, 0f, normal);
    }

    [Theory]
    [InlineData(Arena.Step)]
    [InlineData(Arena.Step * 0.15f)]
    public void Moving_along_a_touched_wall_is_one_contact_a_step_in_slow_motion_too(float step)
    {
        var arena = new Arena();
        var journal = new List<string>();
        arena.Line(-0.2f, -5f, -0.2f, 5f).SetUserData(new RecordingOwner(journal, "left"));
        arena.Line(0.2f, -5f, 0.2f, 5f).SetUserData(new RecordingOwner(journal, "right"));
        PhysShapeCircle ball = arena.Ball(0f, 0f, 0f, 1f);
        // Overlaps both walls by 0.001, yet only the one added first reports, and the ball still
        // covers its full way along them.
        ball.SetRadius(0.201f);
        arena.World.UpdateWorld(step);
        Assert.Equal(["left by "], journal);
        Arena.Near(0f, step, ball.GetPos());
    }

    // At some heights rounding finds no overlap, yet a way of exactly 0 to go, at a speed of 0.
    [Fact]
    public void Moving_exactly_along_a_floor_never_loses_the_ball()
    {
        for (float floor = -9f; floor < 9f; floor += 0.37f)
        {
            var line = new PhysShapeLine(null, false, -5f, floor, 5f, floor);
            // Starts 2e-6 under floor plus radius less PHYS_Epsilon and tries 100 neighbouring
            // floats upwards. A division of 0 by 0 would give NaN, which the check on t and point
            // catches.
            float y = floor + 0.2f - PhysCommon.PHYS_Epsilon - 2e-6f;
            for (int i = 0; i < 100; i++, y = MathF.BitIncrement(y))
            {
                float t = 0.02f;
                line.CheckCollision(new DromVector2(0f, y), new DromVector2(1f, 0f), 0.2f, ref t, out DromVector2 point, out _, out _, true);
                Assert.True(float.IsFinite(t) && float.IsFinite(point.x));
            }
        }
    }

    [Fact]
    public void A_ball_centred_on_the_end_of_a_line_stays_on_the_board()
    {
        var arena = new Arena();
        arena.Line(0f, 0f, 5f, 0f);
        PhysShapeCircle ball = arena.Ball(0f, 0f, 1f, -1f);
        arena.World.UpdateWorld(Arena.Step);
        // From the end to the centre there is no direction; dividing by that length of 0 would
        // turn the position into NaN.
        Assert.True(float.IsFinite(ball.GetXPos()) && float.IsFinite(ball.GetYPos()));
    }

    [Fact]
    public void A_moving_wall_pushes()
    {
        var arena = new Arena();
        PhysShapeLine floor = arena.Line(-5f, 0f, 5f, 0f);
        floor.SetVelocity(0f, 2f);
        PhysShapeCircle ball = arena.Ball(0f, 0.21f, 0f, -1f);
        arena.World.UpdateWorld(Arena.Step);
        Arena.Near(0f, 0.642429f, ball.GetVelocity());
        // The floor rises 0.04 in the step, so the centre needs a height of 0.24 to stay clear of
        // it; 0.2477 is above that.
        Arena.Near(0f, 0.247706f, ball.GetPos());
    }

    [Fact]
    public void A_line_without_response_only_reports()
    {
        var arena = new Arena();
        var journal = new List<string>();
        PhysShapeLine line = arena.Line(-5f, 0f, 5f, 0f);
        line.DisableCollisionResponse(true);
        line.SetUserData(new RecordingOwner(journal, "line"));
        PhysShapeCircle ball = arena.Ball(0f, 0.3f, 0f, -10f);
        arena.World.UpdateWorld(Arena.Step);
        Arena.Near(0f, -10f, ball.GetVelocity());
        Assert.Equal(["line by "], journal);
    }

    /// <summary>
    /// No end has to lie inside: the second case crosses with both ends outside, and the third cuts
    /// the corner from (0, 9) to (1, 10). The fourth misses that corner, though its bounding box
    /// overlaps the rectangle.
    /// </summary>
    [Theory]
    [InlineData(1f, 1f, 9f, 9f, true)]
    [InlineData(-1f, 5f, 11f, 5f, true)]
    [InlineData(-1f, 8f, 3f, 12f, true)]
    [InlineData(-3f, 9f, 1f, 13f, false)]
    [InlineData(-1f, 0f, -1f, 10f, false)]
    public void A_segment_knows_whether_it_enters_a_rectangle(float x1, float y1, float x2, float y2, bool inside) =>
        Assert.Equal(inside, new PhysShapeLine(null, false, x1, y1, x2, y2).IsPartlyInsideRect(new RectangleF(0f, 0f, 10f, 10f)));

    /// <summary>
    /// (2, 3) lies above the segment, so its height 3 counts; (-3, 4) lies beyond the end at (0,
    /// 0), so the way to that end counts, √(9 + 16) = 5.
    /// </summary>
    [Theory]
    [InlineData(2f, 3f, 3f)]
    [InlineData(-3f, 4f, 5f)]
    public void Distance_is_to_the_segment(float x, float y, float distance) =>
        Arena.Near(distance, new PhysShapeLine(null, false, 0f, 0f, 5f, 0f).GetDistanceFromPoint(x, y));
}
