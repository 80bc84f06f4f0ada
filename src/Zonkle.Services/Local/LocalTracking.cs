using Zonkle.Engine.Json;
using Zonkle.Engine.Net;
using FnType = Zonkle.Services.SdkBridge.TavrinBridge_Tracker.FnType;

namespace Zonkle.Services.Local;

/// <summary>
/// Stands in for the platform's record of events. Each becomes a line of a file on this computer, and leaves it only
/// for the address that "trackingServer" in services.json names.
/// </summary>
internal sealed class LocalTracking : Component
{
    private const float SecondsBetweenWrites = 15f;
    private const float PostTimeoutSeconds = 15f;
    private const float SecondsBeforeNextTry = 30f;

    /// <summary>When the file of events is longer than this, it takes the place of the file before it, and a new one begins.</summary>
    private const long MostBytes = 1_000_000;

    /// <summary>What every event carries besides its own values.</summary>
    private readonly JsonMap _context = [];

    private readonly List<string> _waiting = [];

    /// <summary>Also true between a try that failed and the next one, so that new events don't ask a server that is away more often.</summary>
    private bool _isPosting;

    /// <summary>Something was recorded or switched, with the data that a tracker gets.</summary>
    public event Action<FnType, string>? Noticed;

    public static LocalTracking Instance => AppWide<LocalTracking>.GetOrCreate("LocalTracking");

    /// <summary>Off while nothing may be sent, whoever switches it on.</summary>
    public bool IsEnabled
    {
        get => field && PlayerConsent.Current.MaySend;
        set
        {
            field = value;
            Noticed.Raise(FnType.ON_SET_ENABLE, value ? "1" : "0");
        }
    } = true;

    /// <summary>What is recorded may be sent.</summary>
    public bool IsPostEnabled
    {
        get;
        set
        {
            field = value;
            Noticed.Raise(FnType.ON_SET_POST_ENABLE, value ? "1" : "0");
        }
    } = true;

    public string SessionId { get; } = Guid.NewGuid().ToString("N");

    private string EventsPath => Host.Data.PathOf("services/events.jsonl");

    private string OldEventsPath => EventsPath + ".old";

    /// <summary>Events on their way to the server, until it has them.</summary>
    private string SentPath => Host.Data.PathOf("services/events.sent.jsonl");

    public override void OnCreate()
    {
        PlayerConsent.Current.Changed += DropWhatIsRefused;
        DropWhatIsRefused();
    }

    public override void OnQuit() => Write();

    public override void OnDestroy() => PlayerConsent.Current.Changed -= DropWhatIsRefused;

    public void Record(string type, JsonMap data)
    {
        if (!IsEnabled) return;
        var line = new JsonMap { ["time"] = $"{Clock.UtcNow:yyyy-MM-ddTHH:mm:ssZ}", ["session"] = SessionId, ["type"] = type, ["data"] = data };
        if (_context.Count > 0) line["context"] = _context;
        string text = JsonText.Write(line);
        if (_waiting.Count == 0) StartTask(WriteAndPost());
        _waiting.Add(text);
        Noticed.Raise(FnType.ON_LOG_EVENT, text);
    }

    public void SetContext(string key, object? value)
    {
        _context[key] = value;
        Noticed.Raise(FnType.ON_SET_CONTEXT_ATTRIB, JsonText.Write(new JsonMap { ["key"] = key, ["val"] = value }));
    }

    public void RemoveContext(string key) => _context.Remove(key);

    private IEnumerator<Wait> WriteAndPost()
    {
        yield return Wait.Seconds(SecondsBetweenWrites);
        Write();
        Post();
    }

    private IEnumerator<Wait> PostAgain()
    {
        yield return Wait.Seconds(SecondsBeforeNextTry);
        _isPosting = false;
        Post();
    }

    private void DropWhatIsRefused()
    {
        if (!PlayerConsent.Current.Refuses) return;
        _waiting.Clear();
        LocalService.Drop(EventsPath, OldEventsPath, SentPath);
    }

    private void Write()
    {
        if (_waiting.Count == 0) return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(EventsPath)!);
            if (new FileInfo(EventsPath) is { Exists: true, Length: > MostBytes }) File.Move(EventsPath, OldEventsPath, overwrite: true);
            File.AppendAllLines(EventsPath, _waiting);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"{_waiting.Count} events can't be written and are lost: {exception.Message}");
        }
        _waiting.Clear();
    }

    /// <summary>Sends what has gathered. What the server doesn't take is kept and tried again, also in another run.</summary>
    private void Post()
    {
        string address = ServiceSettings.Get("trackingServer");
        if (address.Length == 0 || _isPosting || !IsPostEnabled || !PlayerConsent.Current.MaySend || ReadForPost() is not { } events) return;
        _isPosting = true;
        LocalSdk.Notify(TavrinBridge_TrackingOrvello.NOTIFICATION_TRACKING_ORVELLO_POSTING_TO_SERVER, []);
        WebRequest request = WebRequest.PostJson(address, events, PostTimeoutSeconds);
        request.Completed += Answered;
        request.Send(Host);
    }

    private void Answered(WebRequest request)
    {
        if (request.Error is not null)
        {
            StartTask(PostAgain());
            return;
        }
        _isPosting = false;
        File.Delete(SentPath);
        Post();
    }

    /// <summary>The events that go next as a JSON array, without a line that a crash broke off; null when there are none.</summary>
    private string? ReadForPost()
    {
        try
        {
            if (!File.Exists(SentPath))
            {
                if (!File.Exists(EventsPath)) return null;
                File.Move(EventsPath, SentPath);
            }
            return $"[{string.Join(',', File.ReadLines(SentPath).Where(static line => JsonText.TryParseMap(line, out _)))}]";
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"Recorded events can't be sent now: {exception.Message}");
            return null;
        }
    }
}
