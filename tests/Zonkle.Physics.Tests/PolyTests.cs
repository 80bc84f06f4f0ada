/*
 * Checks polygons made from chains of points: orientation, inside test, deferred edges, closing,
 * growth and centre. The points come first, by AddPoint or InitFromPoints; edges may be built
 * later by EnsureLines, and a position or rotation set meanwhile must reach them. In the bounds,
 * mTop is the smallest y and mBottom the largest.
 */
namespace Zonkle.Physics.Tests;

public class PolyTests
{
    /// <summary>
    /// A square of 2 by 2 without its quarter at high x and high y, counter-clockwise.
    /// </summary>
    private static readonly DromVector2[] Notched =
        [new(0f, 0f), new(2f, 0f), new(2f, 1f), new(1f, 1f), new(1f, 2f), new(0f, 2f)];

    [Fact]
    public void EnsureOutward_turns_a_counter_clockwise_chain()
    {
        var poly = new PhysShapePoly(null, false, 5);
        foreach ((float x, float y) in new[] { (0f, 0f), (1f, 0f), (1f, 1f), (0f, 1f), (0f, 0f) })
            poly.AddPoint(x, y);
        Assert.True(poly.EnsureOutward(true));
        Assert.False(poly.EnsureOutward(true));
        // The turned chain begins with (0, 0) to (0, 1), whose outward side is the left.
        Assert.Equal(new DromVector2(-1f, 0f), poly.GetLine(0).GetNormal());
        Assert.Equal(4, poly.GetLineCount());
    }

    [Fact]
    public void A_ball_inside_is_put_outside_the_nearest_edge()
    {
        var arena = new Arena();
        PhysShapePoly box = arena.Box(0f, 0f, 1f, 1f);
        float t = 0.02f;
        Assert.True(box.CheckCollision(new DromVector2(0.2f, 0f), default, 0.2f, ref t, out DromVector2 point, out DromVector2 normal, out _));
        Assert.Equal(0f, t);
        // The right edge at 0.5 is nearest, so the centre goes one radius beyond it: 0.5 + 0.2 =
        // 0.7.
        Arena.Near(0.7f, 0f, point);
        Arena.Near(1f, 0f, normal);
    }

    [Theory]
    [InlineData(0.5f, 0.5f, true)]
    [InlineData(1.5f, 1.5f, false)]
    public void The_notch_of_a_concave_polygon_is_outside(float x, float y, bool inside)
    {
        // (1.5, 1.5) is within the bounding box but 0.5 away from the edges of the notch, so a
        // radius of 0.1 touches nothing.
        PhysShapePoly poly = new Arena().Poly(0f, 0f, Notched);
        Assert.False(poly.IsConvex());
        Assert.Equal(inside, poly.PointInside(x, y));
        float t = 0.02f;
        Assert.Equal(inside, poly.CheckCollision(new DromVector2(x, y), default, 0.1f, ref t, out _, out _, out _));
    }

    [Fact]
    public void Edges_that_were_deferred_and_then_moved_end_up_in_place()
    {
        PhysShapePoly poly = new Arena().Poly(0f, 0f, Notched);
        var late = new PhysShapePoly(null, false, poly.mPointsLength);
        // Arena.Poly has turned its chain; reversing the closed one here gives both polygons the
        // same order of edges.
        foreach (DromVector2 point in Notched.Append(Notched[0]).Reverse())
            late.AddPoint(point.x, point.y);
        late.InitFromPoints(initializeLines: false);
        late.SetPos(3f, 4f);
        // The bounds follow the move before the lines are built: 0 to 2 becomes 3 to 5 and 4 to 6.
        Assert.Equal((3f, 4f, 5f, 6f), (late.mLeft, late.mTop, late.mRight, late.mBottom));
        late.EnsureLines();
        for (int i = 0; i < poly.GetLineCount(); i++)
        {
            Arena.Near(poly.GetLine(i).GetX1() + 3f, late.GetLine(i).GetX1());
            Arena.Near(poly.GetLine(i).GetY2() + 4f, late.GetLine(i).GetY2());
        }
    }

    [Fact]
    public void Rotation_survives_edges_that_were_deferred()
    {
        var poly = new PhysShapePoly(null, false, 2);
        poly.AddPoint(0f, 0f);
        poly.AddPoint(1f, 0f);
        poly.InitFromPoints(initializeLines: false);
        poly.SetRotation(PhysCommon.PHYS_PI_DIV_2);
        poly.EnsureLines();
        Arena.Near(0f, poly.GetLine(0).GetX2());
        // A positive quarter turn takes (1, 0) to (0, -1).
        Arena.Near(-1f, poly.GetLine(0).GetY2());
        Arena.Near(-1f, poly.mTop);
    }

    [Theory]
    [InlineData(5f, 4)]
    [InlineData(50f, 5)]
    public void Close_joins_ends_that_are_near(float lastX, int vertices)
    {
        var poly = new PhysShapePoly(null, false, 4);
        foreach ((float x, float y) in new[] { (0f, 0f), (0f, 30f), (30f, 30f), (lastX, 0f) })
            poly.AddPoint(x, y);
        // (5, 0) is near enough to the start for the chain to close with its 4 points; (50, 0) is
        // too far, so a fifth is added.
        poly.Close();
        Assert.Equal(vertices, poly.mPointsLength);
        Assert.True(poly.IsEnclosed());
    }

    [Fact]
    public void Growing_point_by_point_is_logged()
    {
        var log = new List<string>();
        PhysLog.Error += log.Add;
        PhysLog.Warning += log.Add;
        // The 41 points fill the capacity, and closing the chain needs a 42nd place.
        new PhysShapePoly(null, false, 41).InitFromPoints([.. Enumerable.Repeat(new DromVector2(1f, 1f), 41)]);
        // The events are static, so the handlers go before the asserts, which may throw.
        PhysLog.Error -= log.Add;
        PhysLog.Warning -= log.Add;
        Assert.Contains("Expanding points array for a single point - this is super inefficient and should be optimized out!", log);
        Assert.Contains("Expanding array from 41 to 42", log);
    }

    [Fact]
    public void The_centre_moves_without_the_edges()
    {
        PhysShapePoly box = new Arena().Box(2f, 3f, 1f, 1f);
        box.MoveCenterTo(5f, 5f);
        Arena.Near(1.5f, box.mLeft);
        // Takes the centre back from (5, 5) to the middle of the edges. Scaling by 2 then makes
        // the half width 1: left 2 − 1 = 1, bottom 3 + 1 = 4.
        box.CalcCenter();
        Arena.Near(2f, 3f, box.GetPos());
        box.SetScale(2f);
        Arena.Near(1f, box.mLeft);
        Arena.Near(4f, box.mBottom);
    }
}
