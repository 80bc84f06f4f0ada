using Zonkle.Engine.Particles;

namespace Zonkle.Game.Board.Pools;

/// <summary>A pooled effect that goes back when its particles have had their time.</summary>
public sealed class PoolObjectParticleEffect : PoolObject
{
    private ParticleSystem _particleSystem = null!;

    public override void OnCreate() => _particleSystem = Node.Require<ParticleSystem>();

    public override void OnEnable()
    {
        _particleSystem.Emission = true;
        this.InvokeAsync(_particleSystem.Duration, ReturnToPool);
    }

    public override void OnDisable()
    {
        _particleSystem.Emission = false;
        _particleSystem.Clear();
        // Switched off with the peg that carries it, it would be lost, or play again when the peg comes back.
        if (Node.Alive() is not null) ReturnToPool();
    }
}
