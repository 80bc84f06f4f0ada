using Zonkle.Engine.Animation;
using Zonkle.Game.Board.Balls;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>
/// The cannon: loads a ball, shows the balls left, turns, draws the guide and fires. The primary one sits at the top of
/// the board; others ("catchers") lie on it, catch a ball that flies into them and fire it again. This file holds the
/// settings and the order of a frame; each job lies in the file named after it.
/// </summary>
[ExecutionOrder(BoardOrder.Cannon)]
public sealed partial class Shooter : Component, IPhysOwner
{
    // Settings

    /// <summary>Degrees to either side of straight down.</summary>
    [Within(0, 180)]
    public float maxRotationDegrees = 110f;

    /// <summary>A catcher's limits in degrees from straight down, towards the middle of the board and towards its wall.</summary>
    [Within(0, 180)]
    public float maxRotationSideUp = 85f;

    [Within(0, 180)]
    public float maxRotationSideDown = 20f;

    public float ballGraphicsScale = 0.65f;

    /// <summary>World units.</summary>
    [Within(0.01, 2)]
    public float ballColliderSize = 0.2f;

    public float smallBallTestGraphicsScale = 0.45f;

    [Within(0.01, 2)]
    public float smallBallTestColliderSize = 0.13f;

    /// <summary>The pivot of the barrel.</summary>
    public Node rotationPoint = null!;

    /// <summary>Where the ball sits and leaves.</summary>
    public Node firePoint = null!;

    public Template ballPrefab = null!;

    /// <summary>Launch speed in world units a second.</summary>
    [Within(0.1, 100)]
    public float ballVelocity = 8f;

    public SpriteAnimator cannonAnimator = null!;
    public SpriteAnimator? cannonAnimatorFront;

    /// <summary>This cannon catches balls.</summary>
    public bool canCatchBall;

    public bool spawnBallAtStart = true;

    // State

    private SpriteClip _animationClip = null!;
    private SpriteClip? _animationClipFront;
    private float _originalCannonAnimatorFrontZ;
    private GuideRenderer? _guideRenderer;
    private bool _isRightSideShooter;
    private bool _isShooterDisabledForCurrentShot;
    private bool _started;

    public ShooterCharacter? character { get; private set; }

    bool IPhysOwner.IsBall => false;

    bool IPhysOwner.CanHandleCollisions => false;

    // Life cycle

    public override void OnStart()
    {
        if (canCatchBall) ShooterCatchers.Value.Add(this);
        cannonAnimator.Completed += ShootAnimationCompleted;
        _animationClip = cannonAnimator.CurrentClip;
        if (cannonAnimatorFront is not null)
        {
            _animationClipFront = cannonAnimatorFront.CurrentClip;
            _originalCannonAnimatorFrontZ = cannonAnimatorFront.Node.Position.Z;
        }
        if (spawnBallAtStart) SpawnNextBall(null, null, false);
        character = Get<ShooterCharacter>();
        _guideRenderer = Get<GuideRenderer>();
        RememberGuideHitSprite();
        _isRightSideShooter = canCatchBall && Node.Position.X > 0f;
        StartDressing();
        _started = true;
    }

    public override void OnFixedUpdate() => ConsumeGuide();

    public override void OnUpdate()
    {
        if (_isShooterDisabledForCurrentShot) return;
        if (Managers.objectRegistry.primaryShooter == this)
            SetRemainingBalls(nextBall.Alive() is null ? Managers.boardManager.ballCount : Managers.boardManager.ballCount - 1);
        if (canCatchBall) CatchBalls();
        UpdateGuide();
    }

    public override void OnDestroy()
    {
        ShooterCatchers.Value.Remove(this);
        cannonAnimator.Completed -= ShootAnimationCompleted;
        if (Managers.InstanceInitialized()) EndDressing();
    }

    // Actions

    public bool IsStarted() => _started;

    /// <summary>Switches the cannon off until it is switched on again or loads a ball. What it holds now is taken out of it.</summary>
    public void DisableShooterForCurrentShot()
    {
        _isShooterDisabledForCurrentShot = true;
        if (nextBall.Alive() is { } ball)
        {
            // Out of play at once: the node itself lives on until the end of the frame.
            Managers.boardManager.RemoveBall(ball.Require<Ball>());
            Host.Destroy(ball);
            nextBall = null;
            _remainingBalls++;
        }
        load?.Unload();
        load = null;
        // The guide belongs to the ball that won't fly.
        GetSimulationPath().Clear();
        guideHitObject?.SetActive(false);
    }

    public void EnableShooterForCurrentShot() => _isShooterDisabledForCurrentShot = false;

    void IPhysOwner.OnCollision(PhysShape? other) { }
}
