using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;

namespace Zonkle.Game.Elements;

/// <summary>Holds the shot open while its object moves and until it has lain still for a moment, but not for long after the ball is gone.</summary>
public sealed class LockShotWhileMoving : Component
{
    // Settings

    /// <summary>Over how many frames the movement is averaged.</summary>
    [Within(1, 600)]
    public int averagedFrames = 10;

    /// <summary>World units a frame, on average, below which the object lies still.</summary>
    public float movementThreshold = 0.01f;

    [Within(1, 3600)]
    public int framesBelowMovementThresholdToUnlock = 30;

    [Within(0, 36000)]
    public int framesMovingWithoutBallToUnlock = 360;

    // State

    private MovingAverage _motionMovingAverage = null!;
    private Vector3 _lastPos;
    private int _framesBelowMovementThreshold;
    private int _framesMovingWithoutBall;
    private bool _ballIsActive;

    public override void OnCreate() => _motionMovingAverage = new MovingAverage(averagedFrames);

    public override void OnStart()
    {
        _lastPos = Node.Position;
        Managers.boardManager.OnStateChanged += OnStateChanged;
        Managers.boardManager.OnShotFinished += OnShotFinished;
    }

    public override void OnUpdate()
    {
        if (Clock.TimeScale == 0f) return;
        _motionMovingAverage.AddSample(Vector3.Distance(Node.Position, _lastPos));
        _lastPos = Node.Position;
        _framesBelowMovementThreshold = _motionMovingAverage.GetAverage() <= movementThreshold ? _framesBelowMovementThreshold + 1 : 0;
        _framesMovingWithoutBall = _ballIsActive ? 0 : _framesMovingWithoutBall + 1;
        if (IsMotionMovingAverageOverMovementThreshold() && _framesMovingWithoutBall < framesMovingWithoutBallToUnlock) Managers.boardManager.shotCompleteLock.Acquire(Node);
        else Release();
    }

    /// <summary>What is switched off holds nothing up, unless a whirl is about to let it go again.</summary>
    public override void OnDisable()
    {
        if (Managers.InstanceInitialized() && Get<ZonklePhysicsComponent>() is not { isInWarp: true }) Release();
    }

    public override void OnDestroy()
    {
        if (!Managers.InstanceInitialized()) return;
        Managers.boardManager.OnStateChanged -= OnStateChanged;
        Managers.boardManager.OnShotFinished -= OnShotFinished;
    }

    /// <summary>The object moves, or came to rest only just now.</summary>
    public bool IsMotionMovingAverageOverMovementThreshold() => _framesBelowMovementThreshold < framesBelowMovementThresholdToUnlock;

    /// <summary>Lets the shot end, until the object moves again.</summary>
    public void Release() => Managers.boardManager.shotCompleteLock.Release(Node);

    private void OnStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ShotInProgress) return;
        // A lightning strike is a shot without a ball.
        _ballIsActive = !SharedManagers.boostManager.IsLightningStrikeActive();
        _framesMovingWithoutBall = 0;
    }

    private void OnShotFinished(Ball ball, bool ballInBucket, bool coinFlipShot) => _ballIsActive = false;
}
