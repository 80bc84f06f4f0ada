namespace Zonkle.Services.ZibSdk.Analytics;

public static class ZibAnalyticsFactory
{
    /// <summary>Starts the analytics, and tells the engine's version to all libraries that share the runtime config.</summary>
    public static IZibAnalytics CreateZibAnalytics(Node gameObject, string jsonConfig, Dictionary<string, object?> runtimeConfig)
    {
        if (gameObject.Alive() is null) throw new ArgumentNullException(nameof(gameObject));
        ArgumentNullException.ThrowIfNull(jsonConfig);
        runtimeConfig.Add("motraVer", typeof(EngineHost).Assembly.GetName().Version!.ToString());
        var analytics = gameObject.Add<AndroidZibAnalytics>();
        analytics.Initialize(jsonConfig, runtimeConfig);
        return analytics;
    }
}
