using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Presentation;

/// <summary>What a text keeps off.</summary>
public sealed partial class GameTextController
{
    /// <summary>Above it the meters, the score and the Master at the cannon have their places.</summary>
    private const float TopOfBoard = 7.2f;

    /// <summary>The cannon is widest at its mouth.</summary>
    private const float MuzzleWidth = 1.2f;

    /// <summary>A loaded ball is in nobody's way, and the pegs have time until it leaves.</summary>
    private static bool IsBallFlying => Managers.boardManager.state == BoardManager.State.ShotInProgress;

    /// <summary>All that the text would hide, or be hidden by.</summary>
    private IEnumerable<Obstacle> Obstacles()
    {
        yield return new(MustBeSeen(), 20f);
        yield return new(TakenBy(Managers.gameTextManager.Numbers), 3f);
        yield return new(TakenBy(Managers.gameTextManager.Speaking), IsNumber ? 1f : 20f);
        // There a number would hide its own peg, and the name of a power would rise across it.
        if (IsNumber || _poolType == ObjectPoolManager.PoolType.GameText_GreenPeg) yield return new([Below], IsNumber ? 20f : 2f);
        if (IsNumber) yield break;

        yield return new([new Bounds(new Vector2(-HalfBoard, TopOfBoard), new Vector2(HalfBoard, float.MaxValue))], 10f);
        // What is told there may begin before these words are gone.
        yield return new([Managers.objectRegistry.playerScoreUI.TallyArea], 10f);
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        if (cannon.FreeBallArea is { } freeBall) yield return new([freeBall], 10f);
        yield return new([Around(cannon.firePoint.Position, MuzzleWidth).Including(cannon.rotationPoint.Position.AsVector2())], 3f);
        if (!IsBallFlying) yield break;

        yield return new(Managers.boardManager.GetBallList().SelectMany(PathOf), 2f);
        yield return new(Managers.pegManager.redPegsAndBricks.Where(static peg => peg.Alive() is not null && !peg.IsTouched()).Select(static peg => Around(peg.Node.Position)), 1f);
    }

    /// <summary>All of the ball's way in the next half second, without gaps: words that it meets go as soon as they have come.</summary>
    private static IEnumerable<Bounds> PathOf(Ball ball) =>
        Enumerable.Range(0, 5).Select(tenth => Around(ball.PlaceIn(tenth * 0.1f)).Including(Around(ball.PlaceIn((tenth + 1) * 0.1f))));

    /// <summary>What the text may not hide even for a moment, whatever stands there.</summary>
    private IEnumerable<Bounds> MustBeSeen()
    {
        List<Ball> balls = Managers.boardManager.GetBallList();
        // One that flies is soon away from its peg's number.
        if (IsNumber) return balls.Where(static ball => ball.isLying).Select(static ball => Around(ball.Node.Position));
        IEnumerable<Bounds> said = Managers.gameTextManager.SaidBeside(Node);
        // In the finale balls fly everywhere and nobody aims: words that went from all of them would hardly be read.
        return IsBallFlying && !Managers.feverManager.IsFeverModeActive() ? said.Concat(balls.Select(static ball => Around(ball.Node.Position))) : said;
    }

    /// <summary>Pegs that were hit together lose their numbers together: nobody makes way for what is all but gone.</summary>
    private IEnumerable<Bounds> TakenBy(List<GameTextController> texts) =>
        texts.Where(text => text != this && text._isPlaced && text._timeRemaining > LeavingSeconds).Select(static text => text.Taken);

    /// <summary>Room for a ball or a peg, or for something wider.</summary>
    private static Bounds Around(Vector3 place, float width = 0.35f) => Bounds.Around(place.AsVector2(), new Vector2(width));
}
