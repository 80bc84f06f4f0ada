using System.Globalization;
using System.Net.NetworkInformation;
using Zonkle.Engine.Files;

namespace Zonkle.Services;

/// <summary>The answers of a desktop computer.</summary>
public sealed class DesktopPlatform(EngineHost host) : IPlatform
{
    private static readonly Dictionary<string, string> LanguageNames = new()
    {
        ["en"] = "English", ["es"] = "Spanish", ["fr"] = "French", ["de"] = "German", ["it"] = "Italian", ["pt"] = "Portuguese",
    };

    private readonly ValueFile _registry = new(host.Data.PathOf("registry.json"));

    /// <summary>The locale that the game follows; the system's unless set.</summary>
    public string Locale { get; init; } = host.Display.Locale;

    private string Language => Locale.Split('-')[0].ToLowerInvariant();

    private string Country => Locale.Split('-')[^1];

    public string GetCurrentLocale() => Locale;

    public string GetCurrentLanguage() => LanguageNames.GetValueOrDefault(Language, Language);

    public string GetCarrierCountryCode() => "";

    public string FormatNumber(double number)
    {
        // The culture data of the system isn't there on every machine; these few rules are all that scores need.
        (string group, string point) = Language switch
        {
            // Here a point stands before decimals: 25.000 would be no more than 25.
            "es" when Country is "419" or "CU" or "DO" or "GT" or "HN" or "MX" or "NI" or "PA" or "PE" or "PR" or "SV" or "US" => (",", "."),
            "de" or "it" when Country is "CH" or "LI" => ("’", "."),
            "es" or "de" or "it" or "pt" => (".", ","),
            "fr" => ("\u00A0", ","),
            _ => (",", "."),
        };
        return number.ToString("#,0.###", new NumberFormatInfo { NumberGroupSeparator = group, NumberDecimalSeparator = point });
    }

    public string ReadDataFromRegistry(string key, string defaultValue) => _registry.GetText(key, defaultValue);

    public void WriteDataToRegistry(string key, string value) => _registry.Set(key, value);

    /// <summary>A desktop plays the sounds of all programs together: nobody has to give way.</summary>
    public bool IsOtherAudioPlaying() => false;

    /// <summary>
    /// A cable counts like Wi-Fi: what the game asks is whether megabytes cost money. Services that answer from this
    /// computer need no network, but the switch "offline" takes them away too.
    /// </summary>
    public EPlatform_Network_Status GetNetworkStatus()
    {
        bool isCutOff = ServiceSettings.Get("contentServer").Length > 0 && !NetworkInterface.GetIsNetworkAvailable();
        return isCutOff || ServiceSettings.IsOn("offline") ? EPlatform_Network_Status.Network_Status_None : EPlatform_Network_Status.Network_Status_OK_WIFI;
    }

    public void OpenAddress(Uri address) => host.Display.OpenAddress(address);

    public void MinimizeApplication() => host.Display.Minimize();
}
