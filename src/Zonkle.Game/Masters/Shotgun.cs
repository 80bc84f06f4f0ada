/*
 * Replaces the cannon's single ball with a fan of small ones. When the power holds for a shot,
 * OnShotSetup swaps the cannon's ball settings, spawns the balls at the muzzle and makes itself
 * the cannon's load. OnUpdate then turns them on an ellipse until Launch or Unload ends the wait;
 * isSpinning marks that wait and gates the animation, the guide and a second loading.
 * FiringPosition and Turned serve both the guide's simulation and the launch, so a change to
 * either reaches both.
 */
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>Small balls that look like bees spin before the cannon's mouth and leave it together in a fan.</summary>
public sealed class Shotgun : MasterPower, ICannonLoad
{
    private const int HitEffects = 10;

    // Settings

    public Color guideStartColor = Color.White;
    public Color guideEndColor = Color.White;
    /// <summary>
    /// Each simulated path is cut where its next step would pass this length, and the longer of the
    /// two is then drawn out to it.
    /// </summary>
    public float guideLength = 10f;
    public float guideZCoordinate = 0.1f;

    /// <summary>Corners of the fan in its texture.</summary>
    public Vector2 guideUvTopLeft = new(0f, 1f);
    public Vector2 guideUvTopRight = new(1f, 1f);
    public Vector2 guideUvBottomLeft = new(0f, 0f);
    public Vector2 guideUvBottomRight = new(1f, 0f);

    /// <summary>The cannon's ball while the power works.</summary>
    public Template shotgunBallTemplate = null!;

    /// <summary>
    /// Keep this steady while a fan waits: Turned divides the angle by it, but FiringPosition
    /// counts the balls already spawned.
    /// </summary>
    [Within(1, 20)] public int numBallsToShoot = 4;

    /// <summary>Share of the usual ball's size.</summary>
    [Within(0.1, 2)] public float shotgunBallScale = 0.6f;

    /// <summary>From the first ball to the last.</summary>
    [Within(0, 180)] public float fireRangeInDegrees = 30f;

    /// <summary>The distance between two balls that leave the muzzle.</summary>
    [Within(0, 2)] public float cannonBallSpacing = 0.1f;

    /// <summary>Seconds of a turn, half the width and height of its ellipse, and the balls' size on it.</summary>
    [Within(0.05, 20)] public float spinAnimationDuration = 2f;
    public float spinAnimationWidth = 0.7f;
    public float spinAnimationHeight = 0.2f;
    public float spinAnimationMinScale = 0.7f;
    public float spinAnimationMaxScale = 1.1f;

    /// <summary>Hits that a small ball deals to what it touches, on top of the touch itself.</summary>
    public ExtraHitParams extraHitParams = new();

    public Template? ballTrailTemplate;

    // State

    private readonly List<Ball> _balls = [];
    private readonly HashSet<Peg> _pegsWithPollen = [];
    private readonly List<DromVector2> _leftPath = [];
    private readonly List<DromVector2> _rightPath = [];
    private readonly List<DromVector2> _collisionPoints = [];
    private readonly HashSet<IPhysOwner?> _collisionObjectSet = [];
    private Template _originalBallTemplate = null!;
    private float _originalGraphicSize;
    private float _originalColliderSize;
    /// <summary>
    /// True while the cannon carries the small-ball settings; the three saved values above are
    /// filled on the change to true and read on the way back.
    /// </summary>
    private bool _isTemplateSet;

    public IReadOnlyList<Ball> balls => _balls;

    /// <summary>The balls wait in the cannon.</summary>
    public bool isSpinning { get; private set; }

    private static Shooter Cannon => Managers.objectRegistry.primaryShooter;

    // Life cycle

    public override void OnStart()
    {
        Managers.pegManager.OnPegTouched += OnPegTouched;
        Managers.feverManager.OnFeverModeChanged += OnFeverModeChanged;
    }

    public override void OnUpdate()
    {
        if (isSpinning) Spin();
    }

    private void Spin()
    {
        for (int i = 0; i < _balls.Count; i++)
        {
            // A destroyed ball leaves its place empty, because the count still includes it and the
            // others keep their distance. Four balls stand a quarter turn apart.
            if (_balls[i].Alive() is not { } ball) continue;
            (float sin, float cos) = MathF.SinCos(2f * MathF.PI * ((float)i / _balls.Count + Clock.Phase(spinAnimationDuration)));
            ball.Node.LocalPosition = new Vector3(spinAnimationWidth * cos, spinAnimationHeight * sin, 0.1f * sin);
            float size = spinAnimationMaxScale - (0.5f * sin + 1f) * (spinAnimationMaxScale - spinAnimationMinScale);
            ball.Node.LocalScale = new Vector3(BallScale * size);
            Face(ball, sin);
        }
    }

