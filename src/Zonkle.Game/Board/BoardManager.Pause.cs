using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Board;

/// <summary>Pause, quit and restart. Leaving is free before the first shot; later it costs a life, and the player is asked whether he means it.</summary>
public sealed partial class BoardManager
{
    private bool _isPaused;
    private bool _isLevelStarted;

    // Pause

    public void OnBackButtonClicked()
    {
        if (Clock.TimeScale == 0f || Managers.feverManager.state is not (FeverManager.State.Default or FeverManager.State.Fevering)) return;
        ShowPauseMenuDialog();
    }

    public void ShowPauseMenuDialog()
    {
        if (!_isLevelStarted || _levelFinished) return;
        PauseLevel();
        SpawnInFront<IPauseMenuDialog>(inLevelPauseMenuDialogPrefab)
            ?.Activate(UnpauseLevel, ShowRestartConfirmationDialog, ShowQuitConfirmationDialog);
        OnPlayerChoice.Raise(PlayerChoice.Pause);
        ZDebug.Log("The player paused the level and now sees the pause menu");
    }

    /// <summary>The back key while somebody speaks leads to the map. Where boards of a series are won already, the menu warns of their loss.</summary>
    public void LeaveTalk()
    {
        // The key was pressed twice.
        if (SharedManagers.levelManager.isLoadingScreenUp) return;
        if (IsPastFirstLevelInASeries() && !_levelFinished) ShowPauseMenuDialog();
        else ReturnToMetaMap(false, false);
    }

    public void PauseLevel()
    {
        if (Clock.TimeScale > 0f)
        {
            Managers.physLibManager.ApplyTimeStepModifier(0f, this);
            Clock.TimeScale = 0f;
            Managers.objectRegistry.feverUICamera.Node.SetActive(false);
            Managers.soundManager.LevelPaused();
            OnGamePaused.Raise(true);
        }
        _isPaused = true;
        UpdateSleepTimeout();
    }

    public void UnpauseLevel()
    {
        Managers.physLibManager.ResetTimeStep();
        Clock.TimeScale = 1f;
        Managers.objectRegistry.feverUICamera.Node.SetActive(true);
        Managers.soundManager.LevelUnpaused();
        _isPaused = false;
        UpdateSleepTimeout();
        OnGamePaused.Raise(false);
    }

    public override void OnFocus(bool focused)
    {
        if (focused && !_isPaused)
        {
            Clock.TimeScale = 1f;
            Managers.soundManager.LevelUnpaused();
        }
        else if (!focused && !Host.Scenes.IsLoading)
        {
            Clock.TimeScale = 0f;
            Managers.soundManager.HoldLoops();
        }
        UpdateSleepTimeout();
    }

    /// <summary>The screen stays awake while a ball flies. One that waits in the air for the player doesn't count.</summary>
    public void UpdateSleepTimeout() => Host.Display.AllowSleep = state != State.ShotInProgress || Clock.TimeScale == 0f;

    // Quit and restart

    private void ShowQuitConfirmationDialog() => LeaveOrAsk(false);

    private void ShowRestartConfirmationDialog() => LeaveOrAsk(true);

    private void LeaveOrAsk(bool isRestart)
    {
        Action confirmed = isRestart ? OnRestartConfirmation : OnQuitConfirmation;
        if (hasWon)
        {
            AskToLeave(isRestart, () => LeaveAfterVictory(isRestart));
        }
        else if (IsPastFirstLevelInASeries())
        {
            ShowSeriesWarningDialog(confirmed, UnpauseLevel);
        }
        else if (IsFreeToLeave)
        {
            UnpauseLevel();
            Leave(isRestart);
            ZDebug.Log(isRestart
                ? "The player restarted the level from the pause menu before taking a shot"
                : "The player quit to the map menu before taking a shot");
        }
        else
        {
            AskToLeave(isRestart, confirmed);
            ZDebug.Log(isRestart
                ? "The player paused the level after taking a shot and needs to confirm losing a life"
                : "The player paused the level after taking a shot and needs to confirm quitting to the map and losing a life");
        }
    }

    private void AskToLeave(bool isRestart, Action confirmed)
    {
        SpawnInFront<IQuitConfirmationDialog>(quitConfirmationDialogPrefab)?.Activate(isRestart, UnpauseLevel, confirmed);
        OnPlayerChoice.Raise(isRestart ? PlayerChoice.AskToRestart : PlayerChoice.AskToQuit);
    }

    private void Leave(bool isRestart, bool showNextLevel = false)
    {
        if (isRestart) NotifyAndReloadLevel();
        else ReturnToMetaMap(showNextLevel, false);
        OnPlayerChoice.Raise(isRestart ? PlayerChoice.Restart : PlayerChoice.Quit);
    }

    /// <summary>The finale, a lesson or a minigame still holds the level open: no life is at stake any more.</summary>
    private void LeaveAfterVictory(bool isRestart)
    {
        UnpauseLevel();
        CountVictory();
        TellEnd(true);
        Leave(isRestart, showNextLevel: !_hasCompletedLevelBefore);
    }

    private void OnQuitConfirmation() => GiveUp(false);

    /// <summary>Without another heart there is nothing to restart: the way leads to the map.</summary>
    private void OnRestartConfirmation() => GiveUp(!LifeManager.instance.IsLastLifeAtStake());

    private void GiveUp(bool isRestart)
    {
        Saved.RecordLostLife(SceneName);
        LifeManager.instance.DecrementLifeCount();
        // Also keeps a loss that cost no heart.
        Saved.Save();
        OnLevelGivenUp.Raise(isRestart);
        UnpauseLevel();
        Leave(isRestart);
        ZDebug.Log(isRestart
            ? "The player restarted the level from the pause menu after taking a shot and confirmed losing life"
            : "The player quit to the map from the pause menu after taking a shot and confirmed losing life");
    }

    /// <summary>Closing the window is a way to leave.</summary>
    public override void OnQuit()
    {
        if (hasWon && !_levelFinished) CountVictory();
        TakeBackUnused();
        Saved.Save();
    }

    /// <summary>No ball was fired, and no slot machine has chosen the Master.</summary>
    private bool IsFreeToLeave => _shotsFired == 0 && !_stageRemixMasterChosen;

    /// <summary>Gives back the boosts that wait for the next ball, as far as they can be taken back.</summary>
    private void TakeBackUnused()
    {
        if (state == State.ReadyToShoot) SharedManagers.boostManager.DeactivateAllBoosts();
    }

    private static bool IsPastFirstLevelInASeries() => SharedManagers.levelManager.currentLevelSeriesIndex > 0;

    private void ShowSeriesWarningDialog(Action callback, Action closeCallback)
    {
        if (SpawnInFront<ISeriesWarningDialog>(warningDialogPrefab) is not { } warning) return;
        warning.declineWawrningCallback = callback;
        warning.dlgCloseCallback = closeCallback;
        if (LifeManager.instance.LossCostsLife()) warning.ShowLoseLifeText();
    }

    // Small dialogs that others on the board open too

    public void ShowLifeBankDialog(string telemetryLocation, Action? closeCallBack)
    {
        if (SpawnInFront<ILifeBankDialog>(lifeBankDialogPrefab) is not { } dialog) return;
        dialog.openedAt = telemetryLocation;
        if (closeCallBack is not null) dialog.OnClose += closeCallBack;
    }

    public void ShowMasterHeartInfoDialog() =>
        SpawnInFront<IMasterHeartInfoDialog>(masterHeartConfirmationDialogPrefab)?.SetBodyTextID("MasterHeartWarningBody");
}
