using Zonkle.Game.Board.Difficulty;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board;

/// <summary>The level ends exactly once: its outcome is settled and saved here, and the player leaves by one of four ways.</summary>
public sealed partial class BoardManager
{
    private const int MaxStars = 3;

    /// <summary>The level is over or was left. The board may run on, behind the loading screen for instance, but nothing there counts any more.</summary>
    private bool _levelFinished;

    public bool IsLevelFinished() => _levelFinished;

    /// <summary>The victory is saved: it stands, whatever still happens on the board.</summary>
    public bool hasWon { get; private set; }

    /// <summary>This play has brought more stars than ever before.</summary>
    private bool _hasNewStar;

    private static bool IsScriptedLoss => Managers.bossBattleManager.isScriptedLoss;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    // The verdict

    /// <summary>A victory is saved as soon as it is certain: the program may end before the finale does.</summary>
    public override void OnUpdate()
    {
        if (!hasWon && !_levelFinished && IsVictoryCertain()) SaveVictory();
    }

    /// <summary>The finale is over: what it has added is saved. Then the level waits for whoever still holds it open, and finishes.</summary>
    public void OnLevelComplete(bool win, string reason)
    {
        if (_levelFinished) return;
        if (IsVictory(win))
        {
            AddPoints();
            // Saved at once: the player has watched these points being counted.
            Saved.SaveImmediate(doOnlineSave: true, deleteFlag: false);
        }
        SetState(State.PostLevelTutorial);
        this.InvokeWhenConditionIsTrue(() => FinishLevel(win, win ? "" : reason), IsLevelCompletionUnlocked);
    }

    public bool IsLevelCompletionUnlocked() => AllowLevelToComplete.DoAllAgree();

    public void FinishLevel(bool outcome, string reason)
    {
        if (_levelFinished) return;
        _levelFinished = true;
        if (IsVictory(outcome))
        {
            CountVictory();
            TellEnd(true);
        }
        else
        {
            RecordShotStats();
            SharedManagers.Find<IChallengeCounter>().OnLevelEnd(ChosenMaster, false, false);
            LeaveSeries();
            TellEnd(false, outcome ? LoseReasonSecondaryObjectives : reason);
            // Help and offers depend on this count. A loss after the first victory leaves it alone, unless the player gives up.
            if (Saved.GetLevelMaxScore(SceneName) <= 0) Saved.RecordLostLife(SceneName);
            LifeManager.instance.DecrementLifeCount();
            Saved.Save();
        }
        SetState(State.LevelFinished);

        if (Saved.IsEventBoostAvailable() && BoostManager.GetBoostInventoryCount(Boost.BoostType.RockIt) <= 0
            && SpawnInFront<IBoostUpsellDialog>(eventUpsellDialogPrefab) is { } upsell)
            upsell.OnDialogClosed = ShowMasterDialogOrPostLevelDialog;
        else
            ShowMasterDialogOrPostLevelDialog();
    }

    private bool IsVictory(bool isClaimed) =>
        hasWon || IsScriptedLoss || (isClaimed && (Managers.bossBattleManager.isBossBattleActive || Managers.objectivesManager.AreAllObjectivesSatisfied()));

    /// <summary>Whatever still happens before the verdict can only add points. Inside a series only the last board brings a victory.</summary>
    private static bool IsVictoryCertain() =>
        Managers.objectivesManager.AreAllObjectivesSatisfied() && !SharedManagers.levelManager.isNonFinalLevelInSeries()
        && (Managers.bossBattleManager.isBossBattleActive ? Managers.bossBattleManager.isWonWithThisShot : Managers.feverManager.IsFeverModeActive() && StarsOfThisPlay > 0);

    private static MasterPowersManager.MasterPowerID ChosenMaster =>
        Managers.bossBattleManager.playerMasterPower?.masterPowerID ?? MasterPowersManager.MasterPowerID.NONE;

    // Saving

    /// <summary>Saves the victory with the points so far, and in the same step everything that comes with it.</summary>
    private void SaveVictory()
    {
        if (hasWon) return;
        hasWon = true;
        Saved.ChangeTogether(() =>
        {
            SaveLevelStats(scoreAndStarsOnly: false);
            LeaveSeries();
            OnVictory.Raise();
        }, waitsForDisk: false);
    }

