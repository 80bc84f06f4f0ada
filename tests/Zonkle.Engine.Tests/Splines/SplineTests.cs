/*
 * Checks SplineCurve alone, on a bent list of points, and then the Spline component on a node
 * whose parent is scaled and turned. The curve is walked in equal steps of its parameter to show
 * that these are equal steps of length. The component's answers are compared in world units.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Splines;

namespace Zonkle.Engine.Tests.Splines;

public sealed class SplineTests
{
    private static readonly Vector3[] Bend = [new(0, 0, 0), new(1, 0, 0), new(4, 3, 0), new(4, 9, 0), new(-2, 8, 0)];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Equal_steps_of_the_parameter_are_equally_long(bool closed)
    {
        var curve = new SplineCurve(Bend, closed);
        Vector3 last = curve.PointAt(0f);
        for (int i = 1; i <= 200; i++)
        {
            Vector3 next = curve.PointAt(i / 200f);
            // The average step is Length / 200, so this ratio is 1 for even steps; a chord cuts
            // corners, hence the 3% of leeway.
            Assert.Equal(1f, Vector3.Distance(last, next) * 200f / curve.Length, 0.03f);
            last = next;
        }
        Assert.Equal(closed ? Bend[0] : Bend[^1], last);
        // Past 1 a closed curve wraps, so 1.25 means 0.25, while an open one stays at its last
        // point.
        Assert.Equal(closed ? curve.PointAt(0.25f) : last, curve.PointAt(1.25f));
    }

    [Fact]
    public void Distances_and_sides_are_the_worlds()
    {
        using var content = new TestContent();
        Node board = content.Host.Scenes.Create("Board");
        var spline = content.Host.Scenes.Create("Path", board).Add<Spline>(s => s.Points = [new(0, 0, 0), new(10, 0, 0)]);
        board.LocalScale = new Vector3(0.85f, 0.85f, 1f);
        board.LocalAngle = 90f;
        // The parent's 0.85 makes 10 units 8.5, and its quarter turn lays the path along the
        // world's y, so that up becomes -x.
        Assert.Equal(8.5f, spline.Length, 4);
        Assert.Equal(new Vector2(0f, 4.25f), Rounded(spline.PointAtDistance(4.25f)));
        Assert.Equal(new Vector2(-1f, 0f), Rounded(spline.UpAt(0.5f)));

        spline.Points = [new(0, 0, 0), new(20, 0, 0)];
        spline.Refresh();
        Assert.Equal(new Vector2(0f, 17f), Rounded(spline.PointAt(1f)));
    }

    /// <summary>
    /// Adding 0f turns a negative zero left by the rounding into a plain one.
    /// </summary>
    private static Vector2 Rounded(Vector3 point) => new(MathF.Round(point.X, 4) + 0f, MathF.Round(point.Y, 4) + 0f);
}
