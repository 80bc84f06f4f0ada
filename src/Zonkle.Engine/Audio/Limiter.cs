namespace Zonkle.Engine.Audio;

/// <summary>
/// Keeps peaks below full scale without a sound of its own. It looks one chunk ahead: the gain within a chunk runs in a
/// straight line between two values that are both low enough for it.
/// </summary>
internal sealed class Limiter
{
    private const float Ceiling = 0.89f;

    /// <summary>By how much the gain recovers in each chunk.</summary>
    private const float Release = 0.004f;

    private readonly float[] _waiting = new float[Mixer.ChunkFrames * 2];
    private float _waitingNeed = 1f;
    private float _gain = 1f;

    /// <summary>Takes a chunk and puts the one before it in its place.</summary>
    public void Process(Span<float> chunk)
    {
        float peak = 0f;
        foreach (float sample in chunk) peak = MathF.Max(peak, MathF.Abs(sample));
        float need = peak > Ceiling ? Ceiling / peak : 1f;
        float next = MathF.Min(MathF.Min(need, _waitingNeed), _gain + Release);
        float step = (next - _gain) / Mixer.ChunkFrames;
        for (int i = 0; i < chunk.Length; i += 2)
        {
            _gain += step;
            (chunk[i], _waiting[i]) = (_waiting[i] * _gain, chunk[i]);
            (chunk[i + 1], _waiting[i + 1]) = (_waiting[i + 1] * _gain, chunk[i + 1]);
        }
        _gain = next;
        _waitingNeed = need;
    }
}
