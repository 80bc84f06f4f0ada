namespace Zonkle.Game.Masters;

/// <summary>A green peg calls hopping puffers.</summary>
public sealed class Summoner : MasterPower;
