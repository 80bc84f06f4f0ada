/*
 * Keeps one setting as a text of key and flag; a text that doesn't split at '|' into exactly two
 * fields is ignored on reading.
 */
namespace Zonkle.Progress.Save;

/// <summary>One named on/off setting.</summary>
public sealed class PersistedPreferenceData : StringConstructable
{
    public string? key;
    public bool value;

    public override string ToString() => Join(key, value);

    public override void ConstructFromString(string data)
    {
        string[] fields = data.Split('|');
        if (fields.Length != 2) return;
        key = fields[0];
        value = Flag(fields[1]);
    }

    public PersistedPreferenceData Clone() => (PersistedPreferenceData)MemberwiseClone();
}
