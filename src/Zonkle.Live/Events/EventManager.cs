using Zonkle.Engine.Content;
using Zonkle.Engine.Json;
using Zonkle.Game.Board;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Events;

/// <summary>
/// The live events: which one is on offer or joined, and what its puzzles pay. While the map is up, it follows the
/// calendar.
/// </summary>
public sealed partial class EventManager : Component, ABTestable, ILiveEvents
{
    /// <summary>Seconds between two looks at fresh tunables.</summary>
    private const double ServerDataLoadIntervalSeconds = 3600;

    private const float CheckEventIntervalSeconds = 1f;

    private const string ABTestResourceID = "events_test";
    private const string ABTestVariableEventsEnabled = "events_enabled";

    /// <summary>No event is offered before this level is open.</summary>
    public string minRequiredUnlockedLevel = "";

    public List<EventIconTemplateMapping> eventIconTemplateMap = [];

    /// <summary>In the order of their description; null until one could be read.</summary>
    private OrderedDictionary<string, EventData>? _events;

    private EventData? _currentEvent;

    /// <summary>An event that is over, of which the player doesn't know yet.</summary>
    private EventData? _pendingEventComplete;

    private double _lastServerDataLoaded = -1;
    private bool _memberOfABTest = true;
    private bool _waitingForABTests = true;
    private bool _lastCheckAllowed = true;
    private TaskHandle? _checks;

    /// <summary>Another event is on offer.</summary>
    public event Action<EventData>? OnEventAvailable;

    /// <summary>An event that the player saw or joined is over.</summary>
    public event Action<EventData>? OnEventComplete;

    /// <summary>Asked before <see cref="OnEventComplete"/>: unless every handler says yes, the end is told later.</summary>
    public event Func<bool>? CanTellEnd;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    // Life cycle

    public override void OnCreate()
    {
        SharedManagers.serverTunablesManager.OnTunablesLoaded += OnTunablesLoaded;
        Saved.OnLoaded += ForgetPlayer;
        SharedManagers.abTestManager.RegisterTestable(this);
        StartTask(WaitForABTests());
    }

    public override void OnSceneLoaded(string sceneName)
    {
        NoteStartedPuzzle(sceneName);
        if (!_waitingForABTests) RestartChecks();
    }

    /// <summary>The player starts over, and has no events until he gets as far again.</summary>
    private void ForgetPlayer()
    {
        _currentEvent = _pendingEventComplete = null;
        _startedPuzzle = wonPuzzle = null;
    }

    private IEnumerator<Wait> WaitForABTests()
    {
        // Other parts of the scene may not have been created yet.
        yield return Wait.Frame;
        yield return SharedManagers.abTestManager.UntilDataAreKnown();
        _waitingForABTests = false;
        LoadData();
        RestartChecks();
    }

    private void RestartChecks()
    {
        _checks?.Stop();
        if (LevelManager.IsMetamapActiveScene()) _checks = StartTask(CheckAgainAndAgain());
    }

    private IEnumerator<Wait> CheckAgainAndAgain()
    {
        while (true)
        {
            yield return Wait.Seconds(CheckEventIntervalSeconds);
            CheckEvent();
        }
    }

    private void OnTunablesLoaded(ServerTunablesManager.TunablesSource source)
    {
        bool isDue = _lastServerDataLoaded < 0 || Clock.RealTime - _lastServerDataLoaded >= ServerDataLoadIntervalSeconds;
        if (_waitingForABTests || !isDue) return;
        _lastServerDataLoaded = Clock.RealTime;
        LoadData();
    }

    // A/B tests

