namespace Zonkle.Physics;

/// <summary>
/// The shapes of one simulation and the forces on them. Every pass goes through the shapes in the order in
/// which they were added: that order decides which of two simultaneous contacts wins.
/// </summary>
public sealed partial class PhysWorld : PhysShapeContainer
{
    private static int _lastRun;

    private readonly List<PhysShape> _shapes = [];
    private readonly ShapeBoxes _boxes = new();
    private readonly OrderedDictionary<string, DromVector2> _forces = [];
    private readonly List<CollisionInfo> _collisionInfoList = [];
    private int _run = Interlocked.Increment(ref _lastRun);

    /// <summary>
    /// Raised when two shapes touch that did not touch in the previous step, with the moving circle, the other shape
    /// and the strength of the impact. For sounds.
    /// </summary>
    public event Action<PhysShape, PhysShape, float>? NewContact;

    /// <summary>Draws a segment. While set, every step draws the outlines of circles and polygons.</summary>
    public Action<DromVector2, DromVector2>? DebugLine { get; set; }

    /// <summary>Steps since the world was created or reset.</summary>
    public int physicsFrame { get; private set; }

    public void Reset()
    {
        _shapes.Clear();
        _boxes.MarkStale();
        _forces.Clear();
        _collisions.Clear();
        _lineCollisions.Clear();
        _collisionInfoList.Clear();
        _inOneBallUpdate = false;
        physicsFrame = 0;
        _run = Interlocked.Increment(ref _lastRun);
    }

    /// <summary>Sets a named acceleration that acts on every active dynamic shape.</summary>
    public void SetForce(string name, DromVector2 v) => _forces[name] = v;

    public DromVector2 GetForce(string name) => _forces.GetValueOrDefault(name);

    public void RemoveForce(string name) => _forces.Remove(name);

    public void AddShape(PhysShape? shape)
    {
        if (shape == null)
            return;
        _shapes.Add(shape);
        _boxes.MarkStale();
        shape.SetShapeContainer(this);
        shape.EnterRun(_run);
    }

    public void RemoveShape(PhysShape? shape)
    {
        if (shape == null)
            return;
        _shapes.Remove(shape);
        _boxes.MarkStale();
        shape.SetShapeContainer(null);
    }

    public PhysShapeCircle CreateShape_Circle(bool resolvable)
    {
        var circle = new PhysShapeCircle(this, resolvable);
        AddShape(circle);
        return circle;
    }

    public PhysShapeLine CreateShape_Line(bool resolvable)
    {
        var line = new PhysShapeLine(this, resolvable);
        AddShape(line);
        return line;
    }

    public PhysShapePoly CreateShape_Poly(bool resolvable, int numPoints)
    {
        var poly = new PhysShapePoly(this, resolvable, numPoints);
        AddShape(poly);
        return poly;
    }

    public void EnableMovement(PhysShape shape) => shape.mUseInfluences = true;

    public void DisableMovement(PhysShape shape) => shape.mUseInfluences = false;

    public IReadOnlyList<PhysShape> GetActiveShapes() => _shapes;

    /// <summary>The contacts reported in the latest step.</summary>
    public IReadOnlyList<CollisionInfo> GetCollisionInfoList() => _collisionInfoList;

    public void HandleCollision(PhysShape collider, PhysShape collidee, float impactParameter)
    {
        if (_inOneBallUpdate)
            return;
        RespondIfNewCollision(collider, collidee, impactParameter);

        bool colliderIsBall = IsBall(collider);
        bool isHandled = colliderIsBall || IsBall(collidee)
            || collider.mUserdata is { CanHandleCollisions: true }
            || collidee.mUserdata is { CanHandleCollisions: true };
        if (!isHandled)
            return;

        PhysShape ballSide = colliderIsBall ? collider : collidee;
        PhysShape otherSide = colliderIsBall ? collidee : collider;
        // Between two objects of which neither is a ball, a line or polygon can stand on the ball's side.
        if (ballSide is PhysShapeCircle ball)
            _collisionInfoList.Add(new CollisionInfo(ball, otherSide));
        otherSide.mUserdata?.OnCollision(ballSide);
        ballSide.mUserdata?.OnCollision(otherSide);
    }

    private static bool IsBall(PhysShape shape) =>
        shape is PhysShapeCircle && shape.mUseInfluences && shape.mUserdata is null or { IsBall: true };

    private void RespondIfNewCollision(PhysShape collider, PhysShape collidee, float impactParameter)
    {
        int last = collidee.GetPhysicsFrameLastCollidedWith(collider);
        if (last == -1 || last < physicsFrame - 1)
            NewContact?.Invoke(collider, collidee, impactParameter);
        collider.RegisterCollisionWith(collidee, physicsFrame);
        collidee.RegisterCollisionWith(collider, physicsFrame);
    }
}
