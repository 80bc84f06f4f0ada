using NVorbis;

namespace Zonkle.Engine.Audio;

/// <summary>
/// A decoded sound, 16 bits a sample. It can be played while it is still being decoded, which is some hundred times as
/// fast. Whoever plays it holds on to it, so it may be unloaded at any time.
/// </summary>
internal sealed class Samples
{
    public const int Rate = 44100;

    /// <summary>
    /// Frames copied from the other end to before the first and after the last one, so that reading between frames
    /// needs no test for the ends.
    /// </summary>
    public const int Before = 1, After = 2;

    private const int PieceFrames = 8192;

    private readonly short[] _data;
    private volatile int _ready;

    private Samples(int frames, int channels)
    {
        Frames = frames;
        Channels = channels;
        _data = new short[(Before + frames + After) * channels];
    }

    public int Frames { get; }

    public int Channels { get; }

    /// <summary>How many frames can be played already.</summary>
    public int Ready => _ready;

    /// <summary>The samples, beginning with the extra frame before the first one.</summary>
    public ReadOnlySpan<short> Data => _data;

    /// <summary>Decodes a file. <paramref name="take"/> gets the samples as soon as there is something to play.</summary>
    public static void Load(string path, Action<Samples> take)
    {
        using var reader = new VorbisReader(path);
        if (reader.SampleRate != Rate || reader.Channels > 2) throw new InvalidDataException($"'{path}' has {reader.SampleRate} frames a second and {reader.Channels} channels: make it {Rate}, mono or stereo.");
        var samples = new Samples((int)reader.TotalSamples, reader.Channels);
        float[] piece = new float[PieceFrames * samples.Channels];
        int written = 0;
        do
        {
            int count = samples.Read(reader, piece, written);
            if (count == 0) break;
            written += count;
            if (written < samples.Frames) samples._ready = written;
            if (written == count) take(samples);
        }
        while (written < samples.Frames);
        samples.Close();
    }

    private int Read(VorbisReader reader, float[] piece, int at)
    {
        int wanted = Math.Min(piece.Length, (Frames - at) * Channels);
        int count = reader.ReadSamples(piece, 0, wanted);
        Span<short> target = _data.AsSpan((Before + at) * Channels, count);
        for (int i = 0; i < target.Length; i++) target[i] = (short)Math.Clamp(piece[i] * short.MaxValue, short.MinValue, short.MaxValue);
        return count / Channels;
    }

    private void Close()
    {
        _data.AsSpan(Frames * Channels, Before * Channels).CopyTo(_data);
        _data.AsSpan(Before * Channels, Math.Min(After, Frames) * Channels).CopyTo(_data.AsSpan((Before + Frames) * Channels));
        _ready = Frames;
    }
}