    public string GetABTestResourceID() => ABTestResourceID;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(ABTestVariableEventsEnabled, out string? value)) ABTestManager.TryConvertValueAbsolute(value, ref _memberOfABTest);
    }

    // The events

    public bool IsFeatureAllowed() => GameDataTunables.IsGameDataTunablesEnabled() && GameDataTunables.GetEventsEnabled() && _memberOfABTest;

    public bool CanCheckEvents() => IsFeatureAllowed() && !Saved.IsLevelLocked(minRequiredUnlockedLevel);

    private void LoadData()
    {
        if (!IsFeatureAllowed()) return;
        // Tunables that can't be read end no event: the last readable ones stay.
        _events = ReadEvents() ?? _events;
        if (CanCheckEvents()) UpdateNotifications();
        CheckEvent();
    }

    private static OrderedDictionary<string, EventData>? ReadEvents()
    {
        var events = new OrderedDictionary<string, EventData>();
        try
        {
            foreach ((string name, object? value) in GameDataTunables.GetEventsData() ?? [])
            {
                var read = new EventData();
                if (value is JsonMap values && read.LoadData(name, values)) events.Add(name, read);
                else ZDebug.LogError("Invalid event: " + name);
            }
            return events;
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            ZDebug.LogError("Unable to parse events data");
            ZDebug.LogException(exception);
            return null;
        }
    }

    private void CheckEvent()
    {
        bool wasAllowed = _lastCheckAllowed;
        _lastCheckAllowed = CanCheckEvents();
        if (!_lastCheckAllowed || _events is null) return;

        if (_pendingEventComplete is { } pending) AnnounceEnd(pending);

        EventData? previous = _currentEvent;
        _currentEvent = FindCurrentEvent();
        string joined = Saved.GetActiveEvent();
        if (joined.Length > 0 && joined != _currentEvent?.name)
        {
            previous ??= _events.GetValueOrDefault(joined);
            // One that only a later version of the game knows isn't over: the player may go on with it there.
            if (_events.ContainsKey(joined)) Saved.MarkActiveEventCompleted();
            else Saved.SetActiveEvent("");
            _currentEvent = FindCurrentEvent();
            UpdateNotifications();
            if (previous is not null) AnnounceEnd(previous);
            previous = null;
        }
        else if (previous is not null && _currentEvent is null)
        {
            AnnounceEnd(previous);
        }
        if (_currentEvent is { } current && current.name != previous?.name) OnEventAvailable.Raise(current);
        if (!wasAllowed) UpdateNotifications();
    }

    private EventData? FindCurrentEvent() => _events!.Values.LastOrDefault(static candidate => candidate.InTimeWindow() && !candidate.IsCompleted());

    /// <summary>Tells the map that an event is over; later, if the map isn't up or is about to open a level by itself.</summary>
    private void AnnounceEnd(EventData ended)
    {
        _pendingEventComplete = OnEventComplete is null || !CanTellEnd.DoAllAgree() ? ended : null;
        if (_pendingEventComplete is null) OnEventComplete.Raise(ended);
    }

    private void UpdateNotifications()
    {
        LocalNotificationManager notifications = LocalNotificationManager.GetInstance();
        notifications.CancelLocalNotficationCategory(NotificationCategory.EventAvailable);
        notifications.CancelLocalNotficationCategory(NotificationCategory.EventPuzzleUnlocked);
        notifications.CancelLocalNotficationCategory(NotificationCategory.EventExpiring);
        if (_events is null) return;
        foreach (EventData known in _events.Values) known.UpdateNotifications(notifications);
    }

    // The current one

    public EventData? GetCurrentEvent() => _currentEvent;

    /// <summary>
    /// Whether the player hasn't seen the event, and never took part in any. One without an icon here is meant for
    /// later versions of the game, and is no news.
    /// </summary>
    public bool IsNews() =>
        _currentEvent is { } current && GetCurrentEventIconTemplate() is not null && Saved.DidSeeEvent(current.name) != 1 && !Saved.HasParticipatedEventsBefore();

    public bool IsEventAvailable() => _currentEvent is not null;

    /// <summary>Whether the player takes part in it.</summary>
    public bool IsEventActive() => _currentEvent is { IsJoined: true } current && current.InTimeWindow();

    /// <summary>Lets the player take part from today on.</summary>
    public void ActivateEvent()
    {
        if (IsEventActive()) return;
        _currentEvent?.Activate();
        UpdateNotifications();
    }

    public Template? GetCurrentEventIconTemplate() => GetLook()?.eventIconTemplate;

    public Template? GetCurrentEventTutorialTemplate() => GetLook()?.eventTutorialTemplate;

    private EventIconTemplateMapping? GetLook()
    {
        string? iconName = (_currentEvent ?? _pendingEventComplete)?.iconName;
        return eventIconTemplateMap.Find(mapping => mapping.iconName == iconName);
    }
}
