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

    /// <summary>A shorter fade from full volume would click: the change then waits for the next beat or bar.</summary>
    private const int ShortestFade = Samples.Rate / 100;

    /// <summary>How long the music takes to fade out when it stops, or to come back when a change was taken back.</summary>
    private const int UsualFade = Samples.Rate / 10;

    private MusicSection? _playing;
    private Samples? _samples;
    private MusicSection? _next;

    /// <summary>
    /// How loud the current section is, from 0 to 1. Every fade begins from here, so that a change in the middle of
    /// another one makes no jump.
    /// </summary>
    private float _volume;

    /// <summary>Frames since the section began, all rounds together.</summary>
    private long _position;

    // The section that still fades out after a stop, or below one that came at once.
    private Samples? _leaving;
    private long _leavingPosition;
    private float _leavingVolume;
    private int _leavingLeft;

    private volatile MusicSection? _begun;

    /// <summary>The section that began last; read by the game's thread.</summary>
    public MusicSection? Begun => _begun;

    public void Play(MusicSection section) => _next = section == _playing ? null : section;

    public void Stop()
    {
        _next = null;
        Leave(UsualFade);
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
            long left = long.MaxValue;
            if (_next is { } coming && coming.File.Samples is { } ready && (ready.Ready >= LeastReady || ready.Ready == ready.Frames))
            {
                int every = _samples is null ? 0 : coming.EveryFrames;
                left = every == 0 ? 0 : (every - _position % every) % every;
                if (left < (int)(_volume * ShortestFade)) left += every;
                // No stretch crosses the moment at which the next section begins.
                if (left == 0) Begin(coming, ready);
                else count = (int)Math.Min(count, left);
            }
            bool isFading = _next is { } next && left <= Math.Max(next.FadeFrames, ShortestFade);
            float volume = isFading ? Fade(_volume, left, count) : MathF.Min(_volume + (float)count / UsualFade, 1f);
            Span<float> part = buffer.Slice(at * 2, count * 2);
            float gain = fromGain + step * at;
            if (_samples is not null) Add(part, _samples, _position, gain * _volume, step * _volume + gain * (volume - _volume) / count);
            _volume = volume;
            _position += count;
            if (_leaving is not null) AddLeaving(part, gain);
            at += count;
        }
    }

    private void Begin(MusicSection section, Samples ready)
    {
        Leave(section.FadeFrames);
        _playing = section;
        _samples = ready;
        _position = 0;
        _volume = 1f;
        _next = null;
        _begun = section;
    }

    /// <summary>What plays now fades out, unless it did already.</summary>
    private void Leave(int frames)
    {
        if (_samples is null || _volume == 0f) return;
        _leaving = _samples;
        _leavingPosition = _position;
        _leavingVolume = _volume;
        _leavingLeft = Math.Max(frames, 1);
    }

    private void AddLeaving(Span<float> part, float gain)
    {
        int count = Math.Min(part.Length / 2, _leavingLeft);
        float volume = Fade(_leavingVolume, _leavingLeft, count);
        Add(part[..(count * 2)], _leaving!, _leavingPosition, gain * _leavingVolume, gain * (volume - _leavingVolume) / count);
        _leavingVolume = volume;
        _leavingPosition += count;
        _leavingLeft -= count;
        if (_leavingLeft == 0) _leaving = null;
    }

    /// <summary>The volume after some of the frames that are left until silence.</summary>
    private static float Fade(float volume, long left, int count) => volume * (left - count) / left;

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
