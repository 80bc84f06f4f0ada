namespace Zonkle.Services.ZibSdk.CentralServices;

/// <summary>
/// The maker's central services: consent and privacy, tags set from afar, a profile of the player, his e-mail address
/// and his account. Every answer comes later, on the main thread.
/// </summary>
public interface IZibCentralServices : IDisposable
{
    event Action<string?>? TriggerEventShown;

    event Action<string?>? TriggerEventDismissed;

    IProfileService ProfileService { get; }

    ITags Tags { get; }

    IConsent Consent { get; }

    IEVS EVS { get; }

    IAccount Account { get; }

    void SetUserID(string? userID);

    int GetDeviceTier();

    string? GetIdentityYelo();

    /// <summary>What the player has answered to a kind of question; null when nobody knows.</summary>
    PrivacyResponseStatus? GetPrivacyResponseStatus(PrivacyType type);

    void TriggerEvent(string? evt);

    void RegisterCustomActionHandler(string action, CustomActionHandler h);
}

/// <summary>Verifies e-mail addresses.</summary>
public interface IEVS
{
    void RequestPin(string email, EVSCallback callback);

    void VerifyPin(string code, string email, EVSCallback callback);

    void CheckState(EVSCallback callback);
}

public interface IAccount
{
    void RequestAccountOperation(AccountAction action, AccountCallback callback, IReadOnlyDictionary<string, string>? extraIds = null);
}

public interface IProfileService
{
    /// <summary>Changes a value of the profile by one of its operations, like "upsert".</summary>
    void SetValue(string name, object val, string? op);

    void UpdateValue(UpdateValueInput val);
}

public interface ITags
{
    /// <summary>Asks for a tag's text; the current one is what counts while there is no other.</summary>
    void GetTag(string tagName, string? currentTag, TagCallback tagCallback, PayloadCallback payloadCallback);
}

public interface IConsent
{
    event Action<ShowConsentResult>? ShowConsentReceived;

    event Action<ConsentUpdateResult>? ConsentUpdateReceived;

    void ConsentFormOverrides(IReadOnlyDictionary<string, string>? overrideText);

    /// <summary>Shows the form of a placement if it needs to be shown. One update with that placement follows in any case.</summary>
    void Show(string placement);

    bool IsSettingsUIInteractable();

    bool IsInternalTargetedAdsUIInteractable();

    bool IsCmpConsentEnabled();
}

public delegate void TagCallback(string? newTag, string? tagMetadata);

public delegate void PayloadCallback(PayloadResult payloadResult);

public delegate void EVSCallback(string? state, string? errorMessage);

public delegate void CustomActionHandler(CustomAction act);

public delegate void AccountCallback(AccountStatus status);
