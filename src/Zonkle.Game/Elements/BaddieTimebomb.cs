/*
 * Moves a puffer from peg to peg between shots and blows it up when touched. A ready board, or a
 * caller of SelectTargetPeg, starts a hop: the puffer ducks, then a named tween carries it and its
 * shape from the start to the target, which OnUpdate keeps on top of a moving peg. A touch only
 * marks it as hit, holds the end of the shot and plays the explode clip; the end of that clip
 * calls BlowUp, which does the damage and lets the shot finish.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A puffer that hops to another peg before each shot. Whoever touches it sets it off, and it takes the pegs around it along.</summary>
// After the scallops, so that it sees which pegs are hidden.
[ExecutionOrder(BoardOrder.Followers)]
public sealed class BaddieTimebomb : TimeBomb
{
    private const string IdleAnimation = "idle";
    private const string JumpAnimation = "jump";
    private const string LandAnimation = "land";
    private const string ExplodeAnimation = "explode";
    private const string HopTween = "hop";

    /// <summary>It ducks for this long before it leaves its peg.</summary>
    private const float JumpDelayTime = 0.3f;

    /// <summary>
    /// How long the landing clip runs on after the puffer has touched down.
    /// </summary>
    private const float LandDelayTime = 0.2f;

    // Settings

    /// <summary>Seconds of a hop, from ducking to landing.</summary>
    [Within(0.4, 10)]
    public float moveTime = 1f;

    /// <summary>How far its burst reaches, in world units.</summary>
    [Within(0, 20)]
    public float explosionRadius = 0.9f;

    /// <summary>The burst hits each peg up to this many times, which also wears off armour.</summary>
    [Within(1, 20)]
    public int numberOfHitsByBall = 4;

    // State

    private Peg? _targetPeg;
    /// <summary>
    /// The puffer's own place on top of the peg, radius included, unlike the field of this name in
    /// Baddie.
    /// </summary>
    private Vector3 _targetPosition;
    private Vector3 _moveStartPosition;
    private bool _isTargetMoving;
    private bool _isTweening;
    private bool _pegSelectionEnabled = true;
    private SpriteAnimator _animator = null!;

    public override SerializableType serializableType => SerializableType.BaddieTimeBomb;

    public override bool hasDependencies => true;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        // Hops and the burst both run on this animator, so a puffer without one fails here and not
        // in the middle of a shot.
        _animator = face ?? throw new InvalidOperationException($"'{Node.Path}' needs a SpriteAnimator below it.");
        _animator.Completed += OnAnimationCompleted;
    }

    public override void OnStart()
    {
        base.OnStart();
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.pegManager.OnPegRemoved += OnPegRemoved;
    }

    public override void OnUpdate()
    {
        if (_isTargetMoving && !Managers.physLibManager.paused && _targetPeg.Alive() is { } peg)
        {
            // Kept up during a hop as well: the tween reads this field at every step and so lands
            // on the peg where it is by then.
            _targetPosition = OnTopOf(peg);
            if (!_isTweening) MoveTo(_targetPosition);
        }
        base.OnUpdate();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (!Managers.InstanceInitialized()) return;
        Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
        Managers.pegManager.OnPegRemoved -= OnPegRemoved;
    }

    // Hops

    /// <summary>Hops to a free peg, if there is one.</summary>
    public void SelectTargetPeg()
    {
        BaddieManager baddies = Managers.baddieManager;
        // Leaves out its own peg, so it really hops. With no free peg it stays where it is,
        // whereas a vole falls back on claimed ones.
        List<Peg> pegs = baddies.FindFreePegs(Managers.pegManager.allPegsAndBricks).FindAll(peg => peg.isTargetableByBaddies && peg != _targetPeg);
        if (pegs.Count > 0) SetTargetPeg(baddies.Draw(pegs));
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ReadyToShoot || SharedManagers.boostManager.IsLightningStrikeActive()) return;
        // After a restore the first ready state is skipped, because Deserialize has already
        // started the hop to the saved peg.
        if (_pegSelectionEnabled && !_wasHit) SelectTargetPeg();
        else _pegSelectionEnabled = true;
    }

    private void SetTargetPeg(Peg peg)
    {
        _targetPeg = peg;
        _isTargetMoving = peg.IsMoving;
        SetMoving(_isTargetMoving);
        _targetPosition = OnTopOf(peg);
        Managers.baddieManager.targetPegs.Add(peg);

        _isTweening = true;
        _moveStartPosition = Node.Position;
        // Ducking is part of moveTime: 1 second leaves 0.7 for the flight, and the lowest setting,
        // 0.4, still leaves 0.1.
        float flight = moveTime - JumpDelayTime;
        _animator.Play(JumpAnimation);
        body?.Hop(JumpDelayTime, flight);
        // Timed backwards from the landing: with a moveTime of 1 and a clip of 0.5 seconds it
        // starts at 0.7 and ends at 1.2, which is 0.2 after touchdown.
        this.InvokeAsync(moveTime - _animator.GetClip(LandAnimation).Length + LandDelayTime, () =>
        {
            // Landing must not replace the explode clip, whose end triggers BlowUp and with it the
            // release of the shot.
            if (!_wasHit) _animator.Play(LandAnimation);
        });
        // After a short shot its last hop, or its flight here when a power called it, may still be under way.
        Node.StopTweens(HopTween);
        Node.TweenValue(0f, 1f, flight, share => MoveTo(Vector3.Lerp(_moveStartPosition, _targetPosition, Math.Clamp(share, 0f, 1f))))
            .Named(HopTween).After(JumpDelayTime).OnComplete(OnMoveTweenComplete);
        Managers.soundManager.FrogMoving(Node);
    }

    private void OnMoveTweenComplete()
    {
        _isTweening = false;
        // A puffer that a power has called can't be touched before it has landed.
        if (areCollisionsEnabled) return;
        Toggle(Managers.physLibManager.world);
        MarkDirty();
    }

    private Vector3 OnTopOf(Peg peg) => new(peg.Node.Position.X, peg.Node.Position.Y + radius, Node.Position.Z);

    /// <summary>
    /// Shape and picture move together, so in flight a ball meets the puffer where it is seen; a
    /// vole's shape waits at the goal.
    /// </summary>
    private void MoveTo(Vector3 position)
    {
        Node.Position = position;
        _physShape?.SetPos(position.X, position.Y);
    }

    private void OnPegRemoved(Peg peg)
    {
        if (peg != _targetPeg) return;
        _targetPosition = peg.Node.Position with { Z = Node.Position.Z };
        _targetPeg = null;
    }

    private void OnAnimationCompleted(SpriteAnimator animator, SpriteClip clip)
    {
        if (clip.Name == LandAnimation) animator.Play(IdleAnimation);
        else if (clip.Name == ExplodeAnimation) BlowUp();
    }

    // The end

    public override void CreatePhysicsObject(PhysWorld world)
    {
        base.CreatePhysicsObject(world);
        if (_physShape is not PhysShapeCircle circle) return;
        circle.mGroupID = Baddie.BaddieGroupID;
        circle.mDoNotCollideWithGroupID = LooseElement.CollisionGroup;
    }

    public override void OnCollision(PhysShape? other)
    {
        // Later touches while the explode clip plays must not take the lock again or restart the
        // clip.
        if (_wasHit) return;
        _wasHit = true;
        RemoveBombFromPhysicsWorld();
        // The shot isn't over before the burst.
        Managers.boardManager.shotCompleteLock.Acquire(this);
        _animator.Play(ExplodeAnimation);
    }

    private void BlowUp()
    {
        // The lock is released even if an effect or a hit throws; otherwise the shot would stay
        // open.
        try
        {
            if (explosionEffect is not null) Managers.effectManager.PlayParticleEffect(explosionEffect, Node.Position);
            Managers.soundManager.FrogExplode(Node);
            HitObjectsInExplosionRadius();
            SharedManagers.Find<IChallengeCounter>().RecordFrogHit();
            RemoveBomb();
        }
        finally
        {
            Managers.boardManager.shotCompleteLock.Release(this);
        }
    }

    private void HitObjectsInExplosionRadius()
    {
        // Both lists are gathered before anything blows up, so what the burst removes doesn't
        // change who is in reach.
        List<Peg> pegs = Managers.pegManager.FindAllPegsInRadius(Node.Position, explosionRadius);
        List<ZonklePhysicsComponent> things = Managers.physLibManager.GetPhysicsComponentsInRadius(explosionRadius, MotraToDromVec(Node.Position));
        things.RemoveAll(static thing => thing is FirePit or EggHatcher or ExplodingBarrel);
        Managers.effectManager.ExplodePhysicsObjects(things, 0f);
        // Stops as soon as the peg counts as touched: with 4 hits, a peg that needs two gets two,
        // and one that needs five stays untouched.
        foreach (Peg peg in pegs)
            for (int hit = 0; hit < numberOfHitsByBall && !peg.IsTouched(); hit++) peg.OnCollision(null);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(_targetPeg.Alive()?.serializableID ?? -1);
        writer.Write(_targetPosition);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        // Stays only if no peg is found below; otherwise SetTargetPeg goes straight on to the
        // jump.
        _animator.Play(IdleAnimation);
        if (Managers.serializationManager.GetSerializableByID(reader.ReadInt32()) is Peg peg) SetTargetPeg(peg);
        // Read after SetTargetPeg, which sets the field itself, so the saved place replaces the
        // computed one.
        _targetPosition = reader.ReadVector3();
        _pegSelectionEnabled = false;
    }
}
