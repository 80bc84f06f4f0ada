namespace Zonkle.Services.ZibSdk.Ads;

public static class ZibAdsFactory
{
    /// <summary>Starts the advertising; its answers are sent to the given object.</summary>
    public static IAdvertising CreateAdvertising(Node gameObject, string jsonConfig, IReadOnlyDictionary<string, object?>? runtimeConfig)
    {
        if (gameObject.Alive() is null) throw new ArgumentNullException(nameof(gameObject));
        ArgumentNullException.ThrowIfNull(jsonConfig);
        var advertising = gameObject.Add<AndroidAdvertising>();
        advertising.Initialize(jsonConfig, runtimeConfig);
        return advertising;
    }
}
