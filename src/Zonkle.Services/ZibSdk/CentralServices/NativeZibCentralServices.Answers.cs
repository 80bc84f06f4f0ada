/*
 * Turns the library's JSON texts into typed answers and passes them on. Tags, payloads, e-mail
 * checks and account operations carry the id of their request, by which Find gets the callback
 * that the request stored. Consent and trigger events carry no id that is read here and go to all
 * subscribers of an event. Custom actions are matched by name with the handlers registered before.
 */
using Zonkle.Services.ZibSdk.Json;

namespace Zonkle.Services.ZibSdk.CentralServices;

/// <summary>What the library sends. An answer to a request that nobody made is passed over.</summary>
public sealed partial class NativeZibCentralServices
{
    public event Action<ShowConsentResult>? ShowConsentReceived;

    public event Action<ConsentUpdateResult>? ConsentUpdateReceived;

    public event Action<string?>? TriggerEventShown;

    public event Action<string?>? TriggerEventDismissed;

    public void OnTagReceived(string text)
    {
        JsonResult json = AJson.ParseString(text);
        // Find doesn't remove the callback, so a second answer with the same id reaches it again.
        if (Find(_tagDelegates, json) is { } callback) callback(json["tag"], json["tagMetadata"]);
    }

    public void OnPayloadReceived(string text)
    {
        JsonResult json = AJson.ParseString(text);
        // GetTag stores this callback under the same id as the tag's, so one request can bring a
        // tag and several payloads.
        if (Find(_payloadDelegates, json) is { } callback) callback(new PayloadResult(json["tagName"], json["payloadName"], json["payloadMetadata"], json["payloadPath"]));
    }

    public void OnEVSCallback(string text)
    {
        JsonResult json = AJson.ParseString(text);
        if (Find(_mEVSDelegates, json) is { } callback) callback(json["state"], json["error"]);
    }

    public void OnAccountCallback(string text)
    {
        JsonResult json = AJson.ParseString(text);
        // The code is cast without a check, so a number that the enum doesn't list is passed on as
        // it is.
        if (Find(_accountDelegates, json) is { } callback) callback(new AccountStatus(json["status"], (AccountStatus.ErrorCode)(int)json["code"], json["error"], TextsOf(json["extra"])));
    }

    public void OnShowConsent(string text)
    {
        JsonResult json = AJson.ParseString(text);
        // Only a text counts as an error; it becomes an exception that is handed over in the
        // result, not thrown.
        Exception? error = json["error"].IsString ? new InvalidOperationException(json["error"]) : null;
        ShowConsentReceived.Raise(new ShowConsentResult(json["status"], error, json["placement"]));
    }

    public void OnConsentUpdate(string text)
    {
        JsonResult json = AJson.ParseString(text);
        var status = new ConsentStatus
        {
            NoticeAccepted = json["noticeAccepted"],
            DateOfBirth = json["dateOfBirth"],
            BehavioralAdsAccepted = json["behavioralAdsAccepted"],
            PersonalizationAccepted = json["personalizationAccepted"],
            UnderAge = json["underAge"],
            PreExistingUnderAge = json["preExistingUnderAge"],
            Teen = json["teen"],
            AppTrackingTransparencyApplies = json["appTrackingTransparencyApplies"],
            AppTrackingTransparencyAccepted = json["appTrackingTransparencyAccepted"],
        };
        // An error doesn't stop the update: subscribers get the status and the error text together
        // and have to look at both.
        ConsentUpdateReceived.Raise(new ConsentUpdateResult(status)
        {
            Placement = json["placement"],
            Error = json["error"],
            DoesGDPRApply = json["doesGDPRApply"],
            DoesAgeGateApply = json["doesAgeGateApply"],
            DoesCCPAApply = json["doesCCPAApply"],
            IsEligibleForAltPayments = json["isEligibleForAltPayments"],
        });
    }

    public void OnShowTriggerEvent(string text) => TriggerEventShown.Raise(AJson.ParseString(text)["event"]);

    public void OnDismissTriggerEvent(string text) => TriggerEventDismissed.Raise(AJson.ParseString(text)["event"]);

    public void OnCustomAction(string text)
    {
        JsonResult json = AJson.ParseString(text);
        string? action = json["action"];
        // An action without a name is looked up as "", which registration refuses, so it ends in
        // this exception too. Unlike an unknown request id, an unknown action isn't passed over.
        if (_customActionHandlers.GetValueOrDefault(action ?? "") is not { } handler) throw new InvalidOperationException($"No handler for {action}");
        handler(new CustomAction(action, TextsOf(json["data"])));
    }

    /// <summary>
    /// Ids start at "1", so the "" used for a missing id finds nothing and the answer is dropped.
    /// </summary>
    private static T? Find<T>(Dictionary<string, T> waiting, JsonResult json) where T : class => waiting.GetValueOrDefault(json["id"].AsString() ?? "");

    /// <summary>The members that are texts; null when there is nothing.</summary>
    private static Dictionary<string, string>? TextsOf(JsonResult json) => json.IsObject && json.Count() > 0
        ? json.AsDictionary().Where(member => member.Value.IsString).ToDictionary(member => member.Key, member => member.Value.AsString()!)
        : null;
}
