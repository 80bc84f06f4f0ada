using Zonkle.Progress.Texts;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Social;

/// <summary>Addresses of the studio's and the publisher's pages, in the system's language. Their hosts stand in services.json.</summary>
public static class WebPages
{
    public static string TermsOfService => InLegalLanguage("/legalapp/WEBTERMS/US/{0}/PC/");

    public static string PrivacyPolicy => InLegalLanguage("/legalapp/WEBPRIVACY/US/{0}/PC/");

    /// <summary>The notice that German law asks for.</summary>
    public static string Impressum => Page("publisherAddress", "/de-de/legal/impressum-swiss");

    public static string AccountDeletion => Page("helpAddress", LocalizationManager.GetInstance().FormatTOSLinkForLocale("/{0}/help/account/close-qz-account/"));

    public static bool HasHelp => (GameDataTunables.IsQuindleEnabled() ? GameDataTunables.GetQuindleHelpUrl() : ServiceSettings.Get("helpAddress")).Length > 0;

    /// <summary>Opens the help desk's page, or the plain one, each of which learns who asks if he shares that.</summary>
    public static void OpenHelp(string playerId)
    {
        if (GameDataTunables.IsQuindleEnabled()) QuindleActivate.OpenHelp();
        else Platform.OpenAddress(GetLocalizedHelpURL(playerId));
    }

    private static string GetLocalizedHelpURL(string playerId)
    {
        string path = Platform.GetCurrentLanguage() == "English"
            ? "/mobile-faq/zonkle-mobile"
            : LocalizationManager.GetInstance().FormatHelpLinkForLocale("/{0}/mobile-faq/zonkle-mobile");
        return Page("helpAddress", PlayerConsent.Current.MaySend ? $"{path}?rwkid={Uri.EscapeDataString(playerId)}" : path);
    }

    private static string InLegalLanguage(string path) => Page("legalAddress", LocalizationManager.GetInstance().FormatTOSLinkForLocale(path));

    /// <summary>"" where there is no such site, which opens nothing.</summary>
    private static string Page(string site, string path) => ServiceSettings.Get(site) is { Length: > 0 } host ? host + path : "";
}
