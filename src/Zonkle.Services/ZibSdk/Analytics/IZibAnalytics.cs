/*
 * Takes reports of what happens in the game: purchases, tutorial steps, missions, currency flows
 * and video offers have methods with fixed fields, while LogEvent takes a free name with three
 * texts and two numbers. Balances, levels and play times are nullable, so a caller can leave out
 * what he doesn't know instead of sending 0. Performance is sampled by placement: PerfSampleStart
 * and PerfSampleEnd enclose a sample, PerfSampleAction acts on it in between, and PerfGetValues
 * gives the figures.
 */
using Data = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Analytics;

/// <summary>The maker's analytics: what the player does, as far as he shares it.</summary>
public interface IZibAnalytics : IDisposable
{
    void LogEvent(string? name, string? st1, string? st2, string? st3, long? val, long? level, Data? data);

    void LogInAppPurchaseInUsd(
        decimal price, string? sku, string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData);

    void LogTutorialStepCompleted(string? stepName, long? stepNumber, string? tutorialId, long? secondsInGame, Data? userData);

    void LogMissionStarted(string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData);

    void LogMissionFailed(
        string? failureReason, string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData);

    void LogMissionCompleted(string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData);

    void LogCurrencySink(
        long amount, string? currencyName, string? item, string? itemCategory, string? missionId, string? missionType, string? missionTier,
        long? hcBalance, long? scBalance, long? secondsInGame, Data? userData);

    void LogCurrencySource(
        long amount, string? currencyName, string? source, string? sourceType, string? missionId, string? missionType, string? missionTier,
        long? hcBalance, long? scBalance, long? secondsInGame, Data? userData);

    /// <summary>A rewarded video was offered, or could have been.</summary>
    void LogAdvertisementOpportunity(string? placement, string? rewardItem, long rewardAmount, bool missed, Data? userData);

    void SetUserIdentifier(string? userId);

    string? GetAnalyticsDeviceIdentifier();

    string? GetAnalyticsApplicationName();

    string? GetAnalyticsEnvironment();

    string? GetRevenueIdentifier();

    string? GetSessionIdentifier();

    GeoLocation? GetGeoLocation();

    void PerfSampleStart(string? placement, PerfType type, Data? extraData);

    void PerfSampleEnd(string? placement, Data? extraData);

    /// <summary>
    /// The result is a struct and so can't be null; a figure without data is -1, as in
    /// PerfMeasure.None.
    /// </summary>
    PerfMeasure PerfGetValues();

    bool PerfSampleAction(string? placement, PerfAction action);

    void SetCustomProperties(Data? properties);

    /// <summary>The two privacy flags by their names; null when nobody knows them.</summary>
    IReadOnlyDictionary<string, object?>? GetCustomProperties();
}

/// <summary>
/// Powers of two, to be joined with |: TIME | FPS is 5, and ALL is 1 + 2 + 4 = 7. A further flag
/// would be 8, and ALL would have to grow to 15.
/// </summary>
[Flags]
public enum PerfType { TIME = 1, MEM = 2, FPS = 4, ALL = 7 }

/// <summary>
/// One choice at a time, not flags: RESUME | DROP would give 3, which has no name.
/// </summary>
public enum PerfAction { PAUSE = 0, RESUME = 1, DROP = 2 }
