using Zonkle.Game.Board.Cannon;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>The balls that are left fly in a fan; then the lights, the stars and the tally lead to the verdict.</summary>
public sealed partial class FeverManager
{
    private bool _hasEndBegun;

    // Settings

    /// <summary>Seconds between two shots.</summary>
    [Within(0, 10)]
    public float autoBonusShotsDelay = 0.28f;

    /// <summary>Seconds before the first, when no egg has to hatch.</summary>
    [Within(0, 20)]
    public float autoBonusShotNonEggStartDelay = 2.4f;

    public float firstAutoBonusShotDegrees = 0.5f;

    /// <summary>How far the fan opens to either side.</summary>
    [Within(0, 110)]
    public float maxAutoShotAngle = 55f;

    public string feverBallSpriteName = "ball-aurora";

    private void DoAutoBonusShots()
    {
        BoardManager board = Managers.boardManager;
        if (feverStyle == Style.EggOrThingObjective)
        {
            // Balls still in flight fly again in the fan.
            int balls = Math.Max(1, board.GetActiveBallCount());
            board.DestroyActiveBalls();
            board.AlterBallCount(balls);
            for (int i = 0; i < balls; i++) Managers.objectRegistry.primaryShooter.IncrementRemainingBalls();
        }
        preAutoBonusShotEvent.Raise();
        StartTask(AutoBonusShots());
    }

    private IEnumerator<Wait> AutoBonusShots()
    {
        BoardManager board = Managers.boardManager;
        ObjectRegistry registry = Managers.objectRegistry;
        Shooter shooter = registry.primaryShooter;
        if (registry.activeShooter != shooter) registry.activeShooter.Shoot(true, true);
        bool shotAlreadyComplete = board.isShotComplete;
        board.SetState(BoardManager.State.ShotInProgress);
        board.isFiringAutoBonusShots = true;
        if (registry.activeShooter.load is not null) registry.activeShooter.Shoot(true, true);

        board.shotCompleteLock.Acquire(this);
        int ballsToShoot = board.ballCount;
        int ballsShot = 0;
        board.IncrementPendingBallCount(ballsToShoot);
        try
        {
            if (_eggObjective is { } eggs) yield return Wait.Until(() => eggs.GetRemainingHatchersCount() <= 0);
            else yield return Wait.Seconds(autoBonusShotNonEggStartDelay);

            float degreesPerBall = ballsToShoot > 1 ? maxAutoShotAngle / MathF.Ceiling((ballsToShoot - 1) * 0.5f) : 0f;
            bool positive = true;
            shooter.RotateTo(Quaternion.Identity, false);
            for (; board.ballCount > 0; ballsShot++)
            {
                // Each turn starts where the last one ended, so the aims alternate and spread.
                float turn = ballsShot == 0 ? firstAutoBonusShotDegrees : degreesPerBall * ballsShot;
                shooter.Rotate(positive ? turn : -turn, false, maxAutoShotAngle);
                shooter.SpawnNextBall(null, feverBallSpriteName, true);
                shooter.Shoot(true, true);
                Managers.cameraFXManager.DoCameraShake(0.15f, 0.1f, 0.2f);
                // A ball that was won meanwhile flies, too, but it was never counted as pending.
                if (ballsShot < ballsToShoot) board.DecrementPendingBallCount(1);
                board.AlterBallCount(-1);
                positive = !positive;
                yield return Wait.Seconds(autoBonusShotsDelay);
            }
        }
        finally
        {
            // Balls that were taken away meanwhile will never fly: they are no longer pending.
            if (ballsShot < ballsToShoot) board.DecrementPendingBallCount(ballsToShoot - ballsShot);
            board.shotCompleteLock.Release(this);
        }
        if (shotAlreadyComplete && ballsShot == 0) board.DoCrumbleBoard(true);
    }

    // The end

    private void OnCrumbleComplete()
    {
        if (_hasEndBegun || !IsFeverModeActive() || feverBall.Alive() is not null) return;
        if (Managers.boardManager.ballCount > 0 || Managers.boardManager.GetActiveBallCount() > 0) return;
        _hasEndBegun = true;
        Managers.objectRegistry.feverRainbow.Activate();
    }

    public void OnFeverRainbowReadyForStars()
    {
        Managers.objectRegistry.feverScoreTally.Activate();
        Managers.objectRegistry.feverStarUI.Activate();
    }

    public void OnFeverScoreTallyComplete()
    {
        Managers.cameraFXManager.UnshadeLevel(feverShadeTime);
        Managers.boardManager.OnLevelComplete(Managers.playerScoreManager.GetStarsReached() > 0, BoardManager.LoseReasonThreshold);
    }
}
