namespace Zonkle.Progress.Texts;

public sealed record StringEntry
{
    public string Key { get; init; } = "";

    public string Value { get; init; } = "";
}

/// <summary>Texts that a scene brings itself.</summary>
public sealed class LocalizationTable : Component
{
    public StringEntry[] strings = [];

    private Dictionary<string, string>? _dictionary;

    /// <exception cref="ArgumentException">A key stands there twice.</exception>
    public Dictionary<string, string> GetStringDictionary() => _dictionary ??= strings.ToDictionary(static entry => entry.Key, static entry => entry.Value);
}
