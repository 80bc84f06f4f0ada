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

    /// <summary>The ball did something useful: it isn't stuck.</summary>
    public void BallAffectedBoard() => hasAffectedBoard = true;

    /// <summary>The ball is about to be destroyed.</summary>
    public void MarkForDestruction() { }

    public bool WillBeDestroyed() => false;

    /// <summary>Seconds since the ball last touched the bucket; -1 for never.</summary>
    public float GetTimeSinceLastBucketCollision() => -1f;

    public void ClearStyleShotHistory() { }

    /// <summary>Forgets the latest contacts.</summary>
    public void Cleanup() => lastCollision = null;

    public void AddPegToSlide(Peg peg) { }

    // Path recording

    public void StartRecordingPositions() { }

    public List<Vector3> GetRecordedPositions() => [];

    public void StopRecordingPositions() { }

    // Looks

    public void SetBallSprite(string spriteName) { }

    /// <summary>Attaches a copy of an effect to the ball and starts it.</summary>
    public Node? StartBallTrail(Template fx) => null;

    /// <summary>Starts an effect that hangs on the ball already; null when it is running.</summary>
    public Node? StartBallTrail(Node fx) => null;

    public void StopBallTrailEmission(Node fx) { }

    public void EnableTrailRenderer(bool enabled) { }

    public void ActivateExtraFeverBallTrail() { }

    public void StartFeverTrail() { }

    public void StopFeverTrail() { }

    /// <summary>Sets the ball alight, with another fire than its own if one is given.</summary>
    public void EnableRingOfFire(bool enable, Template? ballFXPrefab = null) => ringOfFireEnabled = enable;

    /// <summary>The rainbow ball burns like the ring of fire.</summary>
    public void EnableRainbowBall(bool enable, float effectRadius) => ringOfFireEnabled = enable;

    /// <param name="simulationRadius">The ball's radius in the guide, in world units.</param>
    public void EnableSuperSlime(bool enable, float slimeRadius, float simulationRadius)
    {
        slimeEnabled = enable;
        slimeSimulationRadius = simulationRadius;
    }

    public void ScaleEffectSprite(Node? effectObject, float radius) { }

    public void AdjustBallLayering() { }

    public void UpdateEffectZPosition(Node effectTransform) { }

    public void DetachTrailsFromBall() { }

    internal void RaiseLeftScreen() => OnBallLeftScreen?.Invoke();

    internal void RaiseStuckTimeout() => OnBallStuckTimeout?.Invoke();
}
