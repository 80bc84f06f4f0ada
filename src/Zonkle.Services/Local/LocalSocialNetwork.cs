using System.Globalization;
using Zonkle.Engine.Json;
using static Zonkle.Services.MessageData;

namespace Zonkle.Services.Local;

/// <summary>
/// Stands in for the social network: a crew of practice friends who live in one readable file. They answer after some
/// seconds, now and then ask for something themselves, and climb the map a little slower than the player.
/// </summary>
public sealed class LocalSocialNetwork : Component
{
    private const string ProfileKey = "profile", FriendsKey = "friends", InboxKey = "inbox", OutboxKey = "outbox", LoginKey = "login";
    private const int SecondsBetweenLooks = 5;

    /// <summary>How long a friend takes to answer.</summary>
    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(8);

    /// <summary>On average between two messages that nobody asked for.</summary>
    private static readonly TimeSpan TimeBetweenWishes = TimeSpan.FromMinutes(40);

    /// <summary>What a friend who is behind needs for a level.</summary>
    private static readonly TimeSpan TimeForLevel = TimeSpan.FromMinutes(3);

    /// <summary>
    /// How far the first friend gets at most, as a part of the player's way, and each further friend as a part of the
    /// way of the one before him.
    /// </summary>
    private const float FastestPace = 0.95f, PaceOfNext = 0.9f;

    /// <summary>The player's name and picture when he signs in, until he changes them in the file.</summary>
    internal const string PlayerName = "Skipper", PlayerFace = "friend-you";

    private readonly LocalService _service = new("friends");

    public static LocalSocialNetwork Instance => AppWide<LocalSocialNetwork>.GetOrCreate("LocalSocialNetwork");

    public bool IsInitialized { get; private set; }

    /// <summary>Kept from run to run.</summary>
    public bool IsLoggedIn => _service.Kept.GetText(LoginKey) is "full" or "limited";

    public string UserId => _service.Kept.GetMap(ProfileKey)?.GetText("id") ?? "";

    public string Token => "practice-" + UserId;

    /// <summary>How far each friend has come, by his id. Whoever was entered without a level is a player himself: his own game saves it online.</summary>
    public IEnumerable<(string Id, int Level)> Levels =>
        from friend in Friends
        where LevelOf(friend) is not null
        select (friend.GetText("id")!, LevelOf(friend)!.Value);

    private IEnumerable<JsonMap> Friends => (_service.Kept.GetList(FriendsKey) ?? []).OfType<JsonMap>();

    private List<object?> Inbox => ListOf(InboxKey);

    private List<object?> Outbox => ListOf(OutboxKey);

    public override void OnCreate()
    {
        if (!_service.Kept.ContainsKey(FriendsKey) && JsonText.TryParseMap(Host.Content.ReadText("tunables/friends.json"), out JsonMap? crew))
        {
            foreach ((string key, object? value) in crew) _service.Kept[key] = value;
            _service.Kept[ProfileKey] = new JsonMap { ["id"] = ZonkleUtil.Instance.EncryptedPlayerId[..8], ["name"] = PlayerName, ["picture"] = PlayerFace };
        }
        StartTask(Live());
    }

    public void Start(Action complete) => _service.Answer(() =>
    {
        IsInitialized = true;
        complete();
    });

    public void LogIn(bool isLimited, Action<SocialReply?> answered)
    {
        JsonMap? profile = _service.Kept.GetMap(ProfileKey);
        string name = profile?.GetText("name") ?? PlayerName;
        var question = new PracticeQuestion(
            Text("PracticeSignInTitleID"), Text("PracticeSignInTextID"),
            new("login", Text("PracticeContinueAsID").Replace("{FRIEND}", name)), new("fail", Text("PracticeFailID")), new("cancel", Text("PracticeCancelID")))
        {
            Pass = (name, profile?.GetText("picture") ?? PlayerFace),
        };
        _service.Ask(question, choice =>
        {
            if (choice == "login")
            {
                _service.Kept[LoginKey] = isLimited ? "limited" : "full";
                _service.Keep();
            }
            _service.Note(choice);
            answered(new SocialReply([], IsCancelled: choice == "cancel", Error: choice == "fail" ? "The practice login was told to fail." : ""));
        });
    }

    public void LogOut()
    {
        _service.Kept.Remove(LoginKey);
        _service.Keep();
    }

    /// <summary>Always null: no link from the network starts the game.</summary>
    public void GetAppLink(Action<string?> answered) => _service.Answer(() => answered(null));

    public void Get(string path, Action<SocialReply?> answered) => _service.Answer(() =>
    {
        if (LocalService.IsOffline) answered(new SocialReply(null, "offline"));
        else if (path.StartsWith("/me/friends", StringComparison.Ordinal)) answered(new SocialReply(new JsonMap { ["data"] = Friends.Select(object? (friend) => Describe(friend)).ToList() }));
        else if (path == "me/apprequests") answered(new SocialReply(new JsonMap { ["data"] = Inbox.ToList() }));
        else answered(new SocialReply(Describe(_service.Kept.GetMap(ProfileKey) ?? [])));
    });

    public void Delete(string requestId)
    {
        Inbox.RemoveAll(request => (request as JsonMap)?.GetText("id") == requestId);
        _service.Keep();
    }

