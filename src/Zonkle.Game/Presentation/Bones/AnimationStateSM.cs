/*
 * Ties the player's state of a clip to its frame rate and passes mixing calls straight on;
 * BoneAnimation holds these by clip index and reads layer and time through them.
 */
using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>The animation player's state of one clip.</summary>
public sealed class AnimationStateSM(ClipState realAnimationState, float fps)
{
    public readonly ClipState _realAnimationState = realAnimationState;
    public readonly float _fps = fps;

    public void AddMixingTransform(Node transform) => _realAnimationState.AddMixingTransform(transform);

    public void AddMixingTransform(Node transform, bool recursive) => _realAnimationState.AddMixingTransform(transform, recursive);

    public void RemoveMixingTransform(Node transform) => _realAnimationState.RemoveMixingTransform(transform);
}
