namespace Zonkle.Game.Boosts;

/// <summary>Green pegs arm the Master's power for longer or, where it works at once, let it bring more.</summary>
public sealed class SuperMaster : Boost
{
    public override BoostType boostType => BoostType.SuperMaster;

    public override void Activate() => Managers.masterPowersManager.SetSuperMasterEnabled(true);
}
