/*
 * Checks which sound events templates and components post without code of their own. Each test
 * starts in the empty scene and creates what it needs there, while a handler on the silent sound
 * device collects the posted names in order in `_posted`. A test clicks or plays something, steps
 * the game where time matters, and then compares the whole list, so an extra sound fails it as
 * surely as a missing one.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation.Audio;

namespace Zonkle.Game.Tests.Presentation.Audio;

/// <summary>What templates sound like without code of their own.</summary>
public sealed class AudioComponentTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));
    private readonly List<string> _posted = [];

    public AudioComponentTests()
    {
        _game.Load("empty");
        ((SilentSound)_game.Host.Sound).Posted += _posted.Add;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_button_of_the_kit_clicks_unless_it_is_switched_off()
    {
        Button button = _game.Host.Content.GetTemplate("kit/button").Instantiate<Button>();
        button.Click();
        _game.Host.Content.GetTemplate("kit/button-close").Instantiate<Button>().Click();
        button.Interactable = false;
        // A button that is not interactable swallows the click, so only the two earlier clicks are
        // in the list.
        button.Click();
        Assert.Equal(["Play_UI_Generic", "Play_UI_Close"], _posted);
    }

    [Fact]
    public void Clips_are_heard_when_they_start_and_stop()
    {
        Node thing = _game.Host.Scenes.Create("Thing");
        var player = thing.Add<AnimationPlayer>();
        foreach (string name in (string[])["jump", "run"]) player.AddClip(new TransformClip(name, 0.5f, WrapMode.Once, [], []));
        thing.Add<AnimationAudioTriggers>(static triggers =>
        {
            triggers.animationNames = ["jump", "run"];
            triggers.startAnimationEventNames = ["jump on", "run on"];
            // The names pair up by index with the clips. The empty one keeps the end of "run"
            // silent.
            triggers.stopAnimationEventNames = ["jump off", ""];
        });
        player.Play("jump");
        _game.Run(0.1f);
        // Only 0.1 of the 0.5 seconds of "jump" have passed, so this cuts it off, and "jump off"
        // must come before "run on".
        player.Play("run");
        _game.Run(1f);
        player.Play("jump");
        _game.Run(1f);
        Assert.Equal(["jump on", "jump off", "run on", "jump on", "jump off"], _posted);
    }

    [Fact]
    public void A_sound_can_come_later_than_its_object()
    {
        _game.Host.Scenes.Create("Thing").Add<Audio_Start>(static start => start.SoundEventName = "late");
        _game.Run(0.9f);
        Assert.Empty(_posted);
        // Brings the total to 1.1 seconds, which puts the delay between 0.9 and 1.1.
        _game.Run(0.2f);
        Assert.Equal(["late"], _posted);
    }
}
