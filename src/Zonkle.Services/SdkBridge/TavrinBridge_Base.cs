namespace Zonkle.Services.SdkBridge;

/// <summary>The library as a whole. The platform starts and ends it.</summary>
public static class TavrinBridge_Base
{
    public enum TavrinBridge_Base_TavrinConfiguration
    {
        CONFIGURATION_UNKNOWN = 0,
        CONFIGURATION_INTEGRATION = 1,
        CONFIGURATION_STAGE = 2,
        CONFIGURATION_LIVE = 3,
        CONFIGURATION_CUSTOMIZED = 4,
    }

    private const string Prefix = "TavrinBridge_Base_";

    public static void SetupTavrin() => SdkLibrary.Call<object?>(Prefix + "setupTavrin");

    public static void TeardownTavrin() => SdkLibrary.Call<object?>(Prefix + "teardownTavrin");

    public static string[] GetComponentList() => SdkLibrary.Call<string[]>(Prefix + "getComponentList");

    /// <summary>Which servers the library speaks to.</summary>
    public static TavrinBridge_Base_TavrinConfiguration GetConfiguration() => SdkLibrary.Call<TavrinBridge_Base_TavrinConfiguration>(Prefix + "getConfiguration");

    public static string? ConfigurationToName(TavrinBridge_Base_TavrinConfiguration configuration) =>
        SdkLibrary.Call<string?>(Prefix + "configurationToName", configuration);

    public static TavrinBridge_Base_TavrinConfiguration ConfigurationFromName(string config) =>
        SdkLibrary.Call<TavrinBridge_Base_TavrinConfiguration>(Prefix + "configurationFromName", config);

    public static string? GetSdkVersion() => SdkLibrary.Call<string?>(Prefix + "getSdkVersion");

    public static string? GetReleaseVersion() => SdkLibrary.Call<string?>(Prefix + "getReleaseVersion");
}
