/*
 * Follows the posted events of one SilentSound and keeps the names of the loops they leave
 * sounding, which BoardRules reads through Sounding. The tables are read once and shared by all
 * games, while each instance has its own set.
 */
using System.Text.Json;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Content;

namespace Zonkle.TirelessPlayer;

/// <summary>The loops that would sound now, by the events that the game has posted and by the sound tables.</summary>
public sealed class Loops
{
    private static readonly Dictionary<string, Entry> Table = ReadTables();

    private readonly HashSet<string> _sounding = [];

    public Loops(SilentSound sound) => sound.Posted += Hear;

    public IReadOnlyCollection<string> Sounding => _sounding;

    private void Hear(string eventName)
    {
        if (!Table.TryGetValue(eventName, out Entry? entry)) return;
        if (entry.Stops.Contains("*")) _sounding.Clear();
        // Stops come before the start, so an event that stops everything, or itself, can still
        // leave its own loop sounding.
        _sounding.ExceptWith(entry.Stops);
        if (entry.Loop) _sounding.Add(eventName);
        foreach (string more in entry.Also) Hear(more);
    }

    private static Dictionary<string, Entry> ReadTables()
    {
        var format = new JsonSerializerOptions(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip };
        string folder = Path.Combine(ContentFolder.Find(), "sound");
        // The Dictionary constructor throws on a repeated key, so an event may stand in only one
        // of these tables.
        return new(((string[])["screens", "board", "finale", "map"])
            .SelectMany(table => JsonSerializer.Deserialize<Dictionary<string, Entry>>(File.ReadAllText(Path.Combine(folder, table + ".json")), format)!));
    }

    private sealed record Entry
    {
        public bool Loop { get; init; }
        public string[] Stops { get; init; } = [];
        public string[] Also { get; init; } = [];
    }
}
