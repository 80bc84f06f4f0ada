namespace Zonkle.Services.SdkBridge;

/// <summary>What the platform's library knows from its servers: ids, addresses, and whether this version is still good.</summary>
public sealed class TavrinBridge_OrvelloEnvironment : SdkComponent<TavrinBridge_OrvelloEnvironment>
{
    public enum OrvelloAppVersionCheckResult
    {
        ORVELLO_APP_VERSION_OK = 0,
        ORVELLO_APP_VERSION_UPDATE_RECOMMENDED = 1,
        ORVELLO_APP_VERSION_UPDATE_REQUIRED = 2,
    }

    public enum NetworkConnectionType { NETWORK_CONNECTION_UNKNOWN = 0, NETWORK_CONNECTION_NONE = 1, NETWORK_CONNECTION_WIFI = 2, NETWORK_CONNECTION_WIRELESS = 3 }

    // Keys for GetServerUrlWithKey

    public const string SERVER_URL_KEY_ORVELLO_PRODUCT = "orvello.product";
    public const string SERVER_URL_KEY_ORVELLO_TRACKING = "orvello.tracking";
    public const string SERVER_URL_KEY_ORVELLO_USER = "orvello.user";
    public const string SERVER_URL_KEY_ORVELLO_S2S = "orvello.s2s";

    // What it tells

    public const string ORVELLO_ENVIRONMENT_NOTIFICATION_STARTUP_REQUESTS_STARTED = "tavrin.environment.notification.startup_requests_started";
    public const string ORVELLO_ENVIRONMENT_NOTIFICATION_STARTUP_REQUESTS_FINISHED = "tavrin.environment.notification.startup_requests_finished";
    public const string ORVELLO_ENVIRONMENT_NOTIFICATION_STARTUP_ENVIRONMENT_DATA_CHANGED = "tavrin.environment.notification.startup_environment_data_changed";
    public const string ORVELLO_ENVIRONMENT_NOTIFICATION_APP_VERSION_CHECK_FINISHED = "tavrin.environment.notification.app_version_check_finished";
    public const string ORVELLO_ENVIRONMENT_NOTIFICATION_RESTORED_FROM_PERSISTENT = "tavrin.environment.notification.restored_from_persistent";

    // Ids are "" while the start-up data hasn't come

    public string? GetQZDeviceId() => Ask<string?>("getQZDeviceId");

    /// <summary>The player's id.</summary>
    public string? GetOrvelloId() => Ask<string?>("getOrvelloId");

    public string? GetSellId() => Ask<string?>("getSellId");

    public string? GetProductId() => Ask<string?>("getProductId");

    public string? GetQZHardwareId() => Ask<string?>("getQZHardwareId");

    /// <summary>Changes an address for this run.</summary>
    public TavrinBridge_Error setServerUrl(string key, string value) => Ask<TavrinBridge_Error>("setServerUrl", key, value);

    /// <summary>The address of a service; null or "" when there is none.</summary>
    public string? GetServerUrlWithKey(string key) => Ask<string?>("getServerUrlWithKey", key);

    public OrvelloAppVersionCheckResult GetLatestAppVersionCheckResult() => Ask<OrvelloAppVersionCheckResult>("getLatestAppVersionCheckResult");

    /// <summary>Whether its start-up data has come; nothing can be bought before.</summary>
    public bool IsDataAvailable() => Ask<bool>("isDataAvailable");

    public bool IsUpdateInProgress() => Ask<bool>("isUpdateInProgress");

    public TavrinBridge_Error CheckAndInitiateOrvelloEnvironmentUpdate() => Ask<TavrinBridge_Error>("checkAndInitiateOrvelloEnvironmentUpdate");
}
