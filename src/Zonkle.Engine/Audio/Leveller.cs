namespace Zonkle.Engine.Audio;

/// <summary>
/// Keeps many sounds at once, such as a rain of pegs or the finale, no louder than a big moment may be. A single sound
/// passes unchanged, apart from its first attack.
/// </summary>
internal sealed class Leveller
{
    /// <summary>The power of the loudest moment: -14 dB, less half a decibel for what sounds before the limit takes hold.</summary>
    private static readonly float Most = MathF.Pow(10f, -14.5f / 10f);

    /// <summary>The ear adds up loudness over about this time, and so does the limit.</summary>
    private const float Seconds = 0.06f;

    private static readonly float Step = Mixer.Approach(Seconds);

    private float _power;
    private float _gain = 1f;

    public void Process(Span<float> chunk)
    {
        float sum = 0f;
        for (int i = 0; i < chunk.Length; i += 2)
        {
            float middle = (chunk[i] + chunk[i + 1]) * 0.5f;
            sum += middle * middle;
        }
        _power += (sum / Mixer.ChunkFrames - _power) * Step;
        float next = _power > Most ? MathF.Sqrt(Most / _power) : 1f;
        float step = (next - _gain) / Mixer.ChunkFrames;
        for (int i = 0; i < chunk.Length; i += 2)
        {
            _gain += step;
            chunk[i] *= _gain;
            chunk[i + 1] *= _gain;
        }
        _gain = next;
    }
}
