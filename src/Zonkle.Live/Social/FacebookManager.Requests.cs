/*
 * Sending hands a request to the network, reports its outcome as a RequestStep and then calls the
 * sender back. Receiving goes through RequestMessages, which answers from the cached list or
 * starts a poll whose reply replaces that list and serves the one waiting callback. Failed polls
 * repeat themselves up to a limit. Deleting a message takes it out of the cache as well, and
 * ProcessDeeplink notes whether a link with content started the game.
 */
using System.Globalization;
using Zonkle.Engine.Content;
using Zonkle.Engine.Json;
using Zonkle.Progress.Texts;
using static Zonkle.Services.MessageData;

namespace Zonkle.Live.Social;

/// <summary>Messages between friends. They travel as requests of the social network, which is asked for new ones every few minutes.</summary>
public sealed partial class FacebookManager
{
    /// <summary>
    /// Repeats after the first failed poll, so four failures in a row end the attempt.
    /// </summary>
    private const int MaxRetryAttempts = 3;

    /// <summary>Between two looks for new messages.</summary>
    [Within(0, 1440)] public int minutesBetweenRequestPolls = 5;

    /// <summary>
    /// Negative infinity makes the remaining time negative as well, so the first request polls at
    /// once.
    /// </summary>
    private double _lastMessagePollTime = double.NegativeInfinity;
    /// <summary>
    /// Callers receive this very list, not a copy, so a deletion shows in the list they hold until
    /// a poll replaces it.
    /// </summary>
    private List<MessageData> _cachedMessages = [];
    /// <summary>
    /// There is room for one: a second caller who triggers a poll takes the place of the first.
    /// </summary>
    private Action<List<MessageData>>? _requestMessagesCallback;
    private int _requestMessagesRetryAttempts;
    private bool _deeplinkFromRequest;

    /// <summary>The game was started from a message.</summary>
    public event Action? OnDeepLinkContainsRequests;

    /// <summary>
    /// The name of the type is part of the text key, so each type that is sent needs a text under
    /// that name.
    /// </summary>
    public static string GetMessageText(RequestType type) => LocalizationManager.GetInstance().GetLocalizedString("FacebookMessageText" + type);

    public bool IsDeeplinkFromRequest() => _deeplinkFromRequest;

    /// <summary>0 or less when it is time.</summary>
    public float GetSecondsToNextMessagesPollTime() => (float)(_lastMessagePollTime + minutesBetweenRequestPolls * 60 - Clock.RealTime);

    /// <summary>
    /// Sends a message to friends, or lets the player choose them. The callback always comes: without a result after a
    /// failure, without recipients if the player cancelled.
    /// </summary>
    public void SendAppRequest(RequestType type, string place, string[]? recipients, Action<JsonMap?>? callback)
    {
        bool isDirect = recipients is { Length: > 0 };
        // The type goes along by name, and ReadMessage accepts nothing but such names.
        _network.Request(GetMessageText(type), recipients, type.ToString(), isDirect ? "Choose Friends" : "Request", reply =>
        {
            if (IsUsable(reply, "Error: ")) TellRequest(new Request(place, type), reply!, isDirect);
            // The outcome has been told by now, so the callback runs after the events and after
            // the save.
            callback?.Invoke(reply is { Error: "" } ? reply.Result : null);
        });
    }

    /// <summary>Gives the messages, new ones when it is time or when the caller insists.</summary>
    public void RequestMessages(Action<List<MessageData>> callback, bool ignoreThrottle)
    {
        // With a limited login the callback isn't called at all.
        if (ShouldUseLimitedLogin()) return;
        // With 5 minutes between polls and the last one 100 seconds ago, 200 seconds remain and
        // the cached list is given at once.
        if (ignoreThrottle || GetSecondsToNextMessagesPollTime() <= 0f)
        {
            // Must be set before the poll, whose reply looks for it here.
            _requestMessagesCallback = callback;
            Poll();
            return;
        }
        callback(_cachedMessages);
    }

    /// <summary>
    /// A poll under way goes on and still renews the cache; only the answer to the caller is
    /// dropped.
    /// </summary>
    public void CancelRequestMessagesCallback() => _requestMessagesCallback = null;

    /// <summary>A message that was dealt with comes no more.</summary>
    public void DeleteAppRequest(string requestID)
    {
        // Removed without waiting for the network's reply, so the message is gone from the cache
        // at once.
        _cachedMessages.RemoveAll(message => message.messageID == requestID);
        _network.Delete(requestID);
    }

    private void Poll()
    {
        // The time is taken when asking, not when the answer comes, so a failed poll also starts
        // the interval anew.
        _lastMessagePollTime = Clock.RealTime;
        _network.Get("me/apprequests", ProcessAppRequests);
    }

