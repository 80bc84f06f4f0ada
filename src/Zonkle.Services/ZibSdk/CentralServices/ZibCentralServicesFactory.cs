/*
 * Creates the central services, either backed by the native library or as a dummy. Create checks
 * the node and the config first and then takes the native way.
 */
using RuntimeConfig = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Zonkle.Services.ZibSdk.CentralServices;

public static class ZibCentralServicesFactory
{
    /// <summary>Starts the services; their answers are sent to the given object.</summary>
    public static IZibCentralServices Create(Node gameObject, string jsonConfig, RuntimeConfig? runtimeConfig)
    {
        if (gameObject.Alive() is null) throw new ArgumentNullException(nameof(gameObject));
        ArgumentNullException.ThrowIfNull(jsonConfig);
        return CreateNative(gameObject, jsonConfig, runtimeConfig);
    }

    public static IZibCentralServices CreateNative(Node gameObject, string jsonConfig, RuntimeConfig? runtimeConfig)
    {
        // The component has to be on its node before Initialize, which hands the node's name to
        // the library.
        var services = gameObject.Add<NativeZibCentralServices>();
        services.Initialize(jsonConfig, runtimeConfig);
        return services;
    }

    /// <summary>
    /// A plain object that isn't added to the node; the arguments go unused.
    /// </summary>
    public static IZibCentralServices CreateDummy(Node gameObject, string jsonConfig, RuntimeConfig? runtimeConfig) => new DummyZibCentralServices();
}
