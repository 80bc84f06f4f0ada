using Zonkle.Engine.Animation;
using Zonkle.Engine.Logging;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Duels;

namespace Zonkle.Game.Board.Cannon;

/// <summary>From the wish to fire to the ball in flight: the refined aim, the animation, the launch.</summary>
public sealed partial class Shooter
{
    private const string IntroClip = "Intro";
    private const string OutroClip = "Outro";

    // Settings

    /// <summary>Aims tried before a player's shot, and how many of them in one frame.</summary>
    [Within(0, 1000)]
    public int shotRefinementIterationsTotal = 10;

    [Within(1, 1000)]
    public int shotRefinementIterationsPerFrame = 10;

    /// <summary>The whole window of those aims, in degrees.</summary>
    [Within(0, 90)]
    public float playerShotRefinementAngularRange = 0.25f;

    // State

    /// <summary>-1 when no shot is asked for, 0 when its aim is found and it may be fired.</summary>
    private int _shotRefinementIterationsToGo = -1;

    private float _shotRefinementQualityFraction = 1f;
    private float _shotRefinementAngularRange;
    private ShotDetails? _bestShot;

    /// <summary>The player or the board fired; the ball may take a moment to leave.</summary>
    public event Action? OnShoot;

    /// <summary>True for a second after each shot.</summary>
    public bool justShotBall { get; private set; }

    /// <summary>Fires; answers false when that isn't possible now.</summary>
    /// <param name="force">Whatever the board is doing.</param>
    /// <param name="immediate">Without refined aim and animation.</param>
    public bool Shoot(bool force, bool immediate)
    {
        bool isBuying = SharedManagers.Find<IShop>().transactionInProgress;
        if (isBuying) Log.Plain("---------- TRANSACTION IN PROGRESS! ----------");
        if (!force && (!Managers.boardManager.canShoot || _shotRefinementIterationsToGo >= 0 || cannonAnimator.IsPlaying || isBuying)) return false;

        justShotBall = true;
        this.InvokeAsync(1f, () => justShotBall = false);
        if (Managers.bossBattleManager.isBossControllingShooter) AimForBoss(Managers.bossBattleManager);
        else AimForPlayer();

        if (immediate)
        {
            PreAnimationSetup();
            PostAnimationLaunch();
            Managers.soundManager.PlayCannonShot();
        }
        else
        {
            this.InvokeWhenConditionIsTrue(PlayShootAnimation, () => _shotRefinementIterationsToGo == 0 && _aimingTimeToGo <= 0f);
        }
        OnShoot.Raise();
        return true;
    }

    /// <summary>Starts the search for a better aim near the present one; it goes on frame by frame.</summary>
    public void RefineShot(int iterations, float fractionOfBestShotToPick, float timeToSpendAiming)
    {
        Managers.shotRefinementManager.ClearShotList();
        _shotRefinementQualityFraction = fractionOfBestShotToPick;
        _shotRefinementIterationsToGo = Math.Max(iterations, 0);
        _aimingTimeToGo = timeToSpendAiming;
    }

    /// <summary>Sends a ball off; its shape must be in the world.</summary>
    public void ShootBall(Node ball, ZonklePhysicsComponent physics, Vector3 direction)
    {
        physics.GetPhysShape()?.SetVelocity(direction.X * ballVelocity, direction.Y * ballVelocity);
        ball.SetParent(null);
        ball.Rotation = Quaternion.Identity;
        // A ball in the cannon would draw its trail as the barrel turns; a Fever ball has another trail.
        if (physics is Ball { isFeverBall: false, hasStreak: true } flying) flying.EnableTrailRenderer(true);
    }

    // Aim

    private void AimForPlayer()
    {
        _shotRefinementAngularRange = playerShotRefinementAngularRange;
        RefineShot(shotRefinementIterationsTotal, 1f, 0f);
    }

    private void AimForBoss(BossBattleManager battle)
    {
        if (battle.isScriptedLoss) RotateTo(Node.FromEuler(new Vector3(0f, 0f, battle.scriptedLossParams.bossShotAngle)), false);
        _shotRefinementAngularRange = battle.isScriptedLoss ? battle.scriptedLossParams.bossShotRefinementRange : battle.maxDegreeRangeForShotRefinement;
        RefineShot(battle.shotRefinementIterations, battle.shotRefinementQualityFraction, battle.timeToSpendAiming);
        this.InvokeWhenConditionIsTrue(
            () => EaseCannonToRotation(_bestShot?.GetRotation(this) ?? GetRotation(), battle.timeToSpendAiming),
            () => _shotRefinementIterationsToGo == 0);
    }

