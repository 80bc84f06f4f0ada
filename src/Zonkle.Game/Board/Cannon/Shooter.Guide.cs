using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Physics;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Cannon;

/// <summary>
/// The aiming guide. Each frame in which the cannon may fire, the loaded ball is flown through a world that is kept for
/// previews, with the board's real shapes and the code that moves real balls. After the shot the guide is used up from its
/// start as the ball flies on.
/// </summary>
public sealed partial class Shooter
{
    /// <summary>The guide shows a slide from this many bricks on.</summary>
    private const int MinSlidePegCount = 2;

    /// <summary>A sliding contact that changes the direction by less than this, as a difference of unit vectors, uses up none of the guide's contacts.</summary>
    private const float SlideTurn = 0.5f;

    private const int MostFramesReserved = 1000;

    // Settings: seconds of flight and contacts that each guide shows

    [Within(0, 100)]
    public float defaultTrailTimeLimit = 2f;

    [Within(1, 1000)]
    public int defaultTrailMaxCollisions = 1;

    [Within(0, 100)]
    public float torvaningTrailTimeLimit = 25f;

    [Within(1, 1000)]
    public int torvaningTrailMaxCollisions = 100;

    public Color guideHitColor = Color.FromUnit(1f, 1f, 1f, 0.5f);

    /// <summary>Marks where the ball's centre is at the guide's last contact.</summary>
    public Node? guideHitObject;

    public Node? guideHitSlimeFX;

    // State

    private readonly List<DromVector2> _simulationPathStorage = [];
    private readonly List<DromVector2> _collisionPoints = [];

    // Enumerates in the order of the contacts: a HashSet keeps the order of adding as long as nothing is removed singly.
    private readonly HashSet<IPhysOwner?> _collisionObjectList = [];
    private List<DromVector2>? _simulationPath;
    private float _guideOffset;
    private float _flownLength;
    private int _slidePegCount;
    private bool _hideGuideHitObject;
    private string _defaultGuideHitSpriteName = "";
    private Vector3 _defaultGuideHitSpriteScale;

    /// <summary>The guide: the ball's centre at every step of the physics.</summary>
    public List<DromVector2> GetSimulationPath() => _splitCannonEnabled ? _splitCannonSimulationPath! : _simulationPathStorage;

    /// <summary>The ball's centre at each contact of the guide.</summary>
    public List<DromVector2> GetCollisionPoints() => _collisionPoints;

    // The marker

    public void SetGuideHitObjectInvisible(bool value) => _hideGuideHitObject = value;

    /// <summary>Gives the marker another sprite; "" gives it back its own, in its own size.</summary>
    public void SetGuideHitSprite(string spriteName)
    {
        if (guideHitObject?.Get<SpriteRenderer>() is not { } marker) return;
        marker.Sprite = string.IsNullOrEmpty(spriteName) ? _defaultGuideHitSpriteName : spriteName;
        if (string.IsNullOrEmpty(spriteName)) marker.Scale = _defaultGuideHitSpriteScale;
    }

    public void SetGuideHitScale(Vector3 scale)
    {
        if (guideHitObject?.Get<SpriteRenderer>() is { } marker) marker.Scale = scale;
    }

    private void RememberGuideHitSprite()
    {
        if (guideHitObject?.Get<SpriteRenderer>() is not { } marker) return;
        _defaultGuideHitSpriteName = marker.Sprite;
        _defaultGuideHitSpriteScale = marker.Scale;
    }

    private void ShowGuideHit(Node? marker)
    {
        if (marker is null) return;
        bool isShown = _collisionPoints.Count > 0 && !_hideGuideHitObject;
        marker.SetActive(isShown);
        if (!isShown) return;
        DromVector2 place = _collisionPoints[^1];
        marker.Position = new Vector3(place.x, place.y, marker.Position.Z);
        marker.LocalScale = new Vector3(1f / Node.LocalScale.X);
        if (marker.Get<SpriteRenderer>() is { } picture) picture.Color = guideHitColor;
    }

    // Each frame

