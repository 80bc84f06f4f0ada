using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>A can of soda that grows with its hits, clears what it touches and bursts when it is full. In the bucket it is shaken once more.</summary>
public sealed partial class GrowingBall : MasterPower
{
    // Settings

    public Template growBallTemplate = null!;

    /// <summary>Sizes as multiples of the ball's own, and what a hit adds.</summary>
    [Within(1.01, 10)] public float maxScaleFactor = 2f;
    [Within(0.01, 5)] public float scaleIncreasePerHit = 0.1f;

    /// <summary>The smallest first; spread evenly over the growth.</summary>
    public BallParameters[] ballParametersPerSize = [];

    /// <summary>Seconds since the last growth before another hit counts, and before one on the same thing does.</summary>
    [Within(0, 5)] public float minimumCollisionDelay = 0.05f;
    [Within(0, 5)] public float minimumSameObjectCollisionDelay = 0.3f;

    /// <summary>Slower hits don't count, in world units a second.</summary>
    [Within(0, 100)] public float minimumVelocityThreshold = 0.5f;

    /// <summary>Hits that a peg takes from one contact.</summary>
    [Within(1, 20)] public int numberOfHitsByBall = 2;

    /// <summary>A peg can make it grow more than once in a shot.</summary>
    public bool litPegsGrowBall;

    /// <summary>The ball gives way as it grows, so that it doesn't stick in what it hit.</summary>
    public bool adjustPositionWithGrowth = true;

    /// <summary>The guide's end marker while a can waits.</summary>
    public string guideHitSpriteName = "can-1";
    public Vector3 customGuideHitScale = Vector3.One;

    // State

    private readonly HashSet<Peg> _pegsHitThisShot = [];
    private readonly Queue<PhysShape> _hits = [];
    private Ball? _currentBall;
    private PhysShape? _lastShape;
    private float _currentBallScale = 1f;
    private float _currentExplosionTimer;
    private float _currentCollisionDelay;
    private bool _explodeOnNextCollision;
    private bool _feverStarting;
    private bool _isBallWaiting;

    private BallParameters CurrentParameters => ballParametersPerSize[
        (int)MathF.Round((_currentBallScale - 1f) / (maxScaleFactor - 1f) * (ballParametersPerSize.Length - 1))];

    // Life cycle

    public override void OnStart()
    {
        Managers.boardManager.OnBucketFreeBall += OnBucketFreeBall;
        Managers.boardManager.OnBallBurned += OnBallBurned;
        Managers.feverManager.preAutoBonusShotEvent += OnBonusShotsBegin;
    }

    public override void OnUpdate()
    {
        if (_currentBall.Alive() is not { } ball || Managers.boardManager.state != BoardManager.State.ShotInProgress) return;
        _currentExplosionTimer += Clock.Delta;
        _currentCollisionDelay += Clock.Delta;
        // Hits are collected until here, since the ball must not change its size within a step of the physics.
        while (_hits.TryDequeue(out PhysShape? shape) && !ball.WillBeDestroyed()) TakeHit(ball, shape);
        if (ball.WillBeDestroyed()) return;
        ShowSize(ball);
        if (_currentBallScale >= maxScaleFactor && _currentExplosionTimer > explosionDelay) Explode(ball, true);
    }

    public override void OnDestroy()
    {
        if (!Managers.InstanceInitialized()) return;
        Managers.boardManager.OnBucketFreeBall -= OnBucketFreeBall;
        Managers.boardManager.OnBallBurned -= OnBallBurned;
        Managers.feverManager.preAutoBonusShotEvent -= OnBonusShotsBegin;
    }

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (!IsActive() || _feverStarting) return;
        Forget();
        Ball ball = Managers.objectRegistry.primaryShooter.LoadSpecialBall(growBallTemplate);
        ball.OnBallCollision += _hits.Enqueue;
        ball.OnBallStuckTimeout += OnBallStuck;
        if (launchFromBucketWhenGoingOffscreen) ball.OnBallLeftScreen += Relaunch;
        _currentBall = ball;
        ShowWaitingBall(true);
    }

    public override void OnBallShot(bool fromPrimaryShooter)
    {
        base.OnBallShot(fromPrimaryShooter);
        ShowWaitingBall(false);
    }

    public override void OnShotEnd()
    {
        base.OnShotEnd();
        Forget();
    }

    /// <summary>Another Master may take over while a can waits.</summary>
    public override void DeactivatePower() => ShowWaitingBall(false);

    /// <summary>Gives the turn back, so that the ball that the player gets back is a can again.</summary>
    public override void OnStuckBall()
    {
        if (IsActive()) ActivateForAdditionalTurns(1);
    }

    private void Forget()
    {
        _currentBall = null;
        _lastShape = null;
        _hits.Clear();
        _pegsHitThisShot.Clear();
        _currentBallScale = _shownScale = 1f;
        _currentExplosionTimer = _currentCollisionDelay = _shakeTimeLeft = 0f;
        _explodeOnNextCollision = false;
    }

    private void ShowWaitingBall(bool isWaiting)
    {
        if (_isBallWaiting == isWaiting) return;
        _isBallWaiting = isWaiting;
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        cannon.SetGuideHitSprite(isWaiting ? guideHitSpriteName : "");
        if (isWaiting) cannon.SetGuideHitScale(customGuideHitScale);
    }

    // Hits

    private void TakeHit(Ball ball, PhysShape shape)
    {
        if (_currentCollisionDelay >= minimumCollisionDelay
            && ball.GetPhysShape()!.GetVelocity().Magnitude() > minimumVelocityThreshold
            && (shape != _lastShape || _currentCollisionDelay >= minimumSameObjectCollisionDelay)) Grow(ball, shape);
        if ((shape.GetUserData() as Peg).Alive() is not { } peg || peg.isIndestructible) return;
        // The contact itself was the first.
        peg.HitAndClear(numberOfHitsByBall - 1, CurrentParameters.pegCrumbleDelay);
        Managers.soundManager.FizzetSodaCanHitPeg(peg.Node);
    }

    private void OnBallStuck()
    {
        if (_currentBall.Alive() is { } ball && _lastShape is { } shape && shape.GetUserData() is not Peg { IsRemoved: true }) Grow(ball, shape);
    }

    private void OnBallBurned(Ball ball)
    {
        if (ball == _currentBall) Explode(ball, false);
    }

    private void OnBonusShotsBegin()
    {
        _feverStarting = true;
        ShowWaitingBall(false);
        if (_currentBall.Alive() is { } ball && !ball.WillBeDestroyed()) Explode(ball, true);
    }
}
