using Zonkle.Progress.Save;

namespace Zonkle.Progress.Levels;

/// <summary>
/// The ordered list of levels and what follows from it: numbers, series, completion. Numbers are 0-based and the
/// player sees one more; all levels of a series share one. This manager is created before the others, since they
/// ask it for the loaded level when they are created.
/// </summary>
[ExecutionOrder(-900)]
public sealed partial class LevelManager : Component
{
    /// <summary>The scene of the map.</summary>
    public const string MetamapSceneName = "metamap";

    /// <summary>The very first level, which teaches the game and stands outside the list.</summary>
    public const string FirstLevelTutorial = "level000";

    private const int StarsOfALevel = 3;

    /// <summary>What the Masters say after the last level there is.</summary>
    public List<MasterDialogData> endOfGameDialogList = [];

    public CrewGateDefinition[] crewGateLevels = [];

    private LevelList? _list;
    private int _cachedMaxStars = -1;

    /// <summary>The furthest place in a series whose Master dialogs were shown in this run of it; -1 for none.</summary>
    private static readonly PerHost<int> MaxLevelDialogShowedInSeries = new(_ => -1);

    /// <summary>The levels in the order of the map.</summary>
    public IReadOnlyList<LevelInfo> levelNames => Levels;

    /// <summary>Where the loaded scene stands in the list; -1 when it isn't listed.</summary>
    public int currentLevelIndex { get; private set; } = -1;

    /// <summary>The list index of the level last played in this run of the program; -1 for one that isn't listed, null before the first.</summary>
    public int? lastLevelIndex { get; private set; }

    /// <summary>Where the loaded level stands in its series, from 0; -1 outside a series.</summary>
    public int currentLevelSeriesIndex { get; private set; } = -1;

    /// <summary>How many levels the loaded level's series has: 1 for a duel by itself, 0 outside a series.</summary>
    public int seriesLevelCount { get; private set; }

    /// <summary>The loaded level's number; -1 when it isn't listed.</summary>
    public int currentLevelNumber { get; private set; } = -1;

    private List<LevelInfo> Levels => (_list ??= LevelList.Read(Host.Content)).Levels;

    private string LoadedScene => Host.Scenes.CurrentName;

    public override void OnCreate()
    {
        UpdateCurrentLevel(LoadedScene);
        _loadingSpinner = loadingSpinnerTemplate.Instantiate<LoadingSpinner>(Node);
        ListenToBundles();
    }

    public override void OnSceneLoaded(string sceneName)
    {
        _loadInProgress = false;
        // A level that was left paused or in slow motion doesn't slow the next scene.
        Clock.TimeScale = 1f;
        UpdateCurrentLevel(sceneName);
    }

    // The list

    public static bool IsMetamapActiveScene() => EngineHost.Current.Scenes.CurrentName == MetamapSceneName;

    /// <summary>Where a level stands in the list; -1 when it isn't listed.</summary>
    public int GetLevelIndex(string sceneName) => Levels.FindIndex(level => level.sceneName == sceneName);

    public LevelInfo GetLevelInfo(int index) => Levels[index];

    public string GetLevelSceneName(int index) => Levels[index].sceneName;

    public int GetLevelNumber(string sceneName) => CalculateLevelNumber(GetLevelIndex(sceneName));

    /// <summary>The number of the level at a place of the list: every level of a series has that of its first.</summary>
    public int CalculateLevelNumber(int index)
    {
        int number = index;
        for (int i = 1; i <= index; i++)
            if (Levels[i].seriesID.Length > 0 && Levels[i].seriesID == Levels[i - 1].seriesID) number--;
        return number;
    }

    /// <summary>
    /// Where the furthest level that the player started stands in the list; -1 before the first. On another computer, or
    /// with levels from a server, he may have come further than this list goes.
    /// </summary>
    public int furthestLevelIndex => Math.Min(PersistedDataManager.instance.GetMaxLevelPlayed(), Levels.Count) - 1;

    /// <summary>The number of the furthest level that the player started.</summary>
    public int GetUnlockedLevelNumber() => CalculateLevelNumber(furthestLevelIndex);

    /// <summary>The level after the loaded one, the first one after an unlisted scene, or null after the last.</summary>
    public string? GetNextLevelSceneName() => currentLevelIndex + 1 < Levels.Count ? Levels[currentLevelIndex + 1].sceneName : null;

    /// <summary>Levels in the middle of a series that show their own stars: names kept for duels still to come.</summary>
    public static bool ShowStarsForSeriesLevel(string levelName) => levelName is "level200a" or "level204a";

    /// <summary>Whether the loaded level keeps stars. Duels and the boards on the way to them don't, except for those that <see cref="ShowStarsForSeriesLevel"/> names.</summary>
    public bool keepsStars => ShowStarsForSeriesLevel(LoadedScene) || !(IsBossLevel(LoadedScene) || isNonFinalLevelInSeries());

