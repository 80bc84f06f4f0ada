/*
 * Reads the sound tables once into Entries and compares them with the game from three sides. One
 * test searches source code, templates, scenes and levels for names of events written out in full.
 * Another calls the methods that put names together and records what they post. The last follows
 * the references from the tables to sound files and to other entries.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Content;
using Zonkle.Game.Board;

namespace Zonkle.Game.Tests;

/// <summary>Compares the events that the game posts with those that the sound tables know.</summary>
public sealed partial class SoundTableTests
{
    /// <summary>Beginnings of names that code completes while it runs.</summary>
    private static readonly string[] Beginnings = ["Play_", "Stop_", "Play_TWOMP_Letter_", "Play_Star_Reached_", "Play_Multiplier_"];

    /// <summary>
    /// Has to stand above Entries, since static fields are initialised in the order of the text.
    /// </summary>
    private static readonly string Sounds = Path.Combine(ContentFolder.Find(), "sound");

    /// <summary>
    /// All tables but mix and music are merged into one. A name that occurs in two tables makes
    /// ToDictionary throw, and then the tests that use Entries fail.
    /// </summary>
    private static readonly Dictionary<string, JsonNode> Entries =
        Directory.GetFiles(Sounds, "*.json").Where(static file => Path.GetFileNameWithoutExtension(file) is not ("mix" or "music"))
            .SelectMany(static file => JsonNode.Parse(File.ReadAllText(file))!.AsObject()).ToDictionary(static entry => entry.Key, static entry => entry.Value!);

    [Fact]
    public void Every_event_that_the_game_can_post_has_an_entry()
    {
        string root = Path.GetDirectoryName(ContentFolder.Find())!;
        // Generated code under obj is left out.
        string[] files =
        [
            .. Directory.GetFiles(Path.Combine(root, "src"), "*.cs", SearchOption.AllDirectories).Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")),
            .. Directory.GetFiles(Path.Combine(root, "content", "templates"), "*.json", SearchOption.AllDirectories),
            .. Directory.GetFiles(Path.Combine(root, "content", "scenes"), "*.json"),
            .. Directory.GetFiles(Path.Combine(root, "content", "levels"), "*.json"),
        ];
        // Of a text such as "Play_Star_Reached_{i}" the pattern takes the part before the brace,
        // which is found in Beginnings. Play_Music and Stop_Music have no entry in the tables read
        // here and are excepted by name.
        var unknown = from file in files
                      from Match match in EventName().Matches(File.ReadAllText(file))
                      let name = match.Groups[1].Value
                      where !Entries.ContainsKey(name) && !Beginnings.Contains(name) && name is not ("Play_Music" or "Stop_Music")
                      select $"{name} in {Path.GetFileName(file)}";
        Assert.Empty(unknown);
    }

    [Fact]
    public void Every_event_whose_name_code_puts_together_has_an_entry()
    {
        using var game = new TestGame();
        game.Load("level001");
        var posted = new List<string>();
        ((SilentSound)game.Host.Sound).Posted += posted.Add;
        Template[] speakers = [.. game.Host.Content.GetTemplates("characters")];
        foreach (Template speaker in speakers) Managers.soundManager.MasterDialogBoxOpen(speaker);
        // The letters on the sails, the stars and the marks of the multiplier.
        for (int i = 1; i <= 6; i++) Managers.soundManager.PlayTWOMPLetterPopup(Managers.objectRegistry.levelObjects);
        for (int i = 1; i <= 3; i++) Managers.soundManager.StarReached(i);
        for (int i = 1; i <= 4; i++) Managers.soundManager.MultiplierRaised(i);
        // Six letters, three stars and four marks make 13, with one more for each speaker. Names
        // are counted once, so two speakers who shared an event would make this fail.
        Assert.Equal(speakers.Length + 13, posted.Distinct().Count());
        Assert.Empty(posted.Except(Entries.Keys));
    }

    [Fact]
    public void Every_entry_names_what_is_there()
    {
        var missing = new List<string>();
        foreach ((string name, JsonNode entry) in Entries)
        {
            // Each missing file is listed with the entry that names it, so one run shows all the
            // gaps.
            missing.AddRange(Texts(entry, "files").Where(static file => !File.Exists(Path.Combine(Sounds, "effects", file))).Select(file => $"{name}: {file}"));
            foreach (string field in (string[])["also", "stops", "holds", "frees"])
                missing.AddRange(Texts(entry, field).Where(static other => other != "*" && !Entries.ContainsKey(other)).Select(other => $"{name}: {other}"));
        }
        Assert.Empty(missing);

        // A field that an entry lacks counts as empty, so entries need to give only the fields
        // they use.
        static IEnumerable<string> Texts(JsonNode entry, string field) => entry[field]?.AsArray().Select(static text => text!.GetValue<string>()) ?? [];
    }

    // A text before an opening brace is the beginning of a name.
    [GeneratedRegex("\"((?:Play_|Stop_|Level_|Pause_All|Resume_All|ResetLevel)\\w*)[\"{]")]
    private static partial Regex EventName();
}
