using System.Runtime.InteropServices;

namespace Zonkle.Services.SdkBridge;

/// <summary>What the library was started with. On a platform that starts it by itself, the game has no say in it.</summary>
public static class TavrinBridge_ApplicationConfiguration
{
    public const string TAVRIN_CONFIG_APP_BUNDLE_ID = "ApplicationBundleId";
    public const string TAVRIN_CONFIG_APP_NAME = "ApplicationName";
    public const string TAVRIN_CONFIG_APP_VERSION = "ApplicationVersion";
    public const string TAVRIN_CONFIG_SERVER_ENV = "TavrinConfiguration";
    public const string TAVRIN_CONFIG_RELEASE_TYPE = "ReleaseType";
    public const string TAVRIN_CONFIG_YELO_LINT_LEVEL = "TavrinYeloLintLevel";
    public const string TAVRIN_CONFIG_QUORMA_API_VERSION = "TavrinQuormaAPIVersion";
    public const string TAVRIN_CONFIG_PLATFORM_OVERRIDE = "TavrinPlatformOverride";
    public const string TAVRIN_CONFIG_COMPANY_NAME = "CompanyName";
    public const string TAVRIN_CONFIG_DEFAULT_TRACKING_ENABLE_FLAG = "DefaultTrackingEnableFlag";
    public const string TAVRIN_CONFIG_DEFAULT_TRACKING_POST_FLAG = "TavrinDefaultTrackingPostFlag";
    public const string TAVRIN_CONFIG_STORAGE_PATH = "StoragePath";
    public const string TAVRIN_CONFIG_LOG_LEVEL = "LogLevel";
    public const string TAVRIN_CONFIG_LOG_FILE = "LogFile";
    public const string TAVRIN_CONFIG_LOG_MAX_FILE_SIZE = "LogMaxFileSize";

    /// <summary>Would start the library with this JSON object. Here the platform does that by itself: nothing is passed on.</summary>
    public static void LoadConfig(string jsonString) { }

    /// <summary>Returns false, and an empty value, when the library has no value of that name. The overloads do the same.</summary>
    public static bool GetConfigValue(string configName, out int value)
    {
        bool isFound = Find("getConfigValueInt", configName, out long slot);
        value = (int)slot;
        return isFound;
    }

    public static bool GetConfigValue(string configName, out double value)
    {
        bool isFound = Find("getConfigValueDouble", configName, out long slot);
        value = BitConverter.Int64BitsToDouble(slot);
        return isFound;
    }

    public static bool GetConfigValue(string configName, out bool value)
    {
        bool isFound = Find("getConfigValueBool", configName, out long slot);
        value = (int)slot != 0;
        return isFound;
    }

    public static bool GetConfigValue(string configName, out string? value)
    {
        bool isFound = Find("getConfigValueString", configName, out long slot);
        value = MarshalUtility.TakeString((nint)slot);
        return isFound;
    }

    /// <summary>Lends the library eight bytes to write the value into.</summary>
    private static bool Find(string operation, string configName, out long value)
    {
        nint slot = Marshal.AllocCoTaskMem(sizeof(long));
        Marshal.WriteInt64(slot, 0);
        bool isFound = SdkLibrary.Call<bool>("TavrinBridge_ApplicationConfiguration_" + operation, configName, slot);
        value = Marshal.ReadInt64(slot);
        Marshal.FreeCoTaskMem(slot);
        return isFound;
    }
}
