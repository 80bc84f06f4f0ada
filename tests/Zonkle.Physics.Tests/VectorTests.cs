/*
 * Checks the vector and angle helpers against values worked out by hand, mostly at the edges: zero
 * vectors, an empty list, and parameters or angles beyond their range.
 */
using System.Numerics;

namespace Zonkle.Physics.Tests;

public class VectorTests
{
    [Fact]
    public void Normalize_keeps_the_zero_vector()
    {
        // A length of 0 must not lead to a division that yields NaN. The other vector has length
        // 5, hence 3/5 and 4/5.
        Assert.Equal(default, default(DromVector2).Normalize());
        Assert.Equal(new DromVector2(0.6f, 0.8f), new DromVector2(3f, 4f).Normalize());
    }

    /// <summary>
    /// Whole turns are taken off, so 7 becomes 7 - 2π = 0.7168, but -1 stays -1 and doesn't become
    /// 5.2832.
    /// </summary>
    [Theory]
    [InlineData(6.2831855f, 0f)]
    [InlineData(-1f, -1f)]
    [InlineData(7f, 0.7168f)]
    [InlineData(3f, 3f)]
    public void Canonical_angles_keep_their_sign(float angle, float expected) =>
        Arena.Near(expected, PhysCommon.GetCanonicalAngleRad(angle));

    /// <summary>
    /// Counter-clockwise is positive. The third case turns a vector of length 2 by 10 degrees (2
    /// cos 10° and 2 sin 10°); the last has a point on the pivot, where no angle exists and 0 is
    /// expected. The pivot lies off the origin, so forgetting to subtract it would show.
    /// </summary>
    [Theory]
    [InlineData(1f, 0f, 0f, 1f, 90f)]
    [InlineData(0f, 1f, 1f, 0f, -90f)]
    [InlineData(2f, 0f, 1.9696155f, 0.34729636f, 10f)]
    [InlineData(0f, 0f, 1f, 0f, 0f)]
    public void Swept_angle_is_signed_and_always_a_number(float x1, float y1, float x2, float y2, float degrees)
    {
        var pivot = new Vector3(3f, -2f, 5f);
        float swept = VectorUtils.GetAngleChangeDegrees(pivot + new Vector3(x1, y1, 0f), pivot + new Vector3(x2, y2, 0f), pivot);
        Assert.InRange(swept, degrees - 0.001f, degrees + 0.001f);
    }

    /// <summary>
    /// The parameter is shared out by segments and not by length: with two segments, 0.75 is the
    /// middle of the second, (10, 2), though the first is 10 long and the second 4. Beyond 1 the
    /// last point holds, and an empty list gives zero.
    /// </summary>
    [Theory]
    [InlineData(0f, 0f, 0f)]
    [InlineData(0.75f, 10f, 2f)]
    [InlineData(1f, 10f, 4f)]
    [InlineData(1.2f, 10f, 4f)]
    public void ListLerp_gives_each_segment_an_equal_share(float param, float x, float y)
    {
        Vector3[] points = [Vector3.Zero, new(10f, 0f, 0f), new(10f, 4f, 0f)];
        Assert.Equal(new Vector3(x, y, 0f), VectorUtils.ListLerp(points, param));
        Assert.Equal(Vector3.Zero, VectorUtils.ListLerp([], param));
    }

    [Fact]
    public void RotateAround_turns_counter_clockwise()
    {
        // Seen from the pivot the point lies at (2, 0); a quarter turn takes it to (0, 2), which
        // is (1, 3) in the plane.
        Vector3 turned = VectorUtils.RotateAround(new Vector3(3f, 1f, 7f), new Vector3(1f, 1f, 0f), 90f);
        Arena.Near(1f, 3f, new DromVector2(turned.X, turned.Y));
    }
}
