namespace Zonkle.Game.Board.Pegs;

/// <summary>How many green and orange pegs a group gets, and whether the secret may lie in it.</summary>
public sealed class PegGroupParams
{
    /// <summary>Given to the group before the rest of the board is coloured.</summary>
    [Within(0, 999)]
    public int minGreenPegs;

    [Within(0, 999)]
    public int maxGreenPegs = 999;

    [Within(0, 999)]
    public int minOrangePegs;

    [Within(0, 999)]
    public int maxOrangePegs = 999;

    public bool allowSecretPeg;

    private int _greenCount;
    private int _orangeCount;

    public int GetMinPegsForColor(Peg.Type color) => color switch
    {
        Peg.Type.Green => minGreenPegs,
        Peg.Type.Red => minOrangePegs,
        _ => 0,
    };

    public int GetMaxPegsForColor(Peg.Type color) => color switch
    {
        Peg.Type.Green => maxGreenPegs,
        Peg.Type.Red => maxOrangePegs,
        _ => 0,
    };

    /// <summary>Counts up for the rest of the level: cleared pegs don't make room for new ones.</summary>
    public void IncrementPegCountForColor(Peg.Type color)
    {
        if (color == Peg.Type.Green) _greenCount++;
        else if (color == Peg.Type.Red) _orangeCount++;
    }

    public bool CurrentColorCountIsLessThanMax(Peg.Type color) => color switch
    {
        Peg.Type.Green => _greenCount < maxGreenPegs,
        Peg.Type.Red => _orangeCount < maxOrangePegs,
        _ => true,
    };
}
