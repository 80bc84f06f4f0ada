using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Masters;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Lessons;

namespace Zonkle.Screens.LevelStart;

/// <summary>Who rides the cannon: the level's Master, one who is met already, or one who is hired for this level.</summary>
public sealed partial class GUIIntroDialog
{
    private const float MasterPreloadInterval = 0.2f;
    private const float ConsumableMasterReminderFrequency = 0.5f;
    private const string MasterCreditTutorial = "ConsumableMasterTutorial";

    // What the template holds

    public Node previousMasterButton = null!;
    public Node nextMasterButton = null!;
    public Label masterNameText = null!;
    public Label masterPowerText = null!;

    /// <summary>Stands on the stage while the slot machine is to choose.</summary>
    public Node stageRemixMasterIcon = null!;

    /// <summary>Shines behind a hired Master, who is paid for when the level begins.</summary>
    public Node masterSelectedFX = null!;

    /// <summary>Hires Masters. Nothing below it can be reached meanwhile, least of all the way into the level.</summary>
    public ConsumableMasterDescription masterDescription = null!;
    public Template masterBannerPrefab = null!;

    private DialogCharacter _character = null!;
    private List<MasterPowersManager.MasterPowerID> _availableMasterPowerIDs = [];
    private int _currentMasterPowerIndex;
    private int _lastSelectableMasterPowerIndex;
    private Node? _masterBanner;

    private static MasterPowersManager Masters => Managers.masterPowersManager;

    private static StageRemixParameters StageRemix => Managers.boardManager.stageRemixParams;

    private MasterPowersManager.MasterPowerID ChosenMaster => _availableMasterPowerIDs[_currentMasterPowerIndex];

    // Called by the dialog's buttons

    public void OnNextMasterButtonClick() => SetupMaster((_currentMasterPowerIndex + 1) % _availableMasterPowerIDs.Count);

    public void OnPrevMasterButtonClick() => SetupMaster((_currentMasterPowerIndex + _availableMasterPowerIDs.Count - 1) % _availableMasterPowerIDs.Count);

    /// <summary>Called by the back key: it closes what lies on top.</summary>
    public void OnBackPressed()
    {
        if (hasMaster && masterDescription.Node.ActiveSelf) masterDescription.Cancel();
        else OnCloseButtonRelease();
    }

    public bool CanChooseMaster()
    {
        if (_availableMasterPowerIDs.Count <= 1) return false;
        if (SharedManagers.levelManager.HasCompletedLevel(Host.Scenes.CurrentName)) return true;
        return !Masters.isDefaultMasterForced && GameDataTunables.IsConsumableMastersEnabled();
    }

    /// <summary>Whether playing this level with a Master costs a credit.</summary>
    public bool IsMasterPlayableWithCredits(MasterPowersManager.MasterPowerID id)
    {
        if (id == MasterPowersManager.MasterPowerID.NONE || id == Masters.defaultMasterPowerID || Masters.GetMasterPower(id) is not { } master) return false;
        if (!Masters.IsMasterUnlocked(id)) return MasterPowersManager.AreCreditsOffered(master);
        LevelManager levels = SharedManagers.levelManager;
        if (levels.HasCompletedLevel(Host.Scenes.CurrentName)) return false;
        return !levels.isNonFinalLevelInSeries() || !levels.HasCompletedLevel(levels.GetFinalLevelInSeries(Host.Scenes.CurrentName)!);
    }

    /// <summary>
    /// Some Masters never come for a single level, others only for plays that the player has won. Nor is anybody for sale
    /// before the level with which he gives his first play.
    /// </summary>
    private static bool CanBeHired(MasterPower master) => master.creditsStoreItemID != StoreItemID.Unknown
        && (MasterPowersManager.GetCreditCount(master) > 0 || (master.creditsBundleID.Length > 0 && MasterPowersManager.AreCreditsOffered(master)));

    private void SetupMasters()
    {
        _character = Node.Require<DialogCharacter>();
        _availableMasterPowerIDs = Masters.GetPlayableMasterPowerIDs();
        // Nobody should pay for help in a duel that he is meant to lose.
        _availableMasterPowerIDs.RemoveAll(id => IsMasterPlayableWithCredits(id) && (Managers.bossBattleManager.isScriptedLoss || !CanBeHired(Masters.GetMasterPower(id)!)));
        MasterPowersManager.MasterPowerID first = StageRemix.isStageRemixLevel ? MasterPowersManager.MasterPowerID.NONE : Masters.defaultMasterPowerID;
        if (!_availableMasterPowerIDs.Contains(first)) _availableMasterPowerIDs.Add(first);
        SetupMaster(_availableMasterPowerIDs.IndexOf(first));
        bool canChoose = CanChooseMaster();
        previousMasterButton.SetActive(canChoose);
        nextMasterButton.SetActive(canChoose);
        // The free plays are given before any are for sale, also where no Master waves: otherwise the player might pay for
        // what he is about to get as a gift.
        if (canChoose && GameDataTunables.IsConsumableMastersEnabled()) Masters.SeedCredits();
        if (canChoose || StageRemix.isStageRemixLevel) StartTask(PreloadMasters());
    }

