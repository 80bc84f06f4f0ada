using Zonkle.Engine.Particles;

namespace Zonkle.Game.Presentation;

/// <summary>A swarm of sparks that chases something, usually the object it is on. The finale switches it on.</summary>
public sealed class SwarmingEmitter : Component
{
    private const int ParticlesOfABoid = 2;

    /// <summary>How often the swarm moves in a frame: it lives faster than the game.</summary>
    private const int RunsAFrame = 3;

    [Within(0, 50)]
    public int flockSize = 8;

    /// <summary>They start on a circle of this radius, and fly outwards.</summary>
    [Within(0.01, 10)]
    public float startRadius = 0.5f;

    [Within(0, 50)]
    public float velocityScale = 1f;

    public Flock flock = new();

    /// <summary>Drawn at every member of the swarm.</summary>
    public Template particleTemplate = null!;

    private ParticleSystem? _particles;

    public override void OnUpdate()
    {
        if (_particles is null)
        {
            Init();
            return;
        }
        for (int i = 0; i < flock.boids.Count; i++)
        {
            _particles.Node.Position = flock.boids[i].location;
            _particles.Emit(ParticlesOfABoid);
        }
        for (int run = 0; run < RunsAFrame; run++) flock.Run(Clock.Delta);
    }

    private void Init()
    {
        flock.followTarget ??= Node;
        for (int i = 0; i < flockSize; i++)
        {
            (float sine, float cosine) = MathF.SinCos(2f * MathF.PI * i / flockSize);
            var offset = new Vector3(startRadius * cosine, startRadius * sine, flock.zCoordinate);
            flock.AddBoid(Node.Position + offset, offset * (velocityScale / startRadius));
        }
        // Not on the swarm's own object: when that goes, the last sparks die down where they are.
        _particles = particleTemplate.Instantiate<ParticleSystem>(Managers.objectRegistry.levelObjects);
    }
}
