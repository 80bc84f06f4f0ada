namespace Zonkle.Services.ZibSdk.CentralServices;

public static class ZibCentralServicesFactory
{
    /// <summary>Starts the services; their answers are sent to the given object.</summary>
    public static IZibCentralServices Create(Node gameObject, string jsonConfig, IReadOnlyDictionary<string, object?>? runtimeConfig)
    {
        if (gameObject.Alive() is null) throw new ArgumentNullException(nameof(gameObject));
        ArgumentNullException.ThrowIfNull(jsonConfig);
        var services = gameObject.Add<NativeZibCentralServices>();
        services.Initialize(jsonConfig, runtimeConfig);
        return services;
    }
}