    private void SetupMaster(int index)
    {
        _currentMasterPowerIndex = index;
        _character.Restore();
        MasterPower master = Masters.SetCurrentMaster(ChosenMaster, false)!;
        masterNameText.Text = master.GetLocalizedName();
        masterPowerText.Text = master.GetLocalizedPowerName();

        masterSelectedFX.SetActive(false);
        bool isForHire = GameDataTunables.IsConsumableMastersEnabled() && IsMasterPlayableWithCredits(ChosenMaster);
        if (isForHire)
        {
            masterDescription.Show(master, PlayMasterSelectedFX, ResetToLastSelectableMaster);
            Host.Destroy(_masterBanner);
        }
        else
        {
            _lastSelectableMasterPowerIndex = index;
            masterDescription.Hide();
        }

        bool isRemix = ChosenMaster == MasterPowersManager.MasterPowerID.NONE && StageRemix.isStageRemixLevel;
        stageRemixMasterIcon.SetActive(isRemix);
        Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>()?.GetCharacterAnimation().Alive()?.Node.SetActive(!isRemix);
        // Behind the loading screen nobody would see the entrance.
        if (!isRemix) this.InvokeWhenConditionIsTrue(_character.Enter, static () => !SharedManagers.levelManager.isLoadingScreenUp);
    }

    private void PlayMasterSelectedFX() => masterSelectedFX.SetActive(true);

    private void ResetToLastSelectableMaster() => SetupMaster(_lastSelectableMasterPowerIndex);

    /// <summary>Makes the choice final: a hired Master is paid now, and with any Master chosen the level needs no slot machine.</summary>
    private void TakeMaster()
    {
        if (masterSelectedFX.ActiveSelf) Masters.UseCredit(ChosenMaster);
        if (ChosenMaster != MasterPowersManager.MasterPowerID.NONE) StageRemix.isStageRemixLevel = false;
        if (StageRemix.isStageRemixLevel) MasterPowersManager.choseRemix = true;
    }

    /// <summary>Makes the characters one by one before the player or the slot machine asks for them, as each takes a moment.</summary>
    private IEnumerator<Wait> PreloadMasters()
    {
        ShooterCharacter? rider = Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>();
        foreach (MasterPowersManager.MasterPowerID id in _availableMasterPowerIDs)
        {
            if (id == MasterPowersManager.MasterPowerID.NONE) continue;
            yield return Wait.Seconds(MasterPreloadInterval);
            rider?.GetOrCreateCachedCharacter(Masters.GetMasterPower(id)!);
        }
    }

    /// <summary>Now and then a Master with whom the player has plays left offers himself; after another lesson he does so without his own.</summary>
    private void TryShowMasterCreditReminder(bool hasTaught)
    {
        if (!GameDataTunables.IsConsumableMastersEnabled() || !previousMasterButton.ActiveInTree || Masters.defaultMasterPowerID == MasterPowersManager.MasterPowerID.NONE) return;
        PersistedDataManager saved = PersistedDataManager.instance;
        if (saved.HasShownMasterCreditTutorial() && DecorRandom.Range(0f, 1f) > ConsumableMasterReminderFrequency) return;
        List<MasterPowersManager.MasterPowerID> candidates = _availableMasterPowerIDs.FindAll(
            id => IsMasterPlayableWithCredits(id) && MasterPowersManager.GetCreditCount(Masters.GetMasterPower(id)!) > 0);
        if (candidates.Count == 0) return;

        MasterPowersManager.MasterPowerID invited = candidates[DecorRandom.Range(0, candidates.Count)];
        _masterBanner = DialogManager.SpawnDialog(masterBannerPrefab);
        _masterBanner.Require<ConsumableMasterBanner>().Setup(Masters.GetMasterPower(invited)!, () => SetupMaster(_availableMasterPowerIDs.IndexOf(invited)));
        if (saved.HasShownMasterCreditTutorial() || hasTaught) return;
        TeachMasterCredits(Masters.GetMasterPower(invited)!);
        saved.SetHasShownMasterCreditTutorial(true);
        saved.Save();
    }

    /// <summary>When a Master waves for the first time, there is nothing else to touch.</summary>
    private void TeachMasterCredits(MasterPower master)
    {
        var lessons = Node.Require<TutorialHandler>();
        lessons.GetTutorial(MasterCreditTutorial)!.states[0].whitelistedObjects.Add(_masterBanner!.GetBelow<Button>()!.Node);
        lessons.replacements = new() { ["{MASTER}"] = master.GetLocalizedName() };
        lessons.StartTutorial(MasterCreditTutorial);
    }
}
