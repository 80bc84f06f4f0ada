/*
 * Passes each request to a native library as a call whose first argument is the handle that
 * Initialize got. Plain questions return their result at once through Ask; commands go through
 * Tell. Where an answer comes later, the callback is stored under a fresh id, and id and node name
 * go along with the request; the other half of the class finds the callback again by that id.
 * Initialize must run before any request, and OnDestroy gives the handle back.
 */
using System.Globalization;
using Zonkle.Services.ZibSdk.Json;

namespace Zonkle.Services.ZibSdk.CentralServices;

/// <summary>
/// Hands requests to the central services' library and takes its answers: each is one JSON text that the library
/// sends to a method of this component.
/// </summary>
public sealed partial class NativeZibCentralServices : Component, IZibCentralServices, IProfileService, ITags, IConsent, IEVS, IAccount
{
    private const string DLLImportName = "zibcentralservices";

    // By request; a request may be answered more than once.
    private readonly Dictionary<string, TagCallback> _tagDelegates = [];
    private readonly Dictionary<string, PayloadCallback> _payloadDelegates = [];
    /// <summary>
    /// Shared by RequestPin, VerifyPin and CheckState; their different ids keep them apart.
    /// </summary>
    private readonly Dictionary<string, EVSCallback> _mEVSDelegates = [];
    private readonly Dictionary<string, AccountCallback> _accountDelegates = [];

    /// <summary>By the action's name.</summary>
    private readonly Dictionary<string, CustomActionHandler> _customActionHandlers = [];

    /// <summary>
    /// The library's handle; 0 before Initialize and again after OnDestroy.
    /// </summary>
    private nint _nativeService;
    /// <summary>
    /// One counter serves all kinds of request, so an id is unique across the dictionaries too.
    /// </summary>
    private long _mIDCounter;

    public IProfileService ProfileService => this;

    public ITags Tags => this;

    public IConsent Consent => this;

    public IEVS EVS => this;

    public IAccount Account => this;

    /// <summary>
    /// The node's name tells the library where to send its answers.
    /// </summary>
    public void Initialize(string jsonConfig, IReadOnlyDictionary<string, object?>? runtimeConfig) =>
        _nativeService = SystemSide.Call<nint>(DLLImportName, "ZibCentralServices_createCentralServices", jsonConfig, JsonOf(runtimeConfig), Node.Name);

    /// <summary>
    /// Only asks the host to destroy the component; the library's side is released in OnDestroy.
    /// </summary>
    public void Dispose() => Host.Destroy(this);

    public override void OnDestroy()
    {
        SystemSide.Call<object?>(DLLImportName, "ZibCentralServices_destroy", _nativeService);
        _nativeService = 0;
    }

    public void SetUserID(string? userID) => Tell("setUserID", userID);

    public int GetDeviceTier() => Ask<int>("getDeviceTier");

    public string? GetIdentityYelo() => Ask<string?>("getIdentityYelo");

    /// <summary>
    /// The question's kind goes out as a number and the answer comes back as JSON with five
    /// numbers, cast to the enums without a check. The enums' values must therefore match the
    /// library's: an applyType of 2 is read as GDPR_APPLIES.
    /// </summary>
    public PrivacyResponseStatus GetPrivacyResponseStatus(PrivacyType type)
    {
        JsonResult status = AJson.ParseString(Ask<string>("getPrivacyResponseStatus", (int)type));
        return new PrivacyResponseStatus(
            (PrivacyApplyType)(int)status["applyType"], (PrivacyApplyStatus)(int)status["applyStatus"],
            (UserResponseType)(int)status["responseType"], (UserResponseStatus)(int)status["responseStatus"], (UserAgeStatus)(int)status["ageStatus"]);
    }

    public void TriggerEvent(string? evt) => Tell("triggerEvent", evt);

    public void RegisterCustomActionHandler(string action, CustomActionHandler h)
    {
        if (string.IsNullOrEmpty(action)) throw new ArgumentException("action");
        ArgumentNullException.ThrowIfNull(h);
        // One handler for each action; a second is refused rather than replacing the first. It is
        // stored before the library hears of it, so an action that comes at once finds it.
        if (!_customActionHandlers.TryAdd(action, h)) throw new InvalidOperationException($"Handler for {action} has already been registered");
        Tell("registerCustomActionHandler", action, Node.Name);
    }

