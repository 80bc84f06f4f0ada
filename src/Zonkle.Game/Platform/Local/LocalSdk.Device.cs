/*
 * Answers the game's questions about the machine, the display and the player. One entry reads the
 * key from a pointer, picks the value with a switch and hands it back as newly allocated UTF-8
 * text.
 */
using System.Runtime.InteropServices;
using Zonkle.Game.Platform.SdkBridge;

namespace Zonkle.Game.Platform.Local;

/// <summary>What this computer is.</summary>
public static partial class LocalSdk
{
    /// <summary>
    /// The division by it drops the remainder: 8,589,934,592 bytes become 8192.
    /// </summary>
    private const long BytesPerMegabyte = 1024 * 1024;

    /// <summary>
    /// Numbers travel as text, too. HandText keeps no record of the memory it allocates, so freeing
    /// it falls to the receiver.
    /// </summary>
    private static nint TavrinBridge_ApplicationEnvironment_getParameter(nint key)
    {
        IDisplay display = EngineHost.Current.Display;
        // An unknown key gives null, which HandText turns into a 0 pointer. Density is formatted
        // invariantly, so that 1.5 doesn't become 1,5 in some languages.
        return HandText(MarshalUtility.ReadString(key) switch
        {
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_SYSTEM_NAME => RuntimeInformation.OSDescription,
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_SYSTEM_VERSION => $"{Environment.OSVersion.Version}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_MODEL => Hardware.Model,
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_MEMORY => $"{GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / BytesPerMegabyte}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DEVICE_ABIS => $"{RuntimeInformation.OSArchitecture}".ToLowerInvariant(),
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CORE_COUNT => $"{Environment.ProcessorCount}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CHIPSET => Hardware.Processor,
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_WIDTH => $"{display.Width}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_HEIGHT => $"{display.Height}",
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_DENSITY => FormattableString.Invariant($"{display.Density}"),
            TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_ANDROID_ID => ZonkleUtil.Instance.EncryptedPlayerId,
            _ => null,
        });
    }
}
