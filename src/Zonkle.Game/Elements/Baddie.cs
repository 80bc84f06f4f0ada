/*
 * Moves a vole from peg to peg between shots. When the board becomes ready to shoot, it picks a
 * peg with the help of BaddieManager and starts a tween that only raises a number from 0 to 1.
 * OnUpdate turns each change of that number into a step towards the peg, and the end of the tween
 * covers the peg with jelly. Between hops OnUpdate carries the vole along with a moving peg. A
 * touch destroys it, and a snapshot keeps its target, so that a restore repeats the hop instead of
 * picking anew.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A vole that hops to another peg before each shot and covers it with jelly, so that it takes one hit more.</summary>
// After the scallops, so that it sees which pegs are hidden.
[ExecutionOrder(BoardOrder.Followers)]
public sealed class Baddie : ZonklePhysicsComponent
{
    /// <summary>
    /// BaddieTimebomb puts the same group on its circle, so a change here reaches the puffers too.
    /// </summary>
    public const int BaddieGroupID = 2;
    private const string IdleAnimation = "idle";
    private const string JumpAnimation = "jump";
    private const string LandAnimation = "land";
    /// <summary>
    /// Compared with squared distances, so it means 0.1 world units.
    /// </summary>
    private const float LandDistanceSquared = 0.01f;

    /// <summary>The part of a hop in which the body flies: by its end most of the gap is closed.</summary>
    private const float FlightShare = 0.5f;

    // Settings

    /// <summary>Seconds of a hop.</summary>
    [Within(0.05, 10)]
    public float moveTime = 0.8f;

    public Template? destroyEffectTemplate;

    [Within(0, 10)]
    public float resitution = 0.8f;

    [Within(0, 100)]
    public float rolly = 1f;

    /// <summary>The rim of the jelly on the vole's peg. The vole hides the rest.</summary>
    public Node? jelly;

    // State

    private Peg? _targetPeg;
    /// <summary>
    /// The peg's own centre, to which landingSpot adds the radius. It outlasts the peg, so a hop
    /// can still end where the peg was.
    /// </summary>
    private Vector3 _targetPosition;
    private bool _isTargetMoving;
    private float _moveTweenValue;
    private float _prevMoveTweenValue;
    private bool _isTweening;
    private bool _pegSelectionEnabled = true;
    private SpriteAnimator _animator = null!;
    private CreatureBody? _body;

    public override SerializableType serializableType => SerializableType.Baddie;

    public override bool hasDependencies => true;

    public override ContactKind contactKind => ContactKind.Baddie;

    /// <summary>The radius as drawn, in the world.</summary>
    public float radius => field > 0f ? field : field = Node.Require<SphereCollider>().WorldRadius;

    private Vector3 landingSpot => new(_targetPosition.X, _targetPosition.Y + radius, Node.Position.Z);

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _animator = Node.RequireBelow<SpriteAnimator>();
        _animator.Completed += OnAnimationCompleted;
        _body = Node.GetBelow<CreatureBody>();
    }

    public override void OnStart()
    {
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.pegManager.OnPegRemoved += OnPegRemoved;
    }

    public override void OnUpdate()
    {
        // MoveOn makes the two equal again, so each new tween value moves the vole once.
        if (_moveTweenValue != _prevMoveTweenValue)
        {
            MoveOn();
        }
        else if (_isTargetMoving && !_isTweening && !Managers.physLibManager.paused && _targetPeg.Alive() is { } peg)
        {
            _targetPosition = peg.Node.Position;
            Node.Position = landingSpot;
            _physShape?.SetPos(landingSpot.X, landingSpot.Y);
        }
        // Worked out anew each frame, so the rim goes when a hop begins, when the peg loses its
        // armour or when the peg is gone.
        jelly?.SetActive(!_isTweening && _targetPeg.Alive() is { IsArmored: true });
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

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ReadyToShoot || SharedManagers.boostManager.IsLightningStrikeActive()) return;
        // Off only after a restore: the first ready state then keeps the restored target and turns
        // picking on again. A lightning strike returns earlier and leaves this skip pending.
        if (_pegSelectionEnabled) SelectPegToArmor();
        else _pegSelectionEnabled = true;
    }

    private void SelectPegToArmor()
    {
        BaddieManager baddies = Managers.baddieManager;
        // Three rounds, each less choosy: free red pegs, then free pegs of any kind, then whatever
        // is on the board, even if another creature has claimed it. Draw indexes into the list, so
        // it must not get an empty one.
        List<Peg> pegs = FilterSelectablePegs(Managers.pegManager.redPegsAndBricks);
        if (pegs.Count == 0) pegs = FilterSelectablePegs(Managers.pegManager.allPegsAndBricks);
        if (pegs.Count == 0) pegs = PegManager.FindPegsOnBoard(Managers.pegManager.allPegsAndBricks);
        if (pegs.Count > 0) SetTargetPeg(baddies.Draw(pegs));
    }

    private static List<Peg> FilterSelectablePegs(IReadOnlyList<Peg> pegs) =>
        Managers.baddieManager.FindFreePegs(pegs).FindAll(static peg => peg.isTargetableByBaddies);

    private void SetTargetPeg(Peg peg)
    {
        _targetPeg = peg;
        _isTargetMoving = peg.IsMoving;
        SetMoving(_isTargetMoving);
        // Claims the peg, so that FindFreePegs hides it from the others until the board leaves the
        // ready state.
        Managers.baddieManager.targetPegs.Add(peg);

        // An unfinished hop must not go on writing _moveTweenValue beside the new one.
        Node.StopTweens();
        _isTweening = true;
        // Equal values keep OnUpdate from calling MoveOn before the new tween has reported its
        // first step.
        _moveTweenValue = _prevMoveTweenValue = 0f;
        _animator.Play(JumpAnimation);
        _body?.Hop(0f, moveTime * FlightShare);
        Node.TweenValue(0f, 1f, moveTime, value => _moveTweenValue = value).OnComplete(OnMoveTweenComplete);
        Managers.soundManager.BaddieMoving(Node);
    }

    /// <summary>Each frame closes a growing share of the gap. The shape is at the new peg from the start, so a ball meets the vole there.</summary>
    private void MoveOn()
    {
        if (_targetPeg.Alive() is { } peg) _targetPosition = peg.Node.Position;
        Vector3 from = Node.Position, to = landingSpot;
        // The share applies to what is left, not to the whole way: from a gap of 4, steps of 0.1,
        // 0.2 and 0.3 leave 3.6, 2.88 and 2.016. A share of 1 closes the gap exactly.
        Vector3 position = Vector3.Lerp(from, to, Math.Clamp(_moveTweenValue, 0f, 1f));
        Node.Position = position;
        // True only in the step that crosses the landing distance, so the clip isn't restarted on
        // each later frame.
        if (VectorUtils.Get2DDistanceSquared(from, to) >= LandDistanceSquared && VectorUtils.Get2DDistanceSquared(position, to) < LandDistanceSquared)
            _animator.Play(LandAnimation);
        _physShape?.SetPos(to.X, to.Y);
        _prevMoveTweenValue = _moveTweenValue;
    }

    private void OnMoveTweenComplete()
    {
        // If the peg went during the hop, there is nothing to cover and the vole just comes to
        // rest.
        _targetPeg.Alive()?.GoopPeg();
        _moveTweenValue = 1f;
        _isTweening = false;
    }

    private void OnAnimationCompleted(SpriteAnimator animator, SpriteClip clip)
    {
        if (clip.Name is JumpAnimation or LandAnimation) animator.Play(IdleAnimation);
    }

    private void OnPegRemoved(Peg peg)
    {
        if (peg != _targetPeg) return;
        _targetPosition = peg.Node.Position;
        _targetPeg = null;
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (!PlaceCircle(world, radius, out PhysShapeCircle circle)) return;
        circle.SetRestitution(resitution);
        circle.SetRolly(rolly);
        circle.mGroupID = BaddieGroupID;
        circle.mDoNotCollideWithGroupID = LooseElement.CollisionGroup;
    }

    public override void OnCollision(PhysShape? other)
    {
        // A second report after Host.Destroy must not count the vole twice.
        if (this.Alive() is null) return;
        if (destroyEffectTemplate is not null) Managers.effectManager.PlayParticleEffect(destroyEffectTemplate, Node.Position);
        RemovePhysicsObject();
        Managers.boardManager.PreventCoinFlip();
        Managers.baddieManager.IncrementBaddiesDestroyed();
        Host.Destroy(Node);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        // An ID of -1 stands for no living target. Deserialize reads in this same order.
        writer.Write(_targetPeg.Alive()?.serializableID ?? -1);
        writer.Write(_targetPosition);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        // Claims the peg again and replays the hop, at whose end the peg is covered.
        if (Managers.serializationManager.GetSerializableByID(reader.ReadInt32()) is Peg peg) SetTargetPeg(peg);
        _targetPosition = reader.ReadVector3();
        _pegSelectionEnabled = false;
    }
}
