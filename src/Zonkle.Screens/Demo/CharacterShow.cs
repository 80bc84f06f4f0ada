using Zonkle.Engine.Animation;

namespace Zonkle.Screens.Demo;

/// <summary>Plays clips of a character in turn; for scenes in which a person looks at them.</summary>
public sealed class CharacterShow : Component
{
    public List<string> clips = [];

    /// <summary>Seconds for each clip; shorter ones that end wait, loops go round.</summary>
    public float secondsEach = 3f;

    private int _next;

    public override void OnStart() => StartTask(Play());

    private IEnumerator<Wait> Play()
    {
        var player = Node.Require<AnimationPlayer>();
        for (; clips.Count > 0; _next++)
        {
            player.Play(clips[_next % clips.Count]);
            yield return Wait.Seconds(secondsEach);
        }
    }
}
