using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using PoolType = Zonkle.Game.Board.Pools.ObjectPoolManager.PoolType;

namespace Zonkle.Game.Presentation;

/// <summary>
/// Words about something on the board. They keep off all that the player looks at, go when a ball comes, and are silent in a
/// close-up.
/// </summary>
public sealed class GameWordController : GameTextController
{
    /// <summary>From the middle of the board to the posts at its sides, beyond which the boosts stand.</summary>
    internal const float HalfBoard = 5f;

    /// <summary>Height of the fever meter at the window's lower edge.</summary>
    private const float MeterHeight = 1f;

    /// <summary>Stays free between words side by side, besides their rims. Nearer than a space they would read as one line, and touch while they spring up.</summary>
    private static readonly Vector2 GapBeside = new(0.25f, 0f);

    /// <summary>The cannon is widest at its mouth.</summary>
    private const float MuzzleWidth = 1.2f;

    /// <summary>There the meters, the score and the Master at the cannon have their places.</summary>
    private static readonly Bounds TopOfBoard = new(new Vector2(-HalfBoard, 7.2f), new Vector2(HalfBoard, float.MaxValue));

    protected override Obstacle[] Obstacles => IsSaid ? [] :
    [
        new(MustBeSeen, 20f),
        new(OtherWords, 20f),
        // What is told there may begin before these words are gone.
        new([TopOfBoard, Managers.objectRegistry.playerScoreUI.TallyArea, Cannon.FreeBallArea], 10f),
        new(TakenBy<GameNumberController>(), 3f),
        new([Around(Cannon.firePoint.Position, MuzzleWidth).Including(Cannon.rotationPoint.Position.AsVector2())], 3f),
        new(FlyingBalls.SelectMany(PathOf), 2f),
        // From there the name of a power would rise across its own peg.
        new(Kind == PoolType.GameText_GreenPeg ? [Below] : [], 2f),
        new(OrangePegs, 1f),
    ];

    /// <summary>What the words may not hide even for a moment: they go when it comes.</summary>
    private IEnumerable<Bounds> MustBeSeen =>
    [
        .. Managers.gameTextManager.SaidBeside(Node),
        // In the finale balls fly everywhere and nobody aims: words that went from all of them would hardly be read.
        .. Managers.feverManager.IsFeverModeActive() ? [] : FlyingBalls.Select(static ball => Around(ball.Node.Position)),
    ];

    private IEnumerable<Bounds> OtherWords =>
        TakenBy<GameWordController>().Select(static words => new Bounds(words.Min - GapBeside, words.Max + GapBeside));

    private static IEnumerable<Bounds> OrangePegs => IsBallFlying
        ? Managers.pegManager.redPegsAndBricks.Where(static peg => peg.Alive() is not null && !peg.IsTouched()).Select(static peg => Around(peg.Node.Position))
        : [];

    private static List<Ball> FlyingBalls => IsBallFlying ? Managers.boardManager.GetBallList() : [];

    /// <summary>A loaded ball is in nobody's way, and the pegs have time until it leaves.</summary>
    private static bool IsBallFlying => Managers.boardManager.state == BoardManager.State.ShotInProgress;

    private static Shooter Cannon => Managers.objectRegistry.primaryShooter;

    /// <summary>What is said in the middle stays there.</summary>
    private bool IsSaid => Managers.gameTextManager.IsSaid(Node);

    /// <summary>Whether the words must go: all do in a close-up, and in the finale those about turns to come.</summary>
    private bool IsOutOfPlace => IsCloseUp || (Managers.feverManager.IsFeverModeActive() && !staysInFinale
        && (isLasting || Kind is PoolType.GameText_FreeBall or PoolType.GameText_GreenPeg or PoolType.GameText_PurplePeg));

    /// <summary>Runs after the camera has moved.</summary>
    public override void OnLateUpdate()
    {
        bool isNew = !IsPlaced, isOutOfPlace = IsOutOfPlace;
        if (isNew && !isOutOfPlace) TakePlace();
        if (followTransform is not null && OtherWords.Any(Covered.Overlaps)) StopFollowing();

        bool isWelcome = !isOutOfPlace && !MustBeSeen.Any(Covered.Overlaps);
        if (isLasting) ShowOrHide(isWelcome);
        else if (isWelcome) Settle();
        // Without any room it would only flash up.
        else if (isNew || isOutOfPlace) Deactivate();
        else Leave();
    }

    internal override void TakePlace()
    {
        // Numbers belong to their pegs, and choose before words do.
        foreach (GameNumberController number in Managers.gameTextManager.Numbers)
            if (!number.IsPlaced) number.TakePlace();
        base.TakePlace();
    }

    /// <summary>Between the posts and above the fever meter.</summary>
    protected override Bounds RoomIn(Bounds view) => view.Common(new Bounds(new Vector2(-HalfBoard, view.Min.Y + MeterHeight), new Vector2(HalfBoard, view.Max.Y)));

    /// <summary>All of the ball's way in the next half second, without gaps: words that it meets go as soon as they have come.</summary>
    private static IEnumerable<Bounds> PathOf(Ball ball) =>
        Enumerable.Range(0, 5).Select(tenth => Around(ball.PlaceIn(tenth * 0.1f)).Including(Around(ball.PlaceIn((tenth + 1) * 0.1f))));
}
