/*
 * Starts the ring's animation each time the object is enabled, using an animator that is looked up
 * once, at creation.
 */
using Zonkle.Engine.Animation;

namespace Zonkle.Game.Board.Pools;

/// <summary>A pooled ring that pulses around a peg.</summary>
public sealed class PoolObjectPegPulse : PoolObject
{
    private SpriteAnimator _animator = null!;

    /// <summary>
    /// Inactive nodes are searched too, so the animator may sit on a child that starts switched
    /// off.
    /// </summary>
    public override void OnCreate() => _animator = Node.GetBelow<SpriteAnimator>(includeInactive: true)
        ?? throw new InvalidOperationException($"'{Node.Path}' needs a SpriteAnimator on it or below.");

    public override void OnEnable() => _animator.Play();
}
