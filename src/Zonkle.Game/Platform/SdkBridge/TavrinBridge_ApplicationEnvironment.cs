/*
 * Looks up one device fact at a time in the platform's library, by a text key. GetParameter lends
 * the key, calls the entry and takes over the text that comes back; the constants are keys for it,
 * but it passes on whatever text it gets. The object keeps no state, so GetComponent can simply
 * make a new one at each call.
 */
namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>What the platform's library knows of the device.</summary>
public sealed class TavrinBridge_ApplicationEnvironment
{
    // Keys for GetParameter

    public const string TAVRIN_PARAMETER_SYSTEM_NAME = "systemName";
    public const string TAVRIN_PARAMETER_SYSTEM_VERSION = "systemVersion";
    public const string TAVRIN_PARAMETER_DEVICE_MODEL = "deviceModel";
    public const string TAVRIN_PARAMETER_DEVICE_PRODUCT = "deviceProduct";
    public const string TAVRIN_PARAMETER_DEVICE_MANUFACTURER = "deviceManufacturer";
    public const string TAVRIN_PARAMETER_DEVICE_CODENAME = "deviceCodename";
    public const string TAVRIN_PARAMETER_DEVICE_MEMORY = "deviceMemory";
    public const string TAVRIN_PARAMETER_DEVICE_ABIS = "deviceAbis";
    public const string TAVRIN_PARAMETER_CPU_CORE_COUNT = "cpuCoreCount";
    public const string TAVRIN_PARAMETER_CPU_CHIPSET = "cpuChipset";
    public const string TAVRIN_PARAMETER_DISPLAY_WIDTH = "displayWidth";
    public const string TAVRIN_PARAMETER_DISPLAY_HEIGHT = "displayHeight";
    public const string TAVRIN_PARAMETER_DISPLAY_DENSITY = "displayDensity";
    public const string TAVRIN_PARAMETER_ANDROID_ID = "androidId";

    public static TavrinBridge_ApplicationEnvironment GetComponent() => new();

    /// <summary>Null for what the device doesn't tell.</summary>
    public string? GetParameter(string? paramKey)
    {
        using var key = new MarshalUtility.LentText(paramKey);
        // The returned text belongs to this side: TakeString copies it and frees the pointer, and
        // a 0 pointer becomes null.
        return MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint, nint>>("TavrinBridge_ApplicationEnvironment_getParameter")(key.Pointer));
    }
}
