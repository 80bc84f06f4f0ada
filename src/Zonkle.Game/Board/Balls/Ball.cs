using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Balls;

/// <summary>
/// A ball: loaded in a cannon, in flight, or put on the board by a power. The physics moves it; each frame it checks
/// where it is, in a fixed order: in the bucket, below the floor, stuck, outside the walls, sliding along bricks.
/// </summary>
public sealed partial class Ball : ZonklePhysicsComponent
{
    /// <summary>Squared world units in a frame, below which a ball stands still.</summary>
    private const float ZeroTravelDistanceSquared = 0.000625f;

    /// <summary>A slide goes on for this long after its latest brick, in seconds.</summary>
    private const float SlideTimeOut = 0.1f;

    /// <summary>Share of its horizontal speed that a ball keeps when it is put back between the walls.</summary>
    private const float KeptAtWall = 0.9f;

    // Settings

    [Within(0, 2)]
    public float restitution = 1f;

    /// <summary>Share of the speed lost in a second of sliding.</summary>
    [Within(0, 50)]
    public float slidingDrag;

    /// <summary>Squared distance between two recorded places.</summary>
    public float minPositionDifferenceToRecord = 0.5f;

    /// <summary>Style points for a ball that gets stuck in Fever.</summary>
    public int feverStuckBallPoints = 5000;

    /// <summary>One touch of the ball counts for all the hits that an element takes.</summary>
    public bool killsMultiHitPhysicsObjects;

    // State

    private readonly List<Vector3> _recordedPositions = [];
    private SphereCollider _collider = null!;
    private PhysShape? _bucketPhysShape;
    private double _lastBucketCollisionTime = -1f;
    private float _timeAtPosition;
    private float _timeSinceBallAffectedBoard;
    private float _lastSafeX;
    private int _feverStuckBallCount;
    private bool _willBeDestroyed;
    private bool _isRecordingPositions;
    private bool _isRecordingWallBallPositions;
    private bool _addedToBoardManager;

    public event Action<PhysShape>? OnBallCollision;

    /// <summary>The ball has not moved for the board's time limit.</summary>
    public event Action? OnBallStuckTimeout;

    /// <summary>The ball fell below the floor. Whoever listens takes over: the ball is not finished.</summary>
    public event Action? OnBallLeftScreen;

    public override SerializableType serializableType => SerializableType.NotSerializable;

    public override bool IsBall => true;

    public override ContactKind contactKind => ContactKind.Ball;

    /// <summary>Loaded for a bonus shot of Fever.</summary>
    public bool isFeverBall { get; set; }

    /// <summary>The shape of the latest contact.</summary>
    public PhysShape? lastCollision { get; private set; }

    /// <summary>The cannon that loaded the ball.</summary>
    public Shooter? lastShotFrom { get; set; }

    /// <summary>The ball has touched a peg or done something else useful.</summary>
    public bool hasAffectedBoard { get; private set; }

    public Peg? lastPegTouched { get; private set; }

    // The style-shot detector's notes on this ball

    public int longShotCounter;

    /// <summary>Bricks in the current slide.</summary>
    public int slideCounter;

    public List<Peg> pegsInSlide = [];

    /// <summary>Where the ball was when each brick joined the slide.</summary>
    public List<Vector3> slidingBallPositions = [];

