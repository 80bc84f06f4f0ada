/*
 * Polls the animation player at every update and compares it with the remembered index; a
 * difference posts the stop event of the old clip, the start event of the new one, or both.
 * OnStart must run first, as it checks the lists and finds the player.
 */
using Zonkle.Engine.Animation;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>Posts events when named clips of its object start and stop playing. The three lists go together by place.</summary>
public sealed class AnimationAudioTriggers : Component
{
    public string[] animationNames = [];
    public string[] startAnimationEventNames = [];
    public string[] stopAnimationEventNames = [];

    private AnimationPlayer _animation = null!;

    /// <summary>The clip that plays; -1 for none.</summary>
    private int _currentAnimationIndex = -1;

    public override void OnStart()
    {
        if (startAnimationEventNames.Length != animationNames.Length || stopAnimationEventNames.Length != animationNames.Length)
            throw new InvalidOperationException("startAnimationEventNames and stopAnimationEventNames must have the same number of members as animationNames");
        _animation = Node.Require<AnimationPlayer>();
    }

    public override void OnUpdate()
    {
        for (int i = 0; i < animationNames.Length; i++)
        {
            bool isPlaying = _animation.IsPlaying(animationNames[i]);
            // Skips clips whose state is already known. When clip 0 gives way to clip 1, i = 0
            // posts stop 0 and sets -1, then i = 1 posts start 1.
            if (isPlaying == (i == _currentAnimationIndex)) continue;
            if (_currentAnimationIndex >= 0) Post(stopAnimationEventNames[_currentAnimationIndex]);
            _currentAnimationIndex = isPlaying ? i : -1;
            if (!isPlaying) continue;
            Post(startAnimationEventNames[i]);
            return;
        }
    }

    private void Post(string name)
    {
        // An empty name means that this clip has no event at that end.
        if (name.Length > 0) Host.Sound.Post(name, Node);
    }
}
