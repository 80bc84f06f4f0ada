using Zonkle.Engine.Particles;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Balls;

/// <summary>How a ball looks: its place among the layers, the powers it carries, its trails.</summary>
public sealed partial class Ball
{
    private const float InFrontOfCannon = 0.1f;
    private const float BehindBucket = 0.01f;

    // Settings

    public Template? rainbowSparklesPrefab;
    public Template? rainbowTrailPrefab;
    public Template? extraFeverBallFX;
    public Node? ringOfFireFX;
    public Node? rainbowBallFX;
    public Node? slimeBallFX;
    public Node? slideSparksFX;

    /// <summary>How far behind the ball a trail hangs.</summary>
    public float effectZOffset = 0.3f;

    /// <summary>Where the ring of fire is held, whatever the ball's own depth.</summary>
    public float effectZPosition = 0.1f;

    // State

    private readonly List<Node> _activeTrailFX = [];
    private Node? _rainbowSparkles;
    private Node? _rainbowTrail;

    /// <summary>The ball burns, by the ring of fire or as a rainbow ball.</summary>
    public bool ringOfFireEnabled { get; private set; }

    /// <summary>Whether it draws a streak as it flies. A ball that burns for the whole level leaves its flames alone.</summary>
    public bool hasStreak { get; set; } = true;

    public bool slimeEnabled { get; private set; }

    /// <summary>The ball's radius in the guide while it is slimed, in world units.</summary>
    public float slimeSimulationRadius { get; private set; }

    public void SetBallSprite(string spriteName) => Node.GetBelow<SpriteRenderer>(includeInactive: true)!.Sprite = spriteName;

    // Layers

    /// <summary>In front of the cannon as long as the ball is at its muzzle, behind the bucket's front afterwards.</summary>
    public void AdjustBallLayering()
    {
        ObjectRegistry registry = Managers.objectRegistry;
        Shooter cannon = registry.primaryShooter;
        Vector3 position = Node.Position;
        Vector3 pivot = cannon.rotationPoint.Position;
        bool isAtMuzzle = VectorUtils.Get2DDistanceSquared(position, pivot)
            < 1.01f * VectorUtils.Get2DDistanceSquared(cannon.firePoint.Position, pivot);
        if (isAtMuzzle)
            position.Z = (cannon.cannonAnimatorFront ?? cannon.cannonAnimator).Node.Position.Z - InFrontOfCannon;
        else if (registry.bucket.Alive()?.bucket_sprite_front is { } front)
            position.Z = front.Position.Z + BehindBucket;
        if (position.Z != Node.Position.Z) Node.Position = position;
        if (ringOfFireFX is not null) UpdateEffectZPosition(ringOfFireFX);
    }

    public void UpdateEffectZPosition(Node effectTransform)
    {
        Vector3 position = effectTransform.Position;
        if (position.Z != effectZPosition) effectTransform.Position = position with { Z = effectZPosition };
    }

    // Powers

    /// <summary>Sets the ball alight, with another fire than its own if one is given.</summary>
    public void EnableRingOfFire(bool enable, Template? ballFXPrefab = null)
    {
        ringOfFireEnabled = enable;
        if (ringOfFireFX is null) return;
        if (enable && ballFXPrefab is not null && ringOfFireFX.Get<InstantiateOnCreate>() is { } fire) fire.templateToInstantiate = ballFXPrefab;
        UpdateEffectZPosition(ringOfFireFX);
        ringOfFireFX.SetActive(enable);
        _activeTrailFX.Remove(ringOfFireFX);
        if (enable) _activeTrailFX.Add(ringOfFireFX);
    }

    /// <summary>The rainbow ball burns like the ring of fire.</summary>
    public void EnableRainbowBall(bool enable, float effectRadius)
    {
        ringOfFireEnabled = enable;
        rainbowBallFX?.SetActive(enable);
        ScaleEffectSprite(rainbowBallFX, effectRadius);
    }

    /// <param name="slimeRadius">The radius of the picture, in world units.</param>
    /// <param name="simulationRadius">The ball's radius in the guide, in world units.</param>
    public void EnableSuperSlime(float slimeRadius, float simulationRadius)
    {
        slimeEnabled = true;
        slimeSimulationRadius = simulationRadius;
        slimeBallFX?.SetActive(true);
        ScaleEffectSprite(slimeBallFX, slimeRadius);
    }