    /// <summary>Asks whether the message is to be sent. Without recipients it goes to everybody.</summary>
    public void Request(string text, string[]? recipients, string type, string title, Action<SocialReply?> answered)
    {
        string[] to = recipients is { Length: > 0 } ? recipients : [.. Friends.Select(static friend => friend.GetText("id")!)];
        string friends = Text("PracticeSendTextID").Replace("{COUNT}", to.Length.ToString(CultureInfo.InvariantCulture));
        var question = new PracticeQuestion(Text("PracticeSendTitleID"), $"{text}\n{friends}", new("send", Text("PracticeAllowID")), new("cancel", Text("PracticeCancelID")));
        _service.Ask(question, choice =>
        {
            if (LocalService.IsOffline)
            {
                answered(new SocialReply(null, "offline"));
                return;
            }
            if (choice != "send")
            {
                answered(new SocialReply([], IsCancelled: true));
                return;
            }
            string id = NewId();
            foreach (string recipient in to) Outbox.Add(new JsonMap { ["to"] = recipient, ["data"] = type, ["due"] = SavedTime.ToText(Clock.UtcNow + AnswerTime) });
            _service.Keep();
            _service.Note($"{type} to {string.Join(", ", to)}");
            answered(new SocialReply(new JsonMap { ["request"] = id, ["to"] = to.ToList<object?>() }));
        });
    }

    private IEnumerator<Wait> Live()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            if (!IsLoggedIn) continue;
            bool hasChanged = AnswerMessages() | Climb();
            if (DecorRandom.Value < SecondsBetweenLooks / TimeBetweenWishes.TotalSeconds && Friends.ToArray() is { Length: > 0 } crew)
            {
                JsonMap friend = crew[DecorRandom.Range(0, crew.Length)];
                Send(friend.GetText("id")!, DecorRandom.Value < 0.5f ? RequestType.RequestLife : RequestType.GrantLife);
                hasChanged = true;
            }
            if (hasChanged) _service.Keep();
        }
    }

    /// <summary>
    /// Friends give what they are asked for, and return half of the gifts. A message that is due later than any answer
    /// takes was dated by a clock that ran ahead, and is answered now.
    /// </summary>
    private bool AnswerMessages()
    {
        JsonMap[] due = [.. Outbox.OfType<JsonMap>().Where(message => !SavedTime.TryReadUtc(message.GetText("due"), out DateTime time) || time <= Clock.UtcNow || time > Clock.UtcNow + AnswerTime)];
        foreach (JsonMap message in due)
        {
            Outbox.Remove(message);
            RequestType? answer = message.GetText("data") switch
            {
                nameof(RequestType.RequestLife) => RequestType.GrantLife,
                nameof(RequestType.RequestCrew) => RequestType.GrantCrew,
                nameof(RequestType.GrantLife) when DecorRandom.Value < 0.5f => RequestType.ReturnLife,
                _ => null,
            };
            if (answer is { } type) Send(message.GetText("to")!, type);
        }
        return due.Length > 0;
    }

    private void Send(string friendId, RequestType type)
    {
        if (Friends.FirstOrDefault(friend => friend.GetText("id") == friendId) is not { } friend) return;
        Inbox.Add(new JsonMap
        {
            ["id"] = NewId(),
            ["data"] = type.ToString(),
            ["created_time"] = SavedTime.ToText(Clock.UtcNow),
            ["from"] = new JsonMap { ["name"] = friend.GetText("name"), ["id"] = friendId },
        });
    }

    /// <summary>The friends follow the player, each at his own pace, so that they don't end up in a heap.</summary>
    private bool Climb()
    {
        bool hasClimbed = false;
        float share = FastestPace;
        foreach (JsonMap friend in Friends)
        {
            if (LevelOf(friend) is { } level && level + 1 <= IGameSide.Current.MaxLevelPlayed * share && DecorRandom.Value < SecondsBetweenLooks / TimeForLevel.TotalSeconds)
            {
                friend["level"] = level + 1L;
                hasClimbed = true;
            }
            share *= PaceOfNext;
        }
        return hasClimbed;
    }

    private static int? LevelOf(JsonMap friend) => int.TryParse(friend.GetText("level"), CultureInfo.InvariantCulture, out int level) ? level : null;

    /// <summary>A person as the network tells of one.</summary>
    private static JsonMap Describe(JsonMap person) => new()
    {
        ["id"] = person.GetText("id"),
        ["name"] = person.GetText("name"),
        ["first_name"] = person.GetText("name"),
        ["picture"] = new JsonMap { ["data"] = new JsonMap { ["url"] = person.GetText("picture"), ["is_silhouette"] = false } },
        ["installed"] = true,
        ["currency"] = new JsonMap { ["user_currency"] = "USD" },
        ["locale"] = "en_US",
    };

    private List<object?> ListOf(string key)
    {
        if (_service.Kept.GetList(key) is { } list) return list;
        var made = new List<object?>();
        _service.Kept[key] = made;
        return made;
    }

    private static string NewId() => Guid.NewGuid().ToString("N");

    private static string Text(string key) => IGameSide.Current.GetText(key);
}
