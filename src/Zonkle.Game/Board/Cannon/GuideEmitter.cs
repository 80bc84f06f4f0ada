/*
 * Spreads sparks along the cannon's simulated path while a super guide is set. Each frame OnUpdate
 * hands the path to UpdatePath, which tops up the particle system, moves the sparks to their steps
 * of the path and writes them back. The first such call creates the system and draws random
 * places, which then stay fixed, so that the sparks follow the path without jumping about.
 */
using Zonkle.Engine.Particles;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>Lets the long guide of a Master's power sparkle along its path.</summary>
public sealed class GuideEmitter : Component
{
    [Within(1, 1000)]
    public int maxParticles = 100;

    public Template particleSystemPrefab = null!;

    /// <summary>Width of the band in which the sparks lie, in world units.</summary>
    [Within(0, 10)]
    public float pathWidth = 0.3f;

    /// <summary>Steps of the path from one spark to the next.</summary>
    [Within(0.01, 100)]
    public float particleSpacing = 1f;

    public float particlesZOffset = 0.5f;

    private Particle[] _particles = [];
    private ParticleOffset[] _particleOffsets = [];
    private ParticleSystem? _masterPowerParticles;

    /// <summary>The fixed place of a spark: a step of the path, and how far beside it.</summary>
    private readonly record struct ParticleOffset(int SimulationPathIndex, Vector3 Offset);

    public override void OnUpdate()
    {
        // Once the guide is gone, sparks already out are no longer moved or ended from here.
        if (Managers.masterPowersManager.superGuide is not null) UpdatePath(Managers.objectRegistry.activeShooter.GetSimulationPath());
    }

    public void UpdatePath(List<DromVector2> simulationPath)
    {
        ParticleSystem system = _masterPowerParticles ??= Init();
        // A path of 50 points with a spacing of 2 wants 25 sparks.
        int wanted = Math.Min(maxParticles, (int)(simulationPath.Count / particleSpacing));
        if (system.Count < wanted) system.Emit(wanted - system.Count);
        int count = system.GetParticles(_particles);
        for (int i = 0; i < count; i++)
        {
            ref Particle particle = ref _particles[i];
            if (i >= wanted)
            {
                // When the path gets shorter, a spent lifetime ends the sparks that are too many.
                particle.RemainingLifetime = -1f;
                continue;
            }
            ParticleOffset place = _particleOffsets[i];
            // Spark i belongs to step (i + 1) * spacing, so the last can point just past the end:
            // with 50 points and a spacing of 2, spark 24 has step 50 and stays where it is.
            if (place.SimulationPathIndex >= simulationPath.Count) continue;
            DromVector2 point = simulationPath[place.SimulationPathIndex];
            particle.Position = new Vector3(point.x + place.Offset.X, point.y + place.Offset.Y, particle.Position.Z);
        }
        system.SetParticles(_particles.AsSpan(0, count));
    }

    private ParticleSystem Init()
    {
        Node node = particleSystemPrefab.Instantiate(Node);
        node.Position = node.Position with { Z = Node.Position.Z + particlesZOffset };
        ParticleSystem system = node.Require<ParticleSystem>();
        system.MaxParticles = maxParticles;
        // Both arrays are as long as the system's limit, since one index links a particle to its
        // place.
        _particles = new Particle[maxParticles];
        _particleOffsets = new ParticleOffset[maxParticles];
        float sum = 0f;
        for (int i = 0; i < maxParticles; i++)
        {
            sum += particleSpacing;
            // A width of 0.3 gives offsets from -0.15 to 0.15, so the path runs through the middle
            // of the band.
            float x = DecorRandom.Range(0f, pathWidth) - pathWidth / 2f;
            float y = DecorRandom.Range(0f, pathWidth) - pathWidth / 2f;
            _particleOffsets[i] = new ParticleOffset((int)sum, new Vector3(x, y, 0f));
        }
        return system;
    }
}
