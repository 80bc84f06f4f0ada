/*
 * Checks how JSON templates and scenes become live nodes, with Holder as the component whose
 * fields get filled. One test loads a scene that places a template and changes parts of it, then
 * reads the result from the node. The others hand a faulty JSON fragment to CheckRefusal, which
 * wraps it in a scene and expects the load to fail.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Content;

public sealed class Holder : Component
{
    public Node? target;
    public Template? template;
    public Settings settings = new();
    public List<float> numbers = [];

    [Within(0, 10)]
    public int count;

    [Within(0.01, 1)]
    public float part = 1f;

    public Mood mood;

    public MethodBinding? onClick;

    public int Clicks { get; private set; }

    public void Click() => Clicks++;

    /// <summary>
    /// The members are 0 and 1, both outside the limits. A bare 7 is therefore accepted without
    /// having a name, while 1 is refused although Merry has that value.
    /// </summary>
    [Within(5, 9)]
    public enum Mood { Calm, Merry }

    public sealed record Settings
    {
        public float Speed { get; init; }
    }
}

public sealed class ContentLibraryTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_template_keeps_its_own_references_and_takes_the_fields_that_a_scene_changes()
    {
        _content.Write("templates/box.json", """
            { "name": "Box", "position": [1, 2, 0],
              "components": { "Holder": { "target": "#lid", "count": 3, "settings": { "speed": 2.5 }, "onClick": "#:Holder.Click" } },
              "children": [ { "id": "lid", "name": "Lid" } ] }
            """);
        // The override finds the child by its name, "Lid", whereas the template's own reference
        // "#lid" goes by the id.
        _content.Write("scenes/test.json", """
            { "objects": [ { "template": "box", "name": "Mine", "scale": 2,
                "components": { "Holder": { "count": 4, "numbers": [1, 2], "part": 0.01, "mood": 7 } },
                "overrides": { "Lid": { "position": [0, 1, 0] } } } ] }
            """);
        _content.Host.Scenes.LoadNow("test");

        Node box = _content.Host.Scenes.Find("Mine")!;
        Holder holder = box.Require<Holder>();
        Assert.Equal("Lid", holder.target!.Name);
        // The overridden position is local to the box, so its scale and place count: 2 + 2 * 1 = 4
        // for y.
        Assert.Equal(new Vector3(1, 4, 0), holder.target.Position);
        Assert.Equal(4, holder.count);
        Assert.Equal(2.5f, holder.settings.Speed);
        Assert.Equal([1f, 2f], holder.numbers);
        // 0.01 is the lower limit itself and must pass.
        Assert.Equal(0.01f, holder.part);
        Assert.Equal((Holder.Mood)7, holder.mood);
        holder.onClick!.Invoke();
        Assert.Equal(1, holder.Clicks);
    }

    /// <summary>
    /// A quoted number doesn't count as an enum name, and a field given twice is refused even if
    /// both values are allowed.
    /// </summary>
    [Theory]
    [InlineData("\"cuont\": 3", "cuont")]
    [InlineData("\"count\": 11", "between 0 and 10")]
    [InlineData("\"count\": \"many\"", "count")]
    [InlineData("\"count\": 1, \"count\": 2", "count")]
    [InlineData("\"mood\": \"7\"", "Calm")]
    [InlineData("\"mood\": 1", "mood")]
    [InlineData("\"target\": \"#nobody\"", "#nobody")]
    [InlineData("\"template\": \"nothing\"", "nothing")]
    [InlineData("\"onClick\": \"#:Holder.Clack\"", "Clack")]
    public void A_mistake_is_refused_by_file_and_field(string field, string named) => CheckRefusal($$""" "components": { "Holder": { {{field}} } } """, named);

    [Theory]
    [InlineData("\"scale\": [\"wide\", 1]", "wide")]
    [InlineData("\"components\": { \"Holder#second\": {} }", "Holder#second")]
    public void So_is_a_mistake_of_a_node(string part, string named) => CheckRefusal(part, named);

    private void CheckRefusal(string part, string named)
    {
        _content.Write("scenes/test.json", $$"""{ "objects": [ { "name": "A", {{part}} } ] }""");
        ContentException refusal = Assert.Throws<ContentException>(() => _content.Host.Scenes.LoadNow("test"));
        Assert.Contains("test.json", refusal.Message);
        Assert.Contains(named, refusal.Message);
    }
}
