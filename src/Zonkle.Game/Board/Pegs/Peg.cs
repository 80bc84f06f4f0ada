using Zonkle.Engine.Animation;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Elements.Movers;

namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// A peg or a brick: its colour, its armour and whether it was touched. Both react alike; a node with a box collider is
/// a brick. The colliders only give the size: what balls touch is the shape in the board's physics.
/// </summary>
public sealed partial class Peg : ZonklePhysicsComponent
{
    public enum Type { Default = 0, Red = 1, Green = 2, Purple = 3, Bonus = 4 }

    public enum AllowedState { Allowed = 0, Disallowed = 1, Forced = 2 }

    public enum BrickStyle { Normal = 0, Gold = 1, Silver = 2, Stone = 3, Wood = 4 }

    public enum PegGroup { None = 0, A = 1, B = 2, C = 3, D = 4 }

    // Settings

    /// <summary>The colour at the start and after a restore; the board's colouring goes on from there.</summary>
    public Type initialType;

    [Within(0, 10)]
    public float restitution = 1f;

    /// <summary>Impacts below the product of this and the ball's own slide along instead of bouncing.</summary>
    [Within(0, 100)]
    public float rolly;

    /// <summary>The peg clears itself this long after it was touched; with a delay of 0 it waits for the others.</summary>
    public bool crumbleOnTouch;

    [Within(0, 60)]
    public float crumbleOnTouchDelay;

    public bool isIndestructible;
    public BrickStyle brickStyle;

    /// <summary>Switched on when the peg is touched.</summary>
    public Node? activateOnTouch;

    public PegGroup pegGroup;
    public AllowedState orangeStatus;
    public AllowedState greenStatus;
    public AllowedState purpleStatus;

    /// <summary>The refill mode may bring the peg back.</summary>
    public bool canRefill = true;

    public bool isTargetableByBaddies = true;

    /// <summary>Played when a peg that carries a flower is cleared.</summary>
    public Template? petalsFXPrefab;

    // State

    private Type _type;
    private BoxCollider? _boxCollider;
    private SphereCollider? _sphereCollider;
    private SpriteRenderer _sprite = null!;
    private SpriteAnimator? _animator;
    private bool _startBegun;
    private bool _started;
    private bool _touched;
    private float _crumbleDelayTimeRemaining;
    private int _moveCount = -1;

    public override SerializableType serializableType => isBrick ? SerializableType.Brick : SerializableType.Peg;

    public override ContactKind contactKind => ContactKind.Peg;

    public Type type
    {
        get => _type;
        set
        {
            if (_type == value) return;
            _type = value;
            UpdateType();
        }
    }

    public bool isBrick => _boxCollider is not null;

    /// <summary>Width and height in the world, before any turn.</summary>
    public Vector2 size => _boxCollider is { } box
        ? box.Size * new Vector2(MathF.Abs(Node.WorldScale.X), MathF.Abs(Node.WorldScale.Y))
        : new Vector2(2f * (_sphereCollider?.WorldRadius ?? 0f));

    public bool IsRemoved { get; private set; }

    public bool IsVisible { get; private set; } = true;

    public bool IsBonusPeg => _type == Type.Bonus;

    /// <summary>The refill mode is dropping the peg off the board.</summary>
    public bool beingDropped { get; set; }

    /// <summary>This peg hides the level's secret.</summary>
    public bool isSecretPeg { get; set; }

    /// <summary>The flower that a Master's power placed on the peg.</summary>
    public Node? bloom { get; set; }

    /// <summary>The peg's column and row in a <see cref="PegGrid"/>; -1 outside one.</summary>
    public int gridX { get; internal set; } = -1;

    public int gridY { get; internal set; } = -1;

    public bool IsTouched() => _touched;

    public bool IsStarted() => _started;

    // Life cycle

    public override void OnCreate()
    {
        _boxCollider = Get<BoxCollider>();
        _sphereCollider = Get<SphereCollider>();
        foreach (ZonklePhysicsComponent other in Node.GetAll<ZonklePhysicsComponent>())
            if (other != this) Host.DestroyNow(other);
        base.OnCreate();
        if (startArmored) GrowArmorEffectPool();
    }

