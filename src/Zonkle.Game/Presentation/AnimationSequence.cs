/*
 * Chains clips through the animator's Completed event: OnCreate subscribes and starts the first,
 * and each completion starts the next until the list ends.
 */
using Zonkle.Engine.Animation;

namespace Zonkle.Game.Presentation;

/// <summary>Plays a list of sprite clips once each, in order.</summary>
public sealed class AnimationSequence : Component
{
    public string[] animations = [];

    /// <summary>
    /// Starts before the list because PlayNextAnimation counts up first: the first call plays entry
    /// 0.
    /// </summary>
    private int _currentAnimation = -1;
    private SpriteAnimator _animator = null!;

    public override void OnCreate()
    {
        _animator = Node.Require<SpriteAnimator>();
        _animator.Completed += OnAnimationCompleted;
        PlayNextAnimation();
    }

    public void PlayNextAnimation()
    {
        _currentAnimation++;
        // Past the end nothing plays, so the sequence doesn't loop.
        if (_currentAnimation < animations.Length) _animator.Play(animations[_currentAnimation]);
    }

    private void OnAnimationCompleted(SpriteAnimator animator, SpriteClip clip) => PlayNextAnimation();
}
