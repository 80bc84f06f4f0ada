/*
 * Turns the cannon towards the hand in each frame, with the cannon's default trail time limit set
 * to 1.25 while the lesson lives and put back when it is destroyed.
 */
using Zonkle.Game.Board;

namespace Zonkle.Screens.Lessons;

/// <summary>The cannon follows a hand that swipes.</summary>
public sealed class SwipeToAimTutorial : CannonDemonstration
{
    private const float TrailTimeLimit = 1.25f;

    public Node hand = null!;

    private float _formerTrailTimeLimit;

    public override void OnStart()
    {
        base.OnStart();
        _formerTrailTimeLimit = Cannon.defaultTrailTimeLimit;
        Cannon.defaultTrailTimeLimit = TrailTimeLimit;
    }

    /// <summary>
    /// The hand's position is scaled to the board first: with a scale of 0.5, a hand at X 2 aims at
    /// X 1.
    /// </summary>
    public override void OnUpdate() => Cannon.AimAtWorldPoint(hand.Position * Managers.boardManager.boardScale);

    public override void OnDestroy()
    {
        if (Cannon.Alive() is null) return;
        Cannon.AimAtWorldPoint(Vector3.Zero);
        Cannon.defaultTrailTimeLimit = _formerTrailTimeLimit;
        base.OnDestroy();
    }
}
