namespace Zonkle.Progress.Save;

/// <summary>Live events, achievements and daily challenges. Where a summary says so, callers must call Save themselves.</summary>
public sealed partial class PersistedDataManager
{
    // Live events

    /// <summary>The event that the player joined; "" for none.</summary>
    public string GetActiveEvent() => _data.activeEvent;

    public void SetActiveEvent(string eventName)
    {
        if (eventName == _data.activeEvent) return;
        _data.activeEvent = eventName;
        _data.eventOptInDate = eventName.Length == 0 ? "" : SavedTime.ToText(Clock.LocalNow.Date);
        Save();
    }

    /// <summary>The local day on which the player joined the active event; the earliest date when there is none.</summary>
    public DateTime GetEventOptInDate()
    {
        if (_data.activeEvent.Length == 0 || !SavedTime.TryReadLocal(_data.eventOptInDate, out DateTime date)) return DateTime.MinValue;
        DateTime day = NotAhead(date, "EventAheadSince");
        if (day == date || day == Clock.LocalNow.Date) return day;
        _data.eventOptInDate = SavedTime.ToText(day);
        Save();
        return day;
    }

    public void MarkActiveEventCompleted()
    {
        if (_data.activeEvent.Length == 0) return;
        if (!IsEventCompleted(_data.activeEvent)) _data.completedEvents.Add(_data.activeEvent);
        SetActiveEvent("");
    }

    public bool IsEventCompleted(string eventName) => _data.completedEvents.Contains(eventName);

    public bool HasParticipatedEventsBefore() => _data.participatedEvents;

    /// <summary>Doesn't save.</summary>
    public void ParticipatedEvents(bool did) => _data.participatedEvents = did;

    /// <summary>
    /// 1 when the event is the one last seen, 0 for another one or the very first, -1 when either name is null. The event
    /// becomes the one last seen. Doesn't save.
    /// </summary>
    public int DidSeeEvent(string? name)
    {
        if (name is not null && name == _data.lastEventName) return 1;
        int answer = name is null || _data.lastEventName is null ? -1 : 0;
        _data.lastEventName = name;
        return answer;
    }

    public bool IsEventBoostAvailable() => _data.eventBoostAvailability > 0;

    /// <summary>Doesn't save.</summary>
    public void SetEventBoostAvailability(int num) => _data.eventBoostAvailability = num;

    /// <summary>Doesn't save.</summary>
    public void DecreaseEventBoostAvailability() => _data.eventBoostAvailability--;

    // Achievements and daily challenges

    public int GetAchievementsTrackingData(string key) => ReadCounter(_data.achievementsTrackingData, key);

    public void UpdateAchievementsTrackingData(string key, int delta) => AddToCounter(_data.achievementsTrackingData, key, delta);

    public int GetChallengeTrackingData(string key) => ReadCounter(_data.challengeTrackingData, key);

    public void UpdateChallengeTrackingData(string key, int delta) => AddToCounter(_data.challengeTrackingData, key, delta);

    public void ResetChallengeTrackingData()
    {
        _data.challengeTrackingData.Clear();
        Save();
    }

    public string GetDailyChallengeConfiguration() => _data.dailyChallengeConfiguration;

    public int GetChallengeSpinsToday() => _data.challengeSpinsToday;

    public void RecordChallengeSpin()
    {
        _data.challengeSpinsToday++;
        Save();
    }

    /// <summary>The day of the challenges, on the player's own calendar; the earliest date for never.</summary>
    public DateTime GetChallengeResetDate() =>
        SavedTime.TryReadLocal(_data.lastChallengeResetDate, out DateTime date) ? NotAhead(date.Date, "ChallengesAheadSince") : DateTime.MinValue;

    public void StartNewChallengeDay(DateTime resetDate, string configuration)
    {
        _data.dailyChallengeConfiguration = configuration;
        _data.lastChallengeResetDate = SavedTime.ToText(resetDate);
        _data.challengeSpinsToday = 0;
        ResetChallengeTrackingData();
    }

    public bool HasSeenChallengeTutorial() => _data.hasSeenChallengeTutorial;

    /// <summary>Doesn't save.</summary>
    public void SetHasSeenChallengeTutorial(bool val) => _data.hasSeenChallengeTutorial = val;

    /// <summary>
    /// A saved day in the future counts as the day on which that was first noticed. Either the clock is behind, maybe
    /// only for a moment, so that the file must keep its day; or it once ran ahead, and nobody should have to wait for
    /// that day.
    /// </summary>
    private DateTime NotAhead(DateTime day, string key)
    {
        DateTime today = Clock.LocalNow.Date;
        bool wasAhead = SavedTime.TryReadLocal(Platform.ReadDataFromRegistry(key, ""), out DateTime since);
        if (day <= today)
        {
            if (wasAhead) Platform.WriteDataToRegistry(key, "");
            return day;
        }
        if (wasAhead && since <= today) return since;
        Platform.WriteDataToRegistry(key, SavedTime.ToText(today));
        return today;
    }

    private static int ReadCounter(List<AchievementsTrackingData> counters, string key) => counters.Find(counter => counter.key == key)?.value ?? 0;

    private void AddToCounter(List<AchievementsTrackingData> counters, string key, int delta)
    {
        AchievementsTrackingData? counter = counters.Find(counter => counter.key == key);
        if (counter is null) counters.Add(counter = new AchievementsTrackingData { key = key });
        counter.value += delta;
        Save();
    }
}
