using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Physics;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Board;

/// <summary>
/// From one shot to the next. A shot ends when no ball is in play or on its way: then a coin is flipped after a total
/// miss, or the touched pegs crumble once nothing holds the shot open; then the next ball is loaded.
/// </summary>
public sealed partial class BoardManager
{
    // Where free balls come from
    public const string BonusBin = "bonus_bin";
    public const string CoinFlipWon = "coin_flip";
    public const string ScoreBonus = "score_bonus";
    public const string StuckBall = "stuck_ball_failsafe";

    private bool _preventCoinFlip;
    private bool _showFreeBallText;
    private bool _pollingForNextShot;

    /// <summary>
    /// What has been counted of this shot already. A shot can end more than once: a late burst may still add balls to it,
    /// and a rescue may follow. With the next shot everything counts anew.
    /// </summary>
    private (bool Turn, bool Stats) _counted;

    /// <summary>Whether the shot that has just ended costs a turn, for everything that counts turns. Lightning costs none.</summary>
    public bool costsTurn => !_counted.Turn && !SharedManagers.boostManager.IsLightningStrikeActive();

    /// <summary>The balls that were left when the player last fired; the finale spends them.</summary>
    public int ballsLeftByPlayer { get; private set; }

    // Balls

    /// <summary>A ball left a cannon. It costs nothing if a cannon on the board had caught it and fires it again.</summary>
    public void BallShot(Node ballObject)
    {
        State stateBefore = state;
        if (stateBefore == State.ReadyToShoot)
        {
            SetBallCount(ballCount - 1);
            _lastShotSnapshotID = Managers.serializationManager.GetLastSnapshotID();
        }
        _shotsFired++;
        SetState(State.ShotInProgress);
        Managers.masterPowersManager.OnBallShot(stateBefore == State.ReadyToShoot);
        _preventCoinFlip = false;
        if (!isFiringAutoBonusShots) ballsLeftByPlayer = ballCount;
        OnBallShot.Raise();
    }

    public void BallInBucket(Ball ball)
    {
        _showFreeBallText = true;
        Bucket bucket = Managers.objectRegistry.bucket!;
        bucket.PunchGlow();
        Managers.soundManager.BallInBucket(ball);
        // Raised first: a style shot may show a picture instead of the text.
        OnBucketFreeBall.Raise();
        GrantFreeBall(_showFreeBallText, bucket.textPlacement, BonusBin, -1);
        if (!disableBallFinishInBucket) BallFinished(ball);
    }

    /// <summary>A ball left play: below the floor, in the bucket, burned, exploded or taken back.</summary>
    public void BallFinished(Ball ball)
    {
        // A ball can meet two ends within one frame.
        if (!_activeBalls.Remove(ball)) return;
        bool ballInBucket = ball.GetPhysShape() is { } shape && Managers.objectRegistry.bucket.Alive()?.ContainsPhysShape(shape) == true;
        ball.MarkForDestruction();
        Host.Destroy(ball.Node);
        if (_activeBalls.Count > 0 || _pendingBallCount != 0) return;

        PegManager pegs = Managers.pegManager;
        bool isTotalMiss = !ballInBucket && pegs.pegsTouchedThisShot == 0 && !pegs.armoredPegTouched && !Managers.feverManager.IsFeverModeActive();
        bool isCoinFlipShot = isTotalMiss && !_preventCoinFlip;
        Managers.masterPowersManager.OnShotEnd();
        if (isCoinFlipShot && !Managers.bossBattleManager.isBossBattleActive) DoCoinFlip();
        else this.InvokeWhenConditionIsTrue(CrumbleAfterShot, () => !shotCompleteLock.IsLocked());
        OnShotFinished.Raise(ball, ballInBucket, isCoinFlipShot);
        _counted.Turn = true;
    }

    /// <summary>Called by elements and powers that did something in this shot, so that it is no total miss.</summary>
    public void PreventCoinFlip() => _preventCoinFlip = true;

    // The end of a shot

    private void CrumbleAfterShot()
    {
        // Whatever held the shot open may have led to the offers before a loss, which decide how the level goes on, or
        // to the finale, whose last ball ends the shot.
        if (state != State.AboutToLose && _activeBalls.Count == 0) DoCrumbleBoard(true);
    }

    private void DoCoinFlip()
    {
        SetState(State.ShotComplete);
        CoinFlip coin = Managers.objectRegistry.coinFlip;
        coin.onCompleteCallback = CoinFlipComplete;
        coin.Activate(true);
        Managers.gameTextManager.ActivateGameText(
            SharedManagers.localizationManager.GetLocalizedString("TotalMissID"),
            coin.textPlacement?.Position ?? gameTextPosition, coin.spinTime, ObjectPoolManager.PoolType.GameText_TotalMiss);
    }

    private void CoinFlipComplete(bool won)
    {
        if (Managers.feverManager.IsFeverModeActive()) return;
        if (won) GrantFreeBall(false, null, CoinFlipWon, -1);
        // A late burst may have added balls to the shot: then their end leads to the next one, or already did.
        if (isShotComplete) SetupNextShot();
    }

