/*
 * Forwards analytics calls to a Java client. Initialize creates the client and must run before
 * anything else; most calls then go through Tell or Ask to a static helper, with the client as
 * first argument, while a few are made on the client directly. Missing values are given
 * substitutes on the way: empty texts for most strings and maps, and the smallest long for most
 * numbers. OnDestroy releases the client.
 */
using System.Globalization;
using Zonkle.Services.ZibSdk.Json;
using Data = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Analytics;

/// <summary>Hands everything to the analytics library, each call with its arguments in that library's order.</summary>
public sealed class AndroidZibAnalytics : Component, IZibAnalytics
{
    private const string Factory = "com.zib.plugins.zibanalytics.motra.MotraAnalyticsFactory";
    private const string Util = "com.zib.plugins.zibanalytics.motra.MotraAnalyticsUtil";

    /// <summary>
    /// Set by Initialize and cleared by OnDestroy. The "!" at its uses only quiets the compiler and
    /// checks nothing.
    /// </summary>
    private object? _client;

    public void Initialize(string jsonConfig, Dictionary<string, object?> runtimeConfig)
    {
        // Changes the caller's dictionary. A "preInitTime" already there is kept; otherwise the
        // current clock reading is added, so this has to precede the conversion to JSON.
        runtimeConfig.TryAdd("preInitTime", (float)Clock.RealTime);
        _client = SystemSide.Call<object>(SystemSide.New(Factory), "createAnalytics", jsonConfig, JsonOf(runtimeConfig));
    }

    /// <summary>
    /// Only asks for the component's destruction; the client itself is released in OnDestroy.
    /// </summary>
    public void Dispose() => Host.Destroy(this);

    public override void OnDestroy()
    {
        if (_client is not null) SystemSide.Call<object?>(_client, "destroy");
        _client = null;
    }

    /// <summary>
    /// Here the numbers travel as text, so a missing one becomes "" and not the smallest long: val
    /// 5 and level null give "5" and "".
    /// </summary>
    public void LogEvent(string? name, string? st1, string? st2, string? st3, long? val, long? level, Data? data) =>
        Tell("logEvent", name ?? "", st1 ?? "", st2 ?? "", st3 ?? "", TextOf(val), TextOf(level), JsonOf(data));

    /// <summary>
    /// The price is turned from decimal into double for the call, so it may lose exactness.
    /// </summary>
    public void LogInAppPurchaseInUsd(
        decimal price, string? sku, string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) =>
        Tell("logInAppPurchaseInUsd", [(double)price, sku ?? "", .. Mission(missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData)]);

    /// <summary>
    /// Doesn't use Mission, as its arguments differ, but marks missing numbers the same way.
    /// </summary>
    public void LogTutorialStepCompleted(string? stepName, long? stepNumber, string? tutorialId, long? secondsInGame, Data? userData) =>
        Tell("logTutorialStepCompleted", stepName ?? "", ValueOrMin(stepNumber), tutorialId ?? "", ValueOrMin(secondsInGame), JsonOf(userData));

    public void LogMissionStarted(string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) =>
        Tell("logMissionStarted", Mission(missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData));

    /// <summary>
    /// The reason comes before the shared mission arguments. The spread puts them into one flat
    /// list, so the library gets eight arguments after the client and not a nested array.
    /// </summary>
    public void LogMissionFailed(
        string? failureReason, string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) =>
        Tell("logMissionFailed", [failureReason ?? "", .. Mission(missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData)]);

    public void LogMissionCompleted(string? missionId, string? missionType, string? missionTier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) =>
        Tell("logMissionCompleted", Mission(missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData));

    /// <summary>
    /// Four arguments of its own, then the seven from Mission; their order must stay, since the
    /// call passes them by position.
    /// </summary>
    public void LogCurrencySink(
        long amount, string? currencyName, string? item, string? itemCategory, string? missionId, string? missionType, string? missionTier,
        long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) =>
        Tell("logCurrencySink", [amount, currencyName ?? "", item ?? "", itemCategory ?? "", .. Mission(missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData)]);

