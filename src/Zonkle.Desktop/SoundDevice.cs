using System.ComponentModel;
using System.Diagnostics;
using System.Runtime;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Logging;
using static SDL.SDL3;

namespace Zonkle.Desktop;

/// <summary>
/// The machine's sound output. There may be none until the player switches his headphones on, while the game runs
/// already. SDL follows when the system changes to another output, and asks the game for sound on a thread of its own.
/// </summary>
internal static unsafe class SoundDevice
{
    /// <summary>What the device asks for at a time: a good hundredth of a second, half of what SDL would choose.</summary>
    private const int BufferFrames = 512;

    private const int ServerMilliseconds = 1000;

    /// <summary>Between two looks for an output, while there is none.</summary>
    private const int MillisecondsBetweenLooks = 5000;

    private static readonly float[] Buffer = new float[BufferFrames * 2];
    private static volatile SoundEngine? _engine;
    private static SDL_AudioStream* _stream;
    private static Process? _request;
    private static long _nextLook;

    /// <summary>
    /// Makes sure that a PulseAudio server always has an output: SDL crashes when the last one disappears, or when
    /// there never was one. Most servers keep a silent output for such times and refuse a second; the others get it
    /// here, and keep it. The answer comes while the window opens, or <see cref="Start"/> waits for it. The program is
    /// called by its full path, since a bare name would be looked for in the current folder first.
    /// </summary>
    public static void Prepare()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _request = Process.Start(new ProcessStartInfo("/usr/bin/pactl", ["load-module", "module-always-sink"]) { RedirectStandardOutput = true, RedirectStandardError = true });
        }
        catch (Win32Exception)
        {
            // Where this program is missing there is hardly a server.
        }
    }

    /// <summary>False when the system knows no sound at all: then the game plays silently.</summary>
    public static bool Start()
    {
        _request?.WaitForExit(ServerMilliseconds);
        // Otherwise PulseAudio gets only one buffer of sound ahead, too little on a busy machine: gaps were heard.
        SDL_setenv_unsafe("PULSE_LATENCY_MSEC"u8, "25"u8, 0);
        // Without sound cards only a server can play, and ALSA and PipeWire would complain about all that they miss.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd")) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pulseaudio"u8);
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return true;
        Log.Plain("There is no sound device: the game plays silently.");
        return false;
    }

    public static void Play(SoundEngine source)
    {
        _engine = source;
        // A full collection would be heard as a gap.
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        Open();
    }

    /// <summary>While there is no output the sound runs on unheard, so that music and loops are where they belong once one comes.</summary>
    public static void Advance(double seconds)
    {
        if (_stream != null || _engine is not { } source) return;
        source.Read(stackalloc float[(int)(seconds * SoundEngine.Rate) * 2]);
        if (Environment.TickCount64 >= _nextLook) Open();
    }

    public static void Close()
    {
        if (_stream != null) SDL_DestroyAudioStream(_stream);
        _stream = null;
        _engine = null;
    }

    private static void Open()
    {
        _nextLook = Environment.TickCount64 + MillisecondsBetweenLooks;
        // For PulseAudio this size changes nothing that is heard, since it goes by the latency set above. But when its
        // server ends, SDL may write as much sound as that latency takes into a buffer of this size, and beyond the end
        // of a small one.
        int frames = SDL_GetCurrentAudioDriver() == "pulseaudio" ? BufferFrames * 16 : BufferFrames;
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, $"{frames}");
        var wanted = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = SoundEngine.Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &wanted, &Fill, 0);
        if (_stream != null) SDL_ResumeAudioStreamDevice(_stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint unused, SDL_AudioStream* target, int bytes, int total)
    {
        try
        {
            for (int missing = bytes / sizeof(float); missing > 0 && _engine is { } source; missing -= Buffer.Length)
            {
                Span<float> part = Buffer.AsSpan(0, Math.Min(missing, Buffer.Length));
                source.Read(part);
                fixed (float* first = part) SDL_PutAudioStreamData(target, (nint)first, part.Length * sizeof(float));
            }
        }
        catch (Exception exception)
        {
            // An exception must not reach the system's thread, which would end the program.
            _engine = null;
            Log.Exception(exception);
        }
    }
}
