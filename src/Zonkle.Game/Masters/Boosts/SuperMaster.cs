namespace Zonkle.Game.Masters.Boosts;

/// <summary>Green pegs arm the Master's power for longer.</summary>
public sealed class SuperMaster : Boost
{
    public override BoostType boostType => BoostType.SuperMaster;

    public override void Activate() => Managers.masterPowersManager.SetSuperMasterEnabled(true);
}
