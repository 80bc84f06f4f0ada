/*
 * Carries one level's results as a text with fields parted by '|'; ToString and
 * ConstructFromString must keep the same order of fields.
 */
namespace Zonkle.Progress.Save;

/// <summary>What the player has done on one level.</summary>
public sealed class PersistedLevelData : StringConstructable
{
    public string? name;
    public bool locked = true;
    public int maxScore;
    public int maxStars;
    public int livesLost;
    public bool secretPegFound;

    public override string ToString() => Join(name, locked, maxScore, maxStars, livesLost, secretPegFound);

    public override void ConstructFromString(string data)
    {
        string[] fields = data.Split('|');
        // A text without the sixth field is still read and leaves secretPegFound as it was; one
        // with fewer than five changes nothing.
        if (fields.Length < 5) return;
        name = fields[0];
        locked = Flag(fields[1]);
        maxScore = Number(fields[2]);
        maxStars = Number(fields[3]);
        livesLost = Number(fields[4]);
        if (fields.Length > 5) secretPegFound = Flag(fields[5]);
    }

    /// <summary>Takes over what is better in another record of the same level.</summary>
    public void Merge(PersistedLevelData other)
    {
        locked &= other.locked;
        maxScore = Math.Max(maxScore, other.maxScore);
        maxStars = Math.Max(maxStars, other.maxStars);
        livesLost = Math.Max(livesLost, other.livesLost);
        secretPegFound |= other.secretPegFound;
    }

    /// <summary>
    /// A shallow copy is enough, since the fields are only values and a string, which can't change.
    /// </summary>
    public PersistedLevelData Clone() => (PersistedLevelData)MemberwiseClone();
}
