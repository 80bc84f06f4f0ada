using Zonkle.Engine.Animation;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>Slime that hangs from a peg, drips, falls as a small ball of its own and hits what it lands on. Until then the shot isn't over.</summary>
public sealed class SlimeDrop : ZonklePhysicsComponent
{
    private const string DropClip = "drop";

    // Settings

    [Within(0, 2)] public float restitution;
    [Within(0, 50)] public float slidingDrag;
    [Within(0.01, 100)] public float mass = 0.05f;

    /// <summary>Hits for what it lands on.</summary>
    [Within(1, 20)] public int numberOfHits = 1;

    /// <summary>Seconds that it hangs, and then swells until it falls.</summary>
    [Within(0, 10)] public float dropDelay = 0.4f;
    [Within(0, 10)] public float physicsDelay = 0.35f;

    /// <summary>What stays on a peg below, and what flies about.</summary>
    public Template dropResidueTemplate = null!;
    public Template? destructionFXTemplate;

    public SpriteAnimator dripAnimation = null!;

    // State

    private Peg _anchorPeg = null!;
    private float _radius;
    private bool _waitingToDrip = true;
    private bool _destroyPending;

    public override SerializableType serializableType => SerializableType.NotSerializable;

    public override ContactKind contactKind => ContactKind.SlimeDrop;

    /// <summary>Hangs it under a peg.</summary>
    public void StartDrip(Peg anchorPeg)
    {
        _anchorPeg = anchorPeg;
        SphereCollider collider = Node.Require<SphereCollider>();
        collider.Enabled = false;
        _radius = collider.WorldRadius;
        FollowPeg();
        Managers.boardManager.shotCompleteLock.Acquire(this);
        this.InvokeAsync(dropDelay, () => dripAnimation.Play(DropClip));
        this.InvokeAsync(dropDelay + physicsDelay, Fall);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (_waitingToDrip) FollowPeg();
        else PushPhysicsStateToObject();
        // With a loss ahead the physics stand still, and after a rescue a drop in the air would keep the next shot from beginning.
        BoardManager board = Managers.boardManager;
        if (_destroyPending || Node.Position.Y < board.floorY || board.state == BoardManager.State.AboutToLose) Host.Destroy(Node);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (Managers.InstanceInitialized()) Managers.boardManager.shotCompleteLock.Release(this);
    }

    /// <summary>Once the peg is gone, the drop stays where it hung.</summary>
    private void FollowPeg()
    {
        if (_anchorPeg.Alive() is { } peg) Node.Position = new Vector3(peg.Node.Position.X, peg.Node.Position.Y - DistanceBelow(peg), Node.Position.Z);
    }

    /// <summary>From a peg's middle to the place where a drop just touches it from below, however a brick is turned.</summary>
    private float DistanceBelow(Peg peg)
    {
        Vector2 reach = peg.size * 0.5f + new Vector2(_radius);
        if (!peg.isBrick) return reach.Y;
        (float sine, float cosine) = MathF.SinCos(float.DegreesToRadians(peg.Node.Angle));
        return MathF.Min(reach.X / MathF.Abs(sine), reach.Y / MathF.Abs(cosine));
    }

    private void Fall()
    {
        _waitingToDrip = false;
        ForceToggleState(true, Managers.physLibManager.world);
        // Without a world it could neither fall nor land.
        _destroyPending = _physShape is null;
    }

    // Physics: it has no shape before it falls

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (_physShape is not null)
        {
            AddShapeIfCollisionsEnabled(world);
            return;
        }
        PhysShapeCircle circle = world.CreateShape_Circle(true);
        circle.SetUserData(this);
        circle.SetActive(true);
        circle.SetRadius(_radius);
        circle.SetMass(mass);
        circle.SetRestitution(restitution);
        circle.SetSlidingDrag(slidingDrag);
        circle.SetPos(Node.Position.X, Node.Position.Y);
        _physShape = circle;
    }

    public override void OnCollision(PhysShape? other)
    {
        if (_destroyPending || other?.GetUserData() is not { } thing || thing is Ball or SlimeDrop or Warp) return;
        _destroyPending = true;
        if (destructionFXTemplate is not null) Managers.effectManager.PlayParticleEffect(destructionFXTemplate, Node.Position);
        switch (thing)
        {
            case Peg peg:
                // The contact itself was the first.
                for (int hit = 1; hit < numberOfHits; hit++) peg.OnCollision(null);
                dropResidueTemplate.Instantiate(peg.Node);
                break;
            case ToggleButton button:
                button.RegisterHit();
                break;
            case ZonklePhysicsComponent element:
                element.TakeHits(numberOfHits);
                break;
        }
    }
}
