/*
 * Answers yes-or-no questions about the device's locale code. Each question hands a rule to Holds,
 * which reads the code afresh on every call, so no answer is remembered here.
 * GetCurrentCountryCode takes its code from SharedManagers instead.
 */
namespace Zonkle.Game.ServiceSdk;

/// <summary>Which rules hold in the player's country. While nobody knows it, all of them do.</summary>
public sealed class CountryUtils
{
    /// <summary>
    /// Reaches beyond the European Union: GB, CH, TR and BR are in it too, so a match does not
    /// prove membership.
    /// </summary>
    private static readonly string[] EUCountriesList =
    [
        "AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR", "DE", "GR", "HU", "IE", "IT", "LV", "LT", "LU", "MT", "NL", "PL", "PT", "RO", "SK", "SI", "ES",
        "SE", "GB", "AL", "AD", "BA", "GE", "XK", "MK", "MD", "MC", "ME", "SM", "RS", "TR", "VA", "IS", "LI", "NO", "CH", "BR",
    ];

    private static readonly string[] USCountriesList = ["US"];
    private static readonly string[] UsageSharingBlacklistedLocales = [];

    public bool IsEUCountryCode() => Holds(EUCountriesList.Contains, nameof(IsEUCountryCode));

    public bool IsUSCountryCode() => Holds(USCountriesList.Contains, nameof(IsUSCountryCode));

    public bool IsGermany() => Holds(static code => code.ToUpperInvariant() == "DE", nameof(IsGermany));

    public bool IsIndonesiaCountryCode() => Holds(static code => code.ToUpperInvariant() == "ID", nameof(IsIndonesiaCountryCode));

    public bool IsUsageSharingBlacklistedCountryCode() => Holds(UsageSharingBlacklistedLocales.Contains);

    /// <summary>
    /// For a country on the first list the second question is not asked, nor logged.
    /// </summary>
    public bool IsEUAcceptanceLanguageRequired() => IsEUCountryCode() || IsIndonesiaCountryCode();

    public string GetCurrentCountryCode() => SharedManagers.GetCountryShortCode();

    /// <summary>
    /// The question only labels the log line; without one the check runs silently.
    /// </summary>
    private static bool Holds(Func<string, bool> rule, string? question = null)
    {
        string code = GDPRUtils.GetCurrentDeviceLocale();
        if (question is not null) ZDebug.LogWarning($"[Zonkle] {question}:{code}");
        return code == "" || rule(code);
    }
}
