/*
 * Runs particle systems through simulated time and checks how many particles live, where they are
 * and what running costs. Make puts a system on a node of its own, the test lets time pass with
 * Run, and the result is read from Count or copied into the shared buffer by GetParticles.
 * Expected counts follow from rate, bursts, lifetime and elapsed time, so changing one of these
 * numbers means working out the others again.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Particles;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Particles;

public sealed class ParticleSystemTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly Particle[] _living = new Particle[200];

    public void Dispose() => _content.Dispose();

    [Fact]
    public void Flow_and_bursts_come_at_their_times_and_the_system_ends_with_its_last_particle()
    {
        ParticleSystem system = Make(s =>
        {
            s.StartDelay = 0.5f;
            s.Duration = 1f;
            s.Rate = 10f;
            s.Bursts = [new ParticleBurst { Count = 5 }, new ParticleBurst { Time = 0.5f, Count = 7 }];
            s.Lifetime = new Vector2(2f, 2f);
        });
        // Emission starts at 0.5 s. At 0.6 s there are the first burst of 5 and 0.1 s of flow at
        // 10 a second, which is 1. At 2.1 s emission is over, but the oldest particle lives until
        // 2.5 s, so 5 + 7 + 10 are there. The last ones die by 3.5 s, well before the final check
        // at 4.1 s.
        _content.Run(0.45f);
        Assert.Equal(0, system.Count);
        _content.Run(0.15f);
        Assert.Equal(5 + 1, system.Count);
        _content.Run(1.5f);
        Assert.Equal(5 + 7 + 10, system.Count);
        Assert.True(system.IsPlaying);
        _content.Run(2f);
        Assert.Equal((0, false), (system.Count, system.IsPlaying));
    }

    [Fact]
    public void Emission_off_leaves_only_what_is_asked_for_by_number()
    {
        ParticleSystem system = Make(s => (s.Rate, s.Looping, s.Emission, s.MaxParticles, s.Speed) = (50f, true, false, 8, Vector2.Zero));
        _content.Run(0.2f);
        Assert.Equal(0, system.Count);
        system.Emit(5);
        // Ten are asked for, but MaxParticles caps the count at 8.
        system.Emit(5);
        Assert.Equal(8, system.Count);

        int count = system.GetParticles(_living);
        for (int i = 0; i < count; i++)
        {
            _living[i].Position = new Vector3(i, 0f, 0f);
            // A negative remaining lifetime ends a particle at the next step. Numbers 0 to 2 stay,
            // in their order, and with no speed they keep the X given here.
            if (i >= 3) _living[i].RemainingLifetime = -1f;
        }
        system.SetParticles(_living.AsSpan(0, count));
        _content.Run(0.02f);
        Assert.Equal(3, system.GetParticles(_living));
        Assert.Equal(2f, _living[2].Position.X);
    }

    [Fact]
    public void Actions_reach_child_systems_that_are_switched_off()
    {
        ParticleSystem system = Make(s => s.Rate = 10f);
        Node child = _content.Host.Scenes.Create("Child", system.Node);
        ParticleSystem below = child.Add<ParticleSystem>(s => s.Rate = 10f);
        _content.Run(0.5f);
        child.SetActive(false);
        // Switching the child off keeps its particles, so Clear has something to remove there.
        Assert.True(below.Count > 0);
        system.Clear();
        Assert.Equal(0, below.Count + system.Count);
        system.Stop();
        child.SetActive(true);
        _content.Run(0.05f);
        Assert.Equal(0, system.Count);
    }

    [Fact]
    public void Switched_on_again_a_system_begins_anew()
    {
        ParticleSystem system = Make(s => (s.Bursts, s.MaxParticles, s.Lifetime) = ([new ParticleBurst { Count = 1 }], 1, Vector2.One));
        // The burst's particle would die at 1 s and it also fills the only place. A count of 1 at
        // 1.4 s thus needs both: the old particle gone and the burst fired again.
        _content.Run(0.9f);
        system.Node.SetActive(false);
        system.Node.SetActive(true);
        _content.Run(0.5f);
        Assert.Equal(1, system.Count);
    }

    [Fact]
    public void In_the_world_a_moving_system_leaves_an_even_trail()
    {
        ParticleSystem system = Make(s => (s.InWorld, s.RatePerUnit, s.Speed, s.Lifetime) = (true, 10f, Vector2.Zero, new Vector2(9f, 9f)));
        for (int i = 1; i <= 4; i++)
        {
            // The node jumps a whole unit between frames, and the ten particles due for it must be
            // spread along the way. Four units give 40 particles at 0.1, 0.2 and so on up to 4.0,
            // oldest first.
            system.Node.Position = new Vector3(i, 0f, 0f);
            _content.Run(1f / 60f);
        }
        Assert.Equal(40, system.GetParticles(_living));
        for (int i = 0; i < 40; i++) Assert.Equal((i + 1) * 0.1f, _living[i].Position.X, 3);
    }

    [Fact]
    public void Running_allocates_nothing_and_leaves_the_rules_random_numbers_alone()
    {
        // A second host with the same settings tells the first number that the game's own source
        // will draw. Had the effects drawn from that source, the last check would find a later
        // number.
        float expected = new EngineHost(_content.Host.Settings).Random.Value;
        _content.Host.Scenes.Create("Camera").Add<Camera>();
        Make(s => (s.Rate, s.Looping, s.Sprites) = (10f, true, ["ring"]));
        Make(s =>
        {
            (s.Rate, s.Looping, s.Sprites) = (200f, true, ["star"]);
            s.Bursts = [new ParticleBurst { Count = 20 }];
        });
        _content.Run(2f);
        // The runtime itself may allocate something once, when it compiles a method anew.
        Assert.Contains(0, Enumerable.Range(0, 3).Select(_ => AllocatedWhileRunning()));
        Assert.Equal(expected, _content.Host.Random.Value);
    }

    /// <summary>
    /// Counts what this thread allocates, which is enough because the frames run on it. The caller
    /// has already let the effects run for two seconds, so what they set up at the start is not
    /// counted.
    /// </summary>
    private long AllocatedWhileRunning()
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        _content.Run(2f);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private ParticleSystem Make(Action<ParticleSystem> setUp) => _content.Host.Scenes.Create("Effect").Add(setUp);
}
