using System.Globalization;
using Zonkle.Engine.Content;
using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Progress.Tunables;
using Zonkle.Progress.Ui;

namespace Zonkle.Live.Challenges;

/// <summary>
/// The day's challenges: some are the same every day, the others are drawn by lot. What the player does is counted in
/// the save data, from shot to shot. Enough of them done earn turns of a prize wheel.
/// </summary>
public sealed partial class ChallengeManager : Component, ABTestable, IChallengeCounter
{
    /// <summary>The names stand in saves. Those from <see cref="HitOrangePegs"/> on are drawn by lot.</summary>
    public enum ChallengeType
    {
        EarnAStar = 0,
        HelpAFriend = 1,
        PlayWithCurrentMaster = 2,
        PlayWithRandomMaster = 3,
        WinCurrentLevel = 4,
        HitOrangePegs = 5,
        HitPurplePegs = 6,
        HatchEggs = 7,
        DropGems = 8,
        ExplodePinatas = 9,
        DefuseBombs = 10,
        HitGnomes = 11,
        HitSpiders = 12,
        HitFrogs = 13,
        EnterWarps = 14,
    }

    /// <summary>One of today's challenges: what to do, and how often.</summary>
    public sealed record ChallengeDefinition(ChallengeType challengeType, int amount)
    {
        public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{challengeType}:{amount}");
    }

    /// <summary>What a kind may ask for when it is drawn.</summary>
    public sealed record ChallengeSet
    {
        public ChallengeType challengeType { get; init; }
        public List<int> possibleAmounts { get; init; } = [];

        /// <summary>The player must have reached this level; "" for any.</summary>
        public string unlockedAtLevel { get; init; } = "";
    }

    /// <summary>Who may be the day's Master from a level on.</summary>
    public sealed record MasterLevelMapping
    {
        public string levelName { get; init; } = "";
        public List<MasterPowersManager.MasterPowerID> masterChoices { get; init; } = [];
    }

    private const string ABTestVariableChallengesEnabled = "challenges_enabled";

    // Settings

    /// <summary>There are challenges once this level is open, and no gate stands before it.</summary>
    public string enabledAtLevel = "level031";

    /// <summary>When the player is told of new challenges, by his own clock.</summary>
    [Within(0, 23)]
    public int hourToSendLocalNote = 8;

    public Template dialogTemplate = null!;
    public Template lootSpinnerTemplate = null!;

    /// <summary>One for each kind that is drawn by lot.</summary>
    public List<ChallengeSet> challengeDefinitions = [];

    /// <summary>In the order of the levels. Each Master joins where he is met, unless a template says otherwise.</summary>
    public List<MasterLevelMapping> masterLevelMapping
    {
        get => field ??= [.. from master in KnownMasters.All where master.unlockedAtLevel.Length > 0 select new MasterLevelMapping { levelName = master.unlockedAtLevel, masterChoices = [master.masterPowerID] }];
        set;
    }

    // State

    private bool _waitingForABTest = true;
    private bool? _enabledInABTest;
    private bool _isAway;

    /// <summary>The start of the day that the challenges belong to; the earliest date until they are known.</summary>
    private DateTime _cachedResetTime;

    /// <summary>Something that the player did was counted.</summary>
    public event Action? OnProgressMade;

    /// <summary>Something was counted, or there are other challenges.</summary>
    public event Action? OnChallengeProgressUpdated;

    /// <summary>A new day has come while the map is up.</summary>
    public event Action? OnChallengesReset;

    /// <summary>The wheel has shown a prize; the player gets it next.</summary>
    public event Action? OnPrizeWon;

    /// <summary>A turn of the wheel was used.</summary>
    public event Action? OnChallengeSpin;

    public IReadOnlyList<ChallengeDefinition> todaysChallenges { get; private set; } = [];

    public MasterPowersManager.MasterPowerID currentMaster { get; private set; }

    public MasterPowersManager.MasterPowerID randomMaster { get; private set; }

    /// <summary>The level to win today; "" for none.</summary>
    public string currentLevelName { get; private set; } = "";

    /// <summary>That level is a puzzle of a live event.</summary>
    public bool currentLevelIsEvent => currentLevelName.Length > 0 && Levels.GetLevelIndex(currentLevelName) < 0;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static LevelManager Levels => SharedManagers.levelManager;

    /// <summary>By the player's own calendar.</summary>
    private DateTime Today => Clock.LocalNow.Date;

    // Life cycle

    public override void OnStart()
    {
        SharedManagers.abTestManager.RegisterTestable(this);
        Saved.OnPrivateDataLoaded += LookAnew;
        Saved.OnLoaded += LookAnew;
        StartTask(WaitForABTests());
    }

    public override void OnSceneLoaded(string sceneName) => ForgetLevelTotals();

    public override void OnPause(bool paused) => SetAway(paused);

    public override void OnFocus(bool focused) => SetAway(!focused);

    public override void OnUpdate()
    {
        DateTime today = Today;
        if (_cachedResetTime != today && AreChallengesAvailable()) FindChallengesOf(today);
    }

    /// <summary>The day's challenges may now be those of another computer, or of a player who has started over.</summary>
    private void LookAnew() => _cachedResetTime = default;

    private IEnumerator<Wait> WaitForABTests()
    {
        // The live events, which may give the day its level, wait just as long; this frame lets them come first.
        yield return Wait.Frame;
        yield return SharedManagers.abTestManager.UntilDataAreKnown();
        _waitingForABTest = false;
    }

    // Queries

    public static bool IsRandomChallengeType(ChallengeType type) => type > ChallengeType.WinCurrentLevel;

    public bool AreChallengesAvailable()
    {
        if (_waitingForABTest || Saved.IsLevelLockedOrBlockedByCrewGate(enabledAtLevel)) return false;
        return _enabledInABTest ?? (GameDataTunables.IsGameDataTunablesEnabled() && GameDataTunables.IsDailyChallengesEnabled());
    }

    public TimeSpan GetTimeUntilReset()
    {
        DateTime now = Clock.LocalNow;
        return now.Date.AddDays(1) - now;
    }

    // The dialog

    public void ShowDialog() => DialogManager.SpawnDialog(dialogTemplate);

    // A/B tests

    public string GetABTestResourceID() => "abtest_challenges";

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(ABTestVariableChallengesEnabled, out string? value) && bool.TryParse(value, out bool isEnabled)) _enabledInABTest = isEnabled;
    }

    // The reminder outside the game

    /// <summary>
    /// Schedules the reminder of tomorrow's challenges, or cancels it. If midnight passes while the player is away, the old
    /// reminder stays: it is due only hours later. It is still cancelled when he switches reminders off on another computer.
    /// </summary>
    public void UpdateLocalNotification()
    {
        bool isWanted = Preferences.GetPreference(Preferences.getChallengeNotifications);
        if ((_isAway && isWanted) || !AreChallengesAvailable()) return;
        LocalNotificationManager notifications = LocalNotificationManager.GetInstance();
        notifications.CancelLocalNotficationCategory(NotificationCategory.ChallengeReset);
        if (!isWanted) return;
        DateTime due = _cachedResetTime.AddDays(1).AddHours(hourToSendLocalNote);
        // Counted in UTC: the clocks may change in the night.
        notifications.ScheduleLocalNotification(NotificationCategory.ChallengeReset, (int)(due.ToUniversalTime() - Clock.UtcNow).TotalSeconds);
    }

    private void SetAway(bool isAway)
    {
        _isAway = isAway;
        UpdateLocalNotification();
    }
}
