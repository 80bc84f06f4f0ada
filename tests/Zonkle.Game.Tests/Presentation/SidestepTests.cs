using System.Globalization;
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Tests.Presentation;

public sealed class SidestepTests
{
    /// <summary>A text, 2 wide and 1 high, lies in the middle of a room of 10 x 4. Obstacles are "left bottom right top detour".</summary>
    [Theory]
    [InlineData("", 0f, 0f)]
    [InlineData("-0.05 -0.05 0.05 0.05 20", 0f, 0.6f)]
    // It stays where the way would be longer than the obstacle is worth, and goes where many small ones are worth it together.
    [InlineData("-0.05 -0.05 0.05 0.05 0.5", 0f, 0f)]
    [InlineData("-0.05 -0.05 0.05 0.05 0.5, -0.05 -0.05 0.05 0.05 0.5", 0f, 0.6f)]
    [InlineData("-0.05 -0.05 0.05 0.05 20, -3 0.95 3 1.05 20", 0f, -0.6f)]
    // Of two that can't both stay free, the cheaper one is covered.
    [InlineData("-5 -2 0 2 10, 0 -2 5 2 3", 1.1f, 0f)]
    // Above there is no room: the edge pushes the text back.
    [InlineData("-1.25 -2 1.25 1.05 20", 2.3f, 0f)]
    public void The_nearest_place_is_taken_unless_it_costs_more_than_the_way(string obstacles, float x, float y)
    {
        Bounds text = Bounds.Around(Vector2.Zero, new Vector2(2f, 1f)), room = Bounds.Around(Vector2.Zero, new Vector2(10f, 4f));
        IEnumerable<Obstacle> around = obstacles.Split(", ", StringSplitOptions.RemoveEmptyEntries)
            .Select(static line => line.Split(' ').Select(static number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray())
            .Select(static side => new Obstacle([new Bounds(new Vector2(side[0], side[1]), new Vector2(side[2], side[3]))], side[4]));
        Vector2 step = Sidestep.Find(text, room, 1f, around);
        Assert.Equal(x, MathF.Abs(step.X), 0.001f);
        Assert.Equal(y, step.Y, 0.001f);
    }
}
