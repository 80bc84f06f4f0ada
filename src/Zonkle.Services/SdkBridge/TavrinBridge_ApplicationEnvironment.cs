namespace Zonkle.Services.SdkBridge;

/// <summary>What the platform's library knows of the program and the device.</summary>
public sealed class TavrinBridge_ApplicationEnvironment : SdkComponent<TavrinBridge_ApplicationEnvironment>
{
    public const string NOTIFICATION_AGE_COMPLIANCE_REFRESHED = "tavrin.notification.age_compliance_refreshed";

    // Keys for GetParameter

    public const string TAVRIN_PARAMETER_SYSTEM_NAME = "systemName";
    public const string TAVRIN_PARAMETER_SYSTEM_VERSION = "systemVersion";
    public const string TAVRIN_PARAMETER_DEVICE_MODEL = "deviceModel";
    public const string TAVRIN_PARAMETER_DEVICE_BRAND = "deviceBrand";
    public const string TAVRIN_PARAMETER_DEVICE_PRODUCT = "deviceProduct";
    public const string TAVRIN_PARAMETER_DEVICE_MANUFACTURER = "deviceManufacturer";
    public const string TAVRIN_PARAMETER_DEVICE_CODENAME = "deviceCodename";
    public const string TAVRIN_PARAMETER_DEVICE_MEMORY = "deviceMemory";
    public const string TAVRIN_PARAMETER_DEVICE_ABIS = "deviceAbis";
    public const string TAVRIN_PARAMETER_PLATFORM = "platform";
    public const string TAVRIN_PARAMETER_DEVICE_LANGUAGE = "deviceLanguage";
    public const string TAVRIN_PARAMETER_DEVICE_LOCALE = "deviceLocale";
    public const string TAVRIN_PARAMETER_COUNTRY_CODE = "countryCode";
    public const string TAVRIN_PARAMETER_LIMIT_AD_TRACKING = "limitAdTracking";
    public const string TAVRIN_PARAMETER_FB_ATTR_ID = "fbAttrId";
    public const string TAVRIN_PARAMETER_ATTRIBUTION_DATA = "attributionData";
    public const string TAVRIN_PARAMETER_CPU_CORE_COUNT = "cpuCoreCount";
    public const string TAVRIN_PARAMETER_CPU_CHIPSET = "cpuChipset";
    public const string TAVRIN_PARAMETER_DISPLAY_WIDTH = "displayWidth";
    public const string TAVRIN_PARAMETER_DISPLAY_HEIGHT = "displayHeight";
    public const string TAVRIN_PARAMETER_DISPLAY_DENSITY = "displayDensity";
    public const string TAVRIN_PARAMETER_IDFV = "idfv";
    public const string TAVRIN_PARAMETER_IDFA = "idfa";
    public const string TAVRIN_PARAMETER_IAD_ATTRIBUTION = "iadAttribution";
    public const string TAVRIN_PARAMETER_IAD_ATTRIBUTION_DETAILS = "iadAttributionDetails";
    public const string TAVRIN_PARAMETER_ANDROID_ID = "androidId";
    public const string TAVRIN_PARAMETER_GAID = "gaid";
    public const string TAVRIN_PARAMETER_ADVERTISING_ID = "advertisingId";
    public const string TAVRIN_PARAMETER_DEVICE_ID = "deviceId";

    public string? GetApplicationBundleId() => Ask<string?>("getApplicationBundleId");

    public string? GetApplicationName() => Ask<string?>("getApplicationName");

    public string? GetApplicationVersion() => Ask<string?>("getApplicationVersion");

    public string? GetApplicationLanguageCode() => Ask<string?>("getApplicationLanguageCode");

    public void SetApplicationLanguageCode(string? languageCode) => Tell("setApplicationLanguageCode", languageCode);

    public string? GetDocumentPath() => Ask<string?>("getDocumentPath");

    public string? GetCachePath() => Ask<string?>("getCachePath");

    public string? GetTempPath() => Ask<string?>("getTempPath");

    public string? GetCarrier() => Ask<string?>("getCarrier");

    public string? GetDeviceString() => Ask<string?>("getDeviceString");

    public int GetAgeCompliance() => Ask<int>("getAgeCompliance");

    public void RefreshAgeCompliance() => Tell("refreshAgeCompliance");

    public Dictionary<string, string?> GetPlayerIdMap() => Ask<Dictionary<string, string?>>("getPlayerIdMap");

    public void SetPlayerId(string key, string? playerId) => Tell("setPlayerId", key, playerId);

    public string? GetGameSpecifiedPlayerId() => Ask<string?>("getGameSpecifiedPlayerId");

    public void SetGameSpecifiedPlayerId(string? specifiedPlayerId) => Tell("setGameSpecifiedPlayerId", specifiedPlayerId);

    public bool GetIadAttribution() => Ask<bool>("getIadAttribution");

    /// <summary>Null for what the device doesn't tell.</summary>
    public string? GetParameter(string? paramKey) => Ask<string?>("getParameter", paramKey);
}
