/*
 * Puts an analytics component on a node and returns it ready for use. CreateZibAnalytics checks
 * its arguments, adds the engine's version to the config and goes on to the Android variant; the
 * dummy variant needs no config.
 */
namespace Zonkle.Services.ZibSdk.Analytics;

public static class ZibAnalyticsFactory
{
    /// <summary>Starts the analytics, and tells the engine's version to all libraries that share the runtime config.</summary>
    public static IZibAnalytics CreateZibAnalytics(Node gameObject, string jsonConfig, Dictionary<string, object?> runtimeConfig)
    {
        if (gameObject.Alive() is null) throw new ArgumentNullException(nameof(gameObject));
        ArgumentNullException.ThrowIfNull(jsonConfig);
        // Add throws if the key is there already, so one dictionary can't go through here twice.
        runtimeConfig.Add("motraVer", typeof(EngineHost).Assembly.GetName().Version!.ToString());
        return CreateZibAnalyticsAndroid(gameObject, jsonConfig, runtimeConfig);
    }

    public static IZibAnalytics CreateZibAnalyticsAndroid(Node gameObject, string jsonConfig, Dictionary<string, object?> runtimeConfig)
    {
        var analytics = gameObject.Add<AndroidZibAnalytics>();
        // The component exists before it gets its config, so it must not be used until this has
        // run.
        analytics.Initialize(jsonConfig, runtimeConfig);
        return analytics;
    }

    public static IZibAnalytics CreateZibAnalyticsDummy(Node gameObject, string jsonConfig, Dictionary<string, object?> runtimeConfig) => gameObject.Add<DummyZibAnalytics>();
}
