namespace Zonkle.Game.Board.Cannon;

/// <summary>The aiming guide: each frame the shot is simulated with the board's real shapes.</summary>
public sealed partial class Shooter
{
    /// <summary>Seconds of flight and contacts that the guide shows.</summary>
    [Within(0, 100)]
    public float defaultTrailTimeLimit = 2f;

    [Within(1, 1000)]
    public int defaultTrailMaxCollisions = 1;

    [Within(0, 100)]
    public float superGuideTrailTimeLimit = 6f;

    [Within(1, 1000)]
    public int superGuideTrailMaxCollisions = 2;

    [Within(0, 100)]
    public float evilOrvikTrailTimeLimit = 9f;

    [Within(1, 1000)]
    public int evilOrvikTrailMaxCollisions = 3;

    [Within(0, 100)]
    public float torvaningTrailTimeLimit = 25f;

    [Within(1, 1000)]
    public int torvaningTrailMaxCollisions = 100;

    [Within(0, 100)]
    public float goodGrimbulTrailTimeLimit = 9f;

    [Within(1, 1000)]
    public int goodGrimbulTrailMaxCollisions = 3;

    public Color guideHitColor = Color.FromUnit(1f, 1f, 1f, 0.5f);

    /// <summary>Marks where the ball's centre is at the guide's last contact.</summary>
    public Node? guideHitObject;

    public Node? guideHitSlimeFX;

    private readonly List<DromVector2> _simulationPathStorage = [];
    private readonly List<DromVector2> _collisionPoints = [];

    /// <summary>The guide: the ball's centre at every step of the physics.</summary>
    public List<DromVector2> GetSimulationPath() => _simulationPathStorage;

    /// <summary>The ball's centre at each contact of the guide.</summary>
    public List<DromVector2> GetCollisionPoints() => _collisionPoints;

    public void SetGuideHitObjectInvisible(bool value) { }

    /// <summary>Gives the marker another sprite; "" gives it back its own.</summary>
    public void SetGuideHitSprite(string spriteName) { }

    public void SetGuideHitScale(Vector3 scale) { }

    /// <summary>Flies a ball from where it stands against the board's shapes and puts everything back.</summary>
    public void SimulateOneBall(Node? oneBall, Vector3 fireDirection, float deltaT, float totalTime, int maxCollisions, List<DromVector2> collisionPoints,
        HashSet<IPhysOwner?> collisionObjectSet, ref int slidePegCount, bool shouldFollowSlides, List<DromVector2>? resultFrames) { }
}
