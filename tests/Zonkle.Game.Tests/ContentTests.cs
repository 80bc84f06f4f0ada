/*
 * Checks the content folder against the code that reads it. Tests that need live objects build a
 * TestGame, load templates, scenes or levels into it and look at its Problems or at the objects'
 * fields; the others read the files from the folder that ContentFolder.Find gives. DrawnSprites
 * gathers the sprite names of the art tables, and two tests hold names against that set, one taken
 * from the text of the templates and one built from a power's fields.
 */
using System.IO.Enumeration;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Zonkle.Engine.Content;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;

namespace Zonkle.Game.Tests;

public sealed partial class ContentTests
{
    [Fact]
    public void Everything_loads()
    {
        using var game = new TestGame();
        // GetTemplate takes a path below this folder, without its extension and with forward
        // slashes, so templates/kit/dialog.json is asked for as kit/dialog on every system.
        string content = game.Host.Content.Folder, templates = Path.Combine(content, "templates");
        // Switched off, so that all fields are read but nothing looks for its partners.
        foreach (string file in Directory.GetFiles(templates, "*.json", SearchOption.AllDirectories))
            game.Host.Content.GetTemplate(Path.GetRelativePath(templates, file)[..^".json".Length].Replace('\\', '/')).Instantiate(active: false);
        foreach (string file in (string[])[.. Directory.GetFiles(Path.Combine(content, "scenes"), "*.json"), .. Directory.GetFiles(Path.Combine(content, "levels"), "*.json")])
        {
            // Load takes the bare file name, for scenes and levels alike. The short run then gives
            // the objects their first frames, where problems show that reading alone would not
            // bring out.
            game.Load(Path.GetFileNameWithoutExtension(file));
            game.Run(0.1f);
        }
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Every_sprite_that_a_template_shows_is_drawn()
    {
        // A table's name is the pattern here and the template's name the text, so an entry peg-*
        // covers a template's peg-7 but not Peg-7, as case counts.
        HashSet<string> drawn = DrawnSprites();

        // Characters name their parts in their own way; a star in a table stands for any drawing.
        var missing = from file in Directory.GetFiles(Path.Combine(ContentFolder.Find(), "templates"), "*.json", SearchOption.AllDirectories)
                      where !file.Contains("characters")
                      from Match match in SpriteField().Matches(File.ReadAllText(file))
                      where !drawn.Any(name => FileSystemName.MatchesSimpleExpression(name, match.Groups[1].Value, ignoreCase: false))
                      select $"{Path.GetFileName(file)}: {match.Groups[1].Value}";
        Assert.Empty(missing);
    }

    /// <summary>No template names them whole: the power adds their numbers.</summary>
    [Fact]
    public void Every_ball_that_Kasso_juggles_is_drawn()
    {
        using var game = new TestGame();
        // Left inactive because only its fields are read. A superSpawnBallCount of 3 asks for the
        // names that end in -1, -2 and -3.
        Multiball kasso = game.Host.Content.GetTemplate("masters/kasso").Instantiate(active: false).Require<Multiball>();
        HashSet<string> drawn = DrawnSprites();
        Assert.All(Enumerable.Range(1, kasso.superSpawnBallCount), ball => Assert.Contains($"{kasso.multiballSpriteID}-{ball}", drawn));
    }

    /// <summary>The player reads before a level how many orange pegs it wants.</summary>
    [Fact]
    public void No_level_wants_more_orange_pegs_than_it_can_have()
    {
        using var game = new TestGame();
        Assert.All(Directory.GetFiles(Path.Combine(game.Host.Content.Folder, "levels"), "*.json"), file =>
        {
            game.Load(Path.GetFileNameWithoutExtension(file));
            PegManager pegs = Managers.pegManager;
            // Both ends are allowed: a level may want none, or exactly as many as it has pegs and
            // bricks that can turn red.
            Assert.InRange(pegs.redPegsCount, 0, pegs.allPegsAndBricks.Count(peg => pegs.CanPegBeColored(peg, Peg.Type.Red)));
        });
    }

    [Fact]
    public void Every_level_has_a_landscape_that_its_neighbours_do_not_have()
    {
        string content = ContentFolder.Find();
        string last = "";
        // Neighbours are files that follow each other in ordinal order, which is the order of play
        // only while numbers are padded: level10 would come before level9, but level009 comes
        // before level010. A scenery may return once another has stood between.
        foreach (string file in Directory.GetFiles(Path.Combine(content, "levels"), "*.json").Order(StringComparer.Ordinal))
        {
            string scenery = (string?)ContentFile.Read("", file).Json["scenery"] ?? "";
            Assert.True(File.Exists(Path.Combine(content, "art", "sceneries", scenery + ".svg")), $"{file}: {scenery}");
            Assert.NotEqual(last, scenery);
            last = scenery;
        }
    }

    /// <summary>
    /// A table without sheets, or a sheet without sprites, throws here, so the test fails instead
    /// of working with a smaller set.
    /// </summary>
    private static HashSet<string> DrawnSprites() =>
    [
        .. from table in Directory.GetFiles(Path.Combine(ContentFolder.Find(), "art"), "*sprites.json")
           from sheet in JsonNode.Parse(File.ReadAllText(table))!["sheets"]!.AsArray()
           from sprite in sheet!["sprites"]!.AsObject()
           select sprite.Key,
    ];

    /// <summary>
    /// Takes the name from "sprite": "peg" as group 1. A value that holds a # doesn't match at all,
    /// so such names are not looked for.
    /// </summary>
    [GeneratedRegex("""
        "sprite"\s*:\s*"([^"#]+)"
        """)]
    private static partial Regex SpriteField();
}
