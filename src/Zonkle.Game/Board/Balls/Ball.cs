namespace Zonkle.Game.Board.Balls;

/// <summary>A ball: loaded in a cannon, in flight, or put on the board by a power.</summary>
public sealed class Ball : ZonklePhysicsComponent
{
    public override SerializableType serializableType => SerializableType.NotSerializable;

    public override bool IsBall => true;

    public event Action<PhysShape>? OnBallCollision;

    public event Action? OnBallStuckTimeout;

    public event Action? OnBallLeftScreen;

    public bool isFeverBall { get; set; }

    public PhysShape? lastCollision { get; private set; }

    public Shooter? lastShotFrom { get; set; }

    public bool ringOfFireEnabled { get; private set; }

    public bool slimeEnabled { get; private set; }

    public float slimeSimulationRadius { get; private set; }

    public bool hasAffectedBoard { get; private set; }

    public Peg? lastPegTouched { get; private set; }

    public bool killsMultiHitPhysicsObjects;

    public int longShotCounter;
    public int slideCounter;
    public List<Peg> pegsInSlide = [];
    public List<Vector3> slidingBallPositions = [];
    public List<Vector3> wallBallPositions = [];

    public override void OnCollision(PhysShape? other)
    {
        if (other is null) return;
        lastCollision = other;
        OnBallCollision?.Invoke(other);
    }

    public void SetLastPegTouched(Peg? peg) => lastPegTouched = peg;

    public void BallAffectedBoard() => hasAffectedBoard = true;

    public void StartFeverTrail() { }

    public void StopFeverTrail() { }

    public void StartRecordingPositions() { }

    public List<Vector3> GetRecordedPositions() => [];

    public void StopRecordingPositions() { }

    internal void RaiseLeftScreen() => OnBallLeftScreen?.Invoke();

    internal void RaiseStuckTimeout() => OnBallStuckTimeout?.Invoke();
}
