using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>A sticky ball hits everything around it as it rolls, and each peg that it slimes drips on what lies below.</summary>
public sealed class SuperSlime : MasterPower
{
    private const int HitEffects = 10;
    private const string WobbleTween = "slimeWobble";

    // Settings

    /// <summary>The cannon's ball while the power works, what it leaves on a peg, and what drips from there.</summary>
    public Template slimeBallTemplate = null!;
    public Template slimeResidueTemplate = null!;
    public Template slimeDropTemplate = null!;

    /// <summary>The most hits that a peg takes from the slime in a frame.</summary>
    [Within(1, 20)] public int numberOfHitsByBall = 4;

    /// <summary>World units around the ball, to the middle of a peg and to the rim of other round things.</summary>
    [Within(0, 5)] public float slimeRadius = 0.6f;

    /// <summary>The ball's radius in the guide, in world units.</summary>
    [Within(0.01, 5)] public float simulationRadius = 0.2f;

    /// <summary>Share of its speed that the ball keeps for each slimed peg.</summary>
    [Within(0, 2)] public float velocityMultiplierPerHit = 0.98f;

    /// <summary>Seconds and size of one wobble.</summary>
    [Within(0.05, 10)] public float slimeWobbleTime = 0.5f;
    public Vector3 slimeWobbleAmount = new(0.14f, -0.14f, 0f);

    /// <summary>The guide's end marker while a slime ball waits.</summary>
    public string guideHitSpriteName = "ball-slime";
    public Vector3 customGuideHitScale = Vector3.One;

    // State

    private readonly HashSet<Peg> _pegsWithSlime = [];
    private readonly List<ZonklePhysicsComponent> _reached = [];
    private Ball? _slimedBall;
    private bool _isBallWaiting;
    private bool _isSlimeWobbling;

    public override bool hidesSuperGuide => true;

    // Life cycle

    public override void OnStart() => Managers.pegManager.OnPegTouched += OnPegHit;

    public override void OnUpdate()
    {
        if (_slimedBall.Alive() is { slimeEnabled: true } ball && IsAtWork()) SlimeAround(ball);
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.pegManager.OnPegTouched -= OnPegHit;
    }

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        _pegsWithSlime.Clear();
        if (!IsActive()) return;
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        _slimedBall = cannon.LoadSpecialBall(slimeBallTemplate);
        _slimedBall.EnableSuperSlime(slimeRadius, simulationRadius);
        _isSlimeWobbling = false;
        Managers.objectPoolManager.SetPoolSize(ObjectPoolManager.PoolType.SlimeHit, HitEffects);
        ShowWaitingBall(true);
    }

    public override void OnBallShot(bool fromPrimaryShooter)
    {
        base.OnBallShot(fromPrimaryShooter);
        ShowWaitingBall(false);
    }

    public override void OnShotEnd()
    {
        base.OnShotEnd();
        _slimedBall = null;
        Managers.pegManager.ResetIndestructibleTouchedState();
    }

    /// <summary>Another Master may take over while a slime ball waits.</summary>
    public override void DeactivatePower() => ShowWaitingBall(false);

    private void ShowWaitingBall(bool isWaiting)
    {
        if (_isBallWaiting == isWaiting) return;
        _isBallWaiting = isWaiting;
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        cannon.SetGuideHitSprite(isWaiting ? guideHitSpriteName : "");
        if (isWaiting) cannon.SetGuideHitScale(customGuideHitScale);
        cannon.guideHitSlimeFX?.SetActive(isWaiting);
        Managers.soundManager.GumbrelGoopGuide(isWaiting);
    }

    // Slime

    private bool IsAtWork() => Managers.boardManager.state == BoardManager.State.ShotInProgress && IsActive();

    private void SlimeAround(Ball ball)
    {
        Vector3 place = ball.Node.Position with { Z = 0f };
        SlimeThings(ball, place);
        List<Peg> pegs = Managers.pegManager.FindAllPegsInRadius(place, slimeRadius);
        List<Peg> bricks = Managers.pegManager.FindIndestructibleBricksInRadius(place, slimeRadius);
        if (pegs.Count + bricks.Count == 0) return;

        PhysShape? toucher = ball.GetPhysShape();
        foreach (Peg brick in bricks)
        {
            brick.ForceTouchedState(true);
            ball.BallAffectedBoard();
            OnPegHit(brick, toucher);
        }
        foreach (Peg peg in pegs)
        {
            // Pegs that take nothing more don't count: a ball that rests among them is stuck.
            if (!peg.IsTouched() && peg.areCollisionsEnabled) ball.BallAffectedBoard();
            for (int hit = 0; hit < numberOfHitsByBall && !peg.IsTouched(); hit++) peg.OnCollision(null);
            OnPegHit(peg, toucher);
        }
        if (!_isSlimeWobbling) Wobble(ball);
    }

    private void SlimeThings(Ball ball, Vector3 place)
    {
        _reached.Clear();
        Managers.physLibManager.GetPhysicsComponentsInRadius(slimeRadius, ZonklePhysicsComponent.MotraToDromVec(place), _reached);
        _reached.RemoveAll(static thing => thing is Peg or Ball or SlimeDrop);
        if (_reached.Count == 0) return;
        Managers.effectManager.ExplodePhysicsObjects(_reached, 0f);
        foreach (ZonklePhysicsComponent thing in _reached)
        {
            if (thing.Alive() is null || !thing.TakeHits(ZonklePhysicsComponent.AllHits)) continue;
            ball.BallAffectedBoard();
            Managers.boardManager.PreventCoinFlip();
        }
    }

    private void OnPegHit(Peg peg, PhysShape? toucher)
    {
        if (toucher?.GetUserData() is not Ball { isFeverBall: false } ball || !IsAtWork()) return;
        if (!peg.areCollisionsEnabled || !_pegsWithSlime.Add(peg)) return;
        if (_slimedBall.Alive()?.GetPhysShape() is { } shape)
        {
            DromVector2 velocity = shape.GetVelocity();
            shape.SetVelocity(velocity.x * velocityMultiplierPerHit, velocity.y * velocityMultiplierPerHit);
        }
        Managers.soundManager.GumbrelSlimeBallHit(peg.Node, ball.Node, peg.IsArmored);
        slimeResidueTemplate.Instantiate(peg.Node);
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.SlimeHit, peg.Node.Position, null, peg.Node);
        slimeDropTemplate.Instantiate<SlimeDrop>(Managers.objectRegistry.levelObjects).StartDrip(peg);
        Managers.soundManager.GumbrelSlimeDrip(peg.Node);
    }

    private void Wobble(Ball ball)
    {
        _isSlimeWobbling = true;
        if (ball.slimeBallFX is not { } slime) return;
        Vector3 scale = slime.LocalScale;
        slime.TweenValue(0f, 2f * MathF.PI, slimeWobbleTime, angle => slime.LocalScale = scale * (Vector3.One + slimeWobbleAmount * MathF.Sin(angle))).Named(WobbleTween).Looping(TweenLoop.Repeat);
    }
}
