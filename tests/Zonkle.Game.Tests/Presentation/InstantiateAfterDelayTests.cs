/*
 * Tests a component that makes a copy of a template below its node after a delay. One test follows
 * the copy while its holder is hidden and shown, the other checks the order in which it is drawn
 * among dialogs.
 */
using Zonkle.Engine.Particles;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Tests.Presentation;

public sealed class InstantiateAfterDelayTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_copy_is_made_once_and_replays_whenever_its_holder_is_shown_again()
    {
        Node holder = _game.Host.Scenes.Create("Holder");
        var later = holder.Add<InstantiateAfterDelay>(made =>
        {
            made.delay = 0.5f;
            made.templateToInstantiate = _game.Host.Content.GetTemplate("map/unlock-node");
        });
        // 0.3 s before and 0.3 s after the break are more than the delay of 0.5 s, yet no copy may
        // exist: hiding the holder starts the wait anew. It is due only in the next 0.3 s.
        _game.Run(0.3f);
        holder.SetActive(false);
        holder.SetActive(true);
        _game.Run(0.3f);
        Assert.Null(later.instance);
        _game.Run(0.3f);
        Node copy = later.instance!;
        Assert.Same(holder, copy.Parent);

        var particles = copy.Require<ParticleSystem>();
        // Lets all particles die, so that any counted at the end must come from a replay.
        _game.Run(5f);
        Assert.Equal(0, particles.Count);
        holder.SetActive(false);
        holder.SetActive(true);
        _game.Run(0.6f);
        Assert.Same(copy, later.instance);
        Assert.Single(holder.Children);
        Assert.NotEqual(0, particles.Count);
    }

    [Fact]
    public void The_copy_stays_just_in_front_of_its_widget_when_another_dialog_has_gone()
    {
        _game.Load("empty");
        Node other = _game.Host.Content.GetTemplate("dialogs/event-reward").Instantiate();
        Node prize = _game.Host.Content.GetTemplate("dialogs/event-grand-prize").Instantiate();
        var rain = prize.GetBelow<InstantiateAfterDelay>()!;
        // The first round checks with both dialogs and then removes the other one. The second
        // checks that the copy is still exactly one step in front of its widget.
        for (int i = 0; i < 2; i++)
        {
            _game.Run(0.5f);
            Assert.Equal(rain.renderInFrontOfKiwuWidget!.Queue + 1, rain.instance!.GetBelow<ParticleSystem>()!.Queue);
            _game.Host.Destroy(other);
        }
    }
}
