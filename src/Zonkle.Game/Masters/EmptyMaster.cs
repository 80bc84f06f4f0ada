namespace Zonkle.Game.Masters;

/// <summary>A Master whose power does nothing.</summary>
public sealed class EmptyMaster : MasterPower;
