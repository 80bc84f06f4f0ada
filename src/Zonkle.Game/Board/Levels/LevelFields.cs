/*
 * Wraps one JSON object and hands out its entries as checked values. The typed readers get their
 * entry through Take, which notes the name, and throw what Wrong builds when the value doesn't
 * fit. Once the last entry is read, the caller runs RefuseOthers, which compares the object's
 * names with the noted ones.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Zonkle.Game.Board.Levels;

/// <summary>
/// Reads the entries of one object of a level file. What is missing, unknown or impossible is refused with the name of
/// the file, the place and the entry.
/// </summary>
internal sealed class LevelFields(ContentFile file, string place, JsonObject json)
{
    /// <summary>
    /// Holds names that were asked for, whether or not the entry exists, so they also serve as the
    /// list of known names in the message of RefuseOthers.
    /// </summary>
    private readonly HashSet<string> _read = [];

    /// <summary>
    /// Doesn't note the name: an entry that is only tested here still counts as unknown in
    /// RefuseOthers.
    /// </summary>
    public bool Has(string name) => json.ContainsKey(name);

    public ContentException Wrong(string name, string problem) => new(file.Path, $"{place}: {name}", problem);

    /// <summary>Refuses entries that nobody asked for.</summary>
    public void RefuseOthers()
    {
        // Names such as "$note" pass unread.
        foreach ((string name, _) in json)
            if (!_read.Contains(name) && !name.StartsWith('$')) throw Wrong(name, $"unknown here; known are {string.Join(", ", _read.Order())}.");
    }

    /// <summary>
    /// A JSON null comes back just like a missing entry; only Has can tell the two apart, which
    /// Table uses to refuse a written null.
    /// </summary>
    public JsonNode? Take(string name)
    {
        _read.Add(name);
        return json[name];
    }

    /// <summary>An object by its entries; empty when it is missing.</summary>
    public JsonObject Table(string name) => Take(name) as JsonObject ?? (Has(name) ? throw Wrong(name, "expected an object { ... }.") : []);

    /// <summary>
    /// The new reader notes names in a set of its own, so it needs its own call of RefuseOthers.
    /// </summary>
    public LevelFields Object(string name) => new(file, place, Table(name));

    public float Number(string name, float min, float max, float? fallback = null) =>
        Take(name) is { } found ? InRange(name, found, min, max) : fallback ?? throw Wrong(name, "is missing.");

    public int? Count(string name, int min, int max)
    {
        if (Take(name) is not { } found) return null;
        float number = InRange(name, found, min, max);
        // 3.0 passes as 3, while 2.5 is refused.
        return number == MathF.Truncate(number) ? (int)number : throw Wrong(name, $"expected a whole number, found {number}.");
    }

    public string? Text(string name) => Take(name) switch
    {
        null => null,
        JsonValue value when value.TryGetValue(out string? text) => text,
        var other => throw Wrong(name, $"expected a text, found {other.ToJsonString()}."),
    };

    public bool Flag(string name) => Take(name) switch
    {
        null => false,
        JsonValue value when value.TryGetValue(out bool flag) => flag,
        var other => throw Wrong(name, $"expected true or false, found {other.ToJsonString()}."),
    };

    /// <summary>
    /// Case doesn't matter. TryParse also takes digits such as "99" for a value, so IsDefined turns
    /// away those that no member has.
    /// </summary>
    public T Choice<T>(string name, T fallback) where T : struct, Enum =>
        Text(name) is not { } text ? fallback
        : Enum.TryParse(text, true, out T choice) && Enum.IsDefined(choice) ? choice
        : throw Wrong(name, $"expected one of {string.Join(", ", Enum.GetNames<T>())}, found \"{text}\".");

    /// <summary>Numbers, as many as the range allows; null when the entry is missing.</summary>
    public float[]? Numbers(string name, int least, int most) => Take(name) is { } found ? Numbers(name, found, least, most) : null;

    /// <summary>A list of lists of numbers.</summary>
    public float[][] Rows(string name, int leastRows, int least, int most)
    {
        if (Take(name) is not JsonArray rows || rows.Count < leastRows) throw Wrong(name, $"expected a list of {leastRows} or more places like [[0, 1], [2, 1]].");
        return [.. rows.Select(row => Numbers(name, row, least, most))];
    }

    private float[] Numbers(string name, JsonNode? found, int least, int most) =>
        found is JsonArray list && list.Count >= least && list.Count <= most
            ? [.. list.Select(item => InRange(name, item, -1000f, 1000f))]
            : throw Wrong(name, $"expected a list of {(least == most ? least : $"{least} to {most}")} numbers, found {found?.ToJsonString() ?? "null"}.");

    /// <summary>
    /// Both bounds are allowed values. The kind is checked first, because GetValue would throw an
    /// exception without the file and place.
    /// </summary>
    private float InRange(string name, JsonNode? found, float min, float max)
    {
        if (found?.GetValueKind() != JsonValueKind.Number) throw Wrong(name, $"expected a number, found {found?.ToJsonString() ?? "null"}.");
        float number = found.GetValue<float>();
        return number >= min && number <= max ? number : throw Wrong(name, $"{number} is not between {min} and {max}.");
    }
}