    /// <summary>Saves what was reached on this board, and the way that it opens: the next level, or after the last one the end of the Master heart.</summary>
    private void SaveLevelStats(bool scoreAndStarsOnly)
    {
        _hasNewStar = RecordScore();
        SharedManagers.Find<IChallengeCounter>().OnLevelEnd(ChosenMaster, true, _hasNewStar);
        if (scoreAndStarsOnly) return;
        ILiveEvents events = SharedManagers.Find<ILiveEvents>();
        if (events.IsCurrentLevelAnEventLevel()) events.MarkPuzzleCompletedAndApplyReward();
        else if (SharedManagers.levelManager.GetNextLevelSceneName() is { } next) Saved.UnlockLevel(next);
        else Saved.SetUnlimitedLivesActive(false);
    }

    /// <summary>Records the points that the finale and the minigame after it have added. They may bring another star.</summary>
    private void AddPoints()
    {
        SaveVictory();
        bool isNewStar = RecordScore();
        if (isNewStar && !_hasNewStar) SharedManagers.Find<IChallengeCounter>().OnStarEarned();
        _hasNewStar |= isNewStar;
        RecordShotStats();
        Saved.Save();
    }

    /// <summary>Nothing more can be won on this board: what was reached there counts towards achievements.</summary>
    private void CountVictory()
    {
        AddPoints();
        SharedManagers.Find<IAchievementCounter>().AwardLevelAchievements();
    }

    /// <summary>Saves the score. True when it brought more stars on this level than ever before.</summary>
    private bool RecordScore()
    {
        int previousStars = Saved.GetLevelMaxStars(SceneName);
        // The player's own score: the boss may have fired last.
        int score = Managers.playerScoreManager.runningTotalScore;
        int stars = StarsOfThisPlay;
        if (IsScriptedLoss) score = Math.Max(1, score);
        if (Managers.bossBattleManager.isBossBattleActive) stars = Math.Max(1, stars);
        Saved.RecordLevelData(SceneName, score, stars);
        return stars > previousStars;
    }

    /// <summary>From the score itself: the HUD's star bar is moved about by the finale.</summary>
    public static int StarsOfThisPlay => Math.Min(MaxStars, Managers.playerScoreManager.GetStarsReached());

    private void TellEnd(bool isWon, string reason = "")
    {
        OnLevelEnded.Raise(isWon, reason);
        DynamicDifficulty.RememberLevel();
    }

    // Dialogs

    private void ShowMasterDialogOrPostLevelDialog()
    {
        LevelManager levels = SharedManagers.levelManager;
        if (hasWon && !IsScriptedLoss && levels.HasCompletedLastLevel() && !Saved.HasCompletedAllAvailableContent())
            Managers.masterDialogManager.ShowMasterDialogList(levels.endOfGameDialogList, ShowPostLevelDialog);
        else
            ShowPostLevelDialog();
    }

    private void ShowPostLevelDialog()
    {
        if (Managers.bossBattleManager.isBossBattleActive) ShowBossBattleResult();
        else ShowResult();
        SharedManagers.Find<IPlacements>().Request("level_end");
    }

    private void ShowBossBattleResult()
    {
        bool hasPlayerWon = hasWon && !IsScriptedLoss;
        Managers.soundManager.BossBattleOutcome(hasPlayerWon);
        if (SpawnInFront<IDuelResultDialog>(bossBattleResultDialogPrefab) is not { } dialog) return;
        dialog.SetBossBattleResult(hasPlayerWon, Managers.playerScoreManager.runningTotalScore, Managers.bossScoreManager?.runningTotalScore ?? 0);
        dialog.OnNext += () =>
        {
            if (!hasWon) OnPostLevelDialogRetry();
            else if (IsScriptedLoss) Managers.masterDialogManager.ShowMasterDialogList(Managers.bossBattleManager.scriptedLossParams.lossDialogList, OnPostLevelDialogNext);
            else OnPostLevelDialogNext();
        };
    }

    private void ShowResult()
    {
        if (SpawnInFront<IResultDialog>(postLevelDialogPrefab) is not { } dialog) return;
        dialog.SetOutcome(hasWon);
        dialog.SetScores(Saved.GetLevelMaxScore(SceneName), Managers.playerScoreManager.runningTotalScore, hasWon ? StarsOfThisPlay : 0);
        dialog.OnRetry += OnPostLevelDialogRetry;
        dialog.OnNext += OnPostLevelDialogNext;
        dialog.OnClose += LeaveResult;
    }

    // Ways out

    private void LeaveResult()
    {
        OnPlayerChoice.Raise(PlayerChoice.LeaveResult);
        ReturnToMetaMap(hasWon && !_hasCompletedLevelBefore, false);
    }

