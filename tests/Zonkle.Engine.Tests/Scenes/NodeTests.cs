/*
 * Checks how nodes convert between their own numbers and world numbers, and how a scene is
 * searched. The poses are picked so that each expected value can be worked out by hand.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Scenes;

public sealed class NodeTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_node_keeps_its_place_in_the_world_or_its_own_numbers_under_another_parent()
    {
        Node parent = _content.Host.Scenes.Create("Parent");
        (parent.Position, parent.LocalAngle, parent.LocalScale) = (new Vector3(3f, 4f, 0f), 90f, new Vector3(2f));
        Node child = _content.Host.Scenes.Create("Child");
        (child.Position, child.LocalAngle) = (new Vector3(1f, 0f, 0f), -30f);

        // The world pose stays, so the local numbers must change: the angle becomes 330 - 90 = 240
        // and the scale 1 / 2 = 0.5.
        child.SetParent(parent);
        Check(new Vector3(1f, 0f, 0f), 330f, 1f);
        Assert.Equal(240f, child.LocalAngle, 1e-3f);

        child.LocalPosition = new Vector3(1f, 0f, 0f);
        // Local (1, 0) is doubled to (2, 0), turned by 90 degrees to (0, 2) and moved by (3, 4),
        // which gives (3, 6).
        Check(new Vector3(3f, 6f, 0f), 330f, 1f);
        Assert.Equal(0f, Vector3.Distance(new Vector3(1f, 0f, 0f), parent.ToLocalPoint(child.Position)), 1e-5f);

        child.SetParent(null, keepWorldPose: false);
        // Without the world pose the local numbers are kept and now count as world numbers:
        // position (1, 0), angle 240 and scale 0.5.
        Check(new Vector3(1f, 0f, 0f), 240f, 0.5f);

        void Check(Vector3 position, float angle, float scale)
        {
            Assert.Equal(0f, Vector3.Distance(position, child.Position), 1e-5f);
            Assert.Equal(angle, child.Angle, 1e-3f);
            Assert.Equal(scale, child.WorldScale.X, 1e-5f);
        }
    }

    [Fact]
    public void Searches_skip_what_is_switched_off_unless_asked()
    {
        _content.Write("scenes/test.json", """
            { "objects": [
              { "name": "Off", "tag": "Box", "active": false, "components": { "Diary": { "label": "off" } } },
              { "name": "Top", "children": [ { "name": "On", "tag": "Box", "components": { "Diary": { "label": "on" } } } ] }
            ] }
            """);
        SceneManager scenes = _content.Host.Scenes;
        scenes.LoadNow("test");
        // "Off" comes first in the file and has the same tag, so a search that did not skip it
        // would return it here. A search by path, as in the last line, does find a node that is
        // switched off.
        Assert.Equal("On", scenes.FindByTag("Box")!.Name);
        Assert.Equal("on", scenes.FindComponent<Diary>()!.label);
        Assert.Equal(["off", "on"], scenes.FindComponents<Diary>(includeInactive: true).Select(diary => diary.label));
        Assert.Equal("/Top/On", scenes.Find("/Top/On")!.Path);
        Assert.False(scenes.Find("/Off")!.ActiveInTree);
    }
}
