namespace Zonkle.Game.Masters;

/// <summary>More cannons catch the ball and fire it again.</summary>
public sealed class SpawnShooters : MasterPower;