    private void OnPostLevelDialogRetry()
    {
        OnPlayerChoice.Raise(PlayerChoice.Retry);
        if (LifeManager.instance.CanPlayLevel(SceneName)) NotifyAndReloadLevel();
        else ShowLifeBankDialog(Place.Retry, OnLifeBankClosed);
    }

    /// <summary>The result of a duel has no button for the map, so a player without a life is taken there.</summary>
    private void OnLifeBankClosed()
    {
        if (Managers.bossBattleManager.isBossBattleActive && !LifeManager.instance.CanPlayLevel(SceneName)) LeaveResult();
        else ShowPostLevelDialog();
    }

    private void OnPostLevelDialogNext()
    {
        OnPlayerChoice.Raise(PlayerChoice.Next);
        NotifyAndLoadNextLevel();
    }

    private void NotifyAndLoadNextLevel()
    {
        activateOnWin?.SetActive(true);
        ReturnToMetaMap(!_hasCompletedLevelBefore, !_hasCompletedLevelBefore);
    }

    public void ReturnToMetaMap(bool showNextLevel, bool autoloadNextLevel)
    {
        _levelFinished = true;
        TakeBackUnused();
        LevelManager levels = SharedManagers.levelManager;
        string? next = null;
        string? from = null;
        // An event's puzzle isn't on the map's road: there the player goes on where he was before.
        if (showNextLevel && !SharedManagers.Find<ILiveEvents>().IsCurrentLevelAnEventLevel())
        {
            next = levels.GetNextLevelSceneName();
            if (next is null) ZDebug.LogWarning("This is the last level; next level will not be loaded.");
            else from = levels.isLevelInSeries() ? levels.GetFirstLevelInSeries(SceneName) : SceneName;
        }
        LeaveSeries();
        MapHandover.Current.LoadMetaMap(next, from, autoloadNextLevel);
    }

    private void NotifyAndReloadLevel()
    {
        _levelFinished = true;
        TakeBackUnused();
        LeaveSeries();
        activateOnLoss?.SetActive(true);
        StartTask(ReloadNextFrame());

        IEnumerator<Wait> ReloadNextFrame()
        {
            yield return Wait.Frame;
            ReloadLevel();
        }
    }

    private void ReloadLevel()
    {
        LevelManager levels = SharedManagers.levelManager;
        if (levels.isLevelInSeries()) levels.LoadFirstLevelInSeries();
        else levels.LoadLevel(SceneName);
        Managers.soundManager.ReloadingLevel();
    }

    // Series

    /// <summary>The series of the present level is over, or begins anew. A series that waits half-way while another level is played keeps its place.</summary>
    private static void LeaveSeries()
    {
        if (SharedManagers.levelManager.seriesLevelCount > 1) Saved.ClearBossBattleCurrentSeriesIndex();
    }

    private void OnAllObjectivesSatisfiedInNonFinalLevelSeries()
    {
        // A later objective can raise this event again, which must not skip a level.
        Managers.objectivesManager.OnAllObjectivesSatisfied -= OnAllObjectivesSatisfiedInNonFinalLevelSeries;
        if (_levelFinished) return;
        if (LevelManager.ShowStarsForSeriesLevel(SceneName)) SaveLevelStats(scoreAndStarsOnly: true);
        else SharedManagers.Find<IChallengeCounter>().OnLevelEnd(ChosenMaster, false, false);
        StartTask(HopToNextLevel());
        Managers.soundManager.LoadingNextBossLevel();
        TellEnd(true);
    }

    private IEnumerator<Wait> HopToNextLevel()
    {
        LevelManager levels = SharedManagers.levelManager;
        // Counted before the texts, so that the board stays won if the game is closed now. A series that was won before always begins with its first board.
        if (!levels.HasCompletedLevel(levels.GetFinalLevelInSeries(SceneName)!)) Saved.IncrementBossBattleCurrentSeriesIndex();
        DestroyActiveBalls();
        foreach (string textKey in (string[])["DoneID", "LoadingNextLevelID"])
        {
            GameTextController text = ShowRisingText(textKey, 1f);
            text.SetScaleTween(3f * text.initialScale, text.initialScale, 4f);
            yield return Wait.Seconds(0.5f);
            text.SetFadeOut(0.5f);
            yield return Wait.Seconds(1f);
        }
        if (_levelFinished) yield break;
        RecordShotStats();
        levels.LoadNextLevel();
    }
}
