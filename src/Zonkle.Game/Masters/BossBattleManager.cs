namespace Zonkle.Game.Masters;

/// <summary>The duel against a Master of the computer's. Quiet on boards without one.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class BossBattleManager : Component
{
    public bool isBossBattleActive { get; private set; }

    public bool isBossControllingShooter { get; private set; }
}