    public bool IsBossLevel(string sceneName) => Find(sceneName)?.isBossLevel ?? false;

    /// <summary>Every star there is, those of the first level included.</summary>
    public int GetMaxPossibleStars()
    {
        if (_cachedMaxStars < 0) _cachedMaxStars = StarsOfALevel + StarsOfALevel * Levels.Count(level => !level.isBossLevel);
        return _cachedMaxStars;
    }

    // Series

    /// <summary>The series of a level; "" when it stands by itself.</summary>
    public string GetSeriesID(string sceneName) => Find(sceneName)?.seriesID ?? "";

    public bool isLevelInSeries(string sceneName) => GetSeriesID(sceneName).Length > 0;

    public string? GetFirstLevelInSeries(string sceneName) => GetAllLevelsInSeries(sceneName).FirstOrDefault();

    public string? GetFinalLevelInSeries(string sceneName) => GetAllLevelsInSeries(sceneName).LastOrDefault();

    /// <summary>The scenes of the level's series in order; empty when it stands by itself.</summary>
    public List<string> GetAllLevelsInSeries(string sceneName)
    {
        string series = GetSeriesID(sceneName);
        return series.Length == 0 ? [] : [.. Levels.Where(level => level.seriesID == series).Select(level => level.sceneName)];
    }

    /// <summary>Whether the loaded level belongs to a series.</summary>
    public bool isLevelInSeries() => currentLevelSeriesIndex >= 0;

    public bool isFirstLevelInSeries() => currentLevelSeriesIndex == 0;

    public bool isNonFinalLevelInSeries() => isLevelInSeries() && currentLevelSeriesIndex < seriesLevelCount - 1;

    public bool IsFinalLevelInSeries() => isLevelInSeries() && currentLevelSeriesIndex == seriesLevelCount - 1;

    /// <summary>Where the next series starts, seen from the furthest level started; the last level when none follows.</summary>
    public int GetIndexOfNextSeries(bool atCrewGate)
    {
        int start = furthestLevelIndex + (atCrewGate ? 1 : 0);
        int found = Levels.FindIndex(Math.Clamp(start, 0, Levels.Count - 1), level => level.seriesID.Length > 0);
        return found >= 0 ? found : Levels.Count - 1;
    }

    public int GetLevelNumberOfNextSeries(bool atCrewGate) => CalculateLevelNumber(GetIndexOfNextSeries(atCrewGate));

    /// <summary>A new run of a series begins: its Master dialogs show again.</summary>
    public void ClearLevelSeriesData() => MaxLevelDialogShowedInSeries.Value = -1;

    /// <summary>All that the Masters had to say before the loaded level was said.</summary>
    public void OnMasterDialogsComplete() => MaxLevelDialogShowedInSeries.Value = currentLevelSeriesIndex;

    public bool HasSeenSeriesLevelDialog() => MaxLevelDialogShowedInSeries.Value >= currentLevelSeriesIndex;

    // Crew gates

    /// <summary>The gate before a level, or null.</summary>
    public CrewGateDefinition? GetCrewGateDefinitionForLevel(string unlockedLevelName) =>
        Array.Find(crewGateLevels, gate => gate.UnlockedLevelName == unlockedLevelName);

    /// <summary>The index of the gate before a level; -1 for none.</summary>
    public int GetCrewGateIndexForLevel(string unlockedLevelName) =>
        Array.FindIndex(crewGateLevels, gate => gate.UnlockedLevelName == unlockedLevelName);

    // Progress

    /// <summary>A best score of 1 only marks a level as started.</summary>
    public bool HasCompletedLevel(string sceneName) => PersistedDataManager.instance.GetLevelMaxScore(sceneName) > 1;

    public bool HasCompletedLastLevel() => HasCompletedLevel(Levels[^1].sceneName);

    /// <summary>Whether the loaded level was neither scored nor lost before.</summary>
    public bool IsFirstAttemptAtCurrentLevel() =>
        PersistedDataManager.instance.GetLevelMaxScore(LoadedScene) == 0 && PersistedDataManager.instance.GetLivesLostOnLevel(LoadedScene) == 0;

    private LevelInfo? Find(string sceneName) => Levels.Find(level => level.sceneName == sceneName);

    private void UpdateCurrentLevel(string sceneName)
    {
        currentLevelIndex = GetLevelIndex(sceneName);
        if (sceneName != MetamapSceneName) lastLevelIndex = currentLevelIndex;
        List<string> series = GetAllLevelsInSeries(sceneName);
        currentLevelSeriesIndex = series.IndexOf(sceneName);
        seriesLevelCount = series.Count;
        currentLevelNumber = CalculateLevelNumber(currentLevelIndex);
    }
}
