using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Physics;

/// <summary>
/// The base of everything on a board that balls can touch. It owns a shape, puts it into each new world, rebuilds it
/// when marked dirty, and hears of its contacts.
/// </summary>
public abstract class ZonklePhysicsComponent : ZonkleSerializable, IPhysOwner
{
    /// <summary>As many hits as it takes: an egg hatches, a barrel explodes, a beacon goes out at once.</summary>
    public const int AllHits = int.MaxValue;

    /// <summary>The same, but a beacon that burns for ever burns on.</summary>
    public const int AllCountedHits = AllHits - 1;

    private Vector3 _lastPosition;

    // Settings

    public bool collideableByDefault = true;

    /// <summary>Shrinks this object's circle for explosions and other area effects, in world units.</summary>
    public float radiusReductionForAreaEffects;

    /// <summary>Contacts of this object are reported even when neither side is a ball.</summary>
    public bool canHandleCollisions;

    // State

    protected PhysShape? _physShape;
    protected bool _physicsDirty = true;

    /// <summary>Off until the object is created: what a level still hides must not get into the world.</summary>
    protected bool _collisionsEnabled;

    /// <summary>Moved by animation or scripts: the shape gets the speed that its object shows.</summary>
    public bool IsMoving { get; private set; }

    public bool areCollisionsEnabled => _collisionsEnabled;

    /// <summary>Set by warps while they hold the object.</summary>
    public bool isInWarp { get; set; }

    protected Vector3 lastPosition => _lastPosition;

    /// <summary>Whether the world treats this object's contacts as a ball's.</summary>
    public virtual bool IsBall => false;

    /// <summary>Decides how its contacts sound.</summary>
    public virtual ContactKind contactKind => ContactKind.None;

