namespace Zonkle.Progress.Save;

/// <summary>Progress by level scene name, and the crew gate. Where a summary says so, callers must call Save themselves.</summary>
public sealed partial class PersistedDataManager
{
    /// <summary>The records of all levels that the player has come to, those of live events included.</summary>
    public IReadOnlyCollection<PersistedLevelData> GetLevels() => _levels.Values;

    /// <summary>The level's record; a missing one is made, locked and with zeros.</summary>
    public PersistedLevelData GetLevelData(string name)
    {
        if (!_levels.TryGetValue(name, out PersistedLevelData? level)) _levels[name] = level = new PersistedLevelData();
        level.name = name;
        return level;
    }

    /// <summary>Unlocks the level and raises its best score and stars. Doesn't save.</summary>
    public void RecordLevelData(string name, int score, int stars)
    {
        PersistedLevelData level = GetLevelData(name);
        level.locked = false;
        level.maxScore = Math.Max(level.maxScore, score);
        level.maxStars = Math.Max(level.maxStars, stars);
    }

    /// <summary>Counts a life lost on the level. Doesn't save.</summary>
    public void RecordLostLife(string levelName) => GetLevelData(levelName).livesLost++;

    /// <summary>Doesn't save.</summary>
    public void UnlockLevel(string name) => GetLevelData(name).locked = false;

    /// <summary>Forgets the level with all its progress. Doesn't save.</summary>
    public void LockLevel(string name) => _levels.Remove(name);

    public bool IsLevelLocked(string name) => !_levels.TryGetValue(name, out PersistedLevelData? level) || level.locked;

    public bool IsLevelLockedOrBlockedByCrewGate(string name) =>
        IsLevelLocked(name) || (name == _data.crewGateName && !_data.crewGateIsCompleted);

    public int GetLevelMaxStars(string name) => _levels.TryGetValue(name, out PersistedLevelData? level) ? level.maxStars : 0;

    public int GetLevelMaxScore(string name) => _levels.TryGetValue(name, out PersistedLevelData? level) ? level.maxScore : 0;

    public int GetLivesLostOnLevel(string name) => _levels.TryGetValue(name, out PersistedLevelData? level) ? level.livesLost : 0;

    public bool IsSecretPegFoundOnLevel(string name) => _levels.TryGetValue(name, out PersistedLevelData? level) && level.secretPegFound;

    public void MarkSecretPegFoundOnLevel(string name, bool found)
    {
        GetLevelData(name).secretPegFound = found;
        Save();
    }

    /// <summary>Stars of all levels that the game still has, boss levels left out.</summary>
    public int GetTotalStars()
    {
        LevelManager list = SharedManagers.levelManager;
        int total = 0;
        foreach (PersistedLevelData level in _levels.Values)
        {
            bool counts = list.GetLevelIndex(level.name!) >= 0 || level.name == LevelManager.FirstLevelTutorial;
            if (counts && !list.IsBossLevel(level.name!)) total += level.maxStars;
        }
        return total;
    }

    public int GetTotalSecretPegsFound() => _levels.Values.Count(level => level.secretPegFound);

    /// <summary>Doesn't save.</summary>
    public void RecordMaxLevelPlayed(int maxLevelPlayed) => _data.maxLevelPlayed = maxLevelPlayed;

    /// <summary>One more than the list position of the furthest level started; 0 before any.</summary>
    public int GetMaxLevelPlayed() => _data.maxLevelPlayed;

    // The crew gate

    public void ActivateCrewGate(string crewGateName, int crewGateTimerDurationInHours)
    {
        _data.crewGateName = crewGateName;
        _data.crewGateTimerEndTime = SavedTime.ToText(Clock.UtcNow.AddHours(crewGateTimerDurationInHours));
        _data.crewGateIsCompleted = false;
        Save();
    }

    public void MarkCrewGateComplete()
    {
        _data.crewGateIsCompleted = true;
        _data.crewGateTimerEndTime = "";
        _data.crewGateFacebookIDs.Clear();
        Save();
    }

    /// <summary>Scene name of the level behind the current gate; "" for none.</summary>
    public string GetCrewGateName() => _data.crewGateName;

    public bool IsCrewGateCompleted() => _data.crewGateIsCompleted;

    /// <summary>When the gate's timer ends, to be read with <see cref="SavedTime.TryReadUtc"/>; "" for no timer.</summary>
    public string GetCrewGateTimerEndTime() => _data.crewGateTimerEndTime;

    /// <summary>The live list of friends who helped.</summary>
    public List<string> GetCrewGateFacebookIDs() => _data.crewGateFacebookIDs;

    public void AddCrewGateFacebookID(string facebookID)
    {
        _data.crewGateFacebookIDs.Add(facebookID);
        Save();
    }
}
