using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using static Zonkle.Services.SdkBridge.TavrinBridge_Base;
using static Zonkle.Services.SdkBridge.TavrinBridge_Log;

namespace Zonkle.Services.Local;

/// <summary>The library's log, which is the game's own, and what it tells of itself.</summary>
public static partial class LocalSdk
{
    private static readonly PerHost<int> LogThreshold = new();
    private static readonly PerHost<(Action<int, nint, nint, nint> Handler, nint Key)> LogListener = new();

    private static void TavrinBridge_Log_writeWithTitle(int level, string? title, string? message)
    {
        if (level < LogThreshold.Value) return;
        string line = title is null ? $"{message}" : $"{title}: {message}";
        switch ((TavrinBridge_Log_Level)level)
        {
            case >= TavrinBridge_Log_Level.LEVEL_ERROR: ZDebug.LogError(line); break;
            case >= TavrinBridge_Log_Level.LEVEL_WARN: ZDebug.LogWarning(line); break;
            default: ZDebug.Log(line); break;
        }
        if (LogListener.Value is not { Key: not 0 } listener) return;
        using var lentTitle = new MarshalUtility.LentText(title);
        using var lentMessage = new MarshalUtility.LentText(message);
        listener.Handler(level, lentTitle.Pointer, lentMessage.Pointer, listener.Key);
    }

    private static int TavrinBridge_Log_getThresholdLevel() => LogThreshold.Value;

    private static void TavrinBridge_Log_setThreshold(int level) => LogThreshold.Value = level;

    private static void TavrinBridge_Log_Set_Callback(Action<int, nint, nint, nint> handler, nint key)
    {
        if (LogListener.Value.Key != 0) Keys.Value.Dispose(LogListener.Value.Key);
        LogListener.Value = (handler, key);
    }

    private static int TavrinBridge_Base_getConfiguration() => (int)(Platform.GetServerEnv() switch
    {
        EPlatform_Server_Environment.Server_Environment_Test => TavrinBridge_Base_TavrinConfiguration.CONFIGURATION_INTEGRATION,
        EPlatform_Server_Environment.Server_Environment_Stage => TavrinBridge_Base_TavrinConfiguration.CONFIGURATION_STAGE,
        _ => TavrinBridge_Base_TavrinConfiguration.CONFIGURATION_LIVE,
    });

    private static string TavrinBridge_Base_configurationToName(int configuration) => ((TavrinBridge_Base_TavrinConfiguration)configuration).ToString();

    private static int TavrinBridge_Base_configurationFromName(string? name) =>
        (int)(Enum.TryParse(name, out TavrinBridge_Base_TavrinConfiguration configuration) ? configuration : TavrinBridge_Base_TavrinConfiguration.CONFIGURATION_UNKNOWN);

    private static string TavrinBridge_Base_getSdkVersion() => Platform.GetBundleVersion();

    private static string TavrinBridge_Base_getReleaseVersion() => Platform.GetBundleVersion();

    private static string TavrinBridge_Utility_getUTCDateStringFormat(double seconds) =>
        DateTime.UnixEpoch.AddSeconds(seconds).ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture);

    private static string TavrinBridge_Utility_SHA256HashString(string? text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text ?? "")));
}
