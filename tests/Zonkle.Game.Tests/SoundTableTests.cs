using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Zonkle.Engine.Content;

namespace Zonkle.Game.Tests;

/// <summary>Holds what the game posts and what the tables of sounds know together.</summary>
public sealed partial class SoundTableTests
{
    /// <summary>Names that code puts together: how they begin, and all that they end in.</summary>
    private static readonly Dictionary<string, string[]> Composed = new()
    {
        ["Play_TWOMP_Letter_"] = ["1", "2", "3", "4", "5", "6"],
        ["Play_"] = ["Orvik", "Evil_Orvik", "Zuffet", "Zaffia", "Ruckel", "Kasso", "Vondra", "Gumbrel", "Tavela", "Fizzet", "Oriel", "Grimbul"],
    };

    private static readonly string Sounds = Path.Combine(ContentFolder.Find(), "sound");

    private static readonly Dictionary<string, JsonNode> Entries =
        Directory.GetFiles(Sounds, "*.json").Where(static file => Path.GetFileNameWithoutExtension(file) is not ("mix" or "music"))
            .SelectMany(static file => JsonNode.Parse(File.ReadAllText(file))!.AsObject()).ToDictionary(static entry => entry.Key, static entry => entry.Value!);

    [Fact]
    public void Every_event_that_the_game_can_post_has_an_entry()
    {
        string root = Path.GetDirectoryName(ContentFolder.Find())!;
        string[] files =
        [
            .. Directory.GetFiles(Path.Combine(root, "src"), "*.cs", SearchOption.AllDirectories).Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")),
            .. Directory.GetFiles(Path.Combine(root, "content", "templates"), "*.json", SearchOption.AllDirectories),
            .. Directory.GetFiles(Path.Combine(root, "content", "scenes"), "*.json"),
        ];
        var unknown = from file in files
                      from Match match in EventName().Matches(File.ReadAllText(file))
                      let name = match.Groups[1].Value
                      from whole in Composed.TryGetValue(name, out string[]? ends) ? ends.Select(end => name + end) : [name]
                      where !Entries.ContainsKey(whole) && whole is not ("Play_Music" or "Stop_Music" or "Stop_")
                      select $"{whole} in {Path.GetFileName(file)}";
        Assert.Empty(unknown);
    }

    [Fact]
    public void Every_entry_names_what_is_there()
    {
        var missing = new List<string>();
        foreach ((string name, JsonNode entry) in Entries)
        {
            missing.AddRange(Texts(entry, "files").Where(static file => !File.Exists(Path.Combine(Sounds, "effects", file))).Select(file => $"{name}: {file}"));
            foreach (string field in (string[])["also", "stops", "holds", "frees"])
                missing.AddRange(Texts(entry, field).Where(static other => other != "*" && !Entries.ContainsKey(other)).Select(other => $"{name}: {other}"));
        }
        Assert.Empty(missing);

        static IEnumerable<string> Texts(JsonNode entry, string field) => entry[field]?.AsArray().Select(static text => text!.GetValue<string>()) ?? [];
    }

    [GeneratedRegex("\"((?:Play_|Stop_|Level_|Pause_All|Resume_All|ResetLevel)\\w*)\"")]
    private static partial Regex EventName();
}
