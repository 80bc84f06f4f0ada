/*
 * Turns analytics calls into plain lines of a journal. The factory makes a client, and the static
 * calls take that client first, put a short label before their arguments and pass both to its
 * Note, which writes one line. Consent ties the two ends together: setCustomProperties stores the
 * player's switches in PlayerConsent, and Note asks the same object before it writes. Performance
 * samples measure nothing.
 */
using System.Globalization;
using Zonkle.Engine.Json;
using Zonkle.Services.ZibSdk.Analytics;

namespace Zonkle.Services.Local;

/// <summary>
/// Stands in for the analytics library: while the player shares how he plays, what it is told becomes lines of the
/// services' journal.
/// </summary>
[SystemClass("com.zib.plugins.zibanalytics.motra.MotraAnalyticsFactory")]
internal sealed class LocalAnalyticsFactory
{
    /// <summary>
    /// Neither text is read, and each call gives a new client with a session id of its own.
    /// </summary>
    public LocalAnalytics createAnalytics(string config, string runtimeConfig) => new();
}

/// <summary>The library's client.</summary>
internal sealed class LocalAnalytics
{
    private readonly LocalService _service = new("analytics");
    /// <summary>
    /// A random id of 32 hex digits without dashes. It stays the same as long as the client lives,
    /// so a second client means a second session.
    /// </summary>
    private readonly string _session = Guid.NewGuid().ToString("N");

    public void setUserIdentifier(string? userId) { }

    public string getAnalyticsDeviceIdentifier() => "";

    public string getAnalyticsApplicationName() => "zonkle";

    public string getAnalyticsEnvironment() => "prod";

    public string getRevenueIdentifier() => "";

    public string getSessionIdentifier() => _session;

    public GeoLocation? getGeoLocation() => null;

    public void destroy() { }

    /// <summary>
    /// Writes the label, a space, and then the values joined by commas in the order given. For
    /// example, "spent" with 50L, "coins", null and long.MinValue becomes "spent 50, coins, , -". A
    /// missing value keeps its place, so the columns of one kind of line stay in step.
    /// </summary>
    public void Note(string name, params object?[] values)
    {
        // Asked anew on each call, so a changed switch holds from the next line on. What comes
        // while sharing is off is dropped, not kept for later.
        if (!PlayerConsent.Current.MaySend) return;
        // The test matches only a boxed long, so long.MinValue becomes a dash, but the same number
        // as text would not. Null becomes empty text. The invariant culture writes 4.99 with a
        // point, whatever the system's language is.
        _service.Note($"{name} {string.Join(", ", values.Select(static value => value is long.MinValue ? "-" : Convert.ToString(value, CultureInfo.InvariantCulture)))}");
    }
}

/// <summary>The library's calls; each takes the client first.</summary>
[SystemClass("com.zib.plugins.zibanalytics.motra.MotraAnalyticsUtil")]
internal static class LocalAnalyticsUtil
{
    public static void logEvent(LocalAnalytics client, string name, string st1, string st2, string st3, string val, string level, string data) =>
        client.Note("event", name, st1, st2, st3, val, level, data);

    public static void logInAppPurchaseInUsd(
        LocalAnalytics client, double price, string sku, string missionId, string missionType, string missionTier, long hcBalance, long scBalance, long secondsInGame, string userData) =>
        client.Note("purchase", price, sku, missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData);

    public static void logTutorialStepCompleted(LocalAnalytics client, string stepName, long stepNumber, string tutorialId, long secondsInGame, string userData) =>
        client.Note("tutorial step", stepName, stepNumber, tutorialId, secondsInGame, userData);

    public static void logMissionStarted(
        LocalAnalytics client, string missionId, string missionType, string missionTier, long hcBalance, long scBalance, long secondsInGame, string userData) =>
        client.Note("mission started", missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData);

    /// <summary>
    /// The reason stands before the mission's columns, so they sit one place further right than in
    /// the lines for started and completed missions.
    /// </summary>
    public static void logMissionFailed(
        LocalAnalytics client, string failureReason, string missionId, string missionType, string missionTier, long hcBalance, long scBalance, long secondsInGame, string userData) =>
        client.Note("mission failed", failureReason, missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData);

    public static void logMissionCompleted(
        LocalAnalytics client, string missionId, string missionType, string missionTier, long hcBalance, long scBalance, long secondsInGame, string userData) =>
        client.Note("mission completed", missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData);

    /// <summary>
    /// Only the label tells spending from earning: the amount is written as it comes, with no sign
    /// added.
    /// </summary>
    public static void logCurrencySink(
        LocalAnalytics client, long amount, string currencyName, string item, string itemCategory, string missionId, string missionType, string missionTier,
        long hcBalance, long scBalance, long secondsInGame, string userData) =>
        client.Note("spent", amount, currencyName, item, itemCategory, missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData);

    public static void logCurrencySource(
        LocalAnalytics client, long amount, string currencyName, string source, string sourceType, string missionId, string missionType, string missionTier,
        long hcBalance, long scBalance, long secondsInGame, string userData) =>
        client.Note("earned", amount, currencyName, source, sourceType, missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData);

    public static void logAdvertisementOpportunity(LocalAnalytics client, string? placement, string? rewardItem, long rewardAmount, bool missed, string userData) =>
        client.Note("video offered", placement, rewardItem, rewardAmount, missed, userData);

    /// <summary>Keeps the player's switches, which hold for every library.</summary>
    public static void setCustomProperties(LocalAnalytics client, string properties)
    {
        // Text that isn't a JSON map changes nothing and isn't reported. Otherwise only true and
        // false are taken, each under its own name: {"a": true, "b": "true"} sets a and skips b.
        if (!JsonText.TryParseMap(properties, out JsonMap? map)) return;
        foreach ((string property, object? value) in map)
            if (value is bool flag) PlayerConsent.Current.Allow(property, flag);
    }

    /// <summary>
    /// Reads from PlayerConsent and not from the client, so what another library changed there
    /// shows up too. The type allows null, but this always gives a pair.
    /// </summary>
    public static (bool UsageSharing, bool InternalTargetedAds)? getCustomProperties(LocalAnalytics client) =>
        (PlayerConsent.Current.MaySend, PlayerConsent.Current.Allows("internalTargetedAds"));

    public static void perfSampleStart(LocalAnalytics client, string? placement, int type, string extraData) { }

    public static void perfSampleEnd(LocalAnalytics client, string? placement, string extraData) { }

    /// <summary>
    /// The sample calls above record nothing, so there is no value to give.
    /// </summary>
    public static PerfMeasure? perfGetValue(LocalAnalytics client) => null;

    public static bool perfSampleAction(LocalAnalytics client, string? placement, int action) => false;
}
