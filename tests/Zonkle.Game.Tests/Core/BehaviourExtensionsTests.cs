/*
 * Pins down when the extension methods of a component run their actions: after a delay, once a
 * condition holds, or again and again while it holds. One more test covers the move to secondary
 * transforms. xUnit builds the class anew for each test, so each starts with its own TestGame, a
 * live Thing and an empty list. The actions add words to that list, and the tests compare it,
 * order included, before and after game.Run.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Core;

namespace Zonkle.Game.Tests.Core;

public sealed class BehaviourExtensionsTests : IDisposable
{
    private sealed class Thing : Component;

    private readonly TestGame game = new();
    private readonly List<string> done = [];
    private readonly Thing thing;

    public BehaviourExtensionsTests() => thing = game.Host.Scenes.Create("Thing").Add<Thing>();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_delay_follows_game_time_and_dies_with_its_component()
    {
        var other = game.Host.Scenes.Create("Other").Add<Thing>();
        thing.InvokeAsync(0f, () => done.Add("at once"));
        thing.InvokeAsync(0.5f, () => done.Add("later"));
        other.InvokeAsync(0.5f, () => done.Add("never"));
        Assert.Equal(["at once"], done);

        // A second at time scale 0 adds nothing to the delay. The 0.4 that follow stay short of
        // 0.5, and the last 0.2 pass it at 0.6.
        game.Host.Clock.TimeScale = 0f;
        game.Run(1f);
        game.Host.Clock.TimeScale = 1f;
        game.Run(0.4f);
        Assert.Equal(["at once"], done);
        game.Host.Destroy(other);
        game.Run(0.2f);
        Assert.Equal(["at once", "later"], done);
    }

    [Fact]
    public void Conditions_are_tested_inside_the_call_and_then_once_a_frame()
    {
        int tests = 0;
        Assert.True(thing.InvokeWhenConditionIsTrue(() => done.Add("held already"), () => true).IsDone);
        // The first test happens inside the call, the second and third in later frames. The count
        // then stays at 3, because a condition that has held is not tested again.
        thing.InvokeWhenConditionIsTrue(() => done.Add("third test"), () => ++tests == 3);
        Assert.Equal(1, tests);
        game.Run(0.1f);
        Assert.Equal(3, tests);
        Assert.Equal(["held already", "third test"], done);
    }

    [Fact]
    public void An_action_repeats_while_its_condition_holds_and_then_completes_once()
    {
        thing.InvokeWhileConditionIsTrue(() => done.Add("never"), () => false);
        // The condition reads the list that the action fills: it holds at 0, 1 and 2 entries and
        // fails at 3, which brings the completion.
        thing.InvokeWhileConditionIsTrue(() => done.Add("again"), () => done.Count < 3, () => done.Add("complete"));
        Assert.Single(done);
        game.Run(0.1f);
        Assert.Equal(["again", "again", "again", "complete"], done);
    }

    [Fact]
    public void Labelled_objects_move_to_their_other_place()
    {
        Node root = game.Host.Scenes.Create("Root");
        root.Tag = "root";
        Node place = game.Host.Scenes.Create("Place", root);
        place.Position = new Vector3(1, 2, 3);
        place.LocalScale = new Vector3(2);
        Node moved = game.Host.Scenes.Create("Moved", root), off = game.Host.Scenes.Create("Off", root);
        // No label is set, so the match below rests on the label that a new SecondaryTransform
        // starts with.
        foreach (Node node in (Node[])[moved, off]) node.Add<SecondaryTransform>(item => item.secondaryTransform = place);
        off.SetActive(false);

        thing.ActivateSecondaryTransforms(SecondaryTransform.Label.BOSS_BATTLE);
        Assert.Equal(place.Position, moved.Position);
        Assert.Equal(place.LocalScale, moved.LocalScale);
        Assert.Equal(Vector3.Zero, off.Position);
    }
}