    private void ProcessAppRequests(SocialReply? reply)
    {
        // A missing reply doesn't match this pattern and is dealt with further down, without a
        // repeat.
        if (reply is { Error: not "" })
        {
            ZDebug.LogError("<Facebook> Error: " + reply.Error);
            bool triesAgain = _requestMessagesRetryAttempts < MaxRetryAttempts;
            if (triesAgain)
            {
                _requestMessagesRetryAttempts++;
                // Calls Poll directly, past the interval and with the same callback still waiting.
                Poll();
            }
            ZDebug.LogWarning($"Error requesting messages: {reply.Error}" + (triesAgain ? $". Retrying...(attempt {_requestMessagesRetryAttempts} of {MaxRetryAttempts})" : ""));
            return;
        }
        if (reply is null)
        {
            ZDebug.LogError("<Facebook> Result is null!");
            return;
        }
        _requestMessagesRetryAttempts = 0;
        if (reply.Result?.GetList("data") is not { } requests)
        {
            ZDebug.LogError(reply.Result is null ? "Bad data received from FB /me/apprequests" : "Invalid or missing 'data' in result dictionary.");
            return;
        }
        // OfType drops the nulls that ReadMessage returns, so one bad entry doesn't cost the
        // others.
        _cachedMessages = [.. requests.Select(ReadMessage).OfType<MessageData>()];
        Action<List<MessageData>>? waiting = _requestMessagesCallback;
        // Cleared before the call, so that a callback which asks for messages again can register
        // itself without being wiped out afterwards.
        _requestMessagesCallback = null;
        waiting?.Invoke(_cachedMessages);
    }

    /// <summary>Null, and a warning, for what is no message.</summary>
    private static MessageData? ReadMessage(object? element, int index)
    {
        DateTime sentTime = default;
        var request = element as JsonMap;
        var type = request?.GetValueOrDefault("data") as string;
        var created = request?.GetValueOrDefault("created_time") as string;
        JsonMap? sender = request?.GetMap("from");
        // The first problem found wins, and the order matters: later checks use what earlier ones
        // have shown to be there. A time without a zone is read as UTC and comes out as local
        // time. Comparing with the enum's names also turns away numbers such as "3", which
        // Enum.Parse would accept.
        string? problem =
            request is null ? "Invalid message format at index "
            : type is null ? "Missing or invalid 'data' in request at index "
            : created is null ? "Missing or invalid 'created_time' in request at index "
            : !DateTime.TryParse(created, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out sentTime) ? "Invalid 'created_time' format at index "
            : sender is null ? "Missing or invalid 'from' in request at index "
            : sender.GetValueOrDefault("name") is not string || sender.GetValueOrDefault("id") is not string ? "Missing or invalid 'name' or 'id' in 'from' at index "
            : !Enum.GetNames<RequestType>().Contains(type) ? $"Invalid 'requestType' at index {index}: {type}"
            : request.GetValueOrDefault("id") is not string ? "Missing 'id' in request at index " : null;
        if (problem is null) return new MessageData(request!.GetText("id")!, Enum.Parse<RequestType>(type!), sender!.GetText("name")!, sender.GetText("id")!, sentTime);
        // Texts that end in "index " still lack the number; the one about the type already
        // contains it.
        ZDebug.LogWarning(problem.EndsWith("index ", StringComparison.Ordinal) ? problem + index : problem);
        return null;
    }

    private void TellRequest(Request request, SocialReply reply, bool isDirect)
    {
        string? id = reply.Result!.GetText("request");
        string[] recipients = [.. (reply.Result.GetList("to") ?? []).OfType<string>().Where(static id => id != "")];
        // Without an id or a single recipient nothing counts as sent, even if the network doesn't
        // call it cancelled.
        if (reply.IsCancelled || id is null || recipients.Length == 0)
        {
            Tell(RequestStep.Canceled, request);
            return;
        }
        PersistedDataManager.instance.RecordUserHasSentFBRequest();
        PersistedDataManager.instance.Save();
        // Recipients named by the caller make one event with all ids, such as "a,b,c".
        if (isDirect)
        {
            Tell(RequestStep.Sent, request with { Id = id, Recipients = string.Join(',', recipients) });
            return;
        }
        // Friends picked by the player make one event each, so three friends raise Sent three
        // times, and the challenges count one message for each.
        foreach (string recipient in recipients)
        {
            Tell(RequestStep.Sent, request with { Id = id, Recipients = recipient });
            SharedManagers.challengeManager.OnMessageSent(request.Type!.Value, 1);
        }
    }

    private void ForgetMessages()
    {
        // A new list instead of clearing the old one, which a caller may still hold.
        _cachedMessages = [];
        _lastMessagePollTime = double.NegativeInfinity;
    }

    /// <summary>The link from which the network started the game; null for none.</summary>
    private void ProcessDeeplink(string? link)
    {
        _deeplinkFromRequest = false;
        if (link is null)
        {
            ZDebug.Log("<Facebook> response.URL is null");
            return;
        }
        if (!Uri.TryCreate(link, UriKind.Absolute, out Uri? uri))
        {
            ZDebug.Log("<Facebook> FB deeplink not a valid Uri. Response text: " + link);
            return;
        }
        // Query and Fragment include their leading "?" or "#", so a length under 2 means there is
        // nothing behind it.
        if (uri.Query.Length < 2 && uri.Fragment.Length < 2) return;
        OnDeepLinkContainsRequests.Raise();
        _deeplinkFromRequest = true;
    }
}
