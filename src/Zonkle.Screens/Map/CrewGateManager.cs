using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Levels.Bundles;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;

namespace Zonkle.Screens.Map;

/// <summary>
/// The gates between the stages of the map. As the game is now they hold nobody up: whenever the map opens, the last gate
/// counts as passed, and so do all before it. A gate waits for friends, time or a pass only if it becomes the current one
/// after that.
/// </summary>
[ExecutionOrder(MapOrder.Gates)]
public sealed class CrewGateManager : Component, ABTestable
{
    /// <summary>Seconds between looks at what the player has reached.</summary>
    private const float UpdateDelay = 5f;

    private static readonly PerHost<CrewGateManager?> Instance = new();

    private readonly Dictionary<string, CrewGateTunableData> _crewGateTunables = [];

    /// <summary>How many levels the list had when the map was laid out.</summary>
    private int _levelsOnMap;

    /// <summary>Waits to lay the map out anew, which would take an open dialog away.</summary>
    private TaskHandle? _voyage;

    // Set by A/B tests
    private int? _abTestCrewGateDuration;
    private bool _abTestUseCrewGateTimer = true;
    private bool? _abTestCrewGateTimerVisible;
    private MTXBundle? _abTestCrewGateBundle;

    /// <summary>What the player does at a shut gate, and how one was opened when he is told of it.</summary>
    public enum GateStep { OpensFree, Buys, AsksFriends, Leaves, SeesItBought, SeesItOpenedByFriends, SeesItOpenedByTime }

    /// <summary>The level behind the gate, and what happened there.</summary>
    public event Action<string, GateStep>? OnGateStep;

    public static CrewGateManager? instance => Instance.Value.Alive();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static LevelManager Levels => SharedManagers.levelManager;

    private static MetaMapManager Map => MetaMapManager.instance!;

    // Life cycle

    public override void OnCreate()
    {
        Instance.Value = this;
        _levelsOnMap = Levels.levelNames.Count;
    }

