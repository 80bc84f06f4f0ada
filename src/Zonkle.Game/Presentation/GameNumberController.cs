namespace Zonkle.Game.Presentation;

/// <summary>
/// A number that belongs to one thing on the board: the points of a peg or boat, or the countdown of a rocket. It stays there to
/// its end, also in a close-up, and only makes way for a ball that comes to lie behind it.
/// </summary>
public sealed class GameNumberController : GameTextController
{
    protected override Obstacle[] Obstacles => IsCountdown ? [] :
    [
        new(LyingBalls, 20f),
        // There it would hide its own peg.
        new([Below], 20f),
        new(TakenBy<GameNumberController>(), 3f),
        new(TakenBy<GameWordController>(), 1f),
    ];

    /// <summary>The numbers of a countdown follow each other in one place, whatever is there.</summary>
    private bool IsCountdown => followTransform is not null;

    /// <summary>A ball that flies is soon away from its peg's number.</summary>
    private static IEnumerable<Bounds> LyingBalls =>
        Managers.boardManager.GetBallList().Where(static ball => ball.isLying).Select(static ball => Around(ball.Node.Position));

    /// <summary>Runs after the camera has moved.</summary>
    public override void OnLateUpdate()
    {
        if (!IsPlaced) TakePlace();
        if (!IsCountdown && LyingBalls.Any(Covered.Overlaps)) MakeWay();
        Settle();
    }

    internal override void TakePlace()
    {
        // On its way up it would cross what stands there.
        if (Obstacles.Any(obstacle => obstacle.Areas.Any(Taken.Overlaps))) StandAt(Rest);
        base.TakePlace();
    }

    /// <summary>Leaves if it stands where something else is about to be told.</summary>
    internal void MakeRoomFor(Bounds area)
    {
        if (area.Overlaps(Taken)) Leave();
    }

    /// <summary>The number of a peg that a close-up leaves out of sight stays there, too.</summary>
    protected override Bounds RoomIn(Bounds view) =>
        view.Contains(Here.AsVector2()) ? view : new Bounds(new Vector2(float.MinValue), new Vector2(float.MaxValue));
}