    /// <summary>Makes an effect as large as a radius around the ball.</summary>
    public void ScaleEffectSprite(Node? effectObject, float radius)
    {
        if (effectObject is null) return;
        float factor = radius / _collider.Radius;
        float scale = Node.LocalScale.X * factor;
        Vector3 position = effectObject.LocalPosition;
        effectObject.LocalPosition = new Vector3(factor * position.X, factor * position.Y, position.Z);
        effectObject.LocalScale = new Vector3(scale, scale, 1f);
    }

    // Trails

    /// <summary>Attaches a copy of an effect to the ball, where its template places it, and starts it.</summary>
    public Node? StartBallTrail(Template fx)
    {
        Node trail = fx.Instantiate(Node);
        trail.Position += new Vector3(0f, 0f, effectZOffset);
        return StartBallTrail(trail);
    }

    /// <summary>Starts an effect that hangs on the ball already; null when it is running.</summary>
    public Node? StartBallTrail(Node fx)
    {
        if (_activeTrailFX.Contains(fx)) return null;
        fx.SetActive(true);
        SetEmission(fx, true);
        _activeTrailFX.Add(fx);
        return fx;
    }

    public void StopBallTrailEmission(Node fx)
    {
        SetEmission(fx, false);
        _activeTrailFX.Remove(fx);
    }

    public void EnableTrailRenderer(bool enabled)
    {
        foreach (TrailRenderer trail in Node.GetAllBelow<TrailRenderer>(includeInactive: true)) trail.Enabled = enabled;
    }

    public void ActivateExtraFeverBallTrail()
    {
        if (extraFeverBallFX is not null) StartBallTrail(extraFeverBallFX);
        EnableTrailRenderer(false);
    }

    public void StartFeverTrail()
    {
        if (_rainbowSparkles is not null) StartBallTrail(_rainbowSparkles);
        else if (rainbowSparklesPrefab is not null) _rainbowSparkles = StartBallTrail(rainbowSparklesPrefab);
        Managers.soundManager.StartBallFeverTrail(Node);
    }

    public void StopFeverTrail()
    {
        if (_rainbowSparkles is null) return;
        StopBallTrailEmission(_rainbowSparkles);
        Managers.soundManager.StopBallFeverTrail(Node);
    }

    /// <summary>Leaves the trails on the board, where they fade. Must run before the ball is destroyed, which would take them along.</summary>
    public void DetachTrailsFromBall()
    {
        if (!Managers.InstanceInitialized() || Managers.objectRegistry.levelObjects.Alive() is not { } levelObjects) return;
        if (_rainbowSparkles is not null) SetEmission(_rainbowSparkles, false);
        if (_rainbowTrail is not null) SetEmission(_rainbowTrail, false);
        if (ringOfFireFX is { ActiveInTree: true })
        {
            SetEmission(ringOfFireFX, false);
            // The flames die down by themselves. The ring around the ball is a picture, and would stay where the ball was.
            foreach (SpriteRenderer ring in ringOfFireFX.GetAllBelow<SpriteRenderer>()) ring.Enabled = false;
        }
        foreach (TrailRenderer streak in Node.GetAllBelow<TrailRenderer>())
        {
            streak.Emitting = false;
            Leave(streak.Node, streak.Duration);
        }
        foreach (Node trail in _activeTrailFX)
            if (trail.Alive() is not null) Leave(trail, EffectManager.GetComplexParticleEffectDuration(trail));
        _activeTrailFX.Clear();

        void Leave(Node trail, float seconds)
        {
            trail.SetParent(levelObjects);
            Managers.boardManager.InvokeAsync(seconds, () => Host.Destroy(trail));
        }
    }

    /// <summary>The sparkles of the last ball become a rainbow once Fever has begun.</summary>
    private void StartFeverRainbow()
    {
        if (_rainbowTrail is not null || rainbowTrailPrefab is null || _rainbowSparkles is not { ActiveInTree: true }
            || !Managers.feverManager.IsFeverModeActive()) return;
        _rainbowTrail = StartBallTrail(rainbowTrailPrefab);
        EnableTrailRenderer(false);
    }

    private static void SetEmission(Node fx, bool emits)
    {
        foreach (ParticleSystem system in fx.GetAllBelow<ParticleSystem>(includeInactive: true)) system.Emission = emits;
    }
}
