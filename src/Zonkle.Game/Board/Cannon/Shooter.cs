using Zonkle.Engine.Animation;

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

    /// <summary>A catcher's limits in degrees, towards the top and the foot of the board.</summary>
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

    public Template? ballPrefab;

    public Node? splitCannon;
    public Node? splitCannonFirePoint;
    public Node? splitCannonGuideHitObject;

    /// <summary>Launch speed in world units a second.</summary>
    [Within(0.1, 100)]
    public float ballVelocity = 8f;

    public SpriteAnimator cannonAnimator = null!;
    public SpriteAnimator? cannonAnimatorFront;

    /// <summary>This cannon catches balls.</summary>
    public bool canCatchBall;

    public bool spawnBallAtStart = true;

    /// <summary>Aims tried before a player's shot, and how many of them in one frame.</summary>
    [Within(0, 1000)]
    public int shotRefinementIterationsTotal = 10;

    [Within(1, 1000)]
    public int shotRefinementIterationsPerFrame = 10;

    /// <summary>The whole window of those aims, in degrees.</summary>
    [Within(0, 90)]
    public float playerShotRefinementAngularRange = 0.25f;

    /// <summary>The balls left, as icons in the tube.</summary>
    public Node[] balls = [];

    public Node[] duelPlayerBalls = [];
    public Node[] duelBossBalls = [];

    public Template? orvikCannonShotEffectPrefab;

    // State

    private bool _started;
    private bool _isShooterDisabledForCurrentShot;

    /// <summary>The loaded ball.</summary>
    public Node? nextBall { get; private set; }

    public ShooterCharacter? character { get; private set; }

    /// <summary>True for a second after each shot.</summary>
    public bool justShotBall { get; private set; }

    /// <summary>The cannon turned: its node, and the new angle in degrees from 0 to 360.</summary>
    public event Action<Node, float>? rotationEvent;

    bool IPhysOwner.IsBall => false;

    bool IPhysOwner.CanHandleCollisions => false;

    public override void OnStart()
    {
        character = Get<ShooterCharacter>();
        _started = true;
    }

    public override void OnUpdate()
    {
        if (_isShooterDisabledForCurrentShot) return;
    }

    public bool IsStarted() => _started;

    /// <summary>Off until the next ball is loaded.</summary>
    public void DisableShooterForCurrentShot(bool destroyBall) => _isShooterDisabledForCurrentShot = true;

    public void EnableShooterForCurrentShot() => _isShooterDisabledForCurrentShot = false;

    void IPhysOwner.OnCollision(PhysShape? other) { }
}
