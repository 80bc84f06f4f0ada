using Zonkle.Live.Social;
using Zonkle.Progress.Save;
using Zonkle.Screens.Map;

using static Zonkle.Services.MessageData;

namespace Zonkle.Screens.Messages;

/// <summary>
/// The player's mail: fetches what friends sent, offers it in the message centre, and writes to friends. A player who
/// comes back after a day is shown his mail, and then whom he could help.
/// </summary>
public sealed partial class MessageManager : Component, ABTestable
{
    public enum MailStep { Shown, Accepted, Deleted }

    /// <summary>The sender of messages that no friend has sent.</summary>
    public const string FakeFriendID = "FAKE_FRIEND";

    /// <summary>Hours between two times that the mail opens by itself.</summary>
    [Within(1, 10000)] public int hoursBetweenSessions = 24;

    private static readonly PerHost<MessageManager?> Instance = new();

    private MessageLimitManager _msgLimitManager = null!;

    /// <summary>The oldest first; null before the first mail.</summary>
    private List<MessageData>? _incomingMessages;

    /// <summary>The next mail opens by itself: the player was away for long, or came here from a message.</summary>
    private bool _showReturnFlow;
    private bool _showFBRequestFlow;

    public static MessageManager? instance => Instance.Value.Alive();

    /// <summary>The player sees his mail, or one message of it was dealt with: from which <see cref="Place"/>, if the mail is open at all.</summary>
    public event Action<MailStep, string?, MessageData?>? OnMail;

    /// <summary>The inbox has changed.</summary>
    public event Action? OnMessageCountUpdated;

    private static FacebookManager Social => SharedManagers.facebookManager;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public static bool IsMessageGrant(RequestType type) => type is RequestType.GrantLife or RequestType.ReturnLife or RequestType.GrantCrew;

    // Life cycle

    public override void OnCreate()
    {
        Instance.Value = this;
        _msgLimitManager = Node.Require<MessageLimitManager>();
        Social.OnLoginChanged += OnLoginChanged;
        Social.OnFacebookInit += CheckForReturnFlow;
        Social.OnDeepLinkContainsRequests += OnDeepLinkRequests;
    }

    public override void OnStart()
    {
        SharedManagers.abTestManager.RegisterTestable(this);
        StartTask(Poll());
    }

    public override void OnFocus(bool focused)
    {
        if (!focused || MetaMapManager.instance is null || !FacebookManager.IsFBLoggedIn()) return;
        CheckForReturnFlow();
        if (_showReturnFlow) Social.RequestMessages(SetIncomingMessages, ignoreThrottle: false);
    }

    public override void OnDestroy()
    {
        Social.CancelRequestMessagesCallback();
        Social.OnLoginChanged -= OnLoginChanged;
        Social.OnFacebookInit -= CheckForReturnFlow;
        Social.OnDeepLinkContainsRequests -= OnDeepLinkRequests;
    }

    // The inbox

    public IReadOnlyList<MessageData> GetIncomingMessages() => _incomingMessages ?? [];

    public int GetIncomingMessageCount() => GetIncomingMessages().Count;

    /// <summary>For the map's button: "25+" stands for all that the message centre can't show at once.</summary>
    public string GetMessageCountForDisplay()
    {
        int most = _msgLimitManager.maxMessagesShown;
        return GetIncomingMessageCount() < most ? $"{GetIncomingMessageCount()}" : $"{most}+";
    }

    /// <summary>What the player may accept now, in the order in which it is shown; null before the first mail.</summary>
    public List<MessageData>? GetFilteredMessages()
    {
        if (_incomingMessages is null)
        {
            ZDebug.LogWarning("_incomingMessages is null - player probably has a slow connection");
            return null;
        }
        // Gifts: the newest first. Requests: who has waited longest.
        return
        [
            .. _msgLimitManager.ApplySoftMessageFilter(_incomingMessages)
                .OrderByDescending(static message => message.requestType switch { RequestType.GrantCrew => 3, RequestType.ReturnLife => 2, RequestType.GrantLife => 0, _ => 1 })
                .ThenBy(static message => IsMessageGrant(message.requestType) ? -message.sentTime.Ticks : message.sentTime.Ticks),
        ];
    }