    public bool CanHandleCollisions => canHandleCollisions;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        if (Managers.InstanceInitialized()) Managers.physLibManager.Register(this);
        _collisionsEnabled = collideableByDefault;
    }

    public override void OnUpdate()
    {
        Vector3 position = Node.Position;
        if (IsMoving && _physShape is not null && !Managers.physLibManager.paused)
        {
            float reciprocal = Managers.physLibManager.timeStepModifierReciprocal;
            _physShape.SetVelocity((position.X - _lastPosition.X) * reciprocal, (position.Y - _lastPosition.Y) * reciprocal);
        }
        _lastPosition = position;
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (!Managers.InstanceInitialized()) return;
        if (Managers.physLibManager.world is { } world) RemoveShape(world);
        _physShape = null;
        Managers.physLibManager.Unregister(this);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        _physShape?.SetPos(Node.Position.X, Node.Position.Y);
        MarkDirty();
    }

    // Collisions

    /// <summary>Makes or reuses the shape, sets it up and adds it to the world.</summary>
    public virtual void CreatePhysicsObject(PhysWorld world) { }

    /// <summary>A contact, with the other side's shape; none when an area effect touched the object.</summary>
    public virtual void OnCollision(PhysShape? other) { }

    public virtual void OnAreaEffect() => OnCollision(null);

    /// <summary>Takes hits from a ball, a blast or a power; true if they did anything. Fire puts out no fire.</summary>
    public virtual bool TakeHits(int count, bool byFire = false) => false;

    /// <summary>A ball that touches this did something useful: it isn't stuck.</summary>
    public virtual bool CountsAsTouch => false;

    /// <summary>The guide ends here, since nobody can tell how the ball goes on.</summary>
    public virtual bool EndsGuide(Ball ball) => false;

    public void Toggle(PhysWorld? world) => ForceToggleState(!_collisionsEnabled, world);

    /// <summary>Lets balls touch it, or fly through it. Things that look different then override this.</summary>
    public virtual void ForceToggleState(bool state, PhysWorld? world) => SetCollisionsEnabled(state, world);

    /// <summary>Balls fly through it, or no longer do, and nobody sees a difference.</summary>
    public void ToggleCollisionsEnabled(PhysWorld? world) => SetCollisionsEnabled(!_collisionsEnabled, world);

    // Shape

    public PhysShape? GetPhysShape() => _physShape;

    public void SetPhysShape(PhysShape? shape) => _physShape = shape;

    public void AddPhysicsToWorld(PhysWorld world)
    {
        if (!_collisionsEnabled) return;
        if (_physShape is not null && !_physicsDirty) world.AddShape(_physShape);
        else CreatePhysicsObject(world);
        _physicsDirty = false;
    }

    public void AddShapeIfCollisionsEnabled(PhysWorld world)
    {
        if (_collisionsEnabled && _physShape is not null) world.AddShape(_physShape);
    }

    public void RemoveShape(PhysWorld world)
    {
        if (_physShape is not null) world.RemoveShape(_physShape);
    }

    /// <summary>Takes the object out of play for good; its picture stays.</summary>
    public void RemovePhysicsObject()
    {
        if (Managers.physLibManager.world is { } world) RemoveShape(world);
        _physShape = null;
        // A mover marks all that it carries as dirty, which would put the shape back.
        _collisionsEnabled = false;
        Managers.physLibManager.Unregister(this);
    }

    /// <summary>The shape no longer fits its object: rebuilt at once during a shot, else with the next world.</summary>
    public void MarkDirty()
    {
        _physicsDirty = true;
        if (!Managers.InstanceInitialized() || Managers.boardManager.state != BoardManager.State.ShotInProgress) return;
        if (Managers.physLibManager.world is not { } world) return;
        RemoveShape(world);
        if (_collisionsEnabled) AddPhysicsToWorld(world);
    }

    public void SetMoving(bool moving)
    {
        IsMoving = moving;
        ResetLastPosition();
    }

    public void ResetLastPosition() => _lastPosition = Node.Position;

    public void PushPhysicsStateToObject()
    {
        if (_physShape is null) return;
        Node.Position = new Vector3(_physShape.GetXPos(), _physShape.GetYPos(), Node.Position.Z);
    }

    /// <summary>Stands something round upright, also in a group that is mirrored from top to bottom.</summary>
    protected void SetupDefaultRotation()
    {
        if (Node.WorldScale.Y < 0f) Node.LocalScale *= new Vector3(-1f, 1f, 1f);
        StandUpright();
    }

    /// <summary>Stands the object upright, however its group is turned.</summary>
    protected void StandUpright()
    {
        Vector3 up = Node.Up, group = Node.Parent?.WorldScale ?? Vector3.One;
        float lean = MathF.Atan2(-up.X, up.Y) * (180f / MathF.PI);
        // A group that has shrunk to nothing points nowhere.
        if (float.IsNaN(lean)) return;
        // In a mirrored group everything turns the other way.
        Node.LocalAngle += group.X * group.Y < 0f ? lean : -lean;
    }

    /// <summary>Puts the circle of something round and fixed to where it stands. True when the circle is new, so that its material must still be set.</summary>
    protected bool PlaceCircle(PhysWorld world, out PhysShapeCircle circle)
    {
        // The collider only carries the radius.
        SphereCollider collider = Node.Require<SphereCollider>();
        collider.Enabled = false;
        return PlaceCircle(world, collider.WorldRadius, out circle);
    }

    /// <summary>The same where the rules give the radius.</summary>
    protected bool PlaceCircle(PhysWorld world, float radius, out PhysShapeCircle circle)
    {
        bool isNew = _physShape is null;
        if (isNew)
        {
            _physShape = circle = world.CreateShape_Circle(false);
            circle.SetUserData(this);
            circle.SetRadius(radius);
        }
        else
        {
            AddShapeIfCollisionsEnabled(world);
        }
        circle = (PhysShapeCircle)_physShape!;
        circle.SetPos(Node.Position.X, Node.Position.Y);
        return isNew;
    }

    /// <summary>Places a polygon where the object stands. Its corners are in the object's own measures, and the last repeats the first.</summary>
    protected void PlaceOutline(PhysWorld world, ReadOnlySpan<Vector3> outline)
    {
        if (_physShape is PhysShapePoly poly)
        {
            world.AddShape(poly);
            poly.ClearPoints();
        }
        else
        {
            _physShape = poly = world.CreateShape_Poly(false, outline.Length);
            // Before the points: each edge copies its owner when it is made.
            poly.SetUserData(this);
        }
        // The polygon stands where its object stands: blasts measure their distance to it.
        Matrix4x4 toWorld = Node.ToWorld;
        poly.ActualSetPos(toWorld.Translation.X, toWorld.Translation.Y);
        foreach (Vector3 corner in outline)
        {
            Vector3 offset = Vector3.TransformNormal(corner, toWorld);
            poly.AddPoint(offset.X, offset.Y);
        }
        if (!poly.EnsureOutward(true)) poly.InitFromPoints(true);
    }

    protected void PlaceBox(PhysWorld world, Vector2 size)
    {
        Vector2 half = size * 0.5f;
        PlaceOutline(world, [new(-half.X, half.Y, 0f), new(half.X, half.Y, 0f), new(half.X, -half.Y, 0f), new(-half.X, -half.Y, 0f), new(-half.X, half.Y, 0f)]);
    }

    public static Vector3 DromToMotraVec(DromVector2 vector) => new(vector.x, vector.y, 0f);

    public static DromVector2 MotraToDromVec(Vector3 vector) => new(vector.X, vector.Y);

    private void SetCollisionsEnabled(bool state, PhysWorld? world)
    {
        // A shape that is added twice stays in the world when it is taken out once.
        if (_collisionsEnabled == state) return;
        _collisionsEnabled = state;
        if (world is null) return;
        if (!state) RemoveShape(world);
        // The object was off from the start or has moved since, so its shape must be made anew.
        else if (_physicsDirty) AddPhysicsToWorld(world);
        else AddShapeIfCollisionsEnabled(world);
    }
}
