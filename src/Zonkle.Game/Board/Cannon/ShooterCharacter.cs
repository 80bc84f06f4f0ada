namespace Zonkle.Game.Board.Cannon;

/// <summary>The Master who rides the cannon.</summary>
public sealed class ShooterCharacter : Component
{
    /// <summary>Turns the character to the side that the cannon points to.</summary>
    public void UpdateDirection() { }
}
