namespace Zonkle.Progress.Save;

/// <summary>How many of one item the player holds, and which free grants of it were given.</summary>
public sealed class InventoryItemData : StringConstructable
{
    public string? category;
    public string? type;
    public int count;

    /// <summary>The starting grant was given.</summary>
    public bool seeded;

    /// <summary>Descriptive names of the levels that gave an extra grant, each followed by '_'.</summary>
    public string? extraSeeded;

    public int used;

    public override string ToString() => Join(category, type, count, seeded, extraSeeded, used);

    public override void ConstructFromString(string data)
    {
        string[] fields = data.Split('|');
        if (fields.Length < 3) return;
        category = fields[0];
        type = fields[1];
        count = Number(fields[2]);
        if (fields.Length < 5) return;
        seeded = Flag(fields[3]);
        extraSeeded = fields[4];
        if (fields.Length > 5) used = Number(fields[5]);
    }

    public bool GetExtraSeeded(string levelDescriptiveName) =>
        !string.IsNullOrEmpty(extraSeeded) && extraSeeded.Contains(levelDescriptiveName, StringComparison.Ordinal);

    public void RecordExtraSeeded(string levelDescriptiveName)
    {
        if (!GetExtraSeeded(levelDescriptiveName)) extraSeeded += levelDescriptiveName + "_";
    }

    public void RecordItemUsed(int delta) => used = Math.Max(0, used + delta);

    /// <summary>The better of both copies.</summary>
    public static InventoryItemData Merge(InventoryItemData newData, InventoryItemData onServer) => new()
    {
        category = newData.category,
        type = newData.type,
        count = Math.Max(newData.count, onServer.count),
        seeded = newData.seeded || onServer.seeded,
        extraSeeded = onServer.extraSeeded,
        used = Math.Max(newData.used, onServer.used),
    };

    public InventoryItemData Clone()
    {
        var copy = (InventoryItemData)MemberwiseClone();
        copy.extraSeeded ??= "";
        return copy;
    }
}
