/*
 * Stands in for the central services where no library is to be called. One object plays all the
 * roles, so each service property returns the object itself. Requests with a callback are answered
 * before the method returns, and nothing is remembered between calls, so the order of calls
 * doesn't matter.
 */
namespace Zonkle.Services.ZibSdk.CentralServices;

/// <summary>Central services without a library: whoever asks is answered inside the call, with nothing.</summary>
public sealed class DummyZibCentralServices : IZibCentralServices, IProfileService, ITags, IConsent, IEVS, IAccount
{
    private const string Invalid = "INVALID";

    /// <summary>
    /// Subscribers aren't kept, since none of the four events is ever raised here.
    /// </summary>
    public event Action<string?>? TriggerEventShown { add { } remove { } }

    public event Action<string?>? TriggerEventDismissed { add { } remove { } }

    public event Action<ShowConsentResult>? ShowConsentReceived { add { } remove { } }

    public event Action<ConsentUpdateResult>? ConsentUpdateReceived { add { } remove { } }

    public IProfileService ProfileService => this;

    public ITags Tags => this;

    public IConsent Consent => this;

    public IEVS EVS => this;

    public IAccount Account => this;

    public void Dispose() { }

    public void SetUserID(string? userID) { }

    public int GetDeviceTier() => -1;

    public string GetIdentityYelo() => "";

    /// <summary>
    /// Null means that nothing is known, which callers must tell apart from a denial.
    /// </summary>
    public PrivacyResponseStatus? GetPrivacyResponseStatus(PrivacyType type) => null;

    public void TriggerEvent(string? evt) { }

    /// <summary>
    /// The handler is dropped, so registering the same action twice doesn't throw here.
    /// </summary>
    public void RegisterCustomActionHandler(string action, CustomActionHandler h) { }

    public void SetValue(string name, object val, string? op) { }

    public void UpdateValue(UpdateValueInput val) => ArgumentNullException.ThrowIfNull(val);

    public void GetTag(string tagName, string? currentTag, TagCallback tagCallback, PayloadCallback payloadCallback)
    {
        ArgumentNullException.ThrowIfNull(tagName);
        ArgumentNullException.ThrowIfNull(tagCallback);
        ArgumentNullException.ThrowIfNull(payloadCallback);
        // The caller gets his own current tag back, with an empty JSON object as metadata. The
        // payload callback must be given but isn't called.
        tagCallback(currentTag, "{}");
    }

    public void ConsentFormOverrides(IReadOnlyDictionary<string, string>? overrideText) { }

    public void Show(string placement) { }

    public bool IsSettingsUIInteractable() => false;

    public bool IsInternalTargetedAdsUIInteractable() => false;

    public bool IsCmpConsentEnabled() => false;

    /// <summary>
    /// Unlike GetTag, a null callback is let through and simply gets no answer.
    /// </summary>
    public void RequestPin(string email, EVSCallback callback) => callback?.Invoke(Invalid, "");

    public void VerifyPin(string code, string email, EVSCallback callback) => callback?.Invoke(Invalid, "");

    public void CheckState(EVSCallback callback) => callback?.Invoke(Invalid, "");

    /// <summary>
    /// Code is Success, which is 0; only the INVALID status shows that nothing was done.
    /// </summary>
    public void RequestAccountOperation(AccountAction action, AccountCallback callback, IReadOnlyDictionary<string, string>? extraIds = null) =>
        callback?.Invoke(new AccountStatus(Invalid, AccountStatus.ErrorCode.Success, null, null));
}
