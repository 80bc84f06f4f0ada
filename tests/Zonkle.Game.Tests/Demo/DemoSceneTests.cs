/*
 * Runs two showcase scenes without a window for three seconds of game time each; the first may
 * write only plain log entries, the second must leave no problems.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Logging;

namespace Zonkle.Game.Tests.Demo;

public sealed class DemoSceneTests
{
    [Fact]
    public void The_demonstration_runs_without_a_window_and_without_a_complaint()
    {
        using var game = new TestGame();
        game.Load("demo");
        game.Run(3f);
        Assert.DoesNotContain(game.Written, static entry => entry.Kind != LogKind.Plain);
        // A scene that draws nothing would also keep the log quiet, so more than 18,000 triangles
        // are asked for.
        Assert.True(((SilentDisplay)game.Host.Display).Triangles > 180 * 100);
    }

    [Fact]
    public void All_effects_can_be_looked_at_without_a_board()
    {
        using var game = new TestGame();
        game.Load("effects");
        game.Run(3f);
        Assert.Empty(game.Problems);
    }
}
