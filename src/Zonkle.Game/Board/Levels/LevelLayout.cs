/*
 * Rewrites the JSON of a file that has a "layout" into the list of objects of a scene. Prepare
 * first expands the layout: Expand walks down the nodes, and Lay turns each path into pegs, which
 * it also keeps in _rows by the path's id. SetPegs then changes single pegs through _rows, so it
 * can only run after the expansion. Next the level's entries are gathered into components for the
 * managers and objectives, and at the end everything is placed into the board's templates. One
 * instance serves one file, since _rows and _slides collect what belongs to that level.
 */
using System.Text.Json.Nodes;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Splines;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Speeches;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;

namespace Zonkle.Game.Board.Levels;

/// <summary>
/// Turns a level file, which a person writes, into a scene: the shared board with the level's settings, and its paths
/// laid out into pegs. The format is told in content/levels/README.md.
/// </summary>
public sealed class LevelLayout
{
    private const string PegTemplate = "pegs/peg";
    private const string BrickTemplate = "pegs/brick";
    private const string PointsShape = "points";
    private const string GridShape = "grid";
    /// <summary>
    /// Also bounds the array that LadderFor makes, which has one entry more than there are orange
    /// pegs.
    /// </summary>
    private const int MostOrange = 500;
    private const string DefaultScenery = "harbour-morning";
    private const string ManagersTemplate = "board/managers";

    /// <summary>Entries of a level file that stand for a field of one of the board's managers.</summary>
    private static readonly (string Name, string Component, string Field)[] Settings =
    [
        ("name", nameof(BoardManager), "levelDescriptiveName"),
        ("balls", nameof(BoardManager), "ballCount"),
        ("orange", nameof(PegManager), "redPegsCount"),
        ("green", nameof(PegManager), "greenPegsCount"),
        ("purple", nameof(PegManager), "purplePegsCount"),
        ("goop", nameof(PegManager), "armoredPegsCount"),
        ("master", nameof(MasterPowersManager), "defaultMasterPowerID"),
    ];

    /// <summary>After which part of the orange pegs a multiplier comes.</summary>
    private static readonly (int Multiplier, float Part)[] Ladder = [(2, 0.4f), (3, 0.6f), (5, 0.76f), (10, 0.88f)];

    private readonly ContentLibrary _content;
    private readonly ContentFile _file;
    /// <summary>
    /// The pegs of each path in path order, by its id. They are the same objects that hang in the
    /// expanded nodes, so what SetPegs writes here reaches the scene.
    /// </summary>
    private readonly Dictionary<string, List<JsonObject>> _rows = [];
    /// <summary>
    /// References to the paths marked "slide", filled by Lay while the layout is expanded.
    /// </summary>
    private readonly JsonArray _slides = [];

    private LevelLayout(ContentLibrary content, ContentFile file)
    {
        _content = content;
        _file = file;
    }

    /// <summary>Lets a library lay out levels; other scenes pass unchanged.</summary>
    public static void AddTo(ContentLibrary content) => content.Preparations.Add(file =>
    {
        if (file.Json.ContainsKey("layout")) new LevelLayout(content, file).Prepare();
    });

