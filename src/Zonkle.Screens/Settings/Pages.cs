/*
 * Picks a web address or a built-in dialog afresh at each call and keeps no state; help has its
 * own test, the other pages share one.
 */
using Zonkle.Live.Social;

namespace Zonkle.Screens.Settings;

/// <summary>Pages to read: the studio's where services.json names their site, else short ones of the game's own.</summary>
public static class Pages
{
    public static void ShowHelp(string playerId)
    {
        if (WebPages.HasHelp) WebPages.OpenHelp(playerId);
        else ShowOwn("whats-what");
    }

    public static void ShowTerms() => Show(WebPages.TermsOfService, "terms");

    public static void ShowPrivacy() => Show(WebPages.PrivacyPolicy, ServiceSettings.NamesServer ? "privacy-online" : "privacy");

    public static void ShowAccountDeletion() => Show(WebPages.AccountDeletion, "deletion");

    private static void Show(string address, string ownPage)
    {
        // An empty address means there is no web page to open; null would throw here.
        if (address.Length > 0) Platform.OpenAddress(address);
        else ShowOwn(ownPage);
    }

    /// <summary>
    /// The name completes a template path, so "terms" loads "dialogs/terms".
    /// </summary>
    private static void ShowOwn(string page) => DialogManager.SpawnDialog(EngineHost.Current.Content.GetTemplate("dialogs/" + page));
}
