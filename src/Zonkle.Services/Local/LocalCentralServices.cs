/*
 * Answers calls about consent, privacy, tags, e-mail checks and accounts. Creating the services
 * keeps the current host in a table and returns a handle; calls that reply look the host up by
 * that handle and send JSON to a method of the named game object. So a handle must not be
 * destroyed while an answer is still to come. The player's choices live in PlayerConsent, which
 * the questions change and the status calls read. Most of the logic is in Consent_show, which
 * picks a question, stores the choice and then reports it.
 */
using Zonkle.Engine.Json;
using Zonkle.Services.ZibSdk.CentralServices;

namespace Zonkle.Services.Local;

/// <summary>
/// Stands in for the central services: it asks for the year of birth and about ads, and keeps the answers on this
/// computer. Whoever asks gets exactly one answer, also when nothing needs to be shown.
/// </summary>
[SystemClass("zibcentralservices")]
internal static class LocalCentralServices
{
    /// <summary>
    /// Placements are compared by exact text. One that has no case of its own leads to the question
    /// about partner ads.
    /// </summary>
    private const string LaunchPlacement = "launch";
    private const string YearOfBirthPlacement = "yearOfBirth";

    /// <summary>How long the player waits at most while another program holds the file with his answers.</summary>
    private const double PatienceSeconds = 10.0;

    /// <summary>
    /// One table per host, so a handle means something only under the host that was current when it
    /// was made.
    /// </summary>
    private static readonly PerHost<HandleTable> Services = new(static _ => new HandleTable());

    public static nint ZibCentralServices_createCentralServices(string jsonConfig, string? runtimeConfig, string gameObject) => Services.Value.Add(EngineHost.Current);

    public static void ZibCentralServices_destroy(nint handle)
    {
        // Zero counts as no handle and is skipped.
        if (handle != 0) Services.Value.Free(handle);
    }

    public static void ZibCentralServices_setUserID(nint handle, string? userID) { }

    public static int ZibCentralServices_getDeviceTier(nint handle) => -1;

    public static string ZibCentralServices_getIdentityYelo(nint handle) => "";

    /// <summary>
    /// Only the age gate applies; any other type gets NONE and DOES_NOT_APPLY. The response and age
    /// statuses come from the stored answers, whatever type is asked. A missing year is tested
    /// before IsChild, so an unknown age is reported as UNDETERMINED and not as a guess. The enums
    /// go out as numbers, so renumbering them changes the answer.
    /// </summary>
    public static string ZibCentralServices_getPrivacyResponseStatus(nint handle, int type)
    {
        PlayerConsent privacy = PlayerConsent.Current;
        bool isAgeGate = type == (int)PrivacyType.AGEGATE;
        return JsonText.Write(new JsonMap
        {
            ["applyType"] = (long)(isAgeGate ? PrivacyApplyType.AGE_GATE_APPLIES : PrivacyApplyType.NONE_APPLIES),
            ["applyStatus"] = (long)(isAgeGate ? PrivacyApplyStatus.APPLY : PrivacyApplyStatus.DOES_NOT_APPLY),
            ["responseType"] = (long)(isAgeGate ? UserResponseType.AGE_GATE_BY_DEVICE : UserResponseType.NONE),
            ["responseStatus"] = (long)(privacy.YearOfBirth is null ? UserResponseStatus.UNDETERMINED : UserResponseStatus.ACCEPTED),
            ["ageStatus"] = (long)(privacy.YearOfBirth is null ? UserAgeStatus.UNDETERMINED : privacy.IsChild ? UserAgeStatus.UNDERAGE : UserAgeStatus.AGEAPPROPRIATE),
        });
    }

    public static void ZibCentralServices_triggerEvent(nint handle, string? evt) { }

    public static void ZibCentralServices_registerCustomActionHandler(nint handle, string action, string gameObject) { }

    public static void ZibCentralServices_ProfileService_updateValue(nint handle, string name, string? colType, string? mapKey, string? valType, string? val, string? op) { }

    /// <summary>Nobody sets tags from afar: the current one holds.</summary>
    public static void ZibCentralServices_Tags_getTag(nint handle, string id, string tagName, string? currentTag, string gameObject) =>
        Send(handle, gameObject, "OnTagReceived", new JsonMap { ["id"] = id, ["tag"] = currentTag, ["tagMetadata"] = "{}" });

    public static void ZibCentralServices_Consent_consentFormOverrides(nint handle, string? overrideText) { }

