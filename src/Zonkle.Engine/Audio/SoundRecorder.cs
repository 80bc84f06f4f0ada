using System.Globalization;

namespace Zonkle.Engine.Audio;

/// <summary>
/// Writes what sounds to a WAV file, in step with the game's own time: no sound device, slow machine or fast game changes
/// it. A text file beside it lists every sound with its time.
/// </summary>
public sealed class SoundRecorder : IDisposable
{
    private const int HeaderBytes = 44;

    private readonly SoundEngine engine;
    private readonly BinaryWriter wave;
    private readonly StreamWriter list;
    private readonly float[] frames = new float[4096];
    private double due;
    private long written;

    public SoundRecorder(SoundEngine engine, string path)
    {
        this.engine = engine;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        wave = new BinaryWriter(File.Create(path));
        list = new StreamWriter(Path.ChangeExtension(path, ".txt"));
        WriteHeader();
        engine.Journal = line => list.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{(double)written / SoundEngine.Rate:0.000} {line}"));
    }

    /// <summary>Adds the sound of a frame of the game.</summary>
    public void Advance(double seconds)
    {
        engine.FinishLoading();
        due += seconds * SoundEngine.Rate;
        while (due >= 1.0)
        {
            int count = Math.Min((int)due, frames.Length / 2);
            Span<float> part = frames.AsSpan(0, count * 2);
            engine.Read(part);
            foreach (float sample in part) wave.Write((short)Math.Clamp(sample * short.MaxValue, short.MinValue, short.MaxValue));
            due -= count;
            written += count;
        }
    }

    public void Dispose()
    {
        engine.Journal = null;
        list.Dispose();
        wave.Seek(0, SeekOrigin.Begin);
        WriteHeader();
        wave.Dispose();
    }

    private void WriteHeader()
    {
        const short Channels = 2, Bits = 16, FrameBytes = Channels * Bits / 8;
        int bytes = (int)Math.Min(written * FrameBytes, int.MaxValue - HeaderBytes);
        wave.Write("RIFF"u8);
        wave.Write(HeaderBytes - 8 + bytes);
        wave.Write("WAVEfmt "u8);
        wave.Write(16);
        wave.Write((short)1);
        wave.Write(Channels);
        wave.Write(SoundEngine.Rate);
        wave.Write(SoundEngine.Rate * FrameBytes);
        wave.Write(FrameBytes);
        wave.Write(Bits);
        wave.Write("data"u8);
        wave.Write(bytes);
    }
}
