namespace Zonkle.Services;

/// <summary>What the game asks of the device. Reached through <see cref="Platform"/>.</summary>
public interface IPlatform
{
    /// <summary>The device's locale, like "fr-FR".</summary>
    string GetCurrentLocale();

    /// <summary>The English name of the system's language, like "French".</summary>
    string GetCurrentLanguage();

    /// <summary>The two-letter country of the network, or "".</summary>
    string GetCarrierCountryCode();

    /// <summary>A number with the device's digit grouping.</summary>
    string FormatNumber(double number);

    string ReadDataFromRegistry(string key, string defaultValue);

    void WriteDataToRegistry(string key, string value);

    bool IsOtherAudioPlaying();

    EPlatform_Network_Status GetNetworkStatus();

    /// <summary>Pixels at the screen's upper edge that a cut-out or round corners take away; windows lose none.</summary>
    int GetSafeInsetTop() => 0;

    int GetSafeInsetBottom() => 0;

    /// <summary>Opens a web page in the system's browser.</summary>
    void OpenAddress(Uri address);

    /// <summary>Puts the game in the background without ending it.</summary>
    void MinimizeApplication();
}
