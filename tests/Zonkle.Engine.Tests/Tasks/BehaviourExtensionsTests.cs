/*
 * Checks the delayed, conditional and repeated calls that a component can start. The callbacks
 * write words into one shared list, and its content and order after a number of frames are the
 * evidence. Frames pass only through TestContent.Run, so what is in the list before the first Run
 * was done inside the call itself.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tasks;

namespace Zonkle.Engine.Tests.Tasks;

public sealed class BehaviourExtensionsTests : IDisposable
{
    private sealed class Thing : Component;

    private readonly TestContent _content = new();
    private readonly List<string> _done = [];
    private readonly Thing _thing;

    public BehaviourExtensionsTests() => _thing = _content.Host.Scenes.Create("Thing").Add<Thing>();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_delay_follows_game_time_and_dies_with_its_component()
    {
        var other = _content.Host.Scenes.Create("Other").Add<Thing>();
        _thing.InvokeAsync(0f, () => _done.Add("at once"));
        _thing.InvokeAsync(0.5f, () => _done.Add("later"));
        other.InvokeAsync(0.5f, () => _done.Add("never"));
        Assert.Equal(["at once"], _done);

        // A second at time scale 0 adds nothing to the delay. After it 0.4 s of game time pass,
        // short of 0.5, and the last 0.2 s make it 0.6. The other component is destroyed at 0.4 s,
        // before its own delay ends.
        _content.Host.Clock.TimeScale = 0f;
        _content.Run(1f);
        _content.Host.Clock.TimeScale = 1f;
        _content.Run(0.4f);
        Assert.Equal(["at once"], _done);
        _content.Host.Destroy(other);
        _content.Run(0.2f);
        Assert.Equal(["at once", "later"], _done);
    }

    [Fact]
    public void Conditions_are_tested_inside_the_call_and_then_once_a_frame()
    {
        int tests = 0;
        Assert.True(_thing.InvokeWhenConditionIsTrue(() => _done.Add("held already"), () => true).IsDone);
        _thing.InvokeWhenConditionIsTrue(() => _done.Add("third test"), () => ++tests == 3);
        Assert.Equal(1, tests);
        // Six frames run, but the third test, in the second of them, succeeds and ends the
        // testing, so the count stays at 3.
        _content.Run(0.1f);
        Assert.Equal(3, tests);
        Assert.Equal(["held already", "third test"], _done);
    }

    [Fact]
    public void An_action_repeats_while_its_condition_holds_and_then_completes_once()
    {
        _thing.InvokeWhileConditionIsTrue(() => _done.Add("never"), () => false);
        // The condition reads the list that the action fills: one word is added in the call and
        // two in later frames, then the count of 3 stops it and the completion follows.
        _thing.InvokeWhileConditionIsTrue(() => _done.Add("again"), () => _done.Count < 3, () => _done.Add("complete"));
        Assert.Single(_done);
        _content.Run(0.1f);
        Assert.Equal(["again", "again", "again", "complete"], _done);
    }
}
