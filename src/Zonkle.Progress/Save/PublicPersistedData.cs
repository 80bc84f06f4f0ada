/*
 * Carries the three facts about a player that others may see, and turns them into a JSON text and
 * back. Serialize writes both numbers as texts, and Deserialize accepts them only in that form, so
 * the two methods must change together.
 */
using Zonkle.Engine.Json;
using Zonkle.Progress.Save.Calden;

namespace Zonkle.Progress.Save;

/// <summary>What friends may know of a player.</summary>
public sealed class PublicPersistedData : PersistableData
{
    public const int CurrentSchemaVersion = 1;

    public int schemaVersion = CurrentSchemaVersion;
    public int maxLevelPlayed;
    public string? playerFBID;

    /// <summary>A record from a cached text; null if it holds none.</summary>
    public static PublicPersistedData? Deserialize(string? data)
    {
        // The key must be present even when the player has no id: a null value passes, a missing
        // key refuses the record.
        if (!JsonText.TryParseMap(data, out JsonMap? map) || !map.ContainsKey(nameof(playerFBID))) return null;
        if (map[nameof(playerFBID)] is not (null or string)) return null;
        if (!TryRead(nameof(schemaVersion), out int version) || !TryRead(nameof(maxLevelPlayed), out int level)) return null;
        return new PublicPersistedData { schemaVersion = version, maxLevelPlayed = level, playerFBID = map.GetText(nameof(playerFBID)) };

        bool TryRead(string key, out int number)
        {
            number = 0;
            // The text "12" gives 12; a value that isn't a string, or a number beyond int, fails.
            return map.TryGetValue(key, out object? value) && value is string text && int.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out number);
        }
    }

    public string getServerBucket() => nameof(PublicPersistedData);

    public string Serialize() => JsonText.Write(new JsonMap
    {
        [nameof(schemaVersion)] = $"{schemaVersion}",
        [nameof(maxLevelPlayed)] = $"{maxLevelPlayed}",
        [nameof(playerFBID)] = playerFBID,
    });
}
