/*
 * Decides which messages are dropped, which are offered now and which have to wait. The hard
 * filter returns the messages to drop by age, cap and need; the soft filter returns those to
 * offer, by the counters of the current period and by what the player lacks. RecordMessageAccepted
 * changes the counters in memory only, so a caller records its messages and then calls SaveData.
 * OnCreate loads the counters, and has to run before the soft filter or any recording.
 */
using System.Xml;
using Zonkle.Engine.Files;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Screens.Map;
using static Zonkle.Services.MessageData;

namespace Zonkle.Screens.Messages;

/// <summary>
/// Keeps messages within bounds: the inbox doesn't overflow, gifts are offered only as far as they are needed, and
/// nobody lives on gifts alone. What was accepted is counted for a day.
/// </summary>
public sealed class MessageLimitManager : Component, ABTestable
{
    private const string FileName = "messageLimitData.xml";

    // By the names of the types; 0 or a type that is missing sets no limit

    /// <summary>How many wait in the inbox at most.</summary>
    public Dictionary<string, int> messageCaps = [];

    /// <summary>Days after which a message is void.</summary>
    public Dictionary<string, int> messageExpirations = [];

    /// <summary>How many are accepted from one friend a day.</summary>
    public Dictionary<string, int> messagesPerFriendDaily = [];

    // Over all types

    [Within(0, 1000)] public int maxMessagesShown = 25;
    [Within(0, 10000)] public int totalGrantsAcceptedPerDayCap = 100;
    /// <summary>
    /// At 0, requests have no common cap; only the limit for each friend can hold them back.
    /// </summary>
    [Within(0, 10000)] public int totalRequestsAcceptedPerDayCap;

    /// <summary>
    /// The length of the "day" in the other limits. It runs from the last reset, not from midnight.
    /// </summary>
    [Within(1, 1000)] public int hoursBetweenMessageLimitResets = 24;

    private static readonly PerHost<MessageLimitManager?> Instance = new();

    private MessageCountTracker _acceptedMessagesTracker = null!;

    public static MessageLimitManager? instance => Instance.Value.Alive();

    private string DataFile => Host.Data.PathOf(FileName);

    public override void OnCreate()
    {
        Instance.Value = this;
        _acceptedMessagesTracker = LoadData();
        (messageCaps, messageExpirations, messagesPerFriendDaily) = (IgnoringCase(messageCaps), IgnoringCase(messageExpirations), IgnoringCase(messagesPerFriendDaily));

        // Copies the limits into dictionaries that ignore case, so "grantlife" is found for
        // GrantLife. Two keys that differ only in case would throw here.
        static Dictionary<string, int> IgnoringCase(Dictionary<string, int> limits) => new(limits, StringComparer.OrdinalIgnoreCase);
    }

    public override void OnStart()
    {
        // The settings go by ref, so the call can replace whole dictionaries as well as numbers.
        // A/B variables applied after this are written over them.
        if (GameDataTunables.IsGameDataTunablesEnabled())
            GameDataTunables.GetMessageSettings(
                ref messageCaps, ref messageExpirations, ref messagesPerFriendDaily, ref maxMessagesShown, ref totalGrantsAcceptedPerDayCap, ref totalRequestsAcceptedPerDayCap);
        SharedManagers.abTestManager.RegisterTestable(this);
    }

    // What is offered

    /// <summary>
    /// Which messages go unseen: those that came too late, and the newest where there are too many. The oldest must be
    /// given first.
    /// </summary>
    public List<MessageData> ApplyHardMessageFilter(IEnumerable<MessageData> incomingMessages)
    {
        var kept = new Dictionary<RequestType, int>();
        // Keeps counts as it goes, so it must run just once for each message and in the given
        // order; the list is filled at once for that reason.
        return [.. incomingMessages.Where(message => !Keeps(message))];

        bool Keeps(MessageData message)
        {
            RequestType type = message.requestType;
            int days = LimitOf(messageExpirations, type), cap = LimitOf(messageCaps, type), count = kept.GetValueOrDefault(type);
            if (type == RequestType.GrantCrew && !IsCrewWanted()) return false;
            // Parts of a day count: with a limit of 3, a message is kept at exactly 3 days and
            // dropped at 3.1.
            if (days > 0 && (Clock.LocalNow - message.sentTime).TotalDays > days) return false;
            // Only kept messages raise the count. With a cap of 2 and one expired message before
            // three fresh ones, the first two fresh ones stay and the third goes.
            if (cap > 0 && count >= cap) return false;
            kept[type] = count + 1;
            return true;
        }
    }

