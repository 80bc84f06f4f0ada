/*
 * Answers questions about the player's country by looking its code up in fixed lists. The
 * questions go through Holds, which gets the code from GDPRUtils, logs it if the question has a
 * name, and applies the rule. GetCompliantAge stands apart: it takes the country from its caller.
 */
namespace Zonkle.Services.ZibSdk;

/// <summary>Which rules hold in the player's country. While nobody knows it, all of them do.</summary>
public sealed class CountryUtils
{
    private const int DefaultCompliantAge = 16;

    /// <summary>
    /// A country that isn't here gets the default: "FR" gives 15, "GB" gives 16.
    /// </summary>
    private static readonly Dictionary<string, int> CompliantAgeMap = new()
    {
        ["AU"] = 13, ["BE"] = 13, ["CN"] = 16, ["DK"] = 13, ["FI"] = 13, ["FR"] = 15, ["DE"] = 16, ["HU"] = 16, ["IE"] = 16,
        ["IT"] = 16, ["JP"] = 13, ["KR"] = 18, ["NO"] = 13, ["PL"] = 16, ["PT"] = 16, ["RU"] = 14, ["ES"] = 14, ["SE"] = 16,
        ["NL"] = 16, ["US"] = 13, ["CA"] = 13, ["AT"] = 14, ["HR"] = 16, ["RO"] = 16, ["SK"] = 16, ["CH"] = 14,
    };

    /// <summary>
    /// Wider than the union itself: GB, CH, TR and BR are in it as well. Codes are compared
    /// exactly, so they must be in capitals.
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

    /// <summary>
    /// The list is empty, so this holds only while the country is unknown.
    /// </summary>
    public bool IsUsageSharingBlacklistedCountryCode() => Holds(UsageSharingBlacklistedLocales.Contains);

    public bool IsEUAcceptanceLanguageRequired() => IsEUCountryCode() || IsIndonesiaCountryCode();

    /// <summary>
    /// Asks the platform directly and so can differ from the code that the rules above use.
    /// </summary>
    public string GetCurrentCountryCode() => Platform.GetCountryShortCode();

    /// <summary>From which age on a player of that country may agree by himself.</summary>
    public static int GetCompliantAge(string country) => CompliantAgeMap.GetValueOrDefault(country, DefaultCompliantAge);

    private static bool Holds(Func<string, bool> rule, string? question = null)
    {
        string code = GDPRUtils.GetCurrentDeviceLocale();
        if (question is not null) ZDebug.LogWarning($"[Zonkle] {question}:{code}");
        // The rule isn't even asked for an unknown country, so IsGermany and IsUSCountryCode can
        // both be true at once.
        return code == "" || rule(code);
    }
}
