using Zonkle.Engine.Json;

namespace Zonkle.Progress.Tunables;

/// <summary>The tunables in force, as the static queries read them.</summary>
internal sealed class TunableTables
{
    public Dictionary<string, string> Strings { get; } = [];

    public Dictionary<string, JsonMap> Objects { get; } = [];

    /// <summary>True once a document has been applied.</summary>
    public bool Initialized { get; private set; }

    /// <summary>
    /// Takes a document over. Single values never outlive the document that brought them; objects stay until a later
    /// document brings another of that name.
    /// </summary>
    public void Apply(JsonMap document)
    {
        Strings.Clear();
        foreach ((string key, object? value) in document)
        {
            if (value is JsonMap map) Objects[key] = map;
            else if (JsonText.ValueText(value) is { } text) Strings[key] = text;
        }
        Initialized = true;
    }
}