    private void UpdateGuide()
    {
        bool canShoot = Managers.boardManager.canShoot;
        if (canShoot && Managers.objectRegistry.activeShooter == this)
        {
            RefineAim();
            SimulateGuide();
        }
        else
        {
            guideHitObject?.SetActive(false);
            splitCannonGuideHitObject?.SetActive(false);
        }
        if (_simulationPath is null) return;
        if (canShoot && nextBall.Alive() is null) _simulationPath.Clear();
        if (_guideRenderer is null) return;
        _guideRenderer.DrawGuideForPath(new GuidePath(_simulationPath, _collisionPoints, _guideOffset, _flownLength, _slidePegCount >= MinSlidePegCount));
        _guideOffset -= _guideRenderer.motionSpeed;
        if (_splitCannonSimulationPath is not null) DrawSplitCannonGuide(_guideRenderer, _splitCannonSimulationPath);
    }

    private void SimulateGuide()
    {
        _flownLength = 0f;
        (float time, int collisions, bool followsSlides) = ChooseLimits();
        if (_splitCannonEnabled)
        {
            _splitCannonSimulationPath = UpdateSimulationPath(true, collisions, time, followsSlides, ref _splitCannonSlidePegCount);
        }
        else if (load is not null)
        {
            // The load draws paths of its own; the last path of a single ball would show through.
            _simulationPath?.Clear();
            if (_guideRenderer is not null) load.DrawGuide(_guideRenderer);
        }
        else
        {
            _simulationPath = UpdateSimulationPath(false, collisions, time, followsSlides, ref _slidePegCount);
        }
    }

    private (float Time, int Collisions, bool FollowsSlides) ChooseLimits()
    {
        if (Managers.boardManager.showExtendedGuideTrail || Preferences.Should(Preferences.showFullGuide))
            return (torvaningTrailTimeLimit, torvaningTrailMaxCollisions, true);
        if (Managers.masterPowersManager.superGuide?.reach is { } reach) return (reach.Seconds, reach.Contacts, true);
        return (defaultTrailTimeLimit, defaultTrailMaxCollisions, false);
    }

    public List<DromVector2> UpdateSimulationPath(bool isSplitCannonBall, int maxCollisions, float maxTime, bool shouldFollowSlides, ref int slidePegCount)
    {
        _collisionPoints.Clear();
        _collisionObjectList.Clear();
        List<DromVector2> path = isSplitCannonBall ? _splitCannonSimulationPath! : _simulationPathStorage;
        path.Clear();
        float dt = Clock.FixedDelta * Managers.physLibManager.defaultTimeStepMultiplier;
        SimulateOneBall(isSplitCannonBall, dt, maxTime, maxCollisions, _collisionPoints, _collisionObjectList, ref slidePegCount, shouldFollowSlides, path);
        if (_collisionPoints.Count == maxCollisions) path.Add(_collisionPoints[^1]);
        ShowGuideHit(isSplitCannonBall ? splitCannonGuideHitObject : guideHitObject);
        return path;
    }

    /// <summary>During a shot the guide loses its first step with every step of the physics, and its dashes stay where they are.</summary>
    private void ConsumeGuide()
    {
        if (Managers.boardManager.canShoot || Managers.physLibManager.paused) return;
        if (_simulationPath is [var here, var next, ..]) _flownLength += (next - here).Magnitude();
        Consume(_simulationPath, ref _guideOffset);
        Consume(_splitCannonSimulationPath, ref _splitCannonGuideOffset);

        static void Consume(List<DromVector2>? path, ref float offset)
        {
            if (path is null || path.Count == 0) return;
            offset = path.Count == 1 ? 0f : offset + (path[1] - path[0]).Magnitude();
            path.RemoveAt(0);
        }
    }

    // The flight

    /// <summary>Flies the main or the split cannon's ball along its barrel.</summary>
    public void SimulateOneBall(bool isSplitCannonBall, float deltaT, float totalTime, int maxCollisions, List<DromVector2> collisionPoints,
        HashSet<IPhysOwner?> collisionObjectSet, ref int slidePegCount, bool shouldFollowSlides, List<DromVector2>? resultFrames) =>
        SimulateOneBall(isSplitCannonBall ? _splitCannonBall : nextBall, GetFireDirection(isSplitCannonBall), deltaT, totalTime, maxCollisions,
            collisionPoints, collisionObjectSet, ref slidePegCount, shouldFollowSlides, resultFrames);

