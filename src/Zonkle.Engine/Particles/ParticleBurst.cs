using Zonkle.Engine.Content;

namespace Zonkle.Engine.Particles;

/// <summary>Particles thrown out at one moment of a system's time.</summary>
public sealed record ParticleBurst
{
    /// <summary>Seconds after the start, the start delay not counted; again in every round of a looping system.</summary>
    public float Time { get; init; }

    [Within(0, 1000)]
    public int Count { get; init; }
}
