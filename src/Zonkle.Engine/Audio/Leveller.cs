namespace Zonkle.Engine.Audio;

/// <summary>
/// Keeps many sounds at once no louder than one big moment may be: a rain of pegs, or a finale. A single sound passes as
/// it is, but for its very first blow.
/// </summary>
internal sealed class Leveller
{
    /// <summary>The power of the loudest moment, -14 dB, with a little room for what comes before the ear has added it up.</summary>
    private static readonly float Most = MathF.Pow(10f, -14.5f / 10f);

    /// <summary>Over this time the ear, and the limit, add up what they hear.</summary>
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
