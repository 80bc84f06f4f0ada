namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>What the platform's library knows from its servers: ids, addresses, and whether this version is still good.</summary>
public sealed class TavrinBridge_OrvelloEnvironment
{
    public enum OrvelloAppVersionCheckResult
    {
        ORVELLO_APP_VERSION_OK = 0,
        ORVELLO_APP_VERSION_UPDATE_RECOMMENDED = 1,
        ORVELLO_APP_VERSION_UPDATE_REQUIRED = 2,
    }

    private const string Prefix = "TavrinBridge_OrvelloEnvironment_";

    public static TavrinBridge_OrvelloEnvironment GetComponent() => new();

    public string? GetQZDeviceId() => AskText("getQZDeviceId");

    /// <summary>The player's id; "" while it isn't known.</summary>
    public string? GetOrvelloId() => AskText("getOrvelloId");

    public string? GetSellId() => AskText("getSellId");

    public string? GetProductId() => AskText("getProductId");

    public string? GetQZHardwareId() => AskText("getQZHardwareId");

    public TavrinBridge_Error SetServerUrl(string key, string value)
    {
        using var lentKey = new MarshalUtility.LentText(key);
        using var lentValue = new MarshalUtility.LentText(value);
        return new TavrinBridge_Error(SdkLibrary.Entry<Func<nint, nint, nint>>(Prefix + "setServerUrl")(lentKey.Pointer, lentValue.Pointer));
    }

    /// <summary>The address of a service; null or "" when there is none.</summary>
    public string? GetServerUrlWithKey(string key)
    {
        using var lentKey = new MarshalUtility.LentText(key);
        return MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint, nint>>(Prefix + "getServerUrlWithKey")(lentKey.Pointer));
    }

    public OrvelloAppVersionCheckResult GetLatestAppVersionCheckResult() =>
        (OrvelloAppVersionCheckResult)SdkLibrary.Entry<Func<int>>(Prefix + "getLatestAppVersionCheckResult")();

    /// <summary>Whether its start-up data has come; nothing can be bought before.</summary>
    public bool IsDataAvailable() => SdkLibrary.Entry<Func<bool>>(Prefix + "isDataAvailable")();

    public bool IsUpdateInProgress() => SdkLibrary.Entry<Func<bool>>(Prefix + "isUpdateInProgress")();

    public TavrinBridge_Error CheckAndInitiateOrvelloEnvironmentUpdate() =>
        new(SdkLibrary.Entry<Func<nint>>(Prefix + "checkAndInitiateOrvelloEnvironmentUpdate")());

    private static string? AskText(string operation) => MarshalUtility.TakeString(SdkLibrary.Entry<Func<nint>>(Prefix + operation)());
}