    /// <summary>Which messages the player may accept now, gifts first. The others wait.</summary>
    public List<MessageData> ApplySoftMessageFilter(IEnumerable<MessageData> allMessages)
    {
        // Must come before the counters are copied, or yesterday's counts would still hold
        // messages back. The reset is saved at once, so that it outlasts the program.
        if (_acceptedMessagesTracker.CheckForReset(Clock.UtcNow, TimeSpan.FromHours(hoursBetweenMessageLimitResets))) SaveData();
        // What is offered together counts as if it were accepted.
        var tracker = new MessageCountTracker();
        tracker.CopyData(_acceptedMessagesTracker);
        int livesToFill = LifeManager.CalculateMaxLives() - LifeManager.instance.GetLifeCount();
        // Without a map or a gate there are no slots to fill, and no crew gifts are offered.
        int crewToFill = MetaMapManager.instance?.GetCrewGateForLevel(PersistedDataManager.instance.GetCrewGateName())?.GetEmptyFriendSlotCount() ?? 0;
        ZDebug.Log($"MessageLimitManager - need-based filters: lives to fill {livesToFill}, crew to fill {crewToFill}");
        var offered = new List<MessageData>();
        // True sorts after false, so descending puts gifts first. The sort is stable: within gifts
        // and within requests the given order stays.
        foreach (MessageData message in allMessages.OrderByDescending(static message => MessageManager.IsMessageGrant(message.requestType)))
        {
            // The order of the two checks matters: IsNeeded uses up a free place when asked, so a
            // message over its limit must be refused before that.
            if (!CanAcceptMessage(message, tracker) || !IsNeeded(message.requestType)) continue;
            offered.Add(message);
            tracker.IncrementMessageCount(message.requestType, message.senderID);
            if (offered.Count >= maxMessagesShown) break;
        }
        ZDebug.Log($"MessageLimitManager - {offered.Count} messages passed the soft filter");
        return offered;

        // Compares first and then counts down. With 2 lives to fill, two gifts of life pass and
        // the third waits; GrantLife and ReturnLife draw on the same number. Requests fill nothing
        // and are let through.
        bool IsNeeded(RequestType type) => type switch
        {
            RequestType.GrantLife or RequestType.ReturnLife => livesToFill-- > 0,
            RequestType.GrantCrew => crewToFill-- > 0,
            _ => true,
        };
    }

    public void RecordMessageAccepted(MessageData message) => _acceptedMessagesTracker.IncrementMessageCount(message.requestType, message.senderID);

    public void SaveData()
    {
        // A failed write is only logged. The counters stay in memory, and the next SaveData writes
        // them all again.
        try
        {
            SafeFile.Write(DataFile, _acceptedMessagesTracker.Write());
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            ZDebug.LogError("MessageLimitManager - Failed to write data to " + DataFile);
        }
    }

    /// <summary>
    /// Returns a tracker even if the file is missing, damaged or can't be read. In those cases the
    /// counters begin empty with the current time, and the next successful save replaces the file's
    /// contents.
    /// </summary>
    private MessageCountTracker LoadData()
    {
        try
        {
            if (SafeFile.Read(DataFile) is { } text)
            {
                MessageCountTracker tracker = MessageCountTracker.Read(text);
                ZDebug.Log("Loaded data from " + DataFile);
                return tracker;
            }
            ZDebug.Log("MessageLimitManager - No file to load at " + DataFile);
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            ZDebug.LogError("Invalid data saved in MessageCountTrack.serializableData, clearing it out");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or XmlException)
        {
            ZDebug.LogError($"MessageLimitManager - Failed to load data (read exception) from {DataFile}: {exception.Message}");
        }
        return new MessageCountTracker(Clock.UtcNow);
    }

    /// <summary>
    /// Checks the cap for all gifts or all requests, then the one for this type from this friend. A
    /// cap of 100 lets a message pass at 99 accepted and refuses it at 100. The soft filter passes
    /// its trial copy, so messages already offered count too.
    /// </summary>
    private bool CanAcceptMessage(MessageData message, MessageCountTracker tracker)
    {
        bool isGrant = MessageManager.IsMessageGrant(message.requestType);
        int cap = isGrant ? totalGrantsAcceptedPerDayCap : totalRequestsAcceptedPerDayCap;
        int ofFriend = LimitOf(messagesPerFriendDaily, message.requestType);
        return (cap <= 0 || tracker.GetTotalAccepted(isGrant) < cap)
            && (ofFriend <= 0 || tracker.GetAcceptedMessageCount(message.requestType, message.senderID) < ofFriend);
    }

    /// <summary>A gate is shut, and waits for the crew.</summary>
    private static bool IsCrewWanted() => PersistedDataManager.instance.GetCrewGateName().Length > 0 && !PersistedDataManager.instance.IsCrewGateCompleted();

    /// <summary>
    /// A missing type gives 0, which the callers take as no limit.
    /// </summary>
    private static int LimitOf(Dictionary<string, int> limits, RequestType type) => limits.GetValueOrDefault(type.ToString());

    // A/B tests

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        // The variable "message_cap_grant_life" sets the cap of GrantLife. One that is absent
        // leaves the present limit alone.
        foreach ((string name, RequestType type) in ((string, RequestType)[])[("grant_life", RequestType.GrantLife), ("return_life", RequestType.ReturnLife), ("request_life", RequestType.RequestLife)])
        {
            if (variables.TryGetValue("message_cap_" + name, out string? cap)) messageCaps[type.ToString()] = ReadLimit(cap);
            if (variables.TryGetValue("message_expiry_" + name, out string? days)) messageExpirations[type.ToString()] = ReadLimit(days);
        }

        // Text that gives no number, and a negative number, become 0 and so lift the limit.
        static int ReadLimit(string text) => Math.Max(0, GameDataTunables.TryToConvertStringToInt(text) ?? 0);
    }
}
