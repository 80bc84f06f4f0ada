namespace Zonkle.Game.Board.Cannon;

/// <summary>Cannons on the board that catch balls.</summary>
public sealed partial class Shooter
{
    /// <summary>The pegs within a catcher's reach.</summary>
    public List<Peg> GetCollidingPegs() => [];
}
