namespace Zonkle.Game.Board.Pegs;

/// <summary>How many pegs of a refill wear one kind of armour.</summary>
public sealed class ArmorParameters
{
    public Peg.ArmorType armorType;

    [Within(0, 999)]
    public int minCount;

    /// <summary>The most pegs that may wear it, those that wear it already included.</summary>
    [Within(0, 999)]
    public int maxCount;

    /// <summary>Orange pegs that wore it before a shuffle: as many get it back.</summary>
    internal int currentRedArmorCount;
}
