/*
 * Settles the values a level is played with, then leads the player through the dialogs to the
 * first shot. OnCreate reads the level's own numbers and scales the board, and OnStart launches
 * WaitForABTests, which holds play back until test data is there or the wait runs out. The ball
 * count passes through layers on the way: the level, server variables, test variables, then game
 * data, where a later layer builds on or replaces an earlier one. Only then does the chain run,
 * from ShowIntroDialog over the Master, remix, instruction and banner steps to RevealBoard and
 * BossCoinFlipComplete.
 */
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Boosts;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Board;

/// <summary>
/// From the loaded scene to the first shot. Each step hands over to the next through the callback of what it opened;
/// a board without a template for a step goes on at once.
/// </summary>
public sealed partial class BoardManager : ABTestable
{
    public const float WaitForABTestsTimeout = 3f;
    /// <summary>
    /// The floor for the server variable and for all three shot count tests, so none of them can
    /// leave a board without a ball.
    /// </summary>
    public const int MinBallCount = 1;

    /// <summary>What tunables may change for a single level: name, smallest value that can be played, setter.</summary>
    private readonly (string Name, int Least, Action<int> Set)[] _intVars;

    /// <summary>Before any test changes it.</summary>
    private int _levelBallCount;

    /// <summary>
    /// Goes false once, when the wait in WaitForABTests ends. Test data that arrives later is
    /// ignored, so the numbers can't change under a running level.
    /// </summary>
    private bool _canIntegrateABTests = true;
    private bool _goopDisabled;
    /// <summary>
    /// Read once in OnStart, before this play can save a victory. The ways out of the level use it
    /// to tell a first victory from a repeated one.
    /// </summary>
    private bool _hasCompletedLevelBefore;
    /// <summary>
    /// True on a remix level from the instructions step on, whether the spinner was shown or
    /// skipped.
    /// </summary>
    private bool _stageRemixMasterChosen;
    /// <summary>
    /// Stays null on a level that isn't a remix, and then ShowRemixSpinner opens nothing.
    /// </summary>
    private Template? _stageRemixPrefab;

