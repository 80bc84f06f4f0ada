/*
 * Creates the advertising service, either the Android one as a component on a node or the dummy,
 * which needs no node. CreateAdvertising checks its arguments and then always picks the Android
 * one.
 */
using RuntimeConfig = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.Ads;

public static class ZibAdsFactory
{
    /// <summary>Starts the advertising; its answers are sent to the given object.</summary>
    public static IAdvertising CreateAdvertising(Node gameObject, string jsonConfig, RuntimeConfig? runtimeConfig)
    {
        if (gameObject.Alive() is null) throw new ArgumentNullException(nameof(gameObject));
        ArgumentNullException.ThrowIfNull(jsonConfig);
        return CreateAndroidAdvertising(gameObject, jsonConfig, runtimeConfig);
    }

    /// <summary>
    /// The component is initialized before anyone gets it, since its requests need the Java object
    /// made there. Arguments are not checked here.
    /// </summary>
    public static IAdvertising CreateAndroidAdvertising(Node gameObject, string jsonConfig, RuntimeConfig? runtimeConfig)
    {
        var advertising = gameObject.Add<AndroidAdvertising>();
        advertising.Initialize(jsonConfig, runtimeConfig);
        return advertising;
    }

    /// <summary>
    /// Ignores its arguments; the signature matches the Android variant.
    /// </summary>
    public static IAdvertising CreateDummyAdvertising(Node gameObject, string jsonConfig, RuntimeConfig? runtimeConfig) => new DummyAdvertising();
}
