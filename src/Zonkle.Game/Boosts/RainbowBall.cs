/*
 * Activation marks the balls loaded in the cannon and remembers them. While a shot is in progress,
 * each update looks around every remembered ball that is alive and still lit, and sets off the
 * pegs and physics elements in reach. The list is emptied only by the next activation or by
 * Deactivate, so it may hold dead balls, and its users check for that.
 */
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Masters;

namespace Zonkle.Game.Boosts;

/// <summary>For duels: the next ball takes along every peg within its northern lights, over and over.</summary>
public sealed class RainbowBall : Boost
{
    /// <summary>World units around the ball.</summary>
    [Within(0, 20)] public float fireRadius = 1.75f;

    /// <summary>Seconds from reaching a peg to hitting it.</summary>
    [Within(0, 5)] public float activationDelay = 0.1f;

    private readonly List<Ball> _boostedBalls = [];

    public override BoostType boostType => BoostType.RainbowBall;

    /// <summary>
    /// IsCannonReady also demands a ball with ringOfFireEnabled off, so one that burns already
    /// can't take this boost.
    /// </summary>
    public override bool CanActivate() =>
        RingOfFire.IsCannonReady && Managers.bossBattleManager is { isBossBattleActive: true, isBossControllingShooter: false };

    public override void Activate()
    {
        _boostedBalls.Clear();
        _boostedBalls.AddRange(BallFire.LoadedBalls());
        foreach (Ball ball in _boostedBalls) ball.EnableRainbowBall(true, fireRadius);
        if (_boostedBalls is [var first, ..]) Managers.soundManager.RainbowBallCreated(first.Node);
    }

    /// <summary>
    /// One living ball that isn't about to be destroyed is enough; a dead ball yields null, which
    /// doesn't equal false, and an empty list gives false.
    /// </summary>
    public override bool CanDeactivate() => _boostedBalls.Exists(static ball => ball.Alive()?.WillBeDestroyed() == false);

    public override void Deactivate()
    {
        foreach (Ball ball in _boostedBalls) ball.Alive()?.EnableRainbowBall(false, 0f);
        _boostedBalls.Clear();
    }

    public override void OnUpdate()
    {
        // The managers are touched only when balls are remembered and the instance is ready, in
        // that order.
        if (_boostedBalls.Count == 0 || !Managers.InstanceInitialized() || Managers.boardManager.state != BoardManager.State.ShotInProgress) return;
        foreach (Ball boosted in _boostedBalls)
            if (boosted.Alive() is { ringOfFireEnabled: true } ball) TakeAlong(ball);
    }

    /// <summary>
    /// Keeps no record of what it reached, so a peg still found at the next update is passed on
    /// again.
    /// </summary>
    private void TakeAlong(Ball ball)
    {
        Vector3 place = ball.Node.Position;
        List<Peg> pegs = Managers.pegManager.FindPegsInRadius(place, fireRadius);
        if (pegs.Count > 0) Managers.effectManager.ExplodePegs(pegs, activationDelay);
        // One sound for each peg found, played at the ball: three pegs give three calls.
        foreach (Peg _ in pegs) Managers.soundManager.RainbowBallHitPeg(ball.Node);
        List<ZonklePhysicsComponent> elements = Managers.physLibManager.GetPhysicsComponentsInRadius(fireRadius, ZonklePhysicsComponent.MotraToDromVec(place));
        Managers.effectManager.ExplodePhysicsObjects(elements, activationDelay);
        foreach (ZonklePhysicsComponent element in elements) element.TakeHits(ZonklePhysicsComponent.AllHits, byFire: true);
    }
}