    /// <summary>Flies a ball from where it stands against the board's shapes and puts everything back.</summary>
    /// <param name="oneBall">Without one, or without its physics, nothing is simulated.</param>
    /// <param name="fireDirection">A unit vector.</param>
    /// <param name="deltaT">Seconds in a step.</param>
    /// <param name="totalTime">Seconds after which the flight ends.</param>
    /// <param name="maxCollisions">Contacts after which it ends.</param>
    /// <param name="collisionPoints">Receives the ball's centre at each contact, if the way is recorded.</param>
    /// <param name="collisionObjectSet">Receives the owner of everything that was touched, in that order.</param>
    /// <param name="slidePegCount">Receives the number of bricks that the ball slid along; 0 without a power that shows slides.</param>
    /// <param name="shouldFollowSlides">Contacts that only continue a slide don't count.</param>
    /// <param name="resultFrames">Receives the ball's centre at each step; null records no way.</param>
    public void SimulateOneBall(Node? oneBall, Vector3 fireDirection, float deltaT, float totalTime, int maxCollisions, List<DromVector2> collisionPoints,
        HashSet<IPhysOwner?> collisionObjectSet, ref int slidePegCount, bool shouldFollowSlides, List<DromVector2>? resultFrames)
    {
        slidePegCount = 0;
        if (oneBall.Alive()?.Get<Ball>() is not { } ball) return;
        bool isSlimed = ball.slimeEnabled;

        PhysLibManager physLib = Managers.physLibManager;
        ball.MarkDirty();
        physLib.SetupWorld(false);
        PhysWorld world = physLib.world!;
        AddShooterCatchersToSimulation(world);
        if (ball.GetPhysShape() is not PhysShapeCircle shape)
        {
            physLib.TeardownWorld(true);
            return;
        }
        shape.SetVelocity(fireDirection.X * ballVelocity, fireDirection.Y * ballVelocity);
        float radius = shape.GetRadius();
        if (isSlimed) shape.SetRadius(ball.slimeSimulationRadius);
        resultFrames?.EnsureCapacity(Math.Min((int)(totalTime / deltaT), MostFramesReserved));

        float floorY = Managers.boardManager.floorY;
        float elapsed = 0f;
        int collisions = 0;
        int touchedBefore = 0;
        int slideSteps = 0;
        DromVector2 velocityBefore = shape.GetVelocity();
        while (elapsed <= totalTime && collisions < maxCollisions)
        {
            resultFrames?.Add(shape.GetPos());
            bool isStopped = false;
            if (world.UpdateOneBall(deltaT, shape, out DromVector2 firstContact, collisionObjectSet))
            {
                bool isSliding = shape.IsSliding();
                // A raised cannon's mouth may lie on a brick, which the ball hits and leaves at once.
                bool hasLeftMouth = elapsed > 0f;
                if (hasLeftMouth && (!isSliding || !shouldFollowSlides
                    || (shape.GetVelocity().Normalize() - velocityBefore.Normalize()).Magnitude() >= SlideTurn)) collisions++;
                if (hasLeftMouth && resultFrames is not null)
                {
                    collisionPoints.Add(firstContact);
                    if (firstContact != resultFrames[^1]) resultFrames.Add(firstContact);
                }
                if (isSliding && collisionObjectSet.Count > touchedBefore) slideSteps++;
                isStopped = HoldsStopper(collisionObjectSet, ball);
                touchedBefore = collisionObjectSet.Count;
            }
            velocityBefore = shape.GetVelocity();
            if (isStopped) break;
            elapsed += deltaT;
            if (shape.GetYPos() < floorY) break;
        }

        slidePegCount = CountSlidePegs(collisionObjectSet, slideSteps);
        if (isSlimed) shape.SetRadius(radius);
        physLib.TeardownWorld(true);
    }

    /// <summary>Whether the ball touched something that takes it in or burns it, so that nobody can tell how it goes on.</summary>
    private static bool HoldsStopper(HashSet<IPhysOwner?> touched, Ball ball)
    {
        foreach (IPhysOwner? owner in touched)
            if (owner is Shooter || (owner is ZonklePhysicsComponent element && element.EndsGuide(ball))) return true;
        return false;
    }

    private int CountSlidePegs(HashSet<IPhysOwner?> touched, int slideSteps)
    {
        if (Managers.masterPowersManager.superGuide?.reach.ShowsSlides != true) return 0;
        int pegs = 0;
        foreach (IPhysOwner? owner in touched)
            if (owner is Peg { isIndestructible: false }) pegs++;
        return Math.Min(pegs, slideSteps);
    }
}
