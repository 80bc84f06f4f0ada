using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Tests.Board;

/// <summary>A board with its real cannon and some bars to bounce off.</summary>
internal sealed class ShootingRange : IDisposable
{
    private const string Bars = """
        [-3.5, 0.5, 1.2], [-1.2, -1, -0.4], [0.8, 1.4, 0.3], [3.2, -0.5, -0.8], [-2.4, -4, 0.5], [0.6, -5, -0.3], [3, -6, 0.2]
        """;

    public ShootingRange(string levelObjects = "")
    {
        if (levelObjects == "") levelObjects = string.Join(", ", Bars.Split("], [").Select(bar => Bar(bar.Trim(' ', '[', ']', '\n'))));
        Game = new TestGame(("range", $$"""
            [ { "template": "board/cameras" }, { "template": "board/managers" }, { "template": "board/hud" },
              { "template": "board/root", "overrides": { "Level Objects": { "children": [ {{levelObjects}} ] } } } ]
            """));
        Game.Load("range");
        for (int i = 0; i < 300 && Board.state != BoardManager.State.ReadyToShoot; i++) Game.Run(1f / 60f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
        Assert.Equal([], Game.Problems.Select(entry => entry.Text));
        Cannon.shotRefinementIterationsTotal = 0;
        // The tests' own numbers: the game's change with every tuning.
        Aim(0f);
        Cannon.ballVelocity = 8f;
        Managers.physLibManager.gravityStrength = 2f;
        Managers.physLibManager.defaultTimeStepMultiplier = 1f;
        // The guide can't know where the bucket will be.
        Board.isBucketEnabled = false;
        Managers.objectRegistry.bucket!.UpdateBucketEnabled();
    }

    public TestGame Game { get; }

    public Shooter Cannon => Managers.objectRegistry.primaryShooter;

    public static BoardManager Board => Managers.boardManager;

    public void ShowFullGuide() => Preferences.SetPreference(Preferences.showFullGuide, true);

    public void Aim(float degrees) => Cannon.rotationPoint.LocalAngle = degrees;

    /// <summary>Fires at once and gives the ball in flight.</summary>
    public Ball Fire()
    {
        var ball = Cannon.nextBall!.Get<Ball>()!;
        Assert.True(Cannon.Shoot(true, true));
        return ball;
    }

    /// <summary>A bar from x, y to x + 1, y + rise.</summary>
    public static string Bar(string numbers)
    {
        string[] parts = numbers.Split(',', StringSplitOptions.TrimEntries);
        return $$"""
            { "template": "board/blocker", "position": [{{parts[0]}}, {{parts[1]}}, 0], "overrides": { "p0": { "position": [0, 0, 0] }, "p1": { "position": [1, {{parts[2]}}, 0] } } }
            """;
    }

    public void Dispose() => Game.Dispose();
}
