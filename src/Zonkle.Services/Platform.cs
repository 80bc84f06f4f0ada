using System.Diagnostics.CodeAnalysis;
using Zonkle.Engine.Logging;

namespace Zonkle.Services;

public enum EPlatform_Server_Environment
{
    Server_Environment_Test = 0,
    Server_Environment_Stage = 1,
    Server_Environment_Live = 2,
}

public enum EPlatform_Network_Status
{
    Network_Status_Unknown = 0,
    Network_Status_None = 1,
    Network_Status_Dead = 2,
    Network_Status_OK_WIFI = 3,
    Network_Status_OK_3G = 4,
}

/// <summary>The one way to the device the game runs on.</summary>
public static class Platform
{
    private static readonly PerHost<IPlatform> Current = new(host => new DesktopPlatform(host));

    public static IPlatform GetPlatform() => Current.Value;

    /// <summary>Puts another device in the place of this one, for tests and for playing in a language of one's choice.</summary>
    public static void Use(IPlatform platform) => Current.Value = platform;

    /// <summary>The version that the services know this game by, as Directory.Build.props has it.</summary>
    public static string GetBundleVersion() => typeof(Platform).Assembly.GetName().Version!.ToString(3);

    /// <summary>Live, unless "serverEnvironment" in services.json says "test" or "stage".</summary>
    public static EPlatform_Server_Environment GetServerEnv() => ServiceSettings.Get("serverEnvironment") switch
    {
        "test" => EPlatform_Server_Environment.Server_Environment_Test,
        "stage" => EPlatform_Server_Environment.Server_Environment_Stage,
        _ => EPlatform_Server_Environment.Server_Environment_Live,
    };

    public static string GetCurrentLocale() => GetPlatform().GetCurrentLocale();

    /// <summary>The player's country by the system's locale, like "DE"; "" when the locale names none.</summary>
    public static string GetCountryShortCode() => GetCurrentLocale().Split('-').Skip(1).FirstOrDefault(static part => part.Length == 2) ?? "";

    public static string GetCurrentLanguage() => GetPlatform().GetCurrentLanguage();

    public static string GetCarrierCountryCode() => GetPlatform().GetCarrierCountryCode();

    public static string FormatNumber(double number) => GetPlatform().FormatNumber(number);

    public static string ReadDataFromRegistry(string key, string defaultValue) => GetPlatform().ReadDataFromRegistry(key, defaultValue);

    public static void WriteDataToRegistry(string key, string value) => GetPlatform().WriteDataToRegistry(key, value);

    public static bool IsOtherAudioPlaying() => GetPlatform().IsOtherAudioPlaying();

    public static EPlatform_Network_Status GetNetworkStatus() => GetPlatform().GetNetworkStatus();

    public static bool IsNetworkReachable() => GetNetworkStatus() != EPlatform_Network_Status.Network_Status_None;

    public static void MinimizeApplication() => GetPlatform().MinimizeApplication();

    /// <summary>Whether it begins with http or https.</summary>
    public static bool IsWebAddress([NotNullWhen(true)] string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);

    /// <summary>
    /// Opens a web page. Addresses come from remote texts too, and a system's opener also starts programs: anything
    /// but http and https is refused.
    /// </summary>
    public static void OpenAddress(string? address)
    {
        if (string.IsNullOrEmpty(address)) return;
        if (IsWebAddress(address)) GetPlatform().OpenAddress(new Uri(address));
        else Log.Warning($"'{address}' is no web address and is not opened.");
    }
}
