using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Elements;

/// <summary>
/// The moving catcher at the foot of the board: it swings by a sine in step with the physics world, bounces balls off
/// its lips and catches what drops between them.
/// </summary>
public sealed partial class Bucket : ZonklePhysicsComponent, ABTestable
{
    public const float DeactivateTweenTime = 1f;

    private const float AwayDistance = 10f;
    private const string SquashTween = "squash";
    private const float SquashSeconds = 0.7f;

    // Settings

    /// <summary>Where others anchor their effects.</summary>
    public Node? coverSprite;

    /// <summary>Where texts of a catch appear.</summary>
    public Node? textPlacement;

    public Template? glowEffectTemplate;

    /// <summary>The ball is drawn between the front and the back picture; the back one gives the outline its size.</summary>
    public Node bucket_sprite_front = null!;
    public Node bucket_sprite_back = null!;

    /// <summary>The lid of a closed bucket.</summary>
    public Node? bucket_cover;

    /// <summary>The parent of the usual pictures.</summary>
    public Node? bucketRoot;

    /// <summary>Shown instead of them by some powers.</summary>
    public SpriteRenderer? masterPowerCustomSprite;

    /// <summary>Half the travel, in board units.</summary>
    [Within(0, 10)]
    public float movementAmplitude = 5f;

    /// <summary>Swings a second.</summary>
    [Within(0, 10)]
    public float movementFrequency = 1f;

    /// <summary>An open bucket catches; a closed one has a lid.</summary>
    public bool isOpen = true;

    // State

    private float _timer;
    private bool _activated = true;
    private float _movementScale = 1f;
    private float _originalYPosition;
    private float _originalSpriteFrontZPosition;
    private Vector3 _levelScale;

    public bool paused { get; set; }

    public override SerializableType serializableType => SerializableType.NotSerializable;

    public override ContactKind contactKind => ContactKind.Bucket;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        if (GameDataTunables.IsGameDataTunablesEnabled())
        {
            GameDataTunables.GetBucketScale(Managers.boardManager.levelDescriptiveName, out float? scale);
            Node.LocalScale *= new Vector3(scale ?? 1f, 1f, 1f);
        }
        _levelScale = Node.LocalScale;
        // Read here, since the board manager may send the bucket away as soon as it is created.
        _originalYPosition = Node.LocalPosition.Y;
        SharedManagers.abTestManager.RegisterTestable(this);
        HideHandle();
    }

    public override void OnStart()
    {
        bucket_cover?.SetActive(!isOpen);
        // Until the first shot the whole bucket lies behind what covers the board.
        _originalSpriteFrontZPosition = bucket_sprite_front.LocalPosition.Z;
        SetFrontZ(bucket_sprite_back.LocalPosition.Z - 0.01f);
        Managers.boardManager.OnStateChanged += OnStateChanged;
        UpdateBucketEnabled();
    }

    /// <summary>Empty on purpose: the base derives the shape's speed from displacement, but <see cref="PhysicsUpdate"/> sets it.</summary>
    public override void OnUpdate() { }

    public override void OnDestroy()
    {
        base.OnDestroy();
        SharedManagers.abTestManager.UnregisterTestable(this);
    }

    private void OnStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ReadyToShoot) return;
        SetFrontZ(_originalSpriteFrontZPosition);
        Managers.boardManager.OnStateChanged -= OnStateChanged;
    }

    private void SetFrontZ(float z) => bucket_sprite_front.LocalPosition = bucket_sprite_front.LocalPosition with { Z = z };

    // Motion

    /// <summary>Called by the physics manager after each fixed step, with the step that the world took.</summary>
    public void PhysicsUpdate(float dt)
    {
        if (!_activated || isManuallyControlled) return;
        float reach = Managers.boardManager.boardScale * movementAmplitude;
        float x = reach * (float)Math.Sin(2f * MathF.PI * movementFrequency * _timer);
        Vector3 position = Node.Position;
        Node.Position = position with { X = x };
        _physShape?.SetPos(x, position.Y);
        _physShape?.SetVelocity(GetBucketVelocity(), 0f);
        // Kept within one swing: on a board that stays open for days it would become too large to grow by such small steps.
        if (!paused) _timer = (_timer + _movementScale * dt) % (1f / movementFrequency);
    }

    public float GetBucketVelocity()
    {
        float rate = 2f * MathF.PI * movementFrequency;
        return rate * movementAmplitude * MathF.Cos(rate * _timer);
    }

    public void SetBucketPaused(bool isPaused) => paused = isPaused;

    // Presence

    public void UpdateBucketEnabled()
    {
        if (Managers.boardManager.isBucketEnabled) ComeBack();
        else GoAway();
    }

    public void GoAway() => SetLocalY(_originalYPosition - AwayDistance);

    public void ComeBack() => SetLocalY(_originalYPosition);

    /// <summary>Slides out of the level for good, when the finale's buckets take its place.</summary>
    public void Deactivate()
    {
        _activated = false;
        if (Managers.physLibManager.world is { } world) RemoveShape(world);
        Node.TweenMoveBy(new Vector3(0f, -2f * Managers.boardManager.boardScale, 0f), DeactivateTweenTime).OnComplete(() => Node.SetActive(false));
    }

    private void SetLocalY(float y) => Node.LocalPosition = Node.LocalPosition with { Y = y };

    // Look

    /// <summary>A catch squashes it, and it springs back.</summary>
    public void PunchGlow()
    {
        if (bucketRoot is { } pictures)
        {
            pictures.StopTweens(SquashTween);
            pictures.LocalScale = Vector3.One;
            pictures.TweenPunchScale(new Vector3(0.16f, -0.3f, 0f), SquashSeconds).Named(SquashTween);
        }
        if (!isManuallyControlled && glowEffectTemplate is not null) Managers.effectManager.PlayParticleEffect(glowEffectTemplate, Node.Position, null, Node);
    }

    public void ShowCustomSprite(string name)
    {
        if (masterPowerCustomSprite is null) return;
        if (name.Length > 0) masterPowerCustomSprite.Sprite = name;
        masterPowerCustomSprite.Node.SetActive(true);
        bucketRoot?.SetActive(false);
    }

    public void RestoreOriginalSprite()
    {
        masterPowerCustomSprite?.Node.SetActive(false);
        bucketRoot?.SetActive(true);
    }

    // Test variables

    /// <summary>Null stands for the current level.</summary>
    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue("bucket_speed_multiplier", out string? speed))
            ABTestManager.TryConvertValueAbsolute(speed, ref _movementScale, 0f);
        float factor = 1f;
        if (!variables.TryGetValue("bucket_scale", out string? scale) || !ABTestManager.TryConvertValueAbsolute(scale, ref factor, 0.1f)) return;
        Node.LocalScale = _levelScale * new Vector3(factor, 1f, 1f);
        DropShape();
        MarkDirty();
    }
}
