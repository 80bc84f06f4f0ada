namespace Zonkle.Engine.Audio;

/// <summary>One sound that is playing.</summary>
internal sealed class Voice
{
    /// <summary>The most parameters that can shape one sound.</summary>
    public const int MostFollowed = 4;

    /// <summary>Why a sound stands still. Releasing all sounds doesn't release one that was held by name.</summary>
    [Flags]
    public enum Hold : byte { None = 0, Named = 1, All = 2 }

    /// <summary>A sound that is held fades out first, so that it doesn't click.</summary>
    public const float HoldStep = Mixer.ChunkFrames / (0.01f * Samples.Rate);

    /// <summary>How many chunks a sound waits to be decoded; later it would come too late. Loops wait longer.</summary>
    private const int LongestWait = Samples.Rate / 2 / Mixer.ChunkFrames;

    /// <summary>The part of a sound after which only its tail is left.</summary>
    private const float TailFrom = 0.6f;

    private readonly float[] _values = new float[MostFollowed];
    private SoundFile _file = null!;

    /// <summary>Held by the voice itself, so that it can fade out after its table was unloaded.</summary>
    private Samples? _samples;
    private float _pitch;
    private float _decibels;
    private double _position;
    private float _left, _right;
    private bool _isFirst;
    private int _waitedChunks;
    private float _fade;
    private float _fadeStep;
    private float _holdGain;

    public SoundEntry? Entry { get; private set; }

    public SoundRules Rules { get; private set; } = null!;

    public int Emitter { get; set; }

    public double StartTime { get; private set; }

    public Hold Held { get; set; }

    public bool IsEnding => _fadeStep > 0f;

    /// <summary>False while it is still being decoded.</summary>
    public bool HasBegun => !_isFirst;

    /// <summary>How far the music steps back for it. It comes forward again before the sound's tail has died away.</summary>
    public float Duck => Held != Hold.None || IsEnding || (!Rules.Loop && _samples is not null && _position > _samples.Frames * TailFrom) ? 0f : Rules.Duck;

    public void Start(SoundEntry entry, SoundRules rules, SoundFile file, float pitch, float decibels, int emitter, double time)
    {
        Entry = entry;
        Rules = rules;
        _file = file;
        _samples = null;
        _pitch = pitch;
        _decibels = decibels;
        Emitter = emitter;
        StartTime = time;
        Held = Hold.None;
        _position = 0;
        _fade = 1f;
        // A loop begins in the middle of its wave: it fades in, like one that was held.
        _holdGain = rules.Loop ? 0f : 1f;
        _fadeStep = 0f;
        _isFirst = true;
        _waitedChunks = 0;
    }

    public void Free()
    {
        Entry = null;
        _samples = null;
    }

    /// <summary>Ends it within some seconds.</summary>
    public void End(float seconds)
    {
        if (Held != Hold.None) Free();
        else _fadeStep = MathF.Max(_fadeStep, Mixer.ChunkFrames / (MathF.Max(seconds, 0.005f) * Samples.Rate));
    }

    /// <summary>Takes the values that the entry's curves and its place follow, in the order of <see cref="SoundRules.Follows"/>.</summary>
    public void Follow(ReadOnlySpan<float> parameters)
    {
        for (int i = 0; i < Rules.Follows.Length; i++) _values[i] = parameters[Rules.Follows[i]];
    }

    public void Follow(int parameter, float value)
    {
        int place = Array.IndexOf(Rules.Follows, parameter);
        if (place >= 0) _values[place] = value;
    }