    private static bool IsHeartWithoutRoom(MessageData message) =>
        message.requestType is RequestType.GrantLife or RequestType.ReturnLife && LifeManager.instance.GetLifeCount() >= LifeManager.CalculateMaxLives();

    private void HandleDeleteMessage(MessageData message)
    {
        OnMail.Raise(MailStep.Deleted, _messageCenterDialog?.telemetryLocation, message);
        _incomingMessages!.Remove(message);
        if (message.senderID != FakeFriendID) Social.DeleteAppRequest(message.messageID);
        Saved.ForgetReward(ReceiptOf(message));
    }

    private static string ReceiptOf(MessageData gift) => "letter:" + gift.messageID;

    private IEnumerator<Wait> Poll()
    {
        while (true)
        {
            yield return Wait.Until(static () => FacebookManager.IsFBLoggedIn() && Social.GetSecondsToNextMessagesPollTime() <= 0f);
            Social.RequestMessages(SetIncomingMessages, ignoreThrottle: false);
            yield return Wait.Seconds(1f);
        }
    }

    private void SetIncomingMessages(List<MessageData> messages)
    {
        _incomingMessages = [.. messages.OrderBy(static message => message.sentTime)];
        foreach (MessageData taken in _incomingMessages.FindAll(static message => Saved.IsRewardAccepted(ReceiptOf(message)))) HandleDeleteMessage(taken);
        foreach (MessageData message in _msgLimitManager.ApplyHardMessageFilter(_incomingMessages)) HandleDeleteMessage(message);
        OnMessageCountUpdated.Raise();
        // A board is not interrupted by mail.
        if (!(_showReturnFlow || _showFBRequestFlow) || MetaMapManager.instance is null) return;
        ZDebug.Log("IncomingMessageCount " + _incomingMessages.Count);
        if (_incomingMessages.Count > 0) ShowReturnUserFlow();
        _showReturnFlow = _showFBRequestFlow = false;
    }

    // Coming and going

    /// <summary>Whether the next mail opens by itself since the player was away for long.</summary>
    public bool WillShowReturnUserFlow() => _showReturnFlow;

    private void CheckForReturnFlow()
    {
        if (!FacebookManager.IsFBLoggedIn()) return;
        _showReturnFlow = !SavedTime.TryReadLocal(Saved.GetLastReturnFlowTime(), out DateTime last) || (Clock.LocalNow - last).Duration().TotalHours > hoursBetweenSessions;
    }

    private void ShowReturnUserFlow()
    {
        Saved.SetLastReturnFlowTime(SavedTime.ToText(Clock.LocalNow));
        if (GetFilteredMessages() is { Count: > 0 })
        {
            bool offersHelp = !_showFBRequestFlow;
            MetaMapManager.instance?.ShowOnceInSight(() =>
            {
                ShowMessageCenter(Place.AutoStartup);
                if (offersHelp) _messageCenterDialog!.OnDialogClose += OfferToHelp;
            });
        }
        else
        {
            OfferToHelp();
        }
    }

    /// <summary>The player hasn't asked for this, so he isn't told either when his friends can't be found.</summary>
    private void OfferToHelp() => this.InvokeWhenConditionIsTrue(() => MetaMapManager.instance?.ShowOnceInSight(ShowHelpAFriend), static () => Social.fbUserFriendsReady);

    private void OnDeepLinkRequests()
    {
        if (MetaMapManager.instance is null) return;
        _showFBRequestFlow = true;
        if (FacebookManager.IsFBLoggedIn()) Social.RequestMessages(SetIncomingMessages, ignoreThrottle: true);
    }

    private void OnLoginChanged(bool isLoggedIn)
    {
        if (isLoggedIn)
        {
            _showFBRequestFlow = Social.IsDeeplinkFromRequest();
            ZDebug.Log("Have deep link " + _showFBRequestFlow);
            Social.RequestMessages(SetIncomingMessages, ignoreThrottle: true);
            return;
        }
        Social.CancelRequestMessagesCallback();
        _incomingMessages?.Clear();
    }

    // A/B tests

    public string? GetABTestResourceID() => "abtest_tvx";

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (!variables.TryGetValue("max_tvx_friends_absolute", out string? count)) return;
        ZDebug.Log("Applying test variable max_tvx_friends_absolute with value of " + count);
        ABTestManager.TryConvertValueAbsolute(count, ref _overrideDefaultFriendCount, -1);
    }
}
