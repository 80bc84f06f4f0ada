namespace Zonkle.Game.Masters;

/// <summary>The root of extra cannons.</summary>
public sealed class SpawnedShooterRoot : Component;