    /// <summary>Adds its next chunk to a stereo buffer and frees itself at its end.</summary>
    public void Mix(Span<float> buffer, float panReach)
    {
        float holdGoal = Held == Hold.None ? 1f : 0f;
        if (_holdGain == 0f && holdGoal == 0f) return;
        _samples ??= _file.Samples;
        if (_samples is null || _samples.Ready < _samples.Frames)
        {
            if (IsEnding || (!Rules.Loop && ++_waitedChunks > LongestWait)) Free();
            return;
        }

        float semitones = _pitch, gain = _decibels;
        for (int i = 0; i < Rules.Changes.Length; i++)
        {
            ParameterCurve curve = Rules.Changes[i];
            float change = curve.At(_values[Array.IndexOf(Rules.Follows, curve.Parameter)]);
            if (curve.IsPitch) semitones += change;
            else gain += change;
        }
        _fade = MathF.Max(_fade - _fadeStep, 0f);
        _holdGain += Math.Clamp(holdGoal - _holdGain, -HoldStep, HoldStep);
        float volume = Mixer.FromDecibels(gain) * _fade * _holdGain;
        (float newLeft, float newRight) = Sides(panReach);
        (newLeft, newRight) = (newLeft * volume, newRight * volume);
        if (_isFirst) (_left, _right, _isFirst) = Rules.Loop ? (0f, 0f, false) : (newLeft, newRight, false);

        float step = semitones == 0f ? 1f : MathF.Pow(2f, semitones / 12f);
        if (_samples.Channels == 1) AddMono(buffer, _samples, step, newLeft, newRight);
        else AddStereo(buffer, _samples, step, newLeft, newRight);
        (_left, _right) = (newLeft, newRight);
        if (Rules.Loop) _position %= _samples.Frames;
        if (_fade == 0f || (!Rules.Loop && _position >= EndOf(_samples))) Free();
    }

    /// <summary>As loud from the side as from the middle, and never from one side alone.</summary>
    private (float Left, float Right) Sides(float panReach)
    {
        if (Rules.Pan < 0) return (1f, 1f);
        float side = Math.Clamp(_values[0] / panReach, -1f, 1f) * 0.75f;
        (float sine, float cosine) = MathF.SinCos((side + 1f) * MathF.PI / 4f);
        return (cosine * MathF.Sqrt(2f), sine * MathF.Sqrt(2f));
    }

    private void AddMono(Span<float> buffer, Samples samples, float step, float newLeft, float newRight)
    {
        ReadOnlySpan<short> data = samples.Data;
        float l = _left, r = _right, lStep = (newLeft - _left) / Mixer.ChunkFrames, rStep = (newRight - _right) / Mixer.ChunkFrames;
        for (int i = 0; i < buffer.Length && TryGetFrame(samples, out int frame); i += 2, _position += step)
        {
            float part = (float)(_position - (int)_position);
            float value = part == 0f ? data[frame + 1] : Between(data[frame], data[frame + 1], data[frame + 2], data[frame + 3], part);
            buffer[i] += value * l * Mixer.SampleUnit;
            buffer[i + 1] += value * r * Mixer.SampleUnit;
            l += lStep;
            r += rStep;
        }
    }

    private void AddStereo(Span<float> buffer, Samples samples, float step, float newLeft, float newRight)
    {
        ReadOnlySpan<short> data = samples.Data;
        float l = _left, r = _right, lStep = (newLeft - _left) / Mixer.ChunkFrames, rStep = (newRight - _right) / Mixer.ChunkFrames;
        for (int i = 0; i < buffer.Length && TryGetFrame(samples, out int frame); i += 2, _position += step)
        {
            float part = (float)(_position - (int)_position);
            ReadOnlySpan<short> near = data.Slice(frame * 2, 8);
            buffer[i] += Between(near[0], near[2], near[4], near[6], part) * l * Mixer.SampleUnit;
            buffer[i + 1] += Between(near[1], near[3], near[5], near[7], part) * r * Mixer.SampleUnit;
            l += lStep;
            r += rStep;
        }
    }

    private bool TryGetFrame(Samples samples, out int frame)
    {
        frame = (int)_position;
        if (frame < EndOf(samples)) return true;
        if (!Rules.Loop) return false;
        _position -= samples.Frames;
        frame = (int)_position;
        return true;
    }

    /// <summary>
    /// For loops, a copy of the first frames follows the last one (<see cref="Samples.After"/>). Other sounds end a
    /// little earlier: mixed with their own start they would tick.
    /// </summary>
    private int EndOf(Samples samples) => Rules.Loop ? samples.Frames : samples.Frames - Samples.After;

    /// <summary>A curve through four samples, between the second and the third.</summary>
    private static float Between(float a, float b, float c, float d, float part) =>
        b + 0.5f * part * (c - a + part * (2f * a - 5f * b + 4f * c - d + part * (3f * (b - c) + d - a)));
}