    public override void OnDestroy()
    {
        // At shutdown the managers may be gone already, and then there is nothing to unsubscribe
        // from.
        if (!Managers.InstanceInitialized()) return;
        Managers.pegManager.OnPegTouched -= OnPegTouched;
        Managers.feverManager.OnFeverModeChanged -= OnFeverModeChanged;
    }

    // Arming: a fan has no single end that the guide could mark

    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider) => Cannon.SetGuideHitObjectInvisible(true);

    public override void DeactivatePower() => Cannon.SetGuideHitObjectInvisible(false);

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        // This must precede the spawning below, which takes the template and sizes from the
        // cannon. In a shot without the power it puts the usual ones back.
        UseSmallBalls(_activeDuringThisShot);
        if (!_activeDuringThisShot || isSpinning) return;
        Shooter cannon = Cannon;
        // The ball in the cannon may be of the usual size, loaded before the power was lent.
        cannon.SpawnNextBall(null, null, false);
        _balls.Clear();
        for (int i = 0; i < numBallsToShoot; i++)
        {
            // The cannon's own next ball becomes the first of the fan, so only the rest are
            // spawned here, as children of the muzzle, and stay switched off until Launch.
            Node node = i == 0 ? cannon.nextBall! : cannon.SpawnBall(cannon.firePoint.Position, cannon.firePoint);
            var ball = node.Require<Ball>();
            if (i > 0) ball.ForceToggleState(false, Managers.physLibManager.world);
            _balls.Add(ball);
        }
        isSpinning = true;
        // They are drawn once before the next update.
        Spin();
        cannon.load = this;
        Managers.objectPoolManager.SetPoolSize(ObjectPoolManager.PoolType.PegPollen, HitEffects);
    }

    public override void OnShotEnd()
    {
        base.OnShotEnd();
        _pegsWithPollen.Clear();
        // A fan that still waits keeps its list, since Launch needs it; after a launch the
        // references are dropped.
        if (!isSpinning) _balls.Clear();
        // Settling the size now lets a ball loaded for the next shot already have the right one.
        UseSmallBalls(WillBeActiveDuringNextShot());
    }

    /// <summary>
    /// The new mode doesn't matter: a change in either direction brings the usual ball back.
    /// </summary>
    private void OnFeverModeChanged(FeverManager.Mode mode) => UseSmallBalls(false);

    private void UseSmallBalls(bool isSmall)
    {
        // Without this check a second call with true would save the small values as the originals
        // and shrink them again, from 0.6 to 0.36 of the usual size. It also keeps an early false
        // from restoring values never saved.
        if (isSmall == _isTemplateSet) return;
        _isTemplateSet = isSmall;
        Shooter cannon = Cannon;
        if (isSmall) (_originalBallTemplate, _originalGraphicSize, _originalColliderSize) = (cannon.ballPrefab, cannon.ballGraphicsScale, cannon.ballColliderSize);
        cannon.ballPrefab = isSmall ? shotgunBallTemplate : _originalBallTemplate;
        cannon.ballGraphicsScale = _originalGraphicSize * (isSmall ? shotgunBallScale : 1f);
        cannon.ballColliderSize = _originalColliderSize * (isSmall ? shotgunBallScale : 1f);
        Managers.pegManager.isPulseFxEnabled = !isSmall;
    }

    // The load

    public void Launch(Vector3 direction)
    {
        // Cleared first, so that no later update pulls the flying balls back onto the ellipse.
        isSpinning = false;
        for (int i = 0; i < _balls.Count; i++)
        {
            Ball ball = _balls[i];
            ball.Node.LocalPosition = FiringPosition(i);
            ball.Node.LocalScale = new Vector3(BallScale);
            // No world is given yet: the balls enter the physics below, after the whole fan stands
            // in its firing places.
            ball.ForceToggleState(true, null);
            ball.MarkDirty();
        }
        PhysLibManager physics = Managers.physLibManager;
        if (Managers.boardManager.canShoot || physics.world is null) physics.SetupWorld(true);
        else foreach (Ball ball in _balls) ball.AddPhysicsToWorld(physics.world);
        for (int i = 0; i < _balls.Count; i++)
        {
            Ball ball = _balls[i];
            Vector3 way = Turned(direction, i);
            Face(ball, way.X);
            // Each pass has its own ball variable, so each handler turns and reads the ball it was
            // added to.
            ball.OnBallCollision += other =>
            {
                if (other.GetUserData() is ZonklePhysicsComponent thing) extraHitParams.HitPhysicsObject(thing);
                Face(ball, ball.GetPhysShape()?.GetVelocity().x ?? 0f);
            };
            if (ballTrailTemplate is not null) ball.StartBallTrail(ballTrailTemplate);
            Cannon.ShootBall(ball.Node, ball, way);
            foreach (SpriteRenderer picture in ball.Node.GetAllBelow<SpriteRenderer>(includeInactive: true)) picture.Enabled = true;
        }
    }

    public void Unload()
    {
        // Clearing the flag also allows the next OnShotSetup to load a new fan.
        isSpinning = false;
        foreach (Ball ball in _balls) Host.Destroy(ball.Node);
        _balls.Clear();
    }

    public void DrawGuide(GuideRenderer guide) => guide.DrawShotgunGuide(this);

    /// <summary>The paths of the two outer balls.</summary>
    public void GetGuideSimulationPaths(out List<DromVector2>? leftPath, out List<DromVector2>? rightPath)
    {
        // Callers get the same two lists each time, and the next simulation overwrites them. If
        // the check below returns early, they still hold the last simulated paths.
        leftPath = _leftPath;
        rightPath = _rightPath;
        if (!isSpinning || _balls.Count == 0 || !Managers.boardManager.canShoot || Managers.physLibManager.paused) return;
        float left = Simulate(0, _leftPath), right = Simulate(_balls.Count - 1, _rightPath);
        // Only the longer path grows. With lengths 4 and 7 and a guide of 10, the second gains 3
        // and the first ends where it was.
        Lengthen(right >= left ? _rightPath : _leftPath, MathF.Max(left, right));
    }

    /// <summary>Flies the waiting ball in the direction of another, and answers the length of its way.</summary>
    private float Simulate(int index, List<DromVector2> path)
    {
        path.Clear();
        _collisionPoints.Clear();
        _collisionObjectSet.Clear();
        Shooter cannon = Cannon;
        Node ball = _balls[0].Node;
        // The borrowed ball is still turning on its ellipse, so its place is put back after the
        // simulation.
        Vector3 place = ball.LocalPosition;
        ball.LocalPosition = FiringPosition(index);
        int slides = 0;
        cannon.SimulateOneBall(ball, Turned(cannon.GetFireDirection(false), index), Clock.FixedDelta * Managers.physLibManager.timeStepMultiplier,
            cannon.defaultTrailTimeLimit, cannon.defaultTrailMaxCollisions, _collisionPoints, _collisionObjectSet, ref slides, false, path);
        ball.LocalPosition = place;
        float length = 0f;
        for (int i = 1; i < path.Count; i++)
        {
            float step = (path[i] - path[i - 1]).Magnitude();
            // The step that would overshoot is dropped whole. Steps of 4, 4 and 4 with a guide of
            // 10 leave 8, and Lengthen can add the missing 2.
            if (length + step > guideLength)
            {
                path.RemoveRange(i, path.Count - i);
                break;
            }
            length += step;
        }
        return length;
    }

    private void Lengthen(List<DromVector2> path, float length)
    {
        // One point alone gives no direction to go on in.
        if (path.Count < 2 || length >= guideLength) return;
        // A contact may lie a hair behind the step before it, and would turn the fan round.
        DromVector2 way = path.Count > 2 ? path[^2] - path[^3] : path[^1] - path[^2];
        path.Add(path[^1] + way.Normalize() * (guideLength - length));
    }

    // Small answers

    private float BallScale => Cannon.ballGraphicsScale / Cannon.Node.LocalScale.X;

    /// <summary>
    /// Centres the row on the muzzle: four balls at a spacing of 0.1 stand at -0.15, -0.05, 0.05
    /// and 0.15. The small step in z gives each a depth of its own.
    /// </summary>
    private Vector3 FiringPosition(int index) => new((index - (_balls.Count - 1) * 0.5f) * cannonBallSpacing, 0f, 0.001f * index);

    private Vector3 Turned(Vector3 direction, int index)
    {
        // Four balls over 30 degrees turn by -15, -5, 5 and 15. For a shot straight down the first
        // goes left, on the side where FiringPosition puts it.
        float degrees = -fireRangeInDegrees * 0.5f + index * fireRangeInDegrees / Math.Max(1, numBallsToShoot - 1);
        return Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees)));
    }

    /// <summary>A bee looks where it flies.</summary>
    private static void Face(Ball ball, float x)
    {
        // Only the sign of the scale changes, so repeated calls don't alter the size: 0.6 with x
        // at -2 becomes -0.6.
        if (ball.Node.GetBelow<SpriteRenderer>(includeInactive: true) is { } picture)
            picture.Scale = picture.Scale with { X = MathF.CopySign(picture.Scale.X, x) };
    }

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (!_activeDuringThisShot || Managers.boardManager.state != BoardManager.State.ShotInProgress) return;
        // Add comes last, so a peg is marked only when the other conditions hold; it answers false
        // for a repeat, which limits the pollen to once per peg until OnShotEnd clears the set.
        if (toucher?.GetUserData() is not Ball { isFeverBall: false } || !peg.areCollisionsEnabled || !_pegsWithPollen.Add(peg)) return;
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.PegPollen, peg.Node.Position, null, peg.Node);
    }
}
