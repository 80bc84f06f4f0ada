using System.Globalization;

namespace Zonkle.Engine.Audio;

/// <summary>
/// Writes what sounds to a WAV file, in step with the game's own time, so that neither the sound device nor the speed
/// of the machine or the game changes it. A text file beside it lists every sound with its time.
/// </summary>
public sealed class SoundRecorder : IDisposable
{
    private const int HeaderBytes = 44;

    private readonly SoundEngine _engine;
    private readonly BinaryWriter _wave;
    private readonly StreamWriter _list;
    private readonly float[] _frames = new float[4096];
    private double _due;
    private long _written;

    public SoundRecorder(SoundEngine engine, string path)
    {
        _engine = engine;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        _wave = new BinaryWriter(File.Create(path));
        _list = new StreamWriter(Path.ChangeExtension(path, ".txt"));
        WriteHeader();
        engine.Journal = line => _list.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{(double)_written / SoundEngine.Rate:0.000} {line}"));
    }

    /// <summary>Adds the sound of a frame of the game.</summary>
    public void Advance(double seconds)
    {
        _engine.FinishLoading();
        _due += seconds * SoundEngine.Rate;
        while (_due >= 1.0)
        {
            int count = Math.Min((int)_due, _frames.Length / 2);
            Span<float> part = _frames.AsSpan(0, count * 2);
            _engine.Read(part);
            foreach (float sample in part) _wave.Write((short)Math.Clamp(sample * short.MaxValue, short.MinValue, short.MaxValue));
            _due -= count;
            _written += count;
        }
    }

    public void Dispose()
    {
        _engine.Journal = null;
        _list.Dispose();
        _wave.Seek(0, SeekOrigin.Begin);
        WriteHeader();
        _wave.Dispose();
    }

    private void WriteHeader()
    {
        const short Channels = 2, Bits = 16, FrameBytes = Channels * Bits / 8;
        int bytes = (int)Math.Min(_written * FrameBytes, int.MaxValue - HeaderBytes);
        _wave.Write("RIFF"u8);
        _wave.Write(HeaderBytes - 8 + bytes);
        _wave.Write("WAVEfmt "u8);
        _wave.Write(16);
        _wave.Write((short)1);
        _wave.Write(Channels);
        _wave.Write(SoundEngine.Rate);
        _wave.Write(SoundEngine.Rate * FrameBytes);
        _wave.Write(FrameBytes);
        _wave.Write(Bits);
        _wave.Write("data"u8);
        _wave.Write(bytes);
    }
}