    /// <summary>
    /// The order of the cases matters: answers out of reach are dealt with before any case that
    /// reads them, and a launch already answered comes before the one that asks.
    /// </summary>
    public static void ZibCentralServices_Consent_show(nint handle, string placement, string gameObject)
    {
        PlayerConsent consent = PlayerConsent.Current;
        switch (placement)
        {
            case LaunchPlacement or YearOfBirthPlacement when consent.IsOutOfReach:
                EngineHost host = Services.Value.Get<EngineHost>(handle);
                // Asking right now could put a question that the file already answers.
                host.Tasks.Start(ShowOnceKnown(host.Clock));
                break;
            case YearOfBirthPlacement when consent.YearOfBirth is { } told:
                IGameSide.Current.AskYearOfBirth(told, year =>
                {
                    consent.CorrectYear(year);
                    Answer("shown");
                });
                break;
            case LaunchPlacement when consent.IsAnswered:
                consent.Confirm();
                Answer("notNeeded");
                break;
            case LaunchPlacement:
                // This is the private method below, which may answer from the settings at once;
                // the game's own question is its second choice.
                AskAtFirstStart((year, wantsFittingAds) =>
                {
                    consent.Answer(year, wantsFittingAds);
                    Answer("shown");
                });
                break;
            default:
                IGameSide.Current.AskAboutPartnerAds(consent.PartnerAds, isAllowed =>
                {
                    consent.AllowPartnerAds(isAllowed);
                    Answer("shown");
                });
                break;
        }

        // If his answers stay out of reach, the player counts as a child until he comes to the map again.
        IEnumerator<Wait> ShowOnceKnown(Clock clock)
        {
            // Started at real time 100, the wait gives up at 110, or ends sooner when the answers
            // come into reach.
            double end = clock.RealTime + PatienceSeconds;
            yield return Wait.Until(() => !consent.IsOutOfReach || clock.RealTime >= end);
            // The wait also ends when time runs out, so the state is tested again. With the
            // answers known, the call starts over and takes the case that now fits; that call
            // sends the answer, so none is sent here.
            if (consent.IsOutOfReach) Answer("notNeeded");
            else ZibCentralServices_Consent_show(handle, placement, gameObject);
        }

        void Answer(string status)
        {
            // First comes how the showing went, then the state of consent. The second message is
            // built from PlayerConsent at this moment, so a callback must store the player's
            // choice before it calls this.
            Send(handle, gameObject, "OnShowConsent", new JsonMap { ["status"] = status, ["placement"] = placement });
            Send(handle, gameObject, "OnConsentUpdate", ConsentUpdate(placement));
        }
    }

    public static bool ZibCentralServices_Consent_isSettingsUIInteractable(nint handle) => PlayerConsent.Current.CanAgree;

    public static bool ZibCentralServices_Consent_isInternalTargetedAdsUIInteractable(nint handle) => PlayerConsent.Current.CanAgree;

    public static bool ZibCentralServices_Consent_isCmpConsentEnabled(nint handle) => false;

    /// <summary>
    /// This and the next two calls share one reply. The address and the code aren't used, and the
    /// id goes back so that the caller can match the reply to its request.
    /// </summary>
    public static void ZibCentralServices_EVS_requestPin(nint handle, string id, string email, string gameObject) => SendNoMail(handle, id, gameObject);

    public static void ZibCentralServices_EVS_verifyPin(nint handle, string id, string code, string email, string gameObject) => SendNoMail(handle, id, gameObject);

    public static void ZibCentralServices_EVS_checkState(nint handle, string id, string gameObject) => SendNoMail(handle, id, gameObject);

    /// <summary>There is no account here that could be deleted.</summary>
    public static void ZibCentralServices_Account_requestAccountOperation(nint handle, string id, int action, string? extraIds, string gameObject) =>
        Send(handle, gameObject, "OnAccountCallback", new JsonMap { ["id"] = id, ["status"] = "INVALID", ["code"] = (long)AccountStatus.ErrorCode.ErrorBadRequest });

    /// <summary>"answers.privacy" in services.json answers in the player's place: a year, and "any" for any ads.</summary>
    private static void AskAtFirstStart(Action<int, bool> answered)
    {
        // The year must be the first word. "1990 any" answers with 1990 and false, because the
        // second value says whether ads should fit the player; "1990" alone gives true. An empty
        // setting, or a first word that isn't a number, leaves the question to the game.
        string[] given = ServiceSettings.Get("answers.privacy").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (given.Length > 0 && int.TryParse(given[0], out int year)) answered(year, !given.Contains("any"));
        else IGameSide.Current.AskAtFirstStart(answered);
    }

    /// <summary>
    /// An unknown year becomes empty text, and the one choice PartnerAds fills both ad fields.
    /// While the answers are out of reach, underAge is true. A child is never a teen as well: at
    /// 15, teen is true only if IsChild is false.
    /// </summary>
    private static JsonMap ConsentUpdate(string placement)
    {
        PlayerConsent privacy = PlayerConsent.Current;
        return new JsonMap
        {
            ["noticeAccepted"] = true,
            ["dateOfBirth"] = $"{privacy.YearOfBirth}",
            ["behavioralAdsAccepted"] = privacy.PartnerAds,
            ["personalizationAccepted"] = privacy.PartnerAds,
            ["underAge"] = privacy.IsChild || privacy.IsOutOfReach,
            ["teen"] = privacy.Age < 18 && !privacy.IsChild,
            ["placement"] = placement,
            ["doesAgeGateApply"] = true,
        };
    }

    private static void SendNoMail(nint handle, string id, string gameObject) =>
        Send(handle, gameObject, "OnEVSCallback", new JsonMap { ["id"] = id, ["state"] = "INVALID", ["error"] = "" });

    /// <summary>
    /// Uses the host that was kept when the handle was made. A question may be answered long after
    /// the call, and the handle must still be in the table by then.
    /// </summary>
    private static void Send(nint handle, string gameObject, string method, JsonMap answer) =>
        SystemSide.Send(Services.Value.Get<EngineHost>(handle), gameObject, method, JsonText.Write(answer));
}
