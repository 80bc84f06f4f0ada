/*
 * Stands in for the platform in tests: answers come from properties that a test can set, and
 * requests to the system are only noted, so that no browser opens and no window is minimised.
 */
namespace Zonkle.Game.Tests;

/// <summary>A device whose answers a test sets.</summary>
public sealed class TestDevice : IPlatform
{
    /// <summary>
    /// Lives in memory, so written values last as long as this object; an unknown key gives the
    /// caller's default.
    /// </summary>
    private readonly Dictionary<string, string> _registry = [];

    public string Locale { get; set; } = "en-US";

    public string Language { get; set; } = "English";

    public EPlatform_Network_Status Network { get; set; } = EPlatform_Network_Status.Network_Status_OK_WIFI;

    public int SafeInsetTop { get; init; }

    public List<string> Opened { get; } = [];

    public int Minimized { get; private set; }

    public string GetCurrentLocale() => Locale;

    public string GetCurrentLanguage() => Language;

    public string GetCarrierCountryCode() => "";

    public string FormatNumber(double number) => number.ToString();

    public string ReadDataFromRegistry(string key, string defaultValue) => _registry.GetValueOrDefault(key, defaultValue);

    public void WriteDataToRegistry(string key, string value) => _registry[key] = value;

    public bool IsOtherAudioPlaying() => false;

    public EPlatform_Network_Status GetNetworkStatus() => Network;

    public int GetSafeInsetTop() => SafeInsetTop;

    /// <summary>
    /// Notes the address in its escaped, absolute form, which is what a test has to compare with.
    /// </summary>
    public void OpenAddress(Uri address) => Opened.Add(address.AbsoluteUri);

    public void MinimizeApplication() => Minimized++;
}
