namespace Zonkle.Game.Masters;

/// <summary>A green peg bursts into more balls.</summary>
public sealed class Multiball : MasterPower;
