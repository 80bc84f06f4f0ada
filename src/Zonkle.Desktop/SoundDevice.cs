using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Zonkle.Engine.Logging;

namespace Zonkle.Desktop;

/// <summary>The machine's sound output, which may be missing.</summary>
internal static unsafe class SoundDevice
{
    public static void Open()
    {
        if (OperatingSystem.IsLinux()) QuietenSystem();
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady()) Log.Plain("There is no sound device: the game plays silently.");
    }

    public static void Close()
    {
        if (Raylib.IsAudioDeviceReady()) Raylib.CloseAudioDevice();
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
