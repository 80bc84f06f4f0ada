namespace Zonkle.Progress.Save;

/// <summary>The lives of one player id, so that devices don't share theirs.</summary>
public sealed class PersistedLifeData : StringConstructable
{
    public string? playerID;
    public int lifeCount;

    public override string ToString() => Join(playerID, lifeCount);

    public override void ConstructFromString(string data)
    {
        string[] fields = data.Split('|');
        if (fields.Length != 2) return;
        playerID = fields[0];
        lifeCount = NumberOrZero(fields[1]);
    }

    public PersistedLifeData Clone() => (PersistedLifeData)MemberwiseClone();
}
