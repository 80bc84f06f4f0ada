using Zonkle.Engine.Particles;

namespace Zonkle.Game.Presentation;

/// <summary>Stars that swarm around the ball that set off the finale: the finale switches it on.</summary>
public sealed class SwarmEmitter : Component
{
    public override void OnEnable() => Node.Require<ParticleSystem>().Play();

    public override void OnDisable() => Get<ParticleSystem>()?.Stop();
}
