namespace Zonkle.Game.Masters;

/// <summary>The duel against a Master of the computer's. Quiet on boards without one.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class BossBattleManager : Component
{
    public bool isBossBattleActive { get; private set; }

    public bool isBossControllingShooter { get; private set; }

    /// <summary>The story wants the player to lose this one.</summary>
    public bool isScriptedLoss { get; private set; }

    public IReadOnlyList<Template> lossDialogList { get; private set; } = [];

    public MasterPower? _playerMasterPower { get; private set; }

    public MasterPower? _bossMasterPower { get; private set; }

    public void CompareScores() { }

    public void SwitchControl(bool toPlayer) { }
}