    /// <summary>The way since the latest bounce off a wall.</summary>
    public List<Vector3> wallBallPositions = [];

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _collider = Node.Require<SphereCollider>();
    }

    public override void OnStart()
    {
        Managers.boardManager.OnStateChanged += OnStateChanged;
        Managers.pegManager.OnPegTouched += OnPegTouched;
        AddToBoardManager();
        _lastSafeX = Node.Position.X;
    }

    public override void OnUpdate()
    {
        if (Managers.boardManager.state == BoardManager.State.ShotInProgress
            && Managers.objectRegistry.primaryShooter.nextBall != Node
            && _collisionsEnabled)
        {
            AdjustBallLayering();
            CheckWhereabouts();
            KeepBetweenWalls();
            RecordWay();
            FollowSlide();
        }
        base.OnUpdate();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        Cleanup();
        if (!Managers.InstanceInitialized()) return;
        Managers.boardManager.RemoveBall(this);
        Managers.pegManager.OnPegTouched -= OnPegTouched;
        Managers.boardManager.OnStateChanged -= OnStateChanged;
    }

    // Actions

    public void AddToBoardManager()
    {
        if (_addedToBoardManager) return;
        _addedToBoardManager = true;
        Managers.boardManager.AddBall(this);
    }

    /// <summary>Called just before the ball is destroyed: its trails stay behind and fade.</summary>
    public void MarkForDestruction()
    {
        _willBeDestroyed = true;
        DetachTrailsFromBall();
    }

    public bool WillBeDestroyed() => _willBeDestroyed;

    public void SetLastPegTouched(Peg? peg) => lastPegTouched = peg;

    /// <summary>The ball did something useful: it isn't stuck.</summary>
    public void BallAffectedBoard()
    {
        _timeSinceBallAffectedBoard = 0f;
        hasAffectedBoard = true;
    }

    /// <summary>
    /// Time in a whirl or a cannon counts as time without effect, too: two that send the ball to each other would
    /// otherwise keep it for minutes.
    /// </summary>
    public void WasAway(float seconds) => _timeSinceBallAffectedBoard += seconds;

    /// <summary>Seconds since the ball last touched the bucket; -1 for never.</summary>
    public float GetTimeSinceLastBucketCollision() => _lastBucketCollisionTime < 0f ? -1f : (float)(Clock.Time - _lastBucketCollisionTime);

    public void ClearStyleShotHistory()
    {
        lastPegTouched = null;
        pegsInSlide.Clear();
        slidingBallPositions.Clear();
        wallBallPositions.Clear();
        slideCounter = 0;
        longShotCounter = 0;
    }

    /// <summary>Forgets the latest contacts.</summary>
    public void Cleanup()
    {
        lastCollision = null;
        _bucketPhysShape = null;
        _lastBucketCollisionTime = -1f;
    }

    public void StartRecordingPositions()
    {
        _recordedPositions.Clear();
        _isRecordingPositions = true;
    }

    public List<Vector3> GetRecordedPositions() => _recordedPositions;

    public void StopRecordingPositions() => _isRecordingPositions = false;

    /// <summary>Counts a brick that the ball slides along, once for as long as the ball stays on it.</summary>
    public void AddPegToSlide(Peg peg)
    {
        if (pegsInSlide.Count > 0 && pegsInSlide[^1] == peg) return;
        slideCounter++;
        pegsInSlide.Add(peg);
        slidingBallPositions.Add(Node.Position);
        Managers.boardManager.BallSlideCounterChanged(this, peg);
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (_physShape is null)
        {
            PhysShapeCircle circle = world.CreateShape_Circle(true);
            circle.mDoNotCollideWithGroupID = LinePhysics.NetGroupID;
            _physShape = circle;
            ApplyPhysicsProperties(circle);
        }
        else
        {
            if (_physicsDirty && _physShape is PhysShapeCircle own) ApplyPhysicsProperties(own);
            world.AddShape(_physShape);
        }
        Vector3 position = Node.Position;
        _physShape.SetPos(position.X, position.Y);
    }

    private void ApplyPhysicsProperties(PhysShapeCircle circle)
    {
        // The collider only carries the radius.
        _collider.Enabled = false;
        circle.SetUserData(this);
        circle.SetActive(true);
        circle.SetRadius(_collider.Radius);
        circle.SetMass(1f);
        circle.SetRestitution(restitution);
        circle.SetSlidingDrag(slidingDrag);
    }

    public override void OnCollision(PhysShape? other)
    {
        if (other is null) return;
        _bucketPhysShape ??= Managers.objectRegistry.bucket.Alive()?.GetPhysShape();
        if (other == _bucketPhysShape)
        {
            _lastBucketCollisionTime = Clock.Time;
            Managers.soundManager.OnBucketHit(other);
        }
        if (_isRecordingWallBallPositions && lastCollision?.GetUserData() is not LinePhysics)
        {
            _isRecordingWallBallPositions = false;
            wallBallPositions.Clear();
        }
        lastCollision = other;
        if (other.GetUserData() is ZonklePhysicsComponent { CountsAsTouch: true }) BallAffectedBoard();
        else if (other.GetUserData() is LinePhysics { isWall: true }) _isRecordingWallBallPositions = true;
        OnBallCollision.Raise(other);
    }

    // Handlers

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (toucher?.GetUserData() != this) return;
        BallAffectedBoard();
        lastPegTouched = peg;
    }

    private void OnStateChanged(BoardManager.State state)
    {
        if (state == BoardManager.State.ReadyToShootFromSecondaryCannon && ringOfFireFX is { ActiveInTree: true } fire)
            this.InvokeAsync(0.01f, () => UpdateEffectZPosition(fire));
        Cleanup();
    }
}
