namespace Zonkle.Engine.Json;

/// <summary>
/// A JSON object that keeps the order of its keys. Values are texts, <see cref="long"/>, <see cref="double"/>,
/// <see cref="bool"/>, null, maps and lists of the same.
/// </summary>
public sealed class JsonMap : OrderedDictionary<string, object?>
{
    /// <summary>The value under a key as a text, whatever its type; null when it is absent or null.</summary>
    public string? GetText(string key) => JsonText.ValueText(GetValueOrDefault(key));

    public JsonMap? GetMap(string key) => GetValueOrDefault(key) as JsonMap;

    public List<object?>? GetList(string key) => GetValueOrDefault(key) as List<object?>;

    private object? GetValueOrDefault(string key) => TryGetValue(key, out object? value) ? value : null;
}
