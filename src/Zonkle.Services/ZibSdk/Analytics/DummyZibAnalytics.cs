/*
 * Fills the analytics interface with empty methods, so that callers can log and ask without
 * testing whether analytics exists. Logging calls drop their arguments, questions answer null,
 * false or PerfMeasure.None, and no state is kept. As nothing is checked, null is accepted
 * everywhere.
 */
using Data = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Analytics;

/// <summary>Analytics without a library: it records nothing and knows nothing.</summary>
public sealed class DummyZibAnalytics : Component, IZibAnalytics
{
    /// <summary>
    /// Takes no configuration, unlike AndroidZibAnalytics, and calls made before it behave the same
    /// as those after it.
    /// </summary>
    public void Initialize() { }

    /// <summary>
    /// Leaves the component on its node, whereas AndroidZibAnalytics destroys itself here.
    /// </summary>
    public void Dispose() { }

    public void LogEvent(string? name, string? st1, string? st2, string? st3, long? val, long? level, Data? data) { }

    public void LogInAppPurchaseInUsd(
        decimal price, string? sku, string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData)
    { }

    public void LogTutorialStepCompleted(string? stepName, long? stepNumber, string? tutorialId, long? secondsInGame, Data? userData) { }

    public void LogMissionStarted(string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) { }

    public void LogMissionFailed(
        string? failureReason, string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData)
    { }

    public void LogMissionCompleted(string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) { }

    public void LogCurrencySink(
        long amount, string? currencyName, string? item, string? itemCategory, string? missionId, string? missionType, string? missionTier,
        long? hcBalance, long? scBalance, long? secondsInGame, Data? userData)
    { }

    public void LogCurrencySource(
        long amount, string? currencyName, string? source, string? sourceType, string? missionId, string? missionType, string? missionTier,
        long? hcBalance, long? scBalance, long? secondsInGame, Data? userData)
    { }

    public void LogAdvertisementOpportunity(string? placement, string? rewardItem, long rewardAmount, bool missed, Data? userData) { }

    /// <summary>
    /// This and the next three methods tell what became of an advertisement; AndroidZibAnalytics
    /// declares no methods of these names.
    /// </summary>
    public void LogAdvertisementLoaded(string? placement, string? network, bool success, string? adType, Data? userData) { }

    public void LogAdvertisementShown(string? placement, string? network, string? adType, Data? userData) { }

    public void LogAdvertisementClicked(string? placement, string? network, string? adType, Data? userData) { }

    public void LogAdvertisementDismissed(string? placement, string? network, string? adType, Data? userData) { }

    /// <summary>
    /// The id is not kept, so none of the questions below can return it.
    /// </summary>
    public void SetUserIdentifier(string? userId) { }

    /// <summary>
    /// Null stands for "unknown" in this and the following questions, so callers must be ready for
    /// it.
    /// </summary>
    public string? GetAnalyticsDeviceIdentifier() => null;

    public string? GetAnalyticsApplicationName() => null;

    public string? GetAnalyticsEnvironment() => null;

    public string? GetRevenueIdentifier() => null;

    public string? GetSessionIdentifier() => null;

    public GeoLocation? GetGeoLocation() => null;

    public void PerfSampleStart(string? placement, PerfType type, Data? extraData) { }

    public void PerfSampleEnd(string? placement, Data? extraData) { }

    /// <summary>
    /// The same value that AndroidZibAnalytics falls back to when its library gives no measurement.
    /// </summary>
    public PerfMeasure PerfGetValues() => PerfMeasure.None;

    /// <summary>
    /// Always false, whichever action is asked for and whether or not a sample was started.
    /// </summary>
    public bool PerfSampleAction(string? placement, PerfAction action) => false;

    public void SetCustomProperties(Data? properties) { }

    /// <summary>
    /// Null even after SetCustomProperties, since that method stores nothing.
    /// </summary>
    public Data? GetCustomProperties() => null;
}
