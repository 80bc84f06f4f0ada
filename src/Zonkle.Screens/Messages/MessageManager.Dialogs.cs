using Zonkle.Engine.Json;
using Zonkle.Live.Social;
using Zonkle.Screens.Friends;
using Zonkle.Screens.Map;
using static Zonkle.Services.MessageData;

namespace Zonkle.Screens.Messages;

/// <summary>The message centre, and the choice of friends to write to.</summary>
public sealed partial class MessageManager
{
    public Template msgCenterDialogTemplate = null!;
    public Template selectorDialogTemplate = null!;

    /// <summary>Friends can be looked for by name.</summary>
    public Template selectorWithSearchDialogTemplate = null!;

    /// <summary>How many friends are offered for help, and how many at most for anything.</summary>
    [Within(1, 1000)] public int friendSelectorDefaultCount = 5;
    [Within(1, 1000)] public int friendSelectorMaxCount = 25;

    /// <summary>Seconds until the player hears that his friends can't be found.</summary>
    [Within(0.1, 60)] public float longestWaitForFriends = 8f;

    private MessageCenterDialog? _messageCenterDialog;
    private bool _isWaitingForFriends;

    /// <summary>Set by an A/B test; -1 for none.</summary>
    private int _overrideDefaultFriendCount = -1;

    // The message centre

    public void ShowMessageCenter(string location)
    {
        if (_messageCenterDialog.Alive() is { } previous) Host.Destroy(previous.Node);
        _messageCenterDialog = DialogManager.SpawnDialog(msgCenterDialogTemplate).Require<MessageCenterDialog>();
        _messageCenterDialog.telemetryLocation = location;
        _messageCenterDialog.OnDialogClose += () => _messageCenterDialog = null;
        OnMail.Raise(MailStep.Shown, location, null);
    }

    public static string GetTitleForMessage(MessageData message) => DialogManager.Localized("MessageTitle" + message.requestType);

    public static string GetDescriptionForMessage(MessageData message) =>
        DialogManager.Localized("MessageDescription" + message.requestType, new() { ["{FRIEND}"] = message.senderName });

    public static string GetIconSpriteNameForMessage(MessageData message) =>
        message.requestType is RequestType.RequestCrew or RequestType.GrantCrew ? "crewGateIcon" : "lifeIcon";

    /// <summary>Takes gifts and answers requests. True while the answers are on their way; the dialog is told when that has ended.</summary>
    public bool BulkAcceptMessages(IReadOnlyCollection<MessageData> messages)
    {
        var requests = new List<MessageData>();
        foreach (MessageData message in messages)
        {
            // The next heart may have come by itself since this one was offered.
            if (IsHeartWithoutRoom(message)) continue;
            OnMail.Raise(MailStep.Accepted, _messageCenterDialog?.telemetryLocation, message);
            if (!IsMessageGrant(message.requestType) && message.senderID != FakeFriendID)
            {
                requests.Add(message);
                continue;
            }
            if (IsMessageGrant(message.requestType)) TakeGift(message);
            HandleDeleteMessage(message);
        }
        _msgLimitManager.SaveData();
        OnMessageCountUpdated.Raise();
        var answers = new Queue<IGrouping<RequestType, MessageData>>(requests.GroupBy(static message => message.requestType).OrderBy(static group => group.Key));
        if (answers.Count > 0) SendNextAnswer(answers);
        return answers.Count > 0;
    }

    /// <summary>
    /// Saves the gift together with its receipt: the message is worth nothing from now on, even if the program ends
    /// before it is deleted.
    /// </summary>
    private void TakeGift(MessageData message)
    {
        _msgLimitManager.RecordMessageAccepted(message);
        Saved.ChangeTogether(() =>
        {
            Saved.MarkRewardAccepted(ReceiptOf(message));
            if (message.requestType != RequestType.GrantCrew) LifeManager.instance.AddLives(1);
            else if (message.senderID != FakeFriendID) Saved.AddCrewGateFacebookID(message.senderID);
        });
        if (message.requestType == RequestType.GrantCrew) MetaMapManager.instance?.UpdateCurrentCrewGate();
    }