    /// <summary>One frame's share of the search; each share looks closer around the aim.</summary>
    private void RefineAim()
    {
        if (_shotRefinementIterationsToGo <= 0 || Managers.physLibManager.paused) return;
        // At least one, or the search would never end: the share is set to 0 for players who get no help.
        int count = Math.Min(_shotRefinementIterationsToGo, Math.Max(shotRefinementIterationsPerFrame, 1));
        _bestShot = Managers.shotRefinementManager.RefineShot(count, _shotRefinementAngularRange, _shotRefinementQualityFraction, false);
        _shotRefinementAngularRange *= 0.8f;
        _shotRefinementIterationsToGo -= count;
    }

    // Animation

    private void PlayShootAnimation()
    {
        _bestShot?.Apply(this);
        PreAnimationSetup();
        cannonAnimator.Play(_animationClip);
        if (_animationClipFront is not null) cannonAnimatorFront!.Play(_animationClipFront);
        Managers.soundManager.PlayCannonShot();
    }

    private void PreAnimationSetup()
    {
        if (nextBall.Alive() is null && spawnBallAtStart)
        {
            SpawnNextBall(null, null, false);
            ShowBall(nextBall!, false);
        }
        _shotRefinementIterationsToGo = -1;
        _bestShot = null;
    }

    private void ShootAnimationCompleted(SpriteAnimator animator, SpriteClip clip)
    {
        if (clip.Name is IntroClip or OutroClip) return;
        cannonAnimator.StopAndResetFrame();
        if (cannonAnimatorFront is not null)
        {
            cannonAnimatorFront.StopAndResetFrame();
            _originalCannonAnimatorFrontZ = cannonAnimatorFront.Node.Position.Z;
            SetDepth(cannonAnimatorFront.Node, cannonAnimator.Node.Position.Z - 0.001f);
        }
        PostAnimationLaunch();
    }

    // Launch

    private void PostAnimationLaunch()
    {
        if (nextBall.Alive() is not { } ball) return;
        Launch(ball, false);
        Managers.boardManager.BallShot(ball);
        nextBall = null;
        if (_splitCannonEnabled) LaunchSplitCannonBall();
        if (canCatchBall) Managers.objectRegistry.secondaryShooter = null;
    }

    private void Launch(Node ball, bool isSplitCannonBall)
    {
        ShowBall(ball, true);
        Vector3 direction = GetFireDirection(isSplitCannonBall);
        if (load is { } balls)
        {
            load = null;
            balls.Launch(direction);
        }
        else
        {
            var physics = ball.Require<ZonklePhysicsComponent>();
            PutIntoWorld(physics, !isSplitCannonBall);
            ShootBall(ball, physics, direction);
        }
        PlayMuzzleEffect(isSplitCannonBall ? splitCannonFirePoint! : firePoint);
    }

    /// <summary>A shot from a board at rest gets a new world. A ball fired into a shot joins the world of that shot.</summary>
    private static void PutIntoWorld(ZonklePhysicsComponent physics, bool isMainBall)
    {
        PhysLibManager physLib = Managers.physLibManager;
        physics.MarkDirty();
        if ((isMainBall && Managers.boardManager.canShoot) || physLib.world is not { } world)
        {
            physLib.SetupWorld(true);
            return;
        }
        // MarkDirty has added the ball only if a shot is in progress. Taking it out first keeps it from being there twice.
        physics.RemoveShape(world);
        physics.AddPhysicsToWorld(world);
    }

    private void PlayMuzzleEffect(Node muzzle)
    {
        if (Managers.masterPowersManager.FindActive(static power => power.cannonShotEffect is not null)?.cannonShotEffect is { } effect)
            Managers.effectManager.PlayParticleEffect(effect, muzzle.Position, null, muzzle);
        else
            Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.CannonSmoke, muzzle.Position, null, muzzle);
    }

    private static void ShowBall(Node ball, bool shown)
    {
        foreach (SpriteRenderer picture in ball.GetAllBelow<SpriteRenderer>(includeInactive: true)) picture.Enabled = shown;
    }
}