    public void LogCurrencySource(
        long amount, string? currencyName, string? source, string? sourceType, string? missionId, string? missionType, string? missionTier,
        long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) =>
        Tell("logCurrencySource", [amount, currencyName ?? "", source ?? "", sourceType ?? "", .. Mission(missionId, missionType, missionTier, hcBalance, scBalance, secondsInGame, userData)]);

    /// <summary>
    /// Placement and reward item are passed on as they are, even when null.
    /// </summary>
    public void LogAdvertisementOpportunity(string? placement, string? rewardItem, long rewardAmount, bool missed, Data? userData) =>
        Tell("logAdvertisementOpportunity", placement, rewardItem, rewardAmount, missed, JsonOf(userData));

    public void SetUserIdentifier(string? userId) => SystemSide.Call<object?>(_client!, "setUserIdentifier", userId);

    public string? GetAnalyticsDeviceIdentifier() => AskClient("getAnalyticsDeviceIdentifier");

    public string? GetAnalyticsApplicationName() => AskClient("getAnalyticsApplicationName");

    public string? GetAnalyticsEnvironment() => AskClient("getAnalyticsEnvironment");

    public string? GetRevenueIdentifier() => AskClient("getRevenueIdentifier");

    public string? GetSessionIdentifier() => AskClient("getSessionIdentifier");

    public GeoLocation? GetGeoLocation() => SystemSide.Call<GeoLocation?>(_client!, "getGeoLocation");

    /// <summary>
    /// The enum is sent as its number, so renumbering PerfType would change what the library
    /// receives.
    /// </summary>
    public void PerfSampleStart(string? placement, PerfType type, Data? extraData) => Tell("perfSampleStart", placement, (int)type, JsonOf(extraData));

    public void PerfSampleEnd(string? placement, Data? extraData) => Tell("perfSampleEnd", placement, JsonOf(extraData));

    /// <summary>
    /// An absent answer becomes PerfMeasure.None, so callers never get null.
    /// </summary>
    public PerfMeasure PerfGetValues() => Ask<PerfMeasure?>("perfGetValue") ?? PerfMeasure.None;

    public bool PerfSampleAction(string? placement, PerfAction action) => Ask<bool>("perfSampleAction", placement, (int)action);

    public void SetCustomProperties(Data? properties) => Tell("setCustomProperties", JsonOf(properties));

    /// <summary>
    /// Repacks the library's two flags into a new dictionary; changing it does not change the
    /// library's settings. Without an answer the result is null.
    /// </summary>
    public Data? GetCustomProperties() => Ask<(bool UsageSharing, bool InternalTargetedAds)?>("getCustomProperties") is { } properties
        ? new Dictionary<string, object?> { ["usageSharing"] = properties.UsageSharing, ["internalTargetedAds"] = properties.InternalTargetedAds }
        : null;

    /// <summary>The arguments with which most calls end.</summary>
    private static object?[] Mission(string? id, string? type, string? tier, long? hcBalance, long? scBalance, long? secondsInGame, Data? userData) =>
        [id ?? "", type ?? "", tier ?? "", ValueOrMin(hcBalance), ValueOrMin(scBalance), ValueOrMin(secondsInGame), JsonOf(userData)];

    /// <summary>The library's form of a missing number.</summary>
    private static long ValueOrMin(long? value) => value ?? long.MinValue;

    /// <summary>
    /// The invariant culture keeps the text the same whatever the device's language.
    /// </summary>
    private static string TextOf(long? value) => value?.ToString(CultureInfo.InvariantCulture) ?? "";

    private static string JsonOf(Data? map) => map is null ? "" : JsonUtil.ToJson(map);

    private string? AskClient(string method) => SystemSide.Call<string?>(_client!, method);

    /// <summary>
    /// For calls whose result doesn't matter. An object array given as the only argument is taken
    /// as the argument list itself, which is how Mission's result is passed.
    /// </summary>
    private void Tell(string method, params object?[] arguments) => Ask<object?>(method, arguments);

    /// <summary>
    /// Puts the client first, so callers list only the arguments that follow it.
    /// </summary>
    private T Ask<T>(string method, params object?[] arguments) => SystemSide.Call<T>(Util, method, [_client, .. arguments]);
}