    /// <summary>Everybody who asked for the same gets one answer. The rest stays after a failure, or if the player cancels.</summary>
    private void SendNextAnswer(Queue<IGrouping<RequestType, MessageData>> answers)
    {
        IGrouping<RequestType, MessageData> requests = answers.Peek();
        RequestType gift = requests.Key == RequestType.RequestCrew ? RequestType.GrantCrew : RequestType.GrantLife;
        Social.SendAppRequest(gift, Place.MessageCenter, [.. requests.Select(static message => message.senderID)], result =>
        {
            if (CountRecipients(result) == 0)
            {
                _messageCenterDialog.Alive()?.ShowResultState("HelpAFriendError");
                return;
            }
            answers.Dequeue();
            foreach (MessageData message in requests)
            {
                _msgLimitManager.RecordMessageAccepted(message);
                HandleDeleteMessage(message);
            }
            _msgLimitManager.SaveData();
            OnMessageCountUpdated.Raise();
            SharedManagers.challengeManager.OnMessageSent(gift, requests.Count());
            if (answers.Count > 0) SendNextAnswer(answers);
            else _messageCenterDialog.Alive()?.ShowResultState("HelpAFriendSuccess");
        });
    }

    // Writing to friends

    /// <summary>Lets the player give lives to some friends.</summary>
    public void ShowHelpAFriend() =>
        ShowFriendSelector(RequestType.GrantLife, "HelpAFriendDialogTitle", Place.HelpFriends, useSearch: false, friendSelectorDefaultCount);

    /// <summary>Lets the player ask friends for a life, or into his crew.</summary>
    public void AskForHelp(RequestType requestType, string place)
    {
        Social.Tell(FacebookManager.RequestStep.Offered, new(place));
        ShowFriendSelector(requestType, "AskForHelpDialogTitle", place, useSearch: true, friendCountLimit: 0);
    }

    /// <summary>Lets the player write to friends, once they are known; a limit of 0 offers as many as there can be.</summary>
    private void ShowFriendSelector(RequestType requestType, string titleLocalizationID, string place, bool useSearch, int friendCountLimit)
    {
        if (_isWaitingForFriends) return;
        // The A/B tests may have changed since the game began.
        SharedManagers.abTestManager.ApplyTests(this);
        StartTask(ShowOnceKnown());

        IEnumerator<Wait> ShowOnceKnown()
        {
            _isWaitingForFriends = true;
            double end = Clock.RealTime + longestWaitForFriends;
            yield return Wait.Until(() => Social.fbUserFriendsReady || Clock.RealTime >= end);
            _isWaitingForFriends = false;
            if (!Social.fbUserFriendsReady)
            {
                NativeAlertHelper.ShowNativeAlert(DialogManager.Localized(NetworkHelper.ErrorTitle), DialogManager.Localized(NetworkHelper.SlowConnectionText));
                yield break;
            }
            int count = _overrideDefaultFriendCount >= 0 ? _overrideDefaultFriendCount : friendCountLimit;
            ZDebug.Log("[ShowFriendSelectorCoroutine]: --- Showing friend selector---");
            var dialog = DialogManager.SpawnDialog(useSearch ? selectorWithSearchDialogTemplate : selectorDialogTemplate).Require<FriendSelectorDialog>();
            dialog.telemetryLocation = place;
            dialog.OnFriendsSelected += friends => Send(dialog, friends);
            dialog.ShowFriends(GetNaiveFriendIDList(count), requestType, titleLocalizationID);
        }
    }

    /// <summary>Some friends in any order.</summary>
    private List<string> GetNaiveFriendIDList(int numFriends)
    {
        int count = numFriends == 0 ? friendSelectorMaxCount : Math.Min(numFriends, friendSelectorMaxCount);
        return [.. Social.GetFBAppFriendsIds()!.OrderBy(_ => DecorRandom.Value).Take(count)];
    }

    private void Send(FriendSelectorDialog dialog, string[] friends)
    {
        dialog.ShowSendingState();
        Social.SendAppRequest(dialog.requestType, dialog.telemetryLocation, friends, result =>
        {
            int count = CountRecipients(result);
            ZDebug.Log("[OnFBRequestResult]:Has Recipents ?:" + (count > 0));
            if (count > 0) SharedManagers.challengeManager.OnMessageSent(dialog.requestType, count);
            if (dialog.Alive() is null) return;
            if (result is null) dialog.ShowResultState("HelpAFriendError");
            else if (count > 0) dialog.ShowResultState("HelpAFriendSuccess");
            else DialogManager.Answer(dialog, null);
        });
    }

    /// <summary>0 when nothing was sent.</summary>
    private static int CountRecipients(JsonMap? result) => result?.GetText("request") is null ? 0 : result.GetList("to")?.Count ?? 0;
}