    public void SetValue(string name, object val, string? op)
    {
        ArgumentNullException.ThrowIfNull(name);
        ArgumentNullException.ThrowIfNull(val);
        UpdateValueInput input = new UpdateValueInput(name).DoOp(op);
        // The value's runtime type picks the type name and the text form. Each arm fills in and
        // returns the same input, which already holds the operation. An ulong above long.MaxValue
        // makes Convert throw an OverflowException, and a type not listed, such as char, is
        // refused before anything is sent.
        UpdateValue(val switch
        {
            string text => input.ValString(text),
            sbyte or byte or short or ushort or int or uint or long or ulong => input.ValNumberFromInt64(Convert.ToInt64(val, CultureInfo.InvariantCulture)),
            float or double => input.ValNumberFromDouble(Convert.ToDouble(val, CultureInfo.InvariantCulture)),
            decimal number => input.ValNumberFromDecimal(number),
            bool flag => input.ValBool(flag),
            DateTime time => input.ValTimestamp(time),
            Version version => input.ValVersion(version),
            _ => throw new ArgumentException($"Unsupported value type: {val.GetType().Name}"),
        });
    }

    public void UpdateValue(UpdateValueInput val)
    {
        ArgumentNullException.ThrowIfNull(val);
        // The library takes these by position, so their order matters. Parts that were never set
        // go out as null.
        Tell("ProfileService_updateValue", val.mName, val.mColType, val.mMapKey, val.mValType, val.mVal, val.mOp);
    }

    public void GetTag(string tagName, string? currentTag, TagCallback tagCallback, PayloadCallback payloadCallback)
    {
        ArgumentNullException.ThrowIfNull(tagName);
        ArgumentNullException.ThrowIfNull(tagCallback);
        ArgumentNullException.ThrowIfNull(payloadCallback);
        // Both callbacks go under one id, since the library answers a tag and its payloads by the
        // same request. They are stored before the call, so that even an immediate answer finds
        // them.
        string id = NextId();
        _tagDelegates[id] = tagCallback;
        _payloadDelegates[id] = payloadCallback;
        Tell("Tags_getTag", id, tagName, currentTag, Node.Name);
    }

    public void ConsentFormOverrides(IReadOnlyDictionary<string, string>? overrideText) => Tell("Consent_consentFormOverrides", JsonOf(overrideText));

    public void Show(string placement) => Tell("Consent_show", placement, Node.Name);

    public bool IsSettingsUIInteractable() => Ask<bool>("Consent_isSettingsUIInteractable");

    public bool IsInternalTargetedAdsUIInteractable() => Ask<bool>("Consent_isInternalTargetedAdsUIInteractable");

    public bool IsCmpConsentEnabled() => Ask<bool>("Consent_isCmpConsentEnabled");

    public void RequestPin(string email, EVSCallback callback)
    {
        // Checked before Await, so that a refused call leaves no callback waiting.
        ArgumentNullException.ThrowIfNull(email);
        Tell("EVS_requestPin", Await(_mEVSDelegates, callback), email, Node.Name);
    }

    public void VerifyPin(string code, string email, EVSCallback callback)
    {
        ArgumentNullException.ThrowIfNull(code);
        ArgumentNullException.ThrowIfNull(email);
        Tell("EVS_verifyPin", Await(_mEVSDelegates, callback), code, email, Node.Name);
    }

    public void CheckState(EVSCallback callback) => Tell("EVS_checkState", Await(_mEVSDelegates, callback), Node.Name);

    public void RequestAccountOperation(AccountAction action, AccountCallback callback, IReadOnlyDictionary<string, string>? extraIds = null) =>
        Tell("Account_requestAccountOperation", Await(_accountDelegates, callback), (int)action, JsonOf(extraIds), Node.Name);

    /// <summary>
    /// Null stays null instead of becoming the JSON text "null".
    /// </summary>
    private static string? JsonOf(object? map) => map is null ? null : JsonUtil.ToJson(map);

    /// <summary>
    /// Counts up before use: the first id is "1", and none is given twice by this component.
    /// </summary>
    private string NextId() => (++_mIDCounter).ToString(CultureInfo.InvariantCulture);

    /// <summary>Remembers who waits for an answer, and gives the request's id.</summary>
    private string Await<T>(Dictionary<string, T> waiting, T callback) where T : Delegate
    {
        ArgumentNullException.ThrowIfNull(callback);
        string id = NextId();
        waiting[id] = callback;
        return id;
    }

    /// <summary>
    /// For calls whose result doesn't matter. The array is passed on as it is, not wrapped in
    /// another one.
    /// </summary>
    private void Tell(string entry, params object?[] arguments) => Ask<object?>(entry, arguments);

    /// <summary>
    /// Puts the prefix before the name and the handle before the arguments: Tell("setUserID", "7")
    /// calls ZibCentralServices_setUserID with the handle and "7". A null must come in a typed
    /// variable such as string?, because a bare null would be taken for the whole array and fail
    /// here.
    /// </summary>
    private T Ask<T>(string entry, params object?[] arguments) => SystemSide.Call<T>(DLLImportName, "ZibCentralServices_" + entry, [_nativeService, .. arguments]);
}