    private void Prepare()
    {
        var level = new LevelFields(_file, "level", _file.Json);
        JsonArray nodes = ExpandAll(level.Take("layout"), "layout", level);
        foreach ((string name, JsonNode? words) in level.Table("pegs")) SetPegs(name, words, level);

        JsonObject managers = [], objectives = [];
        // A JSON node can have only one parent, so a value from the file has to be cloned before
        // it is put elsewhere.
        foreach ((string name, string component, string field) in Settings)
            if (level.Take(name) is { } value) FieldsOf(managers, component)[field] = value.DeepClone();
        if (level.Take("stars") is { } stars)
        {
            if (stars is not JsonArray { Count: 3 } scores) throw level.Wrong("stars", "expected three scores.");
            for (int star = 1; star <= 3; star++) FieldsOf(managers, nameof(ScoreManager))[$"starThreshold{star}"] = scores[star - 1]?.DeepClone();
        }
        // The loop over Settings has copied "orange" as it stands; this second read checks that it
        // is a whole number from 0 to 500 and derives the multipliers from it.
        if (level.Count("orange", 0, MostOrange) is { } orange) FieldsOf(managers, nameof(ScoreManager))["multiplierThresholds"] = LadderFor(orange);
        if (_slides.Count > 0) FieldsOf(managers, nameof(PegManager))["slideGroups"] = _slides;
        if (level.Take("speakers") is { } speakers) FieldsOf(managers, nameof(MasterDialogManager))["dialogList"] = Speeches(speakers, level);
        JsonObject settings = level.Table("settings");
        // The managers' template is read from disk only when there are settings to check against
        // it.
        HashSet<string> known = settings.Count > 0 ? ReadManagers() : [];
        foreach ((string component, JsonNode? fields) in settings)
        {
            if (!known.Contains(component)) throw level.Wrong("settings", $"the board has no manager or objective '{component}'.");
            // A name that holds "Objective" goes to the child node "Objectives", any other to the
            // managers' node itself. These fields are written after the entries above, so they
            // replace a value that one of those gave to the same field.
            JsonObject target = FieldsOf(component.Contains("Objective") ? objectives : managers, component);
            foreach ((string name, JsonNode? value) in fields as JsonObject ?? throw level.Wrong(component, "expected an object { ... }."))
                target[name] = value?.DeepClone();
        }
        string scenery = level.Text("scenery") ?? DefaultScenery;
        // The part before the first hyphen names the world: "harbour-morning" needs the template
        // "board/harbour", and the whole text becomes the drawing.
        string world = "board/" + scenery.Split('-')[0];
        if (!_content.HasTemplate(world)) throw level.Wrong("scenery", $"there is no world '{world}'.");
        // Has to follow the last read of the level, or a valid entry would be refused as unknown.
        level.RefuseOthers();

        _file.Json["objects"] = new JsonArray(
            new JsonObject { ["template"] = "board/cameras" },
            new JsonObject
            {
                ["template"] = world,
                ["overrides"] = new JsonObject { ["Scenery"] = new JsonObject { ["components"] = new JsonObject { [nameof(Scenery)] = new JsonObject { ["drawing"] = scenery } } } },
            },
            new JsonObject { ["template"] = "board/cover" },
            new JsonObject
            {
                ["template"] = ManagersTemplate,
                ["components"] = managers,
                ["overrides"] = new JsonObject { ["Objectives"] = new JsonObject { ["components"] = objectives } },
            },
            new JsonObject
            {
                ["template"] = "board/root",
                ["overrides"] = new JsonObject { ["Level Objects"] = new JsonObject { ["children"] = nodes } },
            },
            new JsonObject { ["template"] = "board/hud" });
    }

    /// <summary>
    /// The names of the board's managers and objectives. Anything else, like the bucket, stands elsewhere on the board: here
    /// a second one would be made, without the parts that it needs, and no ball could be fired.
    /// </summary>
    private HashSet<string> ReadManagers()
    {
        JsonObject managers = ContentFile.Read(ManagersTemplate, Path.Combine(_content.Folder, "templates", ManagersTemplate + ".json")).Json;
        return [.. ComponentsOf(managers), .. (managers["children"] as JsonArray ?? []).SelectMany(ComponentsOf)];

        // Looks at one node only, so the names come from the template's root and its direct
        // children, not from deeper ones.
        static IEnumerable<string> ComponentsOf(JsonNode? node) => (node?["components"] as JsonObject ?? []).Select(static component => component.Key);
    }

    /// <summary>
    /// The index is a number of orange pegs, the value the multiplier that comes there, or 0 for
    /// none. With 24 orange pegs there are 25 entries: 2 at index 9 (9.6 cut down), 3 at 14, 5 at
    /// 18 and 10 at 21. Steps that are cut down to 0 are left out, and where steps coincide the
    /// higher multiplier wins: with 2 pegs, index 1 ends as 10.
    /// </summary>
    private static JsonArray LadderFor(int orange)
    {
        int[] ladder = new int[orange + 1];
        foreach ((int multiplier, float part) in Ladder)
            if ((int)(part * orange) is > 0 and var step) ladder[step] = multiplier;
        return [.. ladder.Select(multiplier => (JsonNode)multiplier)];
    }

