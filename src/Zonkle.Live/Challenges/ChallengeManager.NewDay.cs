using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Live.Challenges;

/// <summary>Which challenges a day has.</summary>
public sealed partial class ChallengeManager
{
    /// <summary>How many challenges a day has; the one to help a friend comes on top.</summary>
    private const int ChallengesOfADay = 5;

    private static readonly ChallengeType[] RandomTypes =
    [
        ChallengeType.DropGems, ChallengeType.HatchEggs, ChallengeType.HitOrangePegs, ChallengeType.HitPurplePegs, ChallengeType.HitGnomes,
        ChallengeType.DefuseBombs, ChallengeType.ExplodePinatas, ChallengeType.HitSpiders, ChallengeType.HitFrogs, ChallengeType.EnterWarps,
    ];

    /// <summary>Goes on with the saved day, or begins a new one.</summary>
    private void FindChallengesOf(DateTime today)
    {
        if (!TryParseSavedConfiguration(Saved.GetDailyChallengeConfiguration()) || Saved.GetChallengeResetDate() < today)
        {
            StartNewChallengeDay(today);
            return;
        }
        _cachedResetTime = today;
        UpdateLocalNotification();
        OnChallengeProgressUpdated.Raise();
    }

    private void StartNewChallengeDay(DateTime today)
    {
        bool isAllDone = Levels.HasCompletedLastLevel();
        currentLevelName = isAllDone ? FindEventPuzzle() : FindCurrentLevel();
        currentMaster = isAllDone ? MasterPowersManager.MasterPowerID.NONE : ChooseCurrentMaster();
        randomMaster = ChooseRandomMaster(currentMaster);

        // Each of these that can't be done today, except for help to a friend, makes room for one more drawn by lot.
        bool canHelp = ZibRevSDKManager.Instance.IsAgeCompliant();
        var challenges = new List<ChallengeDefinition>();
        if (canHelp) challenges.Add(new(ChallengeType.HelpAFriend, 1));
        if (randomMaster != MasterPowersManager.MasterPowerID.NONE) challenges.Add(new(ChallengeType.PlayWithRandomMaster, 1));
        if (Saved.GetTotalStars() < Levels.GetMaxPossibleStars()) challenges.Add(new(ChallengeType.EarnAStar, 1));
        if (currentLevelName.Length > 0) challenges.Add(new(ChallengeType.WinCurrentLevel, 1));
        if (currentMaster != MasterPowersManager.MasterPowerID.NONE) challenges.Add(new(ChallengeType.PlayWithCurrentMaster, 1));
        AddRandomChallenges(challenges, ChallengesOfADay + (canHelp ? 1 : 0) - challenges.Count);
        todaysChallenges = challenges;

        _cachedResetTime = today;
        Saved.StartNewChallengeDay(today, WriteConfiguration());
        UpdateLocalNotification();
        if (OnChallengesReset is null) MapHandover.Current.highlightChallenges = true;
        else OnChallengesReset.Raise();
        OnChallengeProgressUpdated.Raise();
    }

    // The level and the Masters

    private static bool IsClosed(string levelName) => Saved.IsLevelLockedOrBlockedByCrewGate(levelName);

    /// <summary>A series is known by its first level.</summary>
    private static string FirstOfSeries(string levelName) => Levels.GetFirstLevelInSeries(levelName) ?? levelName;

    /// <summary>The furthest level that is open.</summary>
    private static string FindCurrentLevel()
    {
        IReadOnlyList<LevelInfo> levels = Levels.levelNames;
        LevelInfo last = levels.TakeWhile(static level => !IsClosed(FirstOfSeries(level.sceneName))).LastOrDefault() ?? levels[0];
        return FirstOfSeries(last.sceneName);
    }

    /// <summary>A player who has won all levels may still have today's puzzle of a live event before him.</summary>
    private static string FindEventPuzzle() =>
        SharedManagers.eventManager.GetCurrentEvent()?.GetTodaysPuzzle() is { IsCompleted: false } puzzle ? puzzle.scene : "";