    public override void OnStart()
    {
        foreach (CrewGateDefinition gate in Levels.crewGateLevels) _crewGateTunables[gate.UnlockedLevelName] = ReadTunables(gate.UnlockedLevelName);
        SharedManagers.abTestManager.RegisterTestable(this);
        CompleteLastGate();
        StartTask(KeepUpdating());

        IEnumerator<Wait> KeepUpdating()
        {
            while (true)
            {
                UpdateCrewGateState();
                yield return Wait.Seconds(UpdateDelay);
            }
        }
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // State

    public MetaMapCrewGate.CrewGateState GetCrewGateState(string unlockedLevelName)
    {
        int gate = Levels.GetCrewGateIndexForLevel(unlockedLevelName);
        if (gate < 0) return MetaMapCrewGate.CrewGateState.Invalid;
        int current = Levels.GetCrewGateIndexForLevel(Saved.GetCrewGateName());
        bool isPassed = Saved.GetCrewGateName().Length == 0 || Saved.IsCrewGateCompleted();
        if (gate < current || (gate == current && isPassed)) return MetaMapCrewGate.CrewGateState.Complete;
        if (gate == current) return MetaMapCrewGate.CrewGateState.Ready;
        return isPassed && gate == current + 1 ? MetaMapCrewGate.CrewGateState.Locked : MetaMapCrewGate.CrewGateState.Hidden;
    }

    /// <summary>Looks whether the player has seen all levels or finds new ones, and shows the gates as they are.</summary>
    public void UpdateCrewGateState()
    {
        SharedManagers.mtxBundleManager.crewGatePass = GetBundleForCrewGate(Saved.GetCrewGateName())?.primaryOffer.itemID ?? StoreItemID.CrewGateA;
        bool hasSeenAll = Saved.HasCompletedAllAvailableContent();
        if (Levels.HasCompletedLastLevel())
        {
            // More levels may be on their way.
            if (!hasSeenAll && BundleManager.GetInstance().KnowsAllLevels) ShowEndOfMap();
        }
        else
        {
            OpenNewLevels(hasSeenAll);
        }
        UpdateLocalNotification();
        Map.UpdateAllCrewGates();
    }

    private static void ShowEndOfMap()
    {
        SetHasSeenAll(true);
        Map.ShowOnceInSight(Map.uiController.ShowEndOfGameDialog);
    }

    private static void SetHasSeenAll(bool hasSeenAll)
    {
        Saved.SetHasCompletedAllAvailableContent(hasSeenAll);
        Saved.Save();
    }

    /// <summary>Opens the level after the last one won: if it joined the list after that victory, nothing has opened it yet.</summary>
    private void OpenNewLevels(bool hasSeenAll)
    {
        int next = Levels.levelNames.ToList().FindLastIndex(level => Levels.HasCompletedLevel(level.sceneName)) + 1;
        string level = Levels.GetLevelSceneName(next);
        // A level that came while the map was up has no place on it yet. A series has only that of its first level.
        bool isMissing = Levels.levelNames.Count > _levelsOnMap && Map.GetNodeForLevel(Levels.GetFirstLevelInSeries(level) ?? level) is null;
        if (hasSeenAll || isMissing) _voyage ??= this.InvokeWhenConditionIsTrue(() => SailToNewLevels(next), Map.IsFree);
        else if (next > 0 && Saved.IsLevelLocked(level)) Open(level);
    }

    /// <summary>
    /// Lays the map out anew, with the new levels. Those from a server join the list after every start, but the player
    /// is welcomed to them once.
    /// </summary>
    private static void SailToNewLevels(int next)
    {
        SetHasSeenAll(false);
        string level = Levels.GetLevelSceneName(next);
        if (!Saved.IsLevelLocked(level))
        {
            MetaMapManager.LoadMetaMap(level, null, autoloadNextLevel: false);
            return;
        }
        Open(level);
        Map.uiController.ShowReturningPlayerDialog(() => MetaMapManager.LoadMetaMap(level, next > 0 ? Levels.GetLevelSceneName(next - 1) : null, autoloadNextLevel: false));
    }

    private static void Open(string level)
    {
        Saved.UnlockLevel(level);
        Saved.Save();
        Map.GetNodeForLevel(level)?.UpdateState();
    }

    /// <summary>Opens all gates, whatever the save data says of them. A map can do without any.</summary>
    public void CompleteLastGate()
    {
        if (Levels.crewGateLevels is not [.., { UnlockedLevelName: var last }]) return;
        if (Saved.GetCrewGateName() == last && Saved.IsCrewGateCompleted()) return;
        Saved.ActivateCrewGate(last, 0);
        Saved.MarkCrewGateComplete();
    }

    // Conditions

    public static bool IsCrewGateEnabled(string unlockedLevelName)
    {
        bool? enabled = null;
        if (GameDataTunables.IsGameDataTunablesEnabled()) GameDataTunables.IsCrewGateEnabled(unlockedLevelName, out enabled);
        return enabled ?? true;
    }

    public void Tell(string unlockedLevelName, GateStep step) => OnGateStep.Raise(unlockedLevelName, step);

    public bool ShouldUseCrewGateTimers() => _abTestUseCrewGateTimer;

    public bool ShouldShowTimerForCrewGate(string unlockedLevelName) =>
        ShouldUseCrewGateTimers() && (_abTestCrewGateTimerVisible ?? TunablesOf(unlockedLevelName).showTimer);

    public int GetDurationForCrewGate(string unlockedLevelName) => _abTestCrewGateDuration ?? TunablesOf(unlockedLevelName).durationInHours;

    /// <summary>The usual pass as long as the one that the tunables name has no price.</summary>
    public MTXBundle? GetBundleForCrewGate(string unlockedLevelName)
    {
        MTXBundle? bundle = _abTestCrewGateBundle ?? TunablesOf(unlockedLevelName).crewGateBundle;
        return SharedManagers.catalogManager.Sells(bundle?.bundleID) ? bundle : SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.CrewGateA);
    }

    public int GetRequiredFriendsForCrewGate(string unlockedLevelName) => TunablesOf(unlockedLevelName).minRequiredFriends;

    private CrewGateTunableData TunablesOf(string unlockedLevelName) => _crewGateTunables.GetValueOrDefault(unlockedLevelName) ?? new CrewGateTunableData();