    private static JsonArray Speeches(JsonNode speakers, LevelFields level) => speakers is JsonArray names
        ? [.. names.Select(static name => new JsonObject { ["masterSpritePrefab"] = $"characters/{name}" })]
        : throw level.Wrong("speakers", "expected a list of characters.");

    /// <summary>
    /// Finds the component's object or adds an empty one, also in place of a value that is no
    /// object. The result is already attached, so callers just write into it.
    /// </summary>
    private static JsonObject FieldsOf(JsonObject components, string component)
    {
        if (components[component] is JsonObject found) return found;
        var added = new JsonObject();
        components[component] = added;
        return added;
    }

    // Paths

    private JsonArray ExpandAll(JsonNode? list, string name, LevelFields level) =>
        list is JsonArray nodes ? [.. nodes.Select(node => Expand(node, level))] : throw level.Wrong(name, "expected a list of nodes.");

    /// <summary>A copy of a node in which paths, here and below, have become rows of pegs.</summary>
    private JsonNode Expand(JsonNode? json, LevelFields level)
    {
        // The clone leaves the file's own layout as it was and has no parent yet, so it can go
        // into a new array.
        JsonObject node = json?.DeepClone() as JsonObject ?? throw level.Wrong("layout", "expected a node { ... }.");
        // Done before Lay adds this path's pegs to the children, so that the finished pegs aren't
        // expanded as nodes themselves.
        if (node.ContainsKey("children")) node["children"] = ExpandAll(node["children"], "children", level);
        string[] shapes = [.. node.Select(entry => entry.Key).Where(name => name is PointsShape or GridShape || PegRow.Shapes.ContainsKey(name))];
        if (shapes.Length == 0) return node;

        string id = node["id"]?.ToString() ?? throw level.Wrong(shapes[0], "a path needs an \"id\", by which its pegs are known.");
        var place = new LevelFields(_file, id, node);
        if (shapes.Length > 1) throw place.Wrong(shapes[1], $"the path is a {shapes[0]} already.");
        // The slash parts the id from the peg's number, as in "ring/3", both in references and in
        // the level's "pegs".
        if (id.Contains('/')) throw place.Wrong("id", "can't hold a \"/\".");
        // Ids are compared across the whole level, with nested paths included.
        if (_rows.ContainsKey(id)) throw place.Wrong("id", "two paths have it.");
        LevelFields fields = place.Object(shapes[0]);
        // Only checks that they are an object: the path's own component is added to them later.
        place.Table("components");
        // The finished node must not carry the shape's entry, but the reader in fields still holds
        // the detached object and Lay can read on from it.
        node.Remove(shapes[0]);
        Lay(node, id, shapes[0], fields);
        return node;
    }

