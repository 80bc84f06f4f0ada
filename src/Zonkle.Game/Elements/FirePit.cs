/*
 * Burns balls on contact and counts down until the beacon is out. A collision leads through
 * BurnBall, which reports the ball to the board, to TakeHits, which lowers the shared count
 * _ballsLeftToKill; UpdateStateAndVisuals then picks picture and flames from that count or hands
 * over to GoOut. Being out is not stored separately: it is a count below 1, which
 * CreatePhysicsObject checks before it places a circle. The count must therefore be set before a
 * refresh, as OnCreate and Deserialize do.
 */
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A beacon that burns the balls that touch it. Each takes some of its fire; after the last it goes out for good.</summary>
public sealed class FirePit : ZonklePhysicsComponent, ABTestable
{
    private const string ABTestVariableHasKillLimitAbsolute = "fireball_kill";

    // Settings

    /// <summary>Each burnt ball takes some of its fire.</summary>
    public bool hasKillLimit = true;

    /// <summary>This many balls put it out.</summary>
    [Within(1, 20)]
    public int ballKillLimit = 3;

    [Within(0, 10)]
    public float restitution = 0.2f;

    [Within(0, 100)]
    public float rolly = 1f;

    [Within(0.01, 1000)]
    public float mass = 1f;

    /// <summary>The area in which balls burn.</summary>
    public SphereCollider killSphere = null!;

    public Template? burnEffect;

    [Within(0, 20)]
    public float burnEffectTime = 1f;

    public Template? scorchEffectTemplate;
    public Node particleEmissionPoint = null!;

    /// <summary>The picture and the flames after each burnt ball. When more balls than these put it out, the first of them share one.</summary>
    public string[] spriteIDs = [];

    /// <summary>
    /// Indexed by the same stage as spriteIDs, so it needs at least as many entries as the smaller
    /// of ballKillLimit and spriteIDs.Length; spriteIDs itself needs at least one.
    /// </summary>
    public Template[] fxTemplates = [];

    // State

    private SpriteRenderer _sprite = null!;
    /// <summary>
    /// Plain hits leave it as it is while hasKillLimit is false; AllHits and Extinguish still set
    /// it to 0.
    /// </summary>
    private int _ballsLeftToKill;
    /// <summary>
    /// Doubles as the sign that GoOut has already run.
    /// </summary>
    private Node? _scorchMark;
    private Node? _fxObject;

    public override SerializableType serializableType => SerializableType.FirePit;

    public override ContactKind contactKind => ContactKind.FirePit;

    /// <summary>How many balls it can still burn; at 0 it is out.</summary>
    public int ballsLeftToKill => _ballsLeftToKill;