    private static CrewGateTunableData ReadTunables(string unlockedLevelName)
    {
        MTXBundleManager bundles = SharedManagers.mtxBundleManager;
        var usual = new CrewGateTunableData { crewGateBundle = bundles.GetSingleItemMTXBundle(StoreItemID.CrewGateA) };
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return usual;
        GameDataTunables.IsCrewGateTimerShown(unlockedLevelName, out bool? showTimer);
        GameDataTunables.GetCrewGateRequiredFriendsNumber(unlockedLevelName, out int? friends);
        GameDataTunables.GetCrewGateTimerDurationInHours(unlockedLevelName, out int? hours);
        GameDataTunables.GetCrewGateBundleID(unlockedLevelName, out string? bundleID);
        return new CrewGateTunableData
        {
            showTimer = showTimer ?? usual.showTimer,
            minRequiredFriends = friends ?? usual.minRequiredFriends,
            durationInHours = hours ?? usual.durationInHours,
            crewGateBundle = bundles.GetMTXBundle(bundleID) ?? usual.crewGateBundle,
        };
    }

    // Opening

    public void ShowCrewGateDialog(string unlockedLevelName, string crewGateTitle, string crewGateFlavorText)
    {
        if (GetCrewGateState(unlockedLevelName) != MetaMapCrewGate.CrewGateState.Ready || OpenForCrew()) return;
        CrewGateDefinition gate = Levels.GetCrewGateDefinitionForLevel(unlockedLevelName)!;
        Map.uiController.ShowCrewGateDialog(
            crewGateTitle, crewGateFlavorText, !gate.IsCrewGateFree && ShouldUseCrewGateTimers(),
            ShouldShowTimerForCrewGate(unlockedLevelName), GetBundleForCrewGate(unlockedLevelName), gate);
    }

    /// <summary>Opens the current gate once enough friends have come; false while some are missing.</summary>
    public bool OpenForCrew()
    {
        if (Map.GetCrewGateForLevel(Saved.GetCrewGateName()) is not { IsCrewComplete: true }) return false;
        CompleteCrewGate(friendsHelped: true, timerElapsed: false);
        return true;
    }

    /// <summary>Opens the current gate and tells the player why.</summary>
    public void CompleteCrewGate(bool friendsHelped, bool timerElapsed)
    {
        string masterNameID = Levels.GetCrewGateDefinitionForLevel(Saved.GetCrewGateName())?.MasterNameID ?? "";
        Saved.MarkCrewGateComplete();
        Map.uiController.ShowCrewGateConfirmationDialog(friendsHelped, timerElapsed, OnCrewGateConfirmationClose, masterNameID);
    }

    /// <summary>The bar swings up, and the player sails through.</summary>
    public void OnCrewGateConfirmationClose()
    {
        Map.UpdateAllCrewGates();
        MapHandover.Current.allowAutoload = true;
        Map.DoPlayerIndicatorUpdate(autoClickIfAllowed: true);
    }

    // Reminders

    private void UpdateLocalNotification()
    {
        LocalNotificationManager notifications = LocalNotificationManager.GetInstance();
        notifications.CancelLocalNotficationCategory(NotificationCategory.CrewGateReady);
        if (Saved.IsCrewGateCompleted() || !ShouldUseCrewGateTimers() || !Preferences.GetPreference(Preferences.getLivesNotifications)) return;
        if (SavedTime.TryReadUtc(Saved.GetCrewGateTimerEndTime(), out DateTime end))
            notifications.ScheduleLocalNotification(NotificationCategory.CrewGateReady, (int)(end - Clock.UtcNow).TotalSeconds);
    }

    // A/B tests

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue("crew_gate_timer_visibility", out string? visibility))
        {
            int mode = -1;
            ABTestManager.TryConvertValueAbsolute(visibility, ref mode, 0);
            if (mode is >= 0 and <= 2) (_abTestUseCrewGateTimer, _abTestCrewGateTimerVisible) = (mode != 2, mode == 1);
        }
        if (variables.TryGetValue("crew_gate_timer_duration", out string? duration))
        {
            int hours = -1;
            ABTestManager.TryConvertValueAbsolute(duration, ref hours, 0);
            if (hours >= 0) _abTestCrewGateDuration = hours;
        }
        if (variables.TryGetValue("crew_gate_bundle_id", out string? bundleID)) _abTestCrewGateBundle = SharedManagers.mtxBundleManager.GetMTXBundle(bundleID);
    }
}
