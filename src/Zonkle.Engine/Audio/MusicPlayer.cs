namespace Zonkle.Engine.Audio;

/// <summary>
/// Plays one section of the music over and over. Another one waits for the next beat or bar, and until it is decoded:
/// the old one fades out up to there, so that the new one begins clean and at full level.
/// </summary>
internal sealed class MusicPlayer
{
    /// <summary>
    /// This much of a section is decoded before it begins; the rest comes far faster than it is played.
    /// </summary>
    private const int LeastReady = Samples.Rate / 4;

    /// <summary>A shorter fade would click: the change then waits for the next beat or bar.</summary>
    private const int ShortestFade = Samples.Rate / 100;

    private MusicSection? _playing;
    private Samples? _samples;
    private MusicSection? _next;

    /// <summary>Frames in which the current section fades out before the next one; 0 until the fade begins.</summary>
    private int _fadeFrames;

    /// <summary>Frames since the section began, all rounds together.</summary>
    private long _position;

    // The section that still fades out after a stop, or below one that came at once.
    private Samples? _leaving;
    private long _leavingPosition;
    private int _leavingFrames;
    private int _leavingLeft;

    private volatile MusicSection? _begun;

    /// <summary>The section that began last; read by the game's thread.</summary>
    public MusicSection? Begun => _begun;

    public void Play(MusicSection section)
    {
        // A fade that has begun goes on to the same beat.
        if (_next is null) _fadeFrames = 0;
        _next = section == _playing ? null : section;
    }

    public void Stop()
    {
        _next = null;
        Leave(Samples.Rate / 10);
        _playing = null;
        _samples = null;
        _begun = null;
    }

    /// <summary>Adds what comes next to a stereo buffer.</summary>
    public void Mix(Span<float> buffer, float fromGain, float toGain)
    {
        int frames = buffer.Length / 2;
        float step = (toGain - fromGain) / frames;
        for (int at = 0; at < frames;)
        {
            int count = frames - at;
            float fade = 1f, fadeStep = 0f;
            if (_next is { } coming && coming.File.Samples is { } ready && (ready.Ready >= LeastReady || ready.Ready == ready.Frames))
            {
                long left = coming.EveryFrames > 0 && _samples is not null ? -_position % coming.EveryFrames : 0;
                if (left < 0) left += coming.EveryFrames;
                if (_fadeFrames == 0 && left < ShortestFade && coming.EveryFrames > 0 && _samples is not null) left += coming.EveryFrames;
                if (left == 0)
                {
                    Begin(coming, ready);
                }
                else
                {
                    // No stretch crosses the moment at which the next section begins.
                    count = (int)Math.Min(count, left);
                    if (_fadeFrames == 0 && left <= Math.Max(coming.FadeFrames, ShortestFade)) _fadeFrames = (int)left;
                    if (_fadeFrames > 0) (fade, fadeStep) = (MathF.Min((float)left / _fadeFrames, 1f), -1f / _fadeFrames);
                }
            }
            Span<float> part = buffer.Slice(at * 2, count * 2);
            float gain = fromGain + step * at;
            if (_samples is not null) Add(part, _samples, _position, gain * fade, step * fade + gain * fadeStep);
            _position += count;
            if (_leaving is not null) AddLeaving(part, gain);
            at += count;
        }
    }

    private void Begin(MusicSection section, Samples ready)
    {
        if (_samples is not null) Leave(section.FadeFrames);
        _playing = section;
        _samples = ready;
        _position = 0;
        _next = null;
        _begun = section;
    }

    /// <summary>What plays now fades out, unless it did already.</summary>
    private void Leave(int frames)
    {
        if (_next is { EveryFrames: > 0 } || _samples is null) return;
        _leaving = _samples;
        _leavingPosition = _position;
        _leavingFrames = _leavingLeft = Math.Max(frames, 1);
    }

    private void AddLeaving(Span<float> part, float gain)
    {
        int count = Math.Min(part.Length / 2, _leavingLeft);
        Add(part[..(count * 2)], _leaving!, _leavingPosition, gain * _leavingLeft / _leavingFrames, -gain / _leavingFrames);
        _leavingPosition += count;
        _leavingLeft -= count;
        if (_leavingLeft == 0) _leaving = null;
    }

    private static void Add(Span<float> target, Samples samples, long position, float gain, float gainStep)
    {
        int channels = samples.Channels, frame = (int)(position % samples.Frames);
        ReadOnlySpan<short> data = samples.Data;
        const float Unit = 1f / short.MaxValue;
        for (int i = 0; i < target.Length; i += 2)
        {
            int place = (frame + 1) * channels;
            target[i] += data[place] * Unit * gain;
            target[i + 1] += data[place + channels - 1] * Unit * gain;
            gain += gainStep;
            if (++frame == samples.Frames) frame = 0;
        }
    }
}
