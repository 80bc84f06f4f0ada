using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;
using Zonkle.Progress.Save;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Masters;

/// <summary>
/// Knows the Masters of the board. A green peg arms the power of the current one; each step of a shot goes to it, in a
/// duel to those of both sides. It also remembers the Master whom the player chose for a series of levels.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class MasterPowersManager : ZonkleSerializableManager
{
    /// <summary>Saves, levels and reports know a Master by his name here, or by the number that his template gives him.</summary>
    [Within(18, 999)]
    public enum MasterPowerID
    {
        NONE = 0,
        ORVIK = 1,
        EVIL_ORVIK = 2,
        BLUE_YOURSELF = 3,
        SHOTGUN = 4,
        DRAGGABLE_BUCKET = 5,
        KASSO = 8,
        SPAWN_SHOOTERS = 9,
        SUPER_SLIME = 12,
        SONIC_SCREAM = 13,
        GROWING_BALL = 14,
        SUMMONER = 15,
        TAP_TO_EXPLODE = 16,
        GOOD_GRIMBUL = 17,
    }

    // Settings

    public MasterPowerID defaultMasterPowerID;

    /// <summary>The default Master's power counts as active for the whole level.</summary>
    public bool activateForEntireLevel;

    /// <summary>Takes touches on the board for powers that answer to them.</summary>
    public Template touchTargetTemplate = null!;

    /// <summary>The player can't choose another Master until this level is won.</summary>
    public bool forceDefaultMaster;

    // State

    private static readonly PerHost<MasterPowerID> MasterForLevelSeries = new();
    private static readonly PerHost<bool> ChoseRemix = new();
    private readonly SortedList<MasterPowerID, MasterPower> _powers = [];
    private SuperGuide[] _superGuides = [];
    private bool _isSuperMasterEnabled;
    private bool _masterPowerActive;
    private MasterPowerInShotTouchTargetController? _touchTarget;

    /// <summary>A Master hired for a single play is at the cannon. In a series he stays for all its levels.</summary>
    public bool consumableMasterActive { get; private set; }

    /// <summary>The player lets the slot machine pick the Master for this series.</summary>
    public static bool choseRemix { get => ChoseRemix.Value; set => ChoseRemix.Value = value; }

    public override SerializableManagerType serializableType => SerializableManagerType.MasterPowersManager;

    /// <summary>The level must first be won with its own Master. Also true of each level at which a Master joins, since it introduces him.</summary>
    public bool isDefaultMasterForced => forceDefaultMaster || GetMasterPower(defaultMasterPowerID)?.unlockedAtLevel == Host.Scenes.CurrentName;

    /// <summary>Null on a board without Masters.</summary>
    public MasterPower? currentMasterPower { get; private set; }

    public MasterPowerID currentMasterPowerID => currentMasterPower?.masterPowerID ?? MasterPowerID.NONE;

    /// <summary>The long guide at work, whoever lends it; null for the everyday one.</summary>
    public SuperGuide? superGuide
    {
        get
        {
            foreach (SuperGuide power in _superGuides)
                if (IsActive(power.masterPowerID)) return power;
            return null;
        }
    }

    // Events

    /// <summary>The power began to work; raised at this manager's next update.</summary>
    public event Action? OnMasterPowerActivate;

    public event Action? OnMasterPowerDeactivate;

    /// <summary>Another Master came to the cannon, or a restored snapshot changed the turns of his power.</summary>
    public event Action? OnMasterChanged;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        foreach (MasterPower power in KnownMasters.Make(Host.Scenes.Create("Masters", Node))) _powers.Add(power.masterPowerID, power);
        _superGuides = [.. _powers.Values.OfType<SuperGuide>()];
        if (defaultMasterPowerID != MasterPowerID.NONE && GetMasterPower(defaultMasterPowerID) is null)
        {
            ZDebug.LogError($"{Host.Scenes.CurrentName}: no template in 'masters' has its master, {defaultMasterPowerID}. It is played without one.");
            defaultMasterPowerID = MasterPowerID.NONE;
        }
        SetCurrentMaster(defaultMasterPowerID, false);
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
    }

    public override void OnStart()
    {
        if (SharedManagers.levelManager.currentLevelSeriesIndex <= 0)
        {
            choseRemix = false;
            return;
        }
        // Read from the save: since the series' last board the game may have been closed, or another level played with another Master.
        var hired = (MasterPowerID)PersistedDataManager.instance.GetMasterHiredForSeries();
        consumableMasterActive = hired != MasterPowerID.NONE && GetMasterPower(hired) is not null;
        if (consumableMasterActive) MasterForLevelSeries.Value = hired;
        if (!ShouldRememberMasterChoiceForSeries() || MasterForLevelSeries.Value == MasterPowerID.NONE) return;
        defaultMasterPowerID = MasterForLevelSeries.Value;
        Managers.boardManager.stageRemixParams.isStageRemixLevel = false;
        SetCurrentMaster(MasterForLevelSeries.Value, false);
    }

    public override void OnUpdate()
    {
        bool isActive = currentMasterPower?.IsActive() == true;
        if (isActive == _masterPowerActive) return;
        _masterPowerActive = isActive;
        (isActive ? OnMasterPowerActivate : OnMasterPowerDeactivate).Raise();
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
    }

    // Masters

    public MasterPower? SetCurrentMaster(MasterPowerID masterPowerID, bool destroyPreviousAnimation)
    {
        if (currentMasterPower?.IsActive() == true) currentMasterPower.DeactivatePower();
        currentMasterPower = GetMasterPower(masterPowerID);
        currentMasterPower?.SetupMasterMainAnimation(destroyPreviousAnimation);
        if (currentMasterPower?.IsActive() == true) currentMasterPower.ActivationSetup(null, null);
        OnMasterChanged.Raise();
        return currentMasterPower;
    }

    public void SwitchToNextMaster()
    {
        if (_powers.Count == 0) return;
        MasterPower? previous = currentMasterPower;
        if (SetCurrentMaster(_powers.Keys[(_powers.IndexOfKey(currentMasterPowerID) + 1) % _powers.Count], false) != previous) previous?.Rest();
    }

    public MasterPower? GetMasterPower(MasterPowerID masterPowerID) => _powers.GetValueOrDefault(masterPowerID);

    /// <summary>
    /// Whether a power works right now. One that the level lends works whoever sits at the cannon, but in a duel only in
    /// the turns of its own side.
    /// </summary>
    public bool IsActive(MasterPowerID masterPowerID) => GetMasterPower(masterPowerID) is { } power && (power.IsActive()
        || (IsLentForLevel(masterPowerID) && (!Managers.bossBattleManager.isBossBattleActive || Managers.bossBattleManager.isBossControllingShooter == power.isBossPower)));

    public bool IsLentForLevel(MasterPowerID masterPowerID) => activateForEntireLevel && masterPowerID == defaultMasterPowerID;

    /// <summary>A power at work that fulfils a condition.</summary>
    public MasterPower? FindActive(Func<MasterPower, bool> condition)
    {
        foreach (MasterPower power in _powers.Values)
            if (condition(power) && IsActive(power.masterPowerID)) return power;
        return null;
    }

    public bool IsMasterUnlocked(MasterPowerID masterPowerID) =>
        GetMasterPower(masterPowerID) is { } power && (power.unlockedAtLevel.Length == 0 || !PersistedDataManager.instance.IsLevelLocked(power.unlockedAtLevel));

    /// <summary>The Masters that the player can choose, in the order in which they are met.</summary>
    public List<MasterPowerID> GetPlayableMasterPowerIDs()
    {
        var found = new List<MasterPowerID>();
        foreach (MasterPowerID id in _powers.Keys.Order(Comparer<MasterPowerID>.Create(CompareMasterPowerIDsByUnlockLevel)))
            if (GetMasterPower(id) is { isBossPower: false, unlockedAtLevel.Length: > 0 } power && (IsMasterUnlocked(id) || AreCreditsOffered(power))) found.Add(id);
        return found;
    }

    public int CompareMasterPowerIDsByUnlockLevel(MasterPowerID a, MasterPowerID b) =>
        string.CompareOrdinal(GetMasterPower(a)?.unlockedAtLevel ?? "", GetMasterPower(b)?.unlockedAtLevel ?? "");

    /// <summary>Whether the Master of a series' first level stays for the others.</summary>
    public bool ShouldRememberMasterChoiceForSeries()
    {
        LevelManager levels = SharedManagers.levelManager;
        if (!levels.isLevelInSeries()) return false;
        bool isSeriesKnown = levels.GetFinalLevelInSeries(Host.Scenes.CurrentName) is { } last && levels.HasCompletedLevel(last);
        return (isSeriesKnown && !choseRemix) || consumableMasterActive;
    }

    // The power

    /// <summary>A green peg was touched.</summary>
    public void ActivateCurrentPower(Peg? activatingPeg, PhysShape? activatingCollider)
    {
        if (currentMasterPower is not { } power) return;
        if (_isSuperMasterEnabled) power.ActivateSuperPower(activatingPeg, activatingCollider);
        else power.ActivatePower(activatingPeg, activatingCollider);
        if (activatingPeg is not null && power.masterPowerID != MasterPowerID.NONE) ShowActivationText(power, activatingPeg.Node.Position);
    }

    public void SetSuperMasterEnabled(bool isEnabled) => _isSuperMasterEnabled = isEnabled;

    /// <summary>Gives the current power the touches on the board, or gives them back to the cannon.</summary>
    public void SetTouchTargetEnabled(bool isEnabled)
    {
        if (isEnabled)
        {
            _touchTarget ??= touchTargetTemplate.Instantiate(Managers.objectRegistry.levelObjects).Require<MasterPowerInShotTouchTargetController>();
            _touchTarget.Node.SetActive(true);
            _touchTarget.Activate(currentMasterPower!);
        }
        else if (_touchTarget is not null)
        {
            _touchTarget.Deactivate();
            _touchTarget.Node.SetActive(false);
        }
    }

    public void OnShotSetup()
    {
        foreach (MasterPower power in PowersOfShot()) power.OnShotSetup();
    }

    /// <param name="fromPrimaryShooter">False for balls that a second cannon fires or that join a shot.</param>
    public void OnBallShot(bool fromPrimaryShooter)
    {
        foreach (MasterPower power in PowersOfShot()) power.OnBallShot(fromPrimaryShooter);
    }

    public void OnShotEnd()
    {
        foreach (MasterPower power in PowersOfShot()) power.OnShotEnd();
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(currentMasterPower?.GetNumberOfTurnsLeftActive() ?? 0);
    }

    public override void Deserialize(BinaryReader reader)
    {
        int turns = reader.ReadInt32();
        currentMasterPower?.SetTurnsLeft(turns);
        OnMasterChanged.Raise();
    }

    private static void ShowActivationText(MasterPower power, Vector3 place)
    {
        LocalizationManager texts = SharedManagers.localizationManager;
        string name = power.GetLocalizedPowerName().ToUpperInvariant();
        int turns = power.GetNumberOfTurnsLeftActive();
        string text = power.powerType > MasterPowerType.ACTIVE_FOR_THIS_SHOT
            ? string.Format(texts.GetLocalizedString("NextFormatStrID"), name, turns, texts.GetLocalizedString(turns > 1 ? "TurnPluralID" : "TURNTurnSingularID"))
            : $"{name}\n{texts.GetLocalizedString("ActivatedID")}";
        place.Z -= 0.1f;
        Managers.gameTextManager.ActivateGameText(text, place, Managers.objectRegistry.scoreUI.scoreDisplayTime, ObjectPoolManager.PoolType.GameText_GreenPeg)
            .SetPositionTween(place, place + Vector3.UnitY, 1f);
    }

    /// <summary>Whoever takes part in a shot: the current Master, or both sides of a duel.</summary>
    private static IEnumerable<MasterPower> PowersOfShot()
    {
        if (Managers.bossBattleManager.playerMasterPower is { } player) yield return player;
        if (Managers.bossBattleManager.bossMasterPower is { } boss) yield return boss;
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        // The Master is chosen by then; some boards open without a banner.
        bool hasBanner = Managers.boardManager.objectiveBannerPrefab is not null;
        if (state != (hasBanner ? BoardManager.State.ObjectiveBanner : BoardManager.State.RevealBoard)) return;
        currentMasterPower?.SetupMasterFeverTVAnimation();
        if (!SharedManagers.levelManager.isFirstLevelInSeries()) return;
        if (ShouldRememberMasterChoiceForSeries()) MasterForLevelSeries.Value = currentMasterPowerID;
        // Only in a series: a single duel must not replace the Master who was hired for a series and waits half-way.
        if (SharedManagers.levelManager.seriesLevelCount > 1) PersistedDataManager.instance.SetMasterHiredForSeries((int)(consumableMasterActive ? currentMasterPowerID : MasterPowerID.NONE));
    }
}
