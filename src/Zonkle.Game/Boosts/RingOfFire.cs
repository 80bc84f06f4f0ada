using Zonkle.Game.Board.Balls;
using Zonkle.Game.Masters;

namespace Zonkle.Game.Boosts;

/// <summary>The next ball burns everything around its path.</summary>
public class RingOfFire : Boost
{
    /// <summary>World units around the ball.</summary>
    [Within(0, 20)] public float fireRadius = 1.75f;

    /// <summary>Seconds from reaching a peg to hitting it.</summary>
    [Within(0, 5)] public float activationDelay = 0.1f;

    /// <summary>How the ball burns, and what plays on each peg that it burns.</summary>
    public Template? ballFXTemplate;
    public Template? pegEffectPoolType;

    private protected BallFire _fire = null!;

    public override BoostType boostType => BoostType.RingOfFire;

    public override void OnCreate()
    {
        base.OnCreate();
        _fire = new BallFire { flame = pegEffectPoolType };
    }

    public override void OnUpdate() => _fire.Update(fireRadius, activationDelay);

    public override bool CanActivate() =>
        IsCannonReady && !SharedManagers.boostManager.IsLightningStrikeActive() && !Managers.bossBattleManager.isBossBattleActive;

    public override void Activate()
    {
        _fire.Follow();
        foreach (Ball ball in _fire.balls) ball.EnableRingOfFire(true, ballFXTemplate);
        if (_fire.balls is [var first, ..]) Managers.soundManager.FireballCreated(first.Node);
    }

    public override bool CanDeactivate() => _fire.balls.Any(static ball => ball.Alive()?.WillBeDestroyed() == false);

    public override void Deactivate()
    {
        foreach (Ball ball in _fire.balls) ball.Alive()?.EnableRingOfFire(false);
        _fire.End();
    }

    /// <summary>A ball waits that doesn't burn yet.</summary>
    internal static bool IsCannonReady =>
        Managers.InstanceInitialized() && Managers.boardManager.state == BoardManager.State.ReadyToShoot
        && Managers.objectRegistry.primaryShooter.nextBall.Alive()?.Get<Ball>() is { ringOfFireEnabled: false };
}