    public BoardManager()
    {
        // Filled in the constructor because the setters use this instance, which a field
        // initializer may not do. The managers are looked up only when a setter runs.
        _intVars =
        [
            ("ballCount", MinBallCount, count => ballCount = count),
            ("orangePegs", 1, count => Managers.pegManager.redPegsCount = count),
            ("greenPegs", 0, count => Managers.pegManager.greenPegsCount = count),
            ("purplePegs", 0, count => Managers.pegManager.purplePegsCount = count),
        ];
    }

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        Host.Clock.TargetRate = TargetFramerate;
        if (stageRemixParams.isStageRemixLevel) _stageRemixPrefab = stageRemixParams.stageRemixSpinDialogPrefab;
        LoadLevelSpecificServerVariables();
        // Taken after the server variables and before the board registers for tests, since
        // ApplyABTestVariables starts from this number.
        _levelBallCount = ballCount;
        SharedManagers.abTestManager.RegisterTestable(this);
        isFiringAutoBonusShots = false;
        boardScale = TallAspectScale;
        // Other components store world measures when they start, so the board gets its size before that.
        if (Managers.objectRegistry.root is { } root)
        {
            root.LocalScale = new Vector3(boardScale, boardScale, 1f);
            root.Position = Vector3.Zero;
        }
        FindLevelObjects();
        _initialized = true;
    }

    public override void OnStart()
    {
        Managers.pegManager.OnCrumbleComplete += OnCrumbleComplete;
        Managers.pegManager.OnPegTouched += OnPegTouched;
        // Only boards before the last of a series hop onward when their objectives are met. The
        // handler removes itself on its first call.
        if (SharedManagers.levelManager.isNonFinalLevelInSeries())
            Managers.objectivesManager.OnAllObjectivesSatisfied += OnAllObjectivesSatisfiedInNonFinalLevelSeries;
        _hasCompletedLevelBefore = SharedManagers.levelManager.HasCompletedLevel(SceneName);
        StartTask(WaitForABTests());
        SharedManagers.BoardManagerStart();
    }

    public override void OnDestroy()
    {
        // Pairs with the registration in OnCreate, so that the test manager doesn't keep a
        // destroyed board.
        SharedManagers.abTestManager.UnregisterTestable(this);
        Host.Display.AllowSleep = true;
    }

    private string SceneName => Host.Scenes.CurrentName;

    // Values from outside

    private void LoadLevelSpecificServerVariables()
    {
        foreach ((string name, int least, Action<int> set) in _intVars)
        {
            // A missing variable comes back as int.MinValue, which lies below every allowed
            // minimum, so the level keeps its own value. A value out of range is ignored, not
            // clamped: 0 is refused for ballCount but accepted for greenPegs.
            int value = ServerTunablesManager.QueryInt($"{SceneName}-{name}", int.MinValue);
            if (value >= least && value <= GameDataTunables.MostOfAKind) set(value);
        }
    }

    /// <summary>Null stands for the current level.</summary>
    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (!_canIntegrateABTests) return;
        // Starting again from the level's count keeps repeated calls from adding up: with 10 balls
        // and an addition of 2, a second call gives 12 again, not 14. Several shot count variables
        // within one call do build on each other.
        ballCount = _levelBallCount;
        bool isBucketValueGood = false;
        foreach ((string name, string value) in variables)
        {
            switch (name)
            {
                case "shot_count_absolute":
                    ABTestManager.TryConvertValueAbsolute(value, ref ballCount, MinBallCount);
                    break;
                case "shot_count_additive":
                    ABTestManager.TryConvertValueAdditive(value, ref ballCount, MinBallCount);
                    break;
                case "shot_count_multiplier":
                    ABTestManager.TryConvertValueMultiplier(value, ref ballCount, MinBallCount);
                    break;
                case "bucket_enabled":
                    // Text that is neither true nor false leaves the bucket as it was, and the
                    // update after the loop is skipped.
                    isBucketValueGood = bool.TryParse(value, out bool enabled);
                    if (isBucketValueGood) isBucketEnabled = enabled;
                    break;
                case "stage_remix_1_variant" when stageRemixParams.isStageRemixLevel:
                    // Only the number 1 picks the alternative spinner, and a level without one
                    // falls back to the usual template. Any other value, unreadable text included,
                    // gives the usual one.
                    _stageRemixPrefab = int.TryParse(value, out int variant) && variant == 1
                        ? stageRemixParams.altStageRemixSpinDialogPrefab ?? stageRemixParams.stageRemixSpinDialogPrefab
                        : stageRemixParams.stageRemixSpinDialogPrefab;
                    break;
                case "goop_disabled":
                    _goopDisabled = bool.TryParse(value, out bool disabled) && disabled;
                    break;
            }
        }
        if (isBucketValueGood) Managers.objectRegistry.bucket?.UpdateBucketEnabled();
    }

    private IEnumerator<Wait> WaitForABTests()
    {
        ABTestManager tests = SharedManagers.abTestManager;
        GameTextController? waitingText = null;
        if (!tests.HasReceivedData())
        {
            // The text is given 10 seconds, longer than the wait of at most 3, so it stays up
            // until it is deactivated below.
            waitingText = ShowRisingText("ZonklefyingLevelID", 10f);
            SharedManagers.Find<IInputBlocker>().SetFullscreenInputBlockerActive(true);
        }
        double start = Clock.RealTime;
        while (!tests.HasReceivedData() && Clock.RealTime - start < WaitForABTestsTimeout) yield return Wait.Frame;
        waitingText?.Deactivate();
        SharedManagers.Find<IInputBlocker>().SetFullscreenInputBlockerActive(false);

        // Closed before the game data is applied: a later call of ApplyABTestVariables would set
        // the count back to the level's own and undo it.
        _canIntegrateABTests = false;
        ApplyGameData();
        SetBallCount(ballCount);
        if (Managers.bossBattleManager.isBossBattleActive)
        {
            Shooter shooter = Managers.objectRegistry.primaryShooter;
            // Both sides get the same whole number of shots. An odd count loses one: 15 balls make
            // 7 for each.
            shooter.SetRemainingBallsForDuel(ballCount / 2, true);
            shooter.SetRemainingBallsForDuel(ballCount / 2, false);
        }
        // The index counts from zero, so index 11 is recorded as level 12. Replaying an earlier
        // level never lowers the record.
        int number = SharedManagers.levelManager.currentLevelIndex + 1;
        if (Saved.GetMaxLevelPlayed() < number) Saved.RecordMaxLevelPlayed(number);
        // Waits until here because the variable only sets a flag, which a further delivery of test
        // data could still change.
        if (_goopDisabled) Managers.pegManager.RemoveGoop();
        OnBoardStart.Raise();
        ShowIntroDialog();
    }

    private void ApplyGameData()
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return;
        GameDataTunables.GetLevelShotCount(levelDescriptiveName, out int? shotCount);
        // Without an entry for this level the count from the earlier layers stands.
        ballCount = shotCount ?? ballCount;
        GameDataTunables.IsBucketEnabled(levelDescriptiveName, out bool? isEnabled);
        // The bucket is touched only when the setting really differs from the present one.
        if (isEnabled is { } enabled && enabled != isBucketEnabled)
        {
            isBucketEnabled = enabled;
            Managers.objectRegistry.bucket?.UpdateBucketEnabled();
        }
    }

    // The chain

    private void ShowIntroDialog()
    {
        if (!_hasCompletedLevelBefore) SharedManagers.Find<IPlacements>().Request("level_start");
        var reminders = SharedManagers.Find<IReminderQuestion>();
        if (!reminders.IsRequiredNotificationPermissionDialogInLevel(SceneName))
        {
            ZDebug.Log("[BoardManager]:No Notifcation Required!");
            OtherDialog();
            return;
        }
        ZDebug.Log("[BoardManager]:Requested for Run time Check !");
        reminders.ShowPermissionRequestDialog(OtherDialog);
        SetState(State.IntroDialog);
    }

    private void OtherDialog()
    {
        LevelManager levels = SharedManagers.levelManager;
        int stars = PersistedDataManager.instance.GetLevelMaxStars(SceneName);
        bool isFirstLevel = SceneName == LevelManager.FirstLevelTutorial;
        // The very first level skips the dialog until it has a star, and a series shows it only
        // before its first board.
        bool isShown = (stars > 0 || !isFirstLevel) && (!levels.isLevelInSeries() || levels.isFirstLevelInSeries());
        // The replay dialog needs both a star and the unlocked boost; with only one of them the
        // usual dialog comes.
        bool isReplay = stars > 0 && SharedManagers.boostManager.IsBoostUnlocked(Boost.BoostType.ExtraGreenPegs);
        if (!isShown || SpawnInFront<IIntroDialog>(isReplay ? replayIntroDialogPrefab : introDialogPrefab) is not { } dialog)
        {
            ShowMasterDialog();
            return;
        }
        dialog.OnPlay += ShowMasterDialog;
        // Closing leaves for the map without pointing to a next level, as nothing was won here.
        dialog.OnClose += () => ReturnToMetaMap(false, false);
        SetState(State.IntroDialog);
    }

    private void ShowMasterDialog()
    {
        _isLevelStarted = true;
        if (SharedManagers.boostManager.ShouldForcePyroBall()) SharedManagers.boostManager.ActivateBoost(Boost.BoostType.PyroBall);
        LevelManager levels = SharedManagers.levelManager;
        // A series whose dialogs were already seen goes straight to the spinner, so a retry
        // doesn't repeat the talk.
        if (levels.isLevelInSeries() && levels.HasSeenSeriesLevelDialog())
        {
            ShowRemixSpinner();
            return;
        }
        // Subscribed before the call, so that the event isn't missed if it is raised during it.
        Managers.masterDialogManager.OnMasterDialogsComplete += ShowRemixSpinner;
        Managers.masterDialogManager.ShowMasterDialogs();
    }

    private void ShowRemixSpinner()
    {
        // Removed first, or a later round of dialogs would start this step again. When the dialogs
        // were skipped there is no subscription, and removing it does nothing.
        Managers.masterDialogManager.OnMasterDialogsComplete -= ShowRemixSpinner;
        // A consumable Master that is already active takes the place of the spin, so the spinner
        // is left out.
        if (stageRemixParams.isStageRemixLevel && !Managers.masterPowersManager.consumableMasterActive
            && SpawnInFront<IRemixSpinDialog>(GetStageRemixSpinDialogPrefab()) is { } spinner)
            spinner.OnPlay += ShowInstructionsDialog;
        else
            ShowInstructionsDialog();
    }

    public Template? GetStageRemixSpinDialogPrefab() => _stageRemixPrefab;

    private void ShowInstructionsDialog()
    {
        _stageRemixMasterChosen = stageRemixParams.isStageRemixLevel;
        Managers.instructionsDialogManager.OnInstructionsDialogsComplete += ShowObjectiveBanner;
        Managers.instructionsDialogManager.ShowInstructionsDialogs();
    }

    private void ShowObjectiveBanner()
    {
        Managers.instructionsDialogManager.OnInstructionsDialogsComplete -= ShowObjectiveBanner;
        if (objectiveBannerPrefab is null)
        {
            RevealBoard();
            return;
        }
        var banner = SpawnDialog(objectiveBannerPrefab).Require<IObjectiveBanner>();
        banner.OnDismiss += RevealBoard;
        banner.Show();
        SetState(State.ObjectiveBanner);
    }

    public void RevealBoard()
    {
        Saved.ClearCaldenThrottles();
        // The state is set before the check for a cover, because a board without one moves
        // straight on to the next state.
        SetState(State.RevealBoard);
        // A board without a cover has nothing to reveal.
        if (Host.Scenes.FindComponent<BackgroundScreenOverlay>() is null) BoardRevealComplete();
    }

    /// <summary>Play begins as soon as the pegs have their colours, which may come from a service.</summary>
    public void BoardRevealComplete() => this.InvokeWhenConditionIsTrue(() =>
    {
        if (Managers.bossBattleManager.isBossBattleActive) SetState(State.BeforeFirstShot);
        else BossCoinFlipComplete();
    }, () => Managers.pegManager.isBoardColored);

    /// <summary>The coin has decided who begins the duel, or there is no duel.</summary>
    public void BossCoinFlipComplete()
    {
        // The Master's power is prepared before the state lets the player shoot.
        Managers.masterPowersManager.OnShotSetup();
        SetState(State.ReadyToShoot);
    }

    // Dialogs

    /// <summary>A dialog that is part of the board: it keeps its template's place below the level's objects.</summary>
    public Node SpawnDialog(Template template) => template.Instantiate(Managers.objectRegistry.levelObjects);

    /// <summary>A dialog in front of all others, or none when the board has no template for it.</summary>
    private static T? SpawnInFront<T>(Template? template) where T : class =>
        template is null ? null : DialogManager.SpawnDialog(template).Require<T>();

    private GameTextController ShowRisingText(string textKey, float seconds)
    {
        GameTextController text = Managers.gameTextManager.ActivateGameText(
            SharedManagers.localizationManager.GetLocalizedString(textKey), gameTextPosition, seconds, ObjectPoolManager.PoolType.GameText_CoinFlip);
        // The rise takes one second whatever the lifetime is; a text that stays longer rests one
        // unit above its start.
        text.SetPositionTween(gameTextPosition, gameTextPosition + Vector3.UnitY, 1f);
        return text;
    }
}
