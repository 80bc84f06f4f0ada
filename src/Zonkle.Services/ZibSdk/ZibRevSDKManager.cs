using Zonkle.Services.ZibSdk.CentralServices;

namespace Zonkle.Services.ZibSdk;

/// <summary>
/// The maker's service libraries as the game sees them: it starts them, asks for the player's consent, keeps his last
/// answer and tells everybody what may be done with it.
/// </summary>
public sealed partial class ZibRevSDKManager
{
    private const string REVSDK_CONFIG_FOLDER = "ZibRevSDKConfigs";
    private const string LaunchPlacement = "launch";
    private const string SettingsPlacement = "settings";
    private const string YearOfBirthPlacement = "yearOfBirth";

    private const int AgeWhenUnderAge = 12;
    private const int AgeOtherwise = 25;

    private static readonly PerHost<ZibRevSDKManager> OfHost = new(host => new ZibRevSDKManager(host));

    private readonly EngineHost _host;
    private RevSDK? _revSDK;

    /// <summary>What the player answered last; null before he was first asked.</summary>
    private ConsentStatus? _consentStatus;

    private string _userID = "";

    /// <summary>Runs after every answer; whoever wants to run once removes himself.</summary>
    private Action? _postConsentShowDelegate;

    private ZibRevSDKManager(EngineHost host) => _host = host;

    public static ZibRevSDKManager Instance => OfHost.Value;

    public event Action? OnUsageSharingFlagUpdated;

    public event Action? OnThirdPartyFlagUpdated;

    public event Action? OnQZPlayerFlagUpdated;

    /// <summary>The player has answered, or an earlier answer of his was confirmed.</summary>
    public event Action? OnUpdateConsent;

    public RevSDK? RevSDKInst => _revSDK;

    public bool InitComplete { get; private set; }

    public bool IsAgeGateFlowComplete { get; private set; }

    /// <summary>Starts the libraries, once in a run of the program. One that fails to start leaves the game without it.</summary>
    public void InitZibRevSDK(string userID)
    {
        if (InitComplete)
        {
            ZDebug.Log("[REVSDK] Already initialized!");
            return;
        }
        _userID = userID;
        Dictionary<RevSDKComponent, string> configs = new[] { RevSDKComponent.ZibAds, RevSDKComponent.ZibAnalytics, RevSDKComponent.ZibCentralServices }
            .ToDictionary(component => component, component => LoadSdkConfig(component.ToString()));
        ZDebug.Log("[REVSDK] Configs loaded. About to initialize!" + userID);
        _revSDK = RevSDK.Instance;
        try
        {
            _revSDK.Initialize(configs, new Dictionary<string, object?> { ["userIdentifier"] = userID });
        }
        catch (Exception exception)
        {
            ZDebug.LogError($"[REVSDK] Not all libraries could be started: {exception.Message}");
        }
        FetchIAPSkus();
        InitComplete = true;
        IsAgeGateFlowComplete = false;
        if (Consent is not { } consent) return;
        consent.ShowConsentReceived += ShowConsentCallback;
        consent.ConsentUpdateReceived += UpdateConsentStatus;
    }

    public void Dispose()
    {
        if (Consent is { } consent)
        {
            consent.ShowConsentReceived -= ShowConsentCallback;
            consent.ConsentUpdateReceived -= UpdateConsentStatus;
        }
        RevSDK.Instance.Dispose();
        _revSDK = null;
        InitComplete = false;
        OnUsageSharingFlagUpdated = OnThirdPartyFlagUpdated = OnQZPlayerFlagUpdated = null;
    }

    // Consent

    /// <summary>Asks for the player's year of birth and consent if he hasn't been asked, and runs the action after every answer.</summary>
    public void ShowAgeGatePopup(Action? postAgegateAction)
    {
        _postConsentShowDelegate += postAgegateAction;
        ZDebug.Log("[REVSDK] Triggering age gate popup");
        Show(LaunchPlacement);
    }

    /// <summary>Asks anew whether partners may pick ads by how he plays.</summary>
    public void ShowThirdPartyAdsConsentPopup()
    {
        _postConsentShowDelegate += OnShowThirdPartyAdsConstentPopupComplete;
        ZDebug.Log("[REVSDK] Triggering third party ads consent popup");
        Show(SettingsPlacement);
    }

    /// <summary>Lets the player correct his year of birth.</summary>
    public void ShowYearOfBirthPopup() => Show(YearOfBirthPlacement);

    public void RemoveConsentDelegate(Action? delegateMethod) => _postConsentShowDelegate -= delegateMethod;

