/*
 * Answers the game's questions about the computer, each asked by a key and answered as text. Call
 * finds getParameter by its full name in LocalSdk before it would look into Application, and
 * translates the texts between the library's form and strings. Nothing is kept between calls: the
 * switch works out just the value that is asked for.
 */
using System.Runtime.InteropServices;
using Zonkle.Engine.Graphics;

namespace Zonkle.Services.Local;

/// <summary>What this computer is.</summary>
public static partial class LocalSdk
{
    /// <summary>
    /// The division drops the remainder: 8,589,934,592 bytes give "8192".
    /// </summary>
    private const long BytesPerMegabyte = 1024 * 1024;

    private static string? TavrinBridge_ApplicationEnvironment_getParameter(string? key)
    {
        IDisplay display = EngineHost.Current.Display;
        // An unknown key, or null, gives null, which Call passes on as no answer. Density is
        // written invariantly, so that 1.5 doesn't become "1,5" in some cultures. The memory is
        // what the garbage collector counts as available, which a limit on the process can make
        // less than what is installed.
        return key switch
        {
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_SYSTEM_NAME => RuntimeInformation.OSDescription,
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_SYSTEM_VERSION => $"{Environment.OSVersion.Version}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_MODEL => Hardware.Model,
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_MEMORY => $"{GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / BytesPerMegabyte}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_ABIS => $"{RuntimeInformation.OSArchitecture}".ToLowerInvariant(),
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CORE_COUNT => $"{Environment.ProcessorCount}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CHIPSET => Hardware.Processor,
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_WIDTH => $"{display.ScreenWidth}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_HEIGHT => $"{display.ScreenHeight}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_DENSITY => FormattableString.Invariant($"{display.Density}"),
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_ANDROID_ID => ZonkleUtil.Instance.EncryptedPlayerId,
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_PLATFORM => "desktop",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_LANGUAGE => Platform.GetCurrentLanguage(),
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_LOCALE => Platform.GetCurrentLocale(),
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_COUNTRY_CODE => Platform.GetCountryShortCode(),
            _ => null,
        };
    }
}
