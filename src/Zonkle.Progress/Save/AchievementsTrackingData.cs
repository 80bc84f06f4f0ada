/*
 * Holds a key with its number, and converts the pair to text and back.
 */
namespace Zonkle.Progress.Save;

/// <summary>One named counter of an achievement or a daily challenge.</summary>
public sealed class AchievementsTrackingData : StringConstructable
{
    public string? key;
    public int value;

    public override string ToString() => Join(key, value);

    public override void ConstructFromString(string data)
    {
        string[] fields = data.Split('|');
        // Text such as "a|b|5" has three parts, so both fields keep their values.
        if (fields.Length != 2) return;
        key = fields[0];
        value = NumberOrZero(fields[1]);
    }

    public AchievementsTrackingData Clone() => (AchievementsTrackingData)MemberwiseClone();
}