    /// <summary>True also while nobody has been asked, and for who was under age before the game asked.</summary>
    public bool IsAgeCompliant() => _consentStatus is not { UnderAge: true, PreExistingUnderAge: false };

    public int GetUserAge() => _consentStatus is { UnderAge: true } ? AgeWhenUnderAge : AgeOtherwise;

    public bool IsATTAccepted() => _consentStatus is { AppTrackingTransparencyApplies: false } or { AppTrackingTransparencyAccepted: true };

    public bool GetThirdPartyTargetedAdsEnabled() => _consentStatus is { BehavioralAdsAccepted: true };

    public bool HasSeenAgeGate() =>
        _revSDK?.ZibCentralServices?.GetPrivacyResponseStatus(PrivacyType.AGEGATE) is { ageStatus: not UserAgeStatus.UNDETERMINED };

    public bool IsSettingsUIInteractable() => Consent?.IsSettingsUIInteractable() is true;

    public bool IsInternalTargetedAdsUIInteractable() => Consent?.IsInternalTargetedAdsUIInteractable() is true;

    // The player's two switches

    public bool GetUsageSharingEnabled() => _revSDK?.GetPrivacyStatus(PrivacySetting.usageSharing) is true;

    public void SetUsageSharingEnabled(bool value) => SetPrivacy(PrivacySetting.usageSharing, value, OnUsageSharingFlagUpdated);

    public bool GetInternalTargetedAdsEnabled() => _revSDK?.GetPrivacyStatus(PrivacySetting.internalTargetedAds) is true;

    public void SetInternalTargetedAdsEnabled(bool value) => SetPrivacy(PrivacySetting.internalTargetedAds, value, OnQZPlayerFlagUpdated);

    private void SetPrivacy(PrivacySetting setting, bool value, Action? updated)
    {
        ZDebug.Log($"[REVSDK] Before setting {setting} to {value}");
        RevSDK.Instance.SetPrivacyStatus(setting, value);
        updated.Raise();
        ZDebug.Log($"[REVSDK] After setting {setting} to {RevSDK.Instance.GetPrivacyStatus(setting)}");
    }

    private IConsent? Consent => _revSDK.Alive()?.ZibCentralServices?.Consent;

    /// <summary>Answers even without central services, since whoever asked waits for it.</summary>
    private void Show(string placement)
    {
        if (Consent is { } consent) consent.Show(placement);
        else _host.Post(() => UpdateConsentStatus(new ConsentUpdateResult(_consentStatus ?? new ConsentStatus()) { Placement = placement, Error = "no central services" }));
    }

    private void UpdateConsentStatus(ConsentUpdateResult consentUpdateResult)
    {
        ZDebug.Log("[REVSDK] Consent status updated");
        if (consentUpdateResult.Error is not null) ZDebug.Log("[REVSDK] Show Consent: Error: " + consentUpdateResult.Error);
        _consentStatus = consentUpdateResult.ConsentStatus;
        if (consentUpdateResult.Placement == LaunchPlacement)
        {
            ZDebug.Log("[REVSDK] UpdateConsentStatus called for 'launch' placement");
            IsAgeGateFlowComplete = true;
        }
        RevSDK.Instance.SetUserID(_userID);
        OnUpdateConsent.Raise();
        _postConsentShowDelegate.Raise();
    }

    private static void ShowConsentCallback(ShowConsentResult showConsentResult)
    {
        ZDebug.Log("[REVSDK] Show Consent: Status: " + showConsentResult.Status);
        if (showConsentResult.Error is not null) ZDebug.Log("[REVSDK] Show Consent: Error: " + showConsentResult.Error);
    }

    private void OnShowThirdPartyAdsConstentPopupComplete()
    {
        OnThirdPartyFlagUpdated.Raise();
        RemoveConsentDelegate(OnShowThirdPartyAdsConstentPopupComplete);
    }

    // Packed files

    /// <summary>The packed config of a library; an empty one when there is none.</summary>
    private string LoadSdkConfig(string module)
    {
        if (module == "") return "{}";
        string path = $"{REVSDK_CONFIG_FOLDER}/Android/{module}/{module}AndroidConfigProd";
        ZDebug.Log($"[REVSDK] Config File path for {module}: {path}");
        if (_host.Content.ReadText(path + ".json") is not { } config)
        {
            ZDebug.Log($"LoadSdkConfig ({module}AndroidConfigProd) failed: there is no such file");
            return "{}";
        }
        ZDebug.Log($"[REVSDK] Config for {module}: {config}");
        return config;
    }
}
