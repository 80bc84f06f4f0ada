/*
 * Reads the ordered levels from JSON, once for a LevelManager when it first needs them, and
 * reports a missing or malformed file by its path.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zonkle.Progress.Levels;

/// <summary>The levels in the order of the map, as content/levels.json holds them.</summary>
public sealed record LevelList
{
    private const string FileName = "levels.json";

    /// <summary>
    /// Unknown keys are refused, so a misspelt optional one such as "isBosLevel" fails the read
    /// instead of silently leaving the default.
    /// </summary>
    internal static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter() },
    };

    /// <summary>
    /// Positions here give levels their index and number; LevelManager inserts the levels of
    /// downloaded bundles into this same list.
    /// </summary>
    public required List<LevelInfo> Levels { get; init; }

    public static LevelList Read(ContentLibrary content)
    {
        string path = Path.Combine(content.Folder, FileName);
        string text = content.ReadText(FileName) ?? throw new FileNotFoundException($"The list of levels is missing: expected {path}.");
        try
        {
            return JsonSerializer.Deserialize<LevelList>(text, Options)!;
        }
        catch (JsonException exception)
        {
            throw new ContentException(path, exception.Path ?? "top", exception.Message);
        }
    }
}