    private MasterPowersManager.MasterPowerID ChooseCurrentMaster()
    {
        int place = Levels.GetLevelIndex(currentLevelName);
        MasterLevelMapping? mapping = masterLevelMapping.FindLast(mapping => Levels.GetLevelIndex(mapping.levelName) is var index && index >= 0 && index <= place)
            ?? masterLevelMapping.FirstOrDefault();
        return mapping is null ? MasterPowersManager.MasterPowerID.NONE : Draw(mapping.masterChoices);
    }

    /// <summary>Any Master whom the player has met; one who joins at several levels is drawn more often.</summary>
    private MasterPowersManager.MasterPowerID ChooseRandomMaster(MasterPowersManager.MasterPowerID masterToExclude)
    {
        List<MasterPowersManager.MasterPowerID> candidates =
        [
            .. masterLevelMapping.TakeWhile(static mapping => !IsClosed(mapping.levelName))
                .Where(mapping => mapping.masterChoices.Count == 1 && mapping.masterChoices[0] != masterToExclude)
                .Select(static mapping => mapping.masterChoices[0]),
        ];
        return candidates.Count > 0 ? Draw(candidates) : MasterPowersManager.MasterPowerID.NONE;
    }

    // By lot

    /// <summary>Draws none of yesterday's kinds while there are others.</summary>
    private void AddRandomChallenges(List<ChallengeDefinition> challenges, int countToAdd)
    {
        List<ChallengeType> fallback = [.. todaysChallenges.Select(static challenge => challenge.challengeType).Where(IsRandomChallengeType)];
        List<ChallengeType> pool = [.. RandomTypes.Where(type => IsReached(SetOf(type)) && !fallback.Contains(type))];
        for (int i = 0; i < countToAdd; i++)
        {
            List<ChallengeType> source = pool.Count > 0 ? pool : fallback;
            if (source.Count == 0) return;
            ChallengeType type = Draw(source);
            source.Remove(type);
            challenges.Add(new(type, Draw(SetOf(type).possibleAmounts)));
        }

        static bool IsReached(ChallengeSet set) => set.unlockedAtLevel.Length == 0 || !Saved.IsLevelLocked(set.unlockedAtLevel);
    }

    private ChallengeSet SetOf(ChallengeType type) => challengeDefinitions.Find(set => set.challengeType == type)
        ?? throw new InvalidOperationException($"There is no set of amounts for {type}: add one to the challenges' definitions.");

    private T Draw<T>(List<T> choices) => choices[Random.Range(0, choices.Count)];

    // As a text in the save data

    /// <summary>Like "SHOTGUN|KASSO|level031|EarnAStar:1,HitSpiders:20": both Masters, the level, the challenges.</summary>
    private string WriteConfiguration() => $"{currentMaster}|{randomMaster}|{currentLevelName}|{string.Join(',', todaysChallenges)}";

    /// <summary>
    /// Takes over a saved day. With a wrong number of fields it is a day without challenges; a field that can't be read
    /// changes nothing.
    /// </summary>
    private bool TryParseSavedConfiguration(string text)
    {
        if (text.Length == 0) return false;
        string[] fields = text.Split('|');
        if (fields.Length != 4) fields = [nameof(MasterPowersManager.MasterPowerID.NONE), nameof(MasterPowersManager.MasterPowerID.NONE), "", ""];
        var challenges = new List<ChallengeDefinition>();
        foreach (string entry in fields[3].Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = entry.Split(':');
            if (parts.Length != 2 || !Enum.TryParse(parts[0], out ChallengeType type) || !Enum.IsDefined(type) || !int.TryParse(parts[1], out int amount) || amount < 1) return Fail();
            challenges.Add(new(type, amount));
        }
        if (!TryParseMaster(fields[0], out MasterPowersManager.MasterPowerID current) || !TryParseMaster(fields[1], out MasterPowersManager.MasterPowerID random)) return Fail();
        (currentMaster, randomMaster, currentLevelName, todaysChallenges) = (current, random, fields[2], challenges);
        return true;

        bool Fail()
        {
            ZDebug.LogError("Failed to parse challenge configuration string: " + text);
            return false;
        }

        static bool TryParseMaster(string name, out MasterPowersManager.MasterPowerID id) => Enum.TryParse(name, out id) && KnownMasters.Find(id) is not null;
    }
}
