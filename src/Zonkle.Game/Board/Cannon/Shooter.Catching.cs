using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>Cannons on the board that catch a ball and fire it again.</summary>
public sealed partial class Shooter
{
    private static readonly PerHost<List<Shooter>> ShooterCatchers = new(_ => new List<Shooter>(2));

    private float _ballCaptureRadius;
    private PhysShapeCircle? _catcherShape;

    /// <summary>World units.</summary>
    private float BallCaptureRadius
    {
        get
        {
            if (_ballCaptureRadius == 0f) _ballCaptureRadius = Node.Require<SphereCollider>().WorldRadius;
            return _ballCaptureRadius;
        }
    }

    /// <summary>The pegs that stand in a catcher's circle, if only with a corner.</summary>
    public List<Peg> GetCollidingPegs()
    {
        var place = new Vector2(Node.Position.X, Node.Position.Y);
        return [.. Managers.pegManager.allPegsAndBricks.Where(peg => peg.Node.Require<Collider>().DistanceTo(place) < BallCaptureRadius)];
    }

    private void CatchBalls()
    {
        BoardManager board = Managers.boardManager;
        if (board.state != BoardManager.State.ShotInProgress || Managers.feverManager.IsFeverModeActive()) return;
        foreach (Ball ball in board.GetBallList())
        {
            if (ball.isInWarp || VectorUtils.Get2DDistanceSquared(ball.Node.Position, Node.Position) >= BallCaptureRadius * BallCaptureRadius) continue;
            Catch(ball, board);
            return;
        }
    }

    private void Catch(Ball ball, BoardManager board)
    {
        Managers.objectRegistry.secondaryShooter = this;
        board.SetState(BoardManager.State.ReadyToShootFromSecondaryCannon);
        if (Managers.curatedRandomnessManager.keepsTouchedPegs) Managers.pegManager.FakeCrumbleBoard();
        else board.DoCrumbleBoard(false);
        ball.ClearStyleShotHistory();
        ball.BallAffectedBoard();
        SpawnNextBall(ball.Node, null, false);
    }

    /// <summary>The guide ends in any catcher except the one that is about to fire.</summary>
    private void AddShooterCatchersToSimulation(PhysWorld world)
    {
        List<Shooter> catchers = ShooterCatchers.Value;
        for (int i = 0; i < catchers.Count; i++)
            if (catchers[i].Alive() is { } catcher && catcher != Managers.objectRegistry.secondaryShooter) catcher.AddShooterCatcherPhysics(world);
    }

    private void AddShooterCatcherPhysics(PhysWorld world)
    {
        if (_catcherShape is null)
        {
            _catcherShape = new PhysShapeCircle(null, false);
            _catcherShape.SetUserData(this);
        }
        // A ball is caught when its centre gets within reach, the guide ends when its rim does.
        _catcherShape.SetRadius(BallCaptureRadius * Managers.boardManager.boardScale);
        _catcherShape.SetPos(Node.Position.X, Node.Position.Y);
        world.AddShape(_catcherShape);
    }
}