    private bool isOut => _ballsLeftToKill < 1;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _sprite = Node.Require<SpriteRenderer>();
        _ballsLeftToKill = ballKillLimit;
        SharedManagers.abTestManager.RegisterTestable(this);
    }

    public override void OnStart() => UpdateStateAndVisuals();

    public override void OnUpdate()
    {
        base.OnUpdate();
        // The circle follows the node, so a beacon that is moved burns where it is drawn. Once it
        // is out, _physShape is null and nothing happens.
        _physShape?.SetPos(Node.Position.X, Node.Position.Y);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        SharedManagers.abTestManager.UnregisterTestable(this);
    }

    // Fire

    public override bool EndsGuide(Ball ball) => !ball.ringOfFireEnabled;

    /// <summary>A hit takes as much fire as a burnt ball. <see cref="ZonklePhysicsComponent.AllHits"/> also put out a beacon that burns for ever.</summary>
    public override bool TakeHits(int count, bool byFire = false)
    {
        // Fire can't put out fire, and what is out takes no more hits; false tells the caller that
        // nothing happened.
        if (byFire || isOut) return false;
        if (count == AllHits)
        {
            Extinguish();
            return true;
        }
        // Held at 0: with 2 left, 5 hits leave 0 and not -3.
        if (hasKillLimit) _ballsLeftToKill = Math.Max(0, _ballsLeftToKill - count);
        UpdateStateAndVisuals();
        return true;
    }

    public void Extinguish()
    {
        _ballsLeftToKill = 0;
        UpdateStateAndVisuals();
    }

    public override void OnCollision(PhysShape? other)
    {
        // A missing shape matches no case. A ball with its ring of fire goes unharmed, and one
        // already due to be destroyed is passed over, so that another contact doesn't take fire
        // for it again.
        switch (other?.GetUserData())
        {
            case Ball ball when !isOut && !ball.ringOfFireEnabled && !ball.WillBeDestroyed():
                BurnBall(ball);
                break;
            case LooseElement thing:
                thing.TakeHits(AllHits, byFire: true);
                break;
        }
    }

    private void BurnBall(Ball ball)
    {
        if (burnEffect is not null)
        {
            Node emission = particleEmissionPoint;
            // The count still includes this ball, since TakeHits comes later. Above 1 the effect
            // hangs beside the emission point; at 1 this ball is the last, and the effect goes to
            // the level's objects.
            Node effect = burnEffect.Instantiate(_ballsLeftToKill > 1 ? emission.Parent : Managers.objectRegistry.levelObjects, emission.Position);
            this.InvokeAsync(burnEffectTime, () => Host.Destroy(effect));
        }
        BoardManager board = Managers.boardManager;
        board.PreventCoinFlip();
        board.BallBurned(ball);
        board.BallFinished(ball);
        TakeHits(ball.killsMultiHitPhysicsObjects ? AllHits : 1);
        Managers.objectRegistry.primaryShooter.PlayReactionAnimation(CharacterAnimation.State.ShooterDisappointed);
    }

    // Switches

    public override void ForceToggleState(bool state, PhysWorld? world)
    {
        base.ForceToggleState(state, world);
        UpdateStateAndVisuals();
    }

    // Look

    private void UpdateStateAndVisuals()
    {
        _sprite.Visible = !isOut;
        // Old flames go first on both paths, so that one set burns at a time and none is left when
        // the beacon goes out.
        if (_fxObject is not null) Host.Destroy(_fxObject);
        _fxObject = null;
        if (isOut)
        {
            GoOut();
            return;
        }
        // A mark is here only when the beacon burns again, as after a snapshot with fire left.
        // Clearing the field lets GoOut run anew.
        if (_scorchMark is not null) Managers.objectPoolManager.PutObject(ObjectPoolManager.PoolType.ScorchMark, _scorchMark);
        _scorchMark = null;
        // Rises as the fire goes down, and stays at 0 while more balls are left than there are
        // pictures. With a limit of 5 and 3 pictures, 5, 4 and 3 left give stage 0, 2 left gives
        // 1, and 1 left gives 2.
        int stage = Math.Max(0, Math.Min(ballKillLimit, spriteIDs.Length) - _ballsLeftToKill);
        _sprite.Sprite = spriteIDs[stage];
        _fxObject = fxTemplates[stage].Instantiate(Node);
        Managers.soundManager.FirePitBurnBall(Node);
    }

    private void GoOut()
    {
        // Later refreshes of a beacon that is out, as from ForceToggleState, end here; otherwise
        // they would lay a second mark and repeat the sound.
        if (_scorchMark is not null) return;
        if (Managers.physLibManager.world is { } world) RemoveShape(world);
        _physShape = null;
        _scorchMark = Managers.objectPoolManager.GetObject(
            ObjectPoolManager.PoolType.ScorchMark, Node.Position + new Vector3(0f, 0f, 0.5f), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(DecorRandom.Range(0, 360))));
        _scorchMark.LocalScale = Node.LocalScale;
        if (scorchEffectTemplate is not null) Managers.effectManager.PlayParticleEffect(scorchEffectTemplate, Node.Position, localScale: Node.LocalScale);
        Managers.soundManager.FirePitDestroyed(Node);
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        // A beacon that is out gets no new circle when shapes are placed again. If PlaceCircle
        // returns false, the collider stays as it is.
        if (isOut || !PlaceCircle(world, killSphere.WorldRadius, out PhysShapeCircle circle)) return;
        circle.SetRestitution(restitution);
        circle.SetRolly(rolly);
        circle.SetActive(false);
        circle.SetMass(mass);
        // The collider only carries the radius.
        killSphere.Enabled = false;
    }

    // Tests

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        // Without the key, hasKillLimit keeps the level's setting. The count is not touched either
        // way.
        if (variables.TryGetValue(ABTestVariableHasKillLimitAbsolute, out string? value)) ABTestManager.TryConvertValueAbsolute(value, ref hasKillLimit);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        // Deserialize reads these two in the same order and types, after the base's data; a change
        // on one side needs the same on the other.
        writer.Write(_collisionsEnabled);
        writer.Write(_ballsLeftToKill);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        _collisionsEnabled = reader.ReadBoolean();
        _ballsLeftToKill = reader.ReadInt32();
        // Comes after the count is read, since both isOut and the stage depend on it.
        if (!isOut) UpdateStateAndVisuals();
    }
}