    /// <summary>Removes the touched pegs; the shot ends with it, or goes on when <paramref name="shotComplete"/> is false.</summary>
    public void DoCrumbleBoard(bool shotComplete)
    {
        if (shotComplete)
        {
            SetState(State.ShotComplete);
            if (Managers.curatedRandomnessManager.keepsTouchedPegs && ballCount > 0)
            {
                Managers.pegManager.FakeCrumbleBoard();
                return;
            }
        }
        Managers.pegManager.CrumbleBoard();
    }

    private void OnCrumbleComplete()
    {
        if (state != State.ShotComplete) return;
        if (CheckLevelWonCondition()) Managers.bossBattleManager.CompareScores();
        else SetupNextShot();
    }

    private static bool CheckLevelWonCondition() => Managers.objectivesManager.AreAllObjectivesSatisfied();

    // The next shot

    /// <summary>Prepares the next shot as soon as the last one is over. Whoever asks again meanwhile changes nothing.</summary>
    public void SetupNextShot()
    {
        if (_pollingForNextShot) return;
        _pollingForNextShot = true;
        this.InvokeWhenConditionIsTrue(() =>
        {
            _pollingForNextShot = false;
            PrepareNextShot();
        }, () => !shotCompleteLock.IsLocked() && state is not (State.ShotInProgress or State.AboutToLose));
    }

    private void PrepareNextShot()
    {
        if (_levelFinished || Managers.feverManager.IsFeverModeActive()) return;
        // Lit pegs can be left over when a late burst came after the others were cleared, or when a rescue cut the shot short.
        if (Managers.pegManager.hasPegsToClear)
        {
            DoCrumbleBoard(true);
            return;
        }
        RecordShotStats();
        if (ballCount < 1)
        {
            OnOutOfBalls();
            return;
        }
        _counted = default;
        SetState(State.ReadyToShoot);
        Shooter shooter = Managers.objectRegistry.primaryShooter;
        shooter.SpawnNextBall(null, null, false);
        Managers.masterPowersManager.OnShotSetup();
        SharedManagers.boostManager.rockIt?.OnReadyToShoot();
        Managers.bossBattleManager.SwitchControl(Managers.bossBattleManager.isBossControllingShooter);
        shooter.DecrementRemainingBalls();
        ShowBallsLeft();
        OnShotSetup.Raise();
    }

    /// <summary>Once for each shot, whichever of its possible ends comes first.</summary>
    private void RecordShotStats()
    {
        if (_counted.Stats) return;
        _counted.Stats = true;
        SharedManagers.Find<IChallengeCounter>().RecordShotStats();
    }

    private void ShowBallsLeft()
    {
        int sides = Managers.bossBattleManager.sides;
        if (ballCount > 2 + sides || Managers.bossBattleManager.isBossControllingShooter) return;
        int shown = (ballCount + sides - 1) / sides;
        LocalizationManager texts = SharedManagers.localizationManager;
        string text = shown > 1 ? $"{shown} {texts.GetLocalizedString("BallsLeftID")}" : texts.GetLocalizedString("LastBallID");
        Managers.gameTextManager.Announce(text, gameTextPosition, Managers.objectRegistry.scoreUI.scoreDisplayTime, ObjectPoolManager.PoolType.GameText_LastBall);
    }

    // Free balls

    /// <summary>Gives a ball back, from whatever source. The threshold is the score that earned it, or -1.</summary>
    public void GrantFreeBall(bool showText, Node? textParent, string bonusType, int freeBallThresholdPassed)
    {
        SetBallCount(ballCount + 1);
        Managers.objectRegistry.primaryShooter.IncrementRemainingBalls();
        Managers.soundManager.PlayExtraBall();
        if (showText)
        {
            if (!Managers.scoreManager.suppressGameText) ShowFreeBallText(textParent);
            Managers.objectRegistry.primaryShooter.ShowFreeBallText(freeBallThresholdPassed);
        }
        OnFreeBall.Raise(bonusType);
    }

    public void SuppressFreeBallText() => _showFreeBallText = false;

    private void ShowFreeBallText(Node? textParent)
    {
        Vector3 position = textParent?.Position ?? gameTextPosition;
        bool isBucketDragged = Managers.objectRegistry.bucket is { isManuallyControlled: true };
        if (isBucketDragged) position.Z -= 0.3f;
        float displayTime = Managers.objectRegistry.scoreUI.scoreDisplayTime;
        GameTextController label = Managers.gameTextManager.ActivateGameText(
            SharedManagers.localizationManager.GetLocalizedString("FreeBallText"), position, displayTime, ObjectPoolManager.PoolType.GameText_FreeBall);
        if (!isBucketDragged) label.SetPositionTween(position, position + Vector3.UnitY, 1f);
        label.InvokeAsync(displayTime * 0.5f, () => label.SetFadeOut(displayTime * 0.5f));
        if (textParent is not null) label.followTransform = textParent;
    }

    // Pegs

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (peg.type == Peg.Type.Green) ActivateMasterPower(peg, toucher);
    }

    public void ActivateMasterPower(Peg? activatingPeg, PhysShape? activatingCollider) =>
        Managers.masterPowersManager.ActivateCurrentPower(activatingPeg, activatingCollider);
}
