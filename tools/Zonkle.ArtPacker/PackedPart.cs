using System.Text.Json;

namespace Zonkle.ArtPacker;

/// <summary>
/// What was packed on its own, with the stamp of its inputs: the sprites that share a page name, or the fonts. A later
/// build takes it over as long as the stamp still fits.
/// </summary>
internal sealed record PackedPart<T>(string Stamp, string[] Files, T Content)
{
    /// <summary>The part as it was packed before, or what <paramref name="pack"/> makes now, with its picture files.</summary>
    public static PackedPart<T> Get(string directory, string name, string stamp, Func<(T Content, IEnumerable<string> Files)> pack)
    {
        var record = Path.Combine(Directory.CreateDirectory(Path.Combine(directory, "parts")).FullName, name + ".json");
        if (Read(record) is { } packed && packed.Stamp == stamp && packed.Files.All(f => File.Exists(Path.Combine(directory, f)))) return packed;
        File.Delete(record);
        var (content, files) = pack();
        var part = new PackedPart<T>(stamp, [.. files], content);
        File.WriteAllText(record, JsonSerializer.Serialize(part));
        return part;
    }

    private static PackedPart<T>? Read(string record)
    {
        try
        {
            return File.Exists(record) ? JsonSerializer.Deserialize<PackedPart<T>>(File.ReadAllText(record)) : null;
        }
        catch (JsonException)
        {
            return null; // cut short when a build was stopped
        }
    }
}