    /// <summary>
    /// Reads what the pegs are made of, lets PegRow work out the spots, and then writes the pegs
    /// and the path's component into the node, which it changes in place.
    /// </summary>
    private void Lay(JsonObject node, string id, string shape, LevelFields fields)
    {
        string template = fields.Text("of") switch { null or "peg" => PegTemplate, "brick" => BrickTemplate, var other => other };
        if (!_content.HasTemplate(template)) throw fields.Wrong("of", $"there is no template '{template}'.");
        (Vector2 size, bool isBrick) = SizeOf(template, fields);
        // For a round peg "size" stays unread, so RefuseOthers turns it away below.
        bool isResized = isBrick && fields.Has("size");
        if (isResized)
        {
            size = fields.Numbers("size", 2, 2) is [> 0f and var length, > 0f and var thickness]
                ? new Vector2(length, thickness)
                : throw fields.Wrong("size", "a brick needs a length and a thickness above 0.");
        }
        bool isSlide = fields.Flag("slide");

        // Remains 1 for points and grids, which don't use PegSpacing.
        float gap = 1f;
        PegRow row;
        if (shape == PointsShape) row = PegRow.Points(fields);
        else if (shape == GridShape) row = PegRow.Grid(fields);
        else
        {
            var spacing = new PegSpacing(fields, size, isBrick);
            row = PegRow.Shapes[shape](fields, spacing);
            // Read only after the row is laid, because a given "count" sets the gap during that
            // step: 5 round pegs of 0.5 on a line of 10 stand 2.5 apart, which leaves a gap of 2.
            gap = spacing.Gap;
        }
        fields.RefuseOthers();

        List<JsonObject> pegs = [];
        JsonArray references = [];
        // The count before adding is the peg's index from 0, so its name and the reference
        // "#ring/0" agree.
        foreach (PegSpot spot in row.Spots)
        {
            JsonObject bend = spot.Bend;
            bend["path"] = "#" + id;
            var peg = new JsonObject
            {
                ["template"] = template,
                ["name"] = pegs.Count.ToString(),
                ["position"] = new JsonArray(spot.Place.X, spot.Place.Y),
                ["rotation"] = spot.Degrees,
                ["components"] = new JsonObject { [nameof(Peg)] = bend },
            };
            if (isResized) peg["components"]![nameof(BoxCollider)] = new JsonObject { ["size"] = new JsonArray(size.X, size.Y) };
            references.Add($"#{id}/{pegs.Count}");
            pegs.Add(peg);
        }
        _rows[id] = pegs;

        JsonObject components = FieldsOf(node, "components");
        // The level may have settings of its own for the path.
        JsonObject path = FieldsOf(components, row.Component);
        // Written after the level's own settings for the component, so the laid-out shape wins
        // over an entry of the same name. The same goes for the four entries below.
        foreach ((string name, JsonNode? value) in row.Shape) path[name] = value!.DeepClone();
        path["distanceBetweenPegs"] = gap;
        path["isClosedLoopForSlides"] = row.IsClosed;
        path["pegs"] = references;
        if (isSlide) _slides.Add("#" + id);
        if (row.Spline is not null) components[nameof(Spline)] = row.Spline;
        // Children that the level gave the path stay in front, and the pegs follow them.
        if (node["children"] is not JsonArray children) node["children"] = children = [];
        foreach (JsonObject peg in pegs) children.Add(peg);
    }

    /// <summary>What a template's collider says: the diameter of a peg, or a brick's length and thickness.</summary>
    private (Vector2 Size, bool IsBrick) SizeOf(string template, LevelFields fields)
    {
        // Reads the template's own root components only. A box is looked for before a sphere; a
        // sphere's radius of 0.25 gives 0.5 for both length and thickness.
        JsonObject components = ContentFile.Read(template, Path.Combine(_content.Folder, "templates", template + ".json")).Json["components"] as JsonObject ?? [];
        if (components[nameof(Peg)] is null) throw fields.Wrong("of", $"'{template}' is no peg or brick.");
        if (components[nameof(BoxCollider)]?["size"] is JsonArray box) return (new Vector2((float)box[0]!, (float)box[1]!), true);
        if (components[nameof(SphereCollider)]?["radius"] is { } radius) return (new Vector2(2f * (float)radius), false);
        throw fields.Wrong("of", $"'{template}' has no collider with a size.");
    }

    // Single pegs

    /// <summary>Applies the settings for single pegs: those of "ring", "ring/3" or "ring/3-6".</summary>
    private void SetPegs(string name, JsonNode? words, LevelFields level)
    {
        string[] halves = name.Split('/');
        if (!_rows.TryGetValue(halves[0], out List<JsonObject>? row)) throw level.Wrong("pegs", $"there is no path '{halves[0]}'.");
        (int first, int last) = (0, row.Count - 1);
        if (halves.Length > 1)
        {
            string[] ends = halves[1].Split('-');
            // With a single number, ends[0] and ends[^1] are the same text, so "ring/3" gives 3 to
            // 3 and "ring/3-6" gives 3 to 6, both ends included. A minus sign splits the text, so
            // "ring/-1" fails on its empty first half and no negative index gets through.
            if (!int.TryParse(ends[0], out first) || !int.TryParse(ends[^1], out last) || ends.Length > 2 || halves.Length > 2 || first > last || last >= row.Count)
                throw level.Wrong("pegs", $"'{name}' names no pegs: '{halves[0]}' has 0 to {row.Count - 1}.");
        }
        JsonObject source = words as JsonObject ?? throw level.Wrong("pegs", $"'{name}' expects an object {{ ... }}.");
        // A new reader for each peg starts with no names noted, so the entries are read afresh for
        // every one.
        for (int i = first; i <= last; i++)
            PegWords.Apply(new LevelFields(_file, name, source), source, (JsonObject)row[i]["components"]![nameof(Peg)]!);
    }
}
