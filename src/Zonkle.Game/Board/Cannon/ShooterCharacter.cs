namespace Zonkle.Game.Board.Cannon;

/// <summary>The Master who rides the cannon.</summary>
public sealed class ShooterCharacter : Component;
