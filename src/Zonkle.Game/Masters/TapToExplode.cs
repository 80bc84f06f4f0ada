using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Boosts;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Masters;

/// <summary>A tap makes the flying ball burst: what is around it is hit, flowers bloom on pegs, and the ball flies on.</summary>
public sealed class TapToExplode : MasterPower
{
    private const string TapToExplodeStringID = "TapToExplodeText";
    private const float UntilRemoved = 1_000_000f;

    private static readonly Vector3 TapTextPosition = new(0f, -6.7f, -1f);

    // Settings

    public Template sunburstBGTemplate = null!;
    public Template explosionFXTemplate = null!;

    /// <summary>World units around the ball.</summary>
    [Within(0, 20)] public float ExplosionRadius = 1f;

    /// <summary>Hits that some things take on top of the explosion itself.</summary>
    public ExtraHitParams extraHitParams = new();

    [Within(0, 100)] public int maxPegBlooms = 5;

    /// <summary>A flower's depth, seen from its peg; below 0 it lies in front.</summary>
    public float bloomZ = 0.1f;

    /// <summary>Seconds in which the flowers open and the board stands still.</summary>
    [Within(0.01, 10)] public float bloomTime = 1f;

    /// <summary>The board's speed while the ball waits for the tap.</summary>
    [Within(0.05, 1)] public float SlowMotionTimeScale = 1f;

    // State

    private SunburstBG? _sunburst;
    private Node? _explosionBall;
    private GameTextController? _gameText;
    private bool _ballInSlowMotion;

    public override bool keepsCameraStill => true;

    // Life cycle

    public override void OnStart()
    {
        Managers.feverManager.OnFeverStateChanged += OnFeverStateChanged;
        SharedManagers.boostManager.OnBoostActivated += OnBoostActivated;
        SharedManagers.boostManager.OnBoostDeactivated += OnBoostDeactivated;
    }

    public override void OnDestroy()
    {
        SharedManagers.boostManager.OnBoostActivated -= OnBoostActivated;
        SharedManagers.boostManager.OnBoostDeactivated -= OnBoostDeactivated;
    }

    public override void OnUpdate()
    {
        if (_explosionBall is null) return;
        if (_explosionBall.Alive() is null)
        {
            // Nothing is left to burst.
            CleanUpActivePower();
            return;
        }
        Follow(_explosionBall);
        // After a pause the board runs at full speed: the slow motion must begin again.
        if (_ballInSlowMotion && Managers.physLibManager.timeStepModifier > SlowMotionTimeScale) Managers.physLibManager.ApplyTimeStepModifier(SlowMotionTimeScale, this);
    }

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (IsActive()) ShowSunburst();
    }

    public override void OnBallShot(bool fromPrimaryShooter)
    {
        base.OnBallShot(fromPrimaryShooter);
        if (!IsActive() || _explosionBall is null || Managers.feverManager.IsFeverModeActive()) return;
        Managers.masterPowersManager.SetTouchTargetEnabled(true);
        Managers.physLibManager.ApplyTimeStepModifier(SlowMotionTimeScale, this);
        _ballInSlowMotion = true;
        _gameText ??= Managers.gameTextManager.ActivateGameText(
            SharedManagers.localizationManager.GetLocalizedString(TapToExplodeStringID), TapTextPosition, UntilRemoved, ObjectPoolManager.PoolType.GameText_CoinFlip);
    }

    public override void OnShotEnd()
    {
        if (IsActive() && !SharedManagers.boostManager.IsLightningStrikeActive()) CleanUpActivePower();
        base.OnShotEnd();
    }

    public override void DeactivatePower() => CleanUpActivePower();

    // Lightning takes the place of the shot, until the player changes his mind.

    private void OnBoostActivated(Boost.BoostType boost)
    {
        if (boost == Boost.BoostType.RockIt && IsActive()) CleanUpActivePower();
    }

    private void OnBoostDeactivated(Boost.BoostType boost)
    {
        if (boost == Boost.BoostType.RockIt && IsActive()) ShowSunburst();
    }

    private void OnFeverStateChanged(FeverManager.State state)
    {
        if (state == FeverManager.State.Fevering) CleanUpActivePower();
    }

    private void ShowSunburst()
    {
        if (Managers.objectRegistry.primaryShooter.nextBall.Alive() is not { } ball) return;
        _explosionBall = ball;
        _sunburst ??= sunburstBGTemplate.Instantiate<SunburstBG>(Managers.objectRegistry.levelObjects);
        _sunburst.Node.SetActive(true);
        Follow(ball);
    }

    private void Follow(Node ball) => _sunburst!.UpdatePosition(ball.Position);

    private void CleanUpActivePower()
    {
        _explosionBall = null;
        _sunburst?.Node.SetActive(false);
        if (!_ballInSlowMotion) return;
        _ballInSlowMotion = false;
        _gameText?.Deactivate();
        _gameText = null;
        Managers.masterPowersManager.SetTouchTargetEnabled(false);
        Managers.physLibManager.UseDefaultTimeStep(this);
    }

    // The explosion

    public override void OnTapGesture(TapGesture gesture)
    {
        Node? ball = _explosionBall.Alive();
        CleanUpActivePower();
        if (ball is not null) Explode(ball.Position with { Z = 0f });
    }

    private void Explode(Vector3 place)
    {
        List<ZonklePhysicsComponent> reached = Managers.physLibManager.GetPhysicsComponentsInRadiusByMotraPosition(ExplosionRadius, place, useCircleRadii: true);
        List<Peg> pegs = Managers.pegManager.FindPegsInRadius(place, ExplosionRadius);
        Managers.effectManager.ExplodePhysicsObjects(reached, 0f);
        Managers.effectManager.ExplodePegs(pegs, 0f);
        foreach (ZonklePhysicsComponent thing in reached)
            if (thing.Alive() is not null) extraHitParams.HitPhysicsObject(thing);

        Managers.effectManager.PlayParticleEffect(explosionFXTemplate, place);
        Managers.soundManager.OrielSunBurst(place.X);
        Bloom(pegs);
    }

    /// <summary>Pegs come before bricks, and coloured ones before blue ones.</summary>
    private void Bloom(List<Peg> pegs)
    {
        List<Peg> blooming = pegs.Where(peg => peg.Alive() is { isIndestructible: false, areCollisionsEnabled: true })
            .OrderBy(peg => peg.isBrick).ThenBy(peg => peg.type == Peg.Type.Default).Take(maxPegBlooms).ToList();
        foreach (Peg peg in blooming)
        {
            Node flower = Managers.objectPoolManager.GetObject(ObjectPoolManager.PoolType.PegFlower, peg.Node.Position + new Vector3(0f, 0f, bloomZ), Quaternion.Identity);
            flower.SetParent(peg.Node);
            peg.bloom = flower;
        }
        PhysLibManager physics = Managers.physLibManager;
        physics.ApplyTimeStepModifier(0f, this);
        Node.TweenValue(0f, 1f, bloomTime, size =>
        {
            // A peg that is gone has given its flower back.
            foreach (Peg peg in blooming)
                if (peg.Alive()?.bloom.Alive() is { } flower) flower.LocalScale = new Vector3(size, size, 1f);
        }).OnComplete(() => physics.UseDefaultTimeStep(this));
    }
}
