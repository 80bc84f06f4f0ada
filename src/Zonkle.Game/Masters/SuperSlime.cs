namespace Zonkle.Game.Masters;

/// <summary>A sticky ball that drips on everything below.</summary>
public sealed class SuperSlime : MasterPower;
