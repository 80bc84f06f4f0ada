using System.Runtime;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Logging;

namespace Zonkle.Desktop;

/// <summary>The machine's sound output, which may be missing. It asks the game for sound on a thread of its own.</summary>
internal static unsafe class SoundDevice
{
    private static volatile SoundEngine? engine;
    private static AudioStream stream;

    /// <summary>False when there is none: then the game plays silently.</summary>
    public static bool Open()
    {
        if (OperatingSystem.IsLinux()) QuietenSystem();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady()) return true;
        Log.Plain("There is no sound device: the game plays silently.");
        return false;
    }

    public static void Play(SoundEngine source)
    {
        engine = source;
        // A full collection would be heard as a gap.
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        stream = Raylib.LoadAudioStream(SoundEngine.Rate, sizeof(float) * 8, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    public static void Close()
    {
        if (!Raylib.IsAudioDeviceReady()) return;
        if (engine is not null) Raylib.UnloadAudioStream(stream);
        engine = null;
        Raylib.CloseAudioDevice();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        var target = new Span<float>(buffer, (int)frames * 2);
        try
        {
            if (engine is { } source) source.Read(target);
            else target.Clear();
        }
        catch (Exception exception)
        {
            // An exception must not reach the system's thread, which would end the program.
            engine = null;
            target.Clear();
            Log.Exception(exception);
        }
    }

    /// <summary>The system's sound library writes some thirty lines when it finds no device.</summary>
    private static void QuietenSystem()
    {
        try
        {
            snd_lib_error_set_handler(&Ignore);
        }
        catch (DllNotFoundException)
        {
            // Other sound systems say less.
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(sbyte* file, int line, sbyte* function, int error, sbyte* format) { }

    [DllImport("libasound.so.2")]
    private static extern int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<sbyte*, int, sbyte*, int, sbyte*, void> handler);
}
