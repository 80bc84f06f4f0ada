using Zonkle.Services.ZibSdk.Ads;
using Zonkle.Services.ZibSdk.Analytics;
using Zonkle.Services.ZibSdk.CentralServices;

namespace Zonkle.Services.ZibSdk;

/// <summary>The maker's libraries that a config can be given for.</summary>
public enum RevSDKComponent
{
    ZibAds = 0,
    ZibAnalytics = 1,
    ZibAppTracking = 2,
    ZibCentralServices = 3,
    ZibIAP = 4,
    ZibMarketing = 5,
    ZibCustomerSupport = 6,
    SundrelMetrics = 7,
}

/// <summary>What the player allows; the libraries keep each under its own name.</summary>
public enum PrivacySetting { internalTargetedAds = 0, usageSharing = 1 }

/// <summary>Holds the maker's three libraries on one node that outlives every scene; their answers are sent there.</summary>
public sealed class RevSDK : Component, IDisposable
{
    public static RevSDK Instance => AppWide<RevSDK>.GetOrCreate("RevSDK");

    public IAdvertising? ZibAds { get; private set; }

    public IZibAnalytics? ZibAnalytics { get; private set; }

    public IZibCentralServices? ZibCentralServices { get; private set; }

    /// <summary>Starts each library that has a config. They share the runtime config, and each sees what the ones before it added.</summary>
    public void Initialize(IReadOnlyDictionary<RevSDKComponent, string> jsonConfigs, Dictionary<string, object?> runtimeConfig)
    {
        if (jsonConfigs.TryGetValue(RevSDKComponent.ZibCentralServices, out string? central)) ZibCentralServices = ZibCentralServicesFactory.Create(Node, central, runtimeConfig);
        if (jsonConfigs.TryGetValue(RevSDKComponent.ZibAnalytics, out string? analytics)) ZibAnalytics = ZibAnalyticsFactory.CreateZibAnalytics(Node, analytics, runtimeConfig);
        if (jsonConfigs.TryGetValue(RevSDKComponent.ZibAds, out string? ads)) ZibAds = ZibAdsFactory.CreateAdvertising(Node, ads, runtimeConfig);
    }

    public void SetUserID(string userID)
    {
        ZibCentralServices?.SetUserID(userID);
        ZibAnalytics?.SetUserIdentifier(userID);
    }

    public void SetPrivacyStatus(PrivacySetting type, bool state) => SetCustomProperties(new Dictionary<string, object?> { [type.ToString()] = state });

    public bool GetPrivacyStatus(PrivacySetting type) => GetCustomProperties()?.GetValueOrDefault(type.ToString()) is true;

    public void SetCustomProperties(IReadOnlyDictionary<string, object?> properties)
    {
        ZibAnalytics?.SetCustomProperties(properties);
        ZibAds?.SetCustomProperties(properties);
    }

    public IReadOnlyDictionary<string, object?>? GetCustomProperties() => ZibAnalytics?.GetCustomProperties();

    public void Dispose() => Host.DestroyNow(Node);

    public override void OnDestroy()
    {
        ZibAds?.Dispose();
        ZibAnalytics?.Dispose();
        ZibCentralServices?.Dispose();
        (ZibAds, ZibAnalytics, ZibCentralServices) = (null, null, null);
    }
}
