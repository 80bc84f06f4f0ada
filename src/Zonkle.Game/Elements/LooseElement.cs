using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>
/// What lies loose on the board: it rolls and falls like a ball, keeps the shot open while it moves, and leaves play in
/// the bucket or below the floor. Balls hit it at most four times a second.
/// </summary>
public abstract class LooseElement : ZonklePhysicsComponent
{
    public const int CollisionGroup = 1;
    private const float SecondsBetweenHits = 0.25f;

    /// <summary>Seconds until the physics has surely finished with what leaves it.</summary>
    protected const float RemovalDelay = 0.01f;

    private LockShotWhileMoving? _locker;

    // Settings

    /// <summary>It moves when it is hit; otherwise it stays where it was placed.</summary>
    public bool isDynamicPhysicsObject = true;

    [Within(0, 2)]
    public float restitution = 0.2f;

    [Within(0, 10)]
    public float rolly = 1f;

    /// <summary>Share of the speed lost in a second of sliding.</summary>
    [Within(0, 50)]
    public float slidingDrag = 0.5f;

    /// <summary>A ball's is 1.</summary>
    [Within(0.01, 1000)]
    public float mass = 5f;

    /// <summary>Seconds until a ball's hit counts.</summary>
    public float timeUntilCollisionAllowed;

    // State

    /// <summary>It has left play: nothing can catch or lose it any more.</summary>
    protected abstract bool isOutOfPlay { get; }

    /// <summary>Nobody can tell how a ball goes on from something that gives way.</summary>
    public override bool EndsGuide(Ball ball) => isDynamicPhysicsObject;

    /// <summary>The radius as drawn, in the world.</summary>
    public float GetRadius => Node.Require<SphereCollider>().WorldRadius;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        if (isDynamicPhysicsObject) _locker = Get<LockShotWhileMoving>() ?? Node.Add<LockShotWhileMoving>();
        // An element that balls can't push may still ride on a mover, and would hold up every shot.
        else if (Get<LockShotWhileMoving>() is { } idle) idle.Enabled = false;
    }

    public override void OnFixedUpdate()
    {
        if (isDynamicPhysicsObject) PushPhysicsStateToObject();
    }

    public override void OnUpdate()
    {
        // The base derives a speed from displacement. What rolls has its speed from the physics.
        if (!isDynamicPhysicsObject) base.OnUpdate();
        if (Clock.TimeScale == 0f || isOutOfPlay) return;
        timeUntilCollisionAllowed -= Clock.Delta;
        if (_physShape is { } shape && Managers.objectRegistry.bucket.Alive() is { } bucket && bucket.ContainsPhysShape(shape)) OnCaught(bucket);
        else if (Node.Position.Y < Managers.boardManager.floorY) OnFellOut();
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        _physShape?.SetVelocity(0f, 0f);
    }

    // Actions

    /// <summary>It rolls or falls, or came to rest only just now.</summary>
    public bool IsMotionMovingAverageOverMovementThreshold() => _locker?.IsMotionMovingAverageOverMovementThreshold() == true;

    /// <summary>Puts it to rest somewhere else.</summary>
    public void ResetPosition(Vector3 position)
    {
        Node.Position = position;
        _physShape?.SetPos(position.X, position.Y);
        _physShape?.SetVelocity(0f, 0f);
        _locker?.Release();
    }

    /// <summary>It lies in the bucket. Asked again each frame until it is out of play.</summary>
    protected abstract void OnCaught(Bucket bucket);

    /// <summary>It fell below the floor. Asked again each frame until it is out of play.</summary>
    protected abstract void OnFellOut();

    protected void RemovePhysicsObjectAndDestroy()
    {
        RemovePhysicsObject();
        Host.Destroy(Node);
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (_physShape is not null)
        {
            // What rolls stays where the last shot left it.
            if (!isDynamicPhysicsObject) _physShape.SetPos(Node.Position.X, Node.Position.Y);
            AddShapeIfCollisionsEnabled(world);
            return;
        }
        PhysShapeCircle circle = world.CreateShape_Circle(isDynamicPhysicsObject);
        circle.SetUserData(this);
        circle.SetRadius(GetRadius);
        circle.SetMass(mass);
        circle.SetRestitution(restitution);
        circle.SetRolly(rolly);
        circle.SetActive(isDynamicPhysicsObject);
        circle.SetSlidingDrag(slidingDrag);
        circle.mGroupID = CollisionGroup;
        circle.mDoNotCollideWithGroupID = Baddie.BaddieGroupID;
        Node.Require<SphereCollider>().Enabled = false;
        circle.SetPos(Node.Position.X, Node.Position.Y);
        _physShape = circle;
    }

    public override void OnCollision(PhysShape? other)
    {
        if (timeUntilCollisionAllowed > 0f || other?.GetUserData() is not Ball ball) return;
        timeUntilCollisionAllowed = SecondsBetweenHits;
        Managers.boardManager.PreventCoinFlip();
        TakeHits(ball.killsMultiHitPhysicsObjects ? AllHits : 1);
    }
}
