using System.Numerics;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation.Audio;

namespace Zonkle.Game.Tests.Presentation.Audio;

/// <summary>What templates sound like without code of their own.</summary>
public sealed class AudioComponentTests : IDisposable
{
    private readonly TestGame game = new(("empty", TestGame.EmptyScene));
    private readonly List<string> posted = [];
    private readonly SilentSound sound;

    public AudioComponentTests()
    {
        sound = (SilentSound)game.Host.Sound;
        game.Load("empty");
        sound.Posted += posted.Add;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_button_of_the_kit_clicks_unless_it_is_switched_off()
    {
        Button button = game.Host.Content.GetTemplate("kit/button").Instantiate<Button>();
        button.Click();
        game.Host.Content.GetTemplate("kit/button-close").Instantiate<Button>().Click();
        button.Interactable = false;
        button.Click();
        Assert.Equal(["Play_UI_Generic", "Play_UI_Close"], posted);
    }

    [Fact]
    public void Clips_are_heard_when_they_start_and_stop()
    {
        Node thing = game.Host.Scenes.Create("Thing");
        var player = thing.Add<AnimationPlayer>();
        foreach (string name in (string[])["jump", "run"]) player.AddClip(new TransformClip(name, 0.5f, WrapMode.Once, [], []));
        thing.Add<AnimationAudioTriggers>(static triggers =>
        {
            triggers.animationNames = ["jump", "run"];
            triggers.startAnimationEventNames = ["jump on", "run on"];
            triggers.stopAnimationEventNames = ["jump off", ""];
        });
        player.Play("jump");
        game.Run(0.1f);
        player.Play("run");
        game.Run(1f);
        player.Play("jump");
        game.Run(1f);
        Assert.Equal(["jump on", "jump off", "run on", "jump on", "jump off"], posted);
    }

    [Fact]
    public void A_sound_can_come_later_than_its_object()
    {
        game.Host.Scenes.Create("Thing").Add<Audio_Start>(static start => start.SoundEventName = "late");
        game.Run(0.9f);
        Assert.Empty(posted);
        game.Run(0.2f);
        Assert.Equal(["late"], posted);
    }

    [Fact]
    public void The_wind_over_the_map_rises_and_falls_gently()
    {
        Node map = game.Host.Scenes.Create("Map");
        game.Host.Scenes.Create("Ambience").Add<Audio_MetaMapManager>(ambience => ambience.mapRoot = map);
        game.Run(0.1f);
        Assert.Equal(0f, sound.GetParameter("Velocity"));
        map.Position = new Vector3(0f, 10f, 0f);
        game.Run(1f / 60f);
        Assert.Equal(5f, sound.GetParameter("Velocity"));
        game.Run(0.1f);
        Assert.Equal(0f, sound.GetParameter("Velocity"));
    }
}
