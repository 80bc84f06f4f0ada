/*
 * Clears a scene down to one orange peg and lets a master power's after-effect, not a flying ball,
 * win the level. After a real shot, the switch on the current power's class stages the last moment
 * by hand: a bucket with the ball above it, a burned-out ball beside the peg, or a slime drop. The
 * game then runs until the board raises its end-of-level event with a win.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;

namespace Zonkle.Game.Tests.Masters;

/// <summary>What a power sends off can hit the last orange peg when no ball is in play any more.</summary>
public sealed class LastPegTests
{
    [Theory]
    [InlineData("rocket-cart")]
    [InlineData("big-fizz")]
    [InlineData("super-slime")]
    public void The_level_is_won_also_without_a_ball(string scene)
    {
        using var game = new TestGame();
        game.Load(scene);
        game.RunUntilReady();
        Peg last = Managers.pegManager.redPegsAndBricks.OrderBy(peg => MathF.Abs(peg.Node.Position.X)).First();
        // The pegs are copied to an array first, because removing them while enumerating the live
        // collection could break the loop.
        foreach (Peg peg in Managers.pegManager.allPegsAndBricks.Where(peg => peg != last).ToArray())
        {
            if (peg.type == Peg.Type.Red) peg.ForceTouchedState(true);
            Managers.pegManager.RemovePeg(peg);
        }
        // Fetched before the shot, while it is still the cannon's next ball; the switch below
        // needs this very ball.
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        game.Run(0.5f);
        Vector3 place = last.Node.Position;
        switch (Managers.masterPowersManager.currentMasterPower)
        {
            case DraggableBucket:
                Managers.objectRegistry.bucket!.SetPositionX(place.X);
                ball.GetPhysShape()!.SetPos(place.X, Managers.objectRegistry.bucket.Node.Position.Y + 0.4f);
                ball.GetPhysShape()!.SetVelocity(0f, 0f);
                break;
            case GrowingBall:
                ball.GetPhysShape()!.SetPos(place.X + 0.8f, place.Y);
                ball.PushPhysicsStateToObject();
                Managers.boardManager.BallBurned(ball);
                Managers.boardManager.BallFinished(ball);
                break;
            case SuperSlime power:
                game.Host.Content.GetTemplate("effects/slime-drop").Instantiate<SlimeDrop>(Managers.objectRegistry.levelObjects).StartDrip(last);
                Managers.boardManager.BallFinished(ball);
                last.OnCollision(null);
                break;
        }
        bool isFinished = false;
        // A lost level passes false, so the loop would run its full 60 seconds of game time and
        // the assertion would then print both states.
        Managers.boardManager.OnLevelEnded += (won, _) => isFinished = won;
        for (int second = 0; second < 60 && !isFinished; second++) game.Run(1f);
        Assert.True(isFinished, $"{Managers.boardManager.state} {Managers.feverManager.state}");
        Assert.Empty(game.Problems);
    }
}
