using System.Numerics;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Particles;

/// <summary>
/// Throws out sprites that live for a moment. It starts whenever its node is switched on, draws only from the
/// decoration's random numbers, and allocates nothing while it runs. Pairs of numbers are the least and the most.
/// </summary>
public sealed partial class ParticleSystem : Renderer, IAnimated
{
    /// <summary>The time of a system that throws out nothing by itself.</summary>
    private const float Stopped = float.PositiveInfinity;

    private Particle[] _particles = [];
    private float _time = Stopped;
    private float _owed;
    private Vector3 _lastPlace;

    // When

    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Seconds in which it throws out particles, once or, when looping, again and again.</summary>
    [Within(0.01, 3600)]
    public float Duration { get; set; } = 1f;

    [Within(0, 60)]
    public float StartDelay { get; set; }

    public bool Looping { get; set; }

    /// <summary>Starts as if it had run for one duration already; for snow that falls when a scene opens.</summary>
    public bool Prewarm { get; set; }

    // How many

    /// <summary>Switches the flow and the bursts on and off; living particles go on.</summary>
    public bool Emission { get; set; } = true;

    /// <summary>Particles a second.</summary>
    [Within(0, 2000)]
    public float Rate { get; set; }

    /// <summary>Particles for each unit that the system moves in the world; for trails.</summary>
    [Within(0, 200)]
    public float RatePerUnit { get; set; }

    public List<ParticleBurst> Bursts { get; set; } = [];

    /// <summary>No more than these live at a time.</summary>
    [Within(1, 5000)]
    public int MaxParticles { get; set; } = 100;

    // Where from

    /// <summary>Particles stay where they are when the node moves.</summary>
    public bool InWorld { get; set; }

    /// <summary>Half the width and height of the ellipse that particles come from.</summary>
    public Vector2 Area { get; set; }

    /// <summary>Particles start on the rim of the area instead of anywhere in it.</summary>
    public bool FromRim { get; set; }

    /// <summary>The middle direction in degrees: 0 right, 90 up.</summary>
    public float Direction { get; set; } = 90f;

    /// <summary>Degrees of the fan around the direction; 360 for all round.</summary>
    [Within(0, 360)]
    public float Spread { get; set; } = 360f;

    /// <summary>Particles fly away from the middle of the area instead of along the direction.</summary>
    public bool Outward { get; set; }

    // Each particle at its start

    public Vector2 Lifetime { get; set; } = Vector2.One;

    /// <summary>Units a second.</summary>
    public Vector2 Speed { get; set; } = Vector2.One;

    /// <summary>1 is the size at which the sprite was drawn.</summary>
    public Vector2 StartSize { get; set; } = Vector2.One;

    public Vector2 Angle { get; set; }

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>Turns a second about an upright axis.</summary>
    public Vector2 Tumble { get; set; }

    /// <summary>Multiplied with one of <see cref="Tints"/>, for all particles to come.</summary>
    public Color StartColor { get; set; } = Color.White;

    /// <summary>Each particle takes one of these.</summary>
    public List<Color> Tints { get; set; } = [];

    /// <summary>Each particle takes one of these.</summary>
    public List<string> Sprites { get; set; } = [];

    // Over its life

    /// <summary>Downward pull in units a second squared.</summary>
    public float Gravity { get; set; }

    /// <summary>Share of its speed that a particle loses in a second, roughly; 0 for none.</summary>
    [Within(0, 20)]
    public float Drag { get; set; }

    /// <summary>Drifts from side to side: units, and times a second.</summary>
    public Vector2 Sway { get; set; }

    /// <summary>Colours from birth to death, evenly spaced.</summary>
    public List<Color> Colors { get; set; } = [];

    /// <summary>Factors on the size from birth to death, evenly spaced.</summary>
    public List<float> Sizes { get; set; } = [];

    /// <summary>Sprites point where they fly; Angle is added.</summary>
    public bool AlongFlight { get; set; }

    public Blend Blend { get; set; }

    // State

    /// <summary>True from Play until the last particle is gone.</summary>
    public bool IsPlaying { get; private set; }

    public int Count { get; private set; }

    public override void OnEnable()
    {
        Host.Service<AnimationService>().Add(this);
        if (!PlayAutomatically) return;
        // Whatever was in the air when the node was switched off would hang there again, and take the new ones' place.
        Count = 0;
        Start();
    }

    public override void OnDisable() => Host.Service<AnimationService>().Remove(this);

    // Actions; each reaches the systems below this one as well, inactive ones included

    public void Play() => ForAll(static system => system.Start());

    /// <summary>Throws out no more; what lives lives on.</summary>
    public void Stop() => ForAll(static system => system._time = Stopped);

    public void Clear() => ForAll(static system => system.Count = 0);

    /// <summary>Throws out particles now, whatever the emission switch says.</summary>
    public void Emit(int count)
    {
        IsPlaying = true;
        _lastPlace = Node.Position;
        for (; count > 0; count--) Add(1f);
    }

    /// <summary>Copies the living particles out, oldest first, and tells how many there were.</summary>
    public int GetParticles(Span<Particle> target)
    {
        int count = Math.Min(Count, target.Length);
        _particles.AsSpan(0, count).CopyTo(target);
        return count;
    }

    /// <summary>Puts particles in the place of the living ones.</summary>
    public void SetParticles(ReadOnlySpan<Particle> source)
    {
        Reserve();
        Count = Math.Min(source.Length, _particles.Length);
        source[..Count].CopyTo(_particles);
    }

    private void ForAll(Action<ParticleSystem> action)
    {
        foreach (ParticleSystem system in Node.GetAllBelow<ParticleSystem>(includeInactive: true)) action(system);
    }

    private void Start()
    {
        Reserve();
        _time = -StartDelay;
        _owed = 0f;
        IsPlaying = true;
        _lastPlace = Node.Position;
        if (!Prewarm) return;
        const float step = 1f / 15f;
        for (float done = 0f; done < Duration; done += step) ((IAnimated)this).Advance(step);
    }

    private void Reserve()
    {
        if (_particles.Length != MaxParticles) Array.Resize(ref _particles, MaxParticles);
        Count = Math.Min(Count, MaxParticles);
    }
}