    public override void OnStart() => EnsureStarted();

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (_crumbleDelayTimeRemaining > 0f)
        {
            _crumbleDelayTimeRemaining -= Clock.Delta;
            if (_crumbleDelayTimeRemaining <= 0f) Managers.pegManager.RemovePeg(this);
        }
        if (_wasArmored && Clock.Time - _armorRemovedTime >= WasArmoredDelay) _wasArmored = false;
        if (_shouldSetPhysicsProperties) SetPhysicsProperties();
        if (!isBrick && Node.MoveCount != _moveCount)
        {
            FaceLight();
            _moveCount = Node.MoveCount;
        }
    }

    public override void OnBeforeDraw()
    {
        if (_shouldBuildBrick) DressCurvedBrick();
        if (isBrick) PlaceShine();
    }

    // Actions

    /// <summary>Shows the colour and the armour that the peg has now.</summary>
    public void UpdateType()
    {
        EnsureStarted();
        RefreshSprite();
        if (_type == Type.Purple && _started && IsVisible) SpawnPulse(false);
    }

    /// <summary>Marks the peg as touched, which counts like a contact, or as untouched.</summary>
    public void ForceTouchedState(bool touched)
    {
        _touched = touched;
        if (touched && !isIndestructible) Managers.pegManager.PegTouched(this, null);
    }

    /// <summary>A blue, untouched peg again.</summary>
    public void ResetTouchedState()
    {
        _touched = false;
        StopHitAnimation();
        _type = Type.Default;
        UpdateType();
    }

    public void SetCrumbleDelayTimeRemaining(float seconds) => _crumbleDelayTimeRemaining = seconds;

    /// <summary>Brings a removed peg back to life.</summary>
    public void OnPegReAdded()
    {
        IsRemoved = false;
        _touched = false;
        _wasArmored = false;
        _crumbleDelayTimeRemaining = 0f;
        StopHitAnimation();
        _type = Type.Default;
        _collisionsEnabled = collideableByDefault;
        RefreshAlpha();
        MarkDirty();
        UpdateType();
    }

    /// <summary>Takes the peg out of play; the peg manager does the rest.</summary>
    public void OnPegRemoved()
    {
        IsRemoved = true;
        _collisionsEnabled = false;
        SpawnPulse(true);
        if (bloom.Alive() is { } flower)
        {
            Managers.objectPoolManager.PutObject(ObjectPoolManager.PoolType.PegFlower, flower);
            if (petalsFXPrefab is not null) Managers.effectManager.PlayParticleEffect(petalsFXPrefab, Node.Position);
            Managers.soundManager.OrielPetalFall(Node.Position.X);
        }
        bloom = null;
        if (Managers.physLibManager.world is not { } world) return;
        RemoveShape(world);
        _physShape = null;
    }

    /// <summary>Shows or hides the peg and its net.</summary>
    public void SetVisible(bool isVisible)
    {
        EnsureStarted();
        IsVisible = isVisible;
        ApplyVisibility();
    }

    /// <summary>A ring in the peg's colour, which moves with a peg that moves by itself.</summary>
    public void SpawnPulse(bool beingRemoved)
    {
        if (!Managers.pegManager.isPulseFxEnabled) return;
        string pool = _type switch
        {
            Type.Red => ObjectPoolManager.PoolType.RedPegPulse,
            Type.Green when beingRemoved => ObjectPoolManager.PoolType.GreenPegPulseRemove,
            Type.Green => ObjectPoolManager.PoolType.GreenPegPulseAdd,
            Type.Purple => ObjectPoolManager.PoolType.PurplePegPulse,
            _ => ObjectPoolManager.PoolType.BluePegPulse,
        };
        Node pulse = Managers.objectPoolManager.GetObject(pool, Node.Position - new Vector3(0f, 0f, 0.1f), Node.Rotation);
        pulse.SetParent(!beingRemoved && Get<Mover>() is not null ? Node : Node.Parent);
    }

    public override string ToString() => $"{Node.Name} ({_type})";

    // Start

    /// <summary>Runs the start step once, earlier than usual for a peg that is coloured before its first frame.</summary>
    private void EnsureStarted()
    {
        if (_startBegun) return;
        _startBegun = true;
        _sprite = Node.Require<SpriteRenderer>();
        _animator = Get<SpriteAnimator>();
        if (_boxCollider is not null)
        {
            _boxCollider.Enabled = false;
            SetUpBrick();
        }
        else if (_sphereCollider is not null)
        {
            _sphereCollider.Enabled = false;
            FaceLight();
            RefreshAlpha();
        }
        PostStartInit();
        _started = true;
        RefreshSprite();
    }

    /// <summary>A round peg keeps its light from the upper left, on a turning mover and in a mirrored group too.</summary>
    private void FaceLight()
    {
        if (Node.WorldScale.X * Node.WorldScale.Y < 0f) Node.LocalScale *= new Vector3(-1f, 1f, 1f);
        StandUpright();
    }

    private void PostStartInit()
    {
        ResetLastPosition();
        if (_type == Type.Bonus) initialType = Type.Bonus;
        type = initialType;
        SetArmored(startArmored ? armorType : ArmorType.None, false);
    }
}
