namespace Zonkle.Game.Board.Pegs;

/// <summary>What the last colouring of a refill was to bring: orange pegs, and armour of each kind.</summary>
public struct RefillCount
{
    public int RedPegs, Goop, FullArmor, OtherArmor;
}
