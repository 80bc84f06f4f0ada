using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Masters;

/// <summary>A tap bursts the flying ball: what lies around is set off, flowers grow on the pegs, and the ball flies on.</summary>
public sealed class TapToExplode : MasterPower
{
    private const string TapToExplodeStringID = "TapToExplodeText";
    private const float UntilRemoved = 1000000f;
    private const int HitsPerPeg = 2;
    private static readonly Vector3 _tapTextPosition = new(0f, -6.7f, -1f);

    // Settings

    /// <summary>Turns behind the ball that can burst.</summary>
    public Template? sunburstBGTemplate;
    public Template? explosionFXTemplate;

    [Within(0, 50)]
    public int maxPegBlooms = 5;

    /// <summary>A flower's depth, seen from its peg; below 0 it lies in front.</summary>
    public float bloomZ = 0.1f;

    /// <summary>Seconds for which the flowers grow and the board stands still.</summary>
    [Within(0.01, 10)]
    public float bloomTime = 1f;

    /// <summary>World units.</summary>
    [Within(0, 20)]
    public float ExplosionRadius = 1f;

    /// <summary>Speed of the board while the ball waits for the tap; 1 is the usual one.</summary>
    [Within(0.05, 1)]
    public float SlowMotionTimeScale = 1f;

    public ExtraHitParams extraHitParams = new();

    // State

    private Node? _explosionBall;
    private Node? _sunburst;
    private GameTextController? _gameText;
    private bool _isWaitingForTap;

    // Life cycle

    public override void OnStart() => Managers.feverManager.OnFeverModeChanged += OnFeverModeChanged;

    public override void OnUpdate()
    {
        if (_sunburst is not { ActiveSelf: true } sunburst) return;
        if (_explosionBall.Alive() is not { } ball)
        {
            sunburst.SetActive(false);
            return;
        }
        Follow(ball);
        PhysLibManager physics = Managers.physLibManager;
        if (_isWaitingForTap && physics.timeStepModifier > SlowMotionTimeScale) physics.ApplyTimeStepModifier(SlowMotionTimeScale);
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.feverManager.OnFeverModeChanged -= OnFeverModeChanged;
    }

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (!_activeDuringThisShot) return;
        _explosionBall = Managers.objectRegistry.primaryShooter.nextBall.Alive();
        if (_explosionBall is null) return;
        _sunburst ??= sunburstBGTemplate?.Instantiate(Managers.objectRegistry.levelObjects);
        _sunburst?.SetActive(true);
        Follow(_explosionBall);
    }

    public override void OnBallShot(bool fromPrimaryShooter)
    {
        base.OnBallShot(fromPrimaryShooter);
        if (!fromPrimaryShooter || !_activeDuringThisShot || Managers.feverManager.IsFeverModeActive()) return;
        Managers.masterPowersManager.SetTouchTargetEnabled(true);
        Managers.physLibManager.ApplyTimeStepModifier(SlowMotionTimeScale);
        _isWaitingForTap = true;
        _gameText = Managers.gameTextManager.ActivateGameText(
            SharedManagers.localizationManager.GetLocalizedString(TapToExplodeStringID), _tapTextPosition, UntilRemoved, ObjectPoolManager.PoolType.GameText_CoinFlip);
    }

    public override void OnShotEnd()
    {
        if (_activeDuringThisShot) CleanUp();
        base.OnShotEnd();
    }

    public override void DeactivatePower() => CleanUp();

    public override void OnTapGesture(TapGesture gesture)
    {
        Node? ball = _explosionBall.Alive();
        CleanUp();
        // The last ball may have gone in this very frame.
        if (ball is not null) Explode(ball.Position with { Z = 0f });
    }

    private void CleanUp()
    {
        _sunburst?.SetActive(false);
        _explosionBall = null;
        if (!_isWaitingForTap) return;
        _isWaitingForTap = false;
        _gameText?.Deactivate();
        _gameText = null;
        Managers.masterPowersManager.SetTouchTargetEnabled(false);
        Managers.physLibManager.UseDefaultTimeStep();
    }

    private void OnFeverModeChanged(FeverManager.Mode mode)
    {
        if (Managers.feverManager.IsFeverModeActive()) CleanUp();
    }

    private void Follow(Node ball)
    {
        if (_sunburst is { } sunburst) sunburst.Position = ball.Position with { Z = sunburst.Position.Z };
    }

    // The burst

    private void Explode(Vector3 place)
    {
        List<ZonklePhysicsComponent> things = Managers.physLibManager.GetPhysicsComponentsInRadiusByMotraPosition(ExplosionRadius, place, useCircleRadii: true);
        List<Peg> pegs = Managers.pegManager.FindPegsInRadius(place, ExplosionRadius);
        Managers.effectManager.ExplodePhysicsObjects(things, 0f);
        Managers.effectManager.ExplodePegs(pegs, 0f, null, null, HitsPerPeg);
        foreach (ZonklePhysicsComponent thing in things)
            if (thing.Alive() is not null) extraHitParams.HitPhysicsObject(thing);
        if (explosionFXTemplate is not null) Managers.effectManager.PlayParticleEffect(explosionFXTemplate, place);
        Managers.soundManager.OrielSunBurst(place.X);
        StartTask(Bloom(pegs));
    }

    /// <summary>Pegs first, then bricks; among each the coloured ones before the blue.</summary>
    private IEnumerator<Wait> Bloom(List<Peg> pegs)
    {
        Managers.physLibManager.ApplyTimeStepModifier(0f);
        var flowers = new List<Node>();
        foreach (Peg peg in pegs.OrderBy(static peg => peg.isBrick).ThenBy(static peg => peg.type == Peg.Type.Default))
        {
            if (flowers.Count == maxPegBlooms) break;
            if (peg.Alive() is null || peg.isIndestructible || !peg.areCollisionsEnabled || peg.bloom is not null) continue;
            Node flower = Managers.objectPoolManager.GetObject(ObjectPoolManager.PoolType.PegFlower, peg.Node.Position + new Vector3(0f, 0f, bloomZ), Quaternion.Identity);
            flower.SetParent(peg.Node);
            peg.bloom = flower;
            flowers.Add(flower);
        }
        Grow(0f);
        Node.TweenValue(0f, 1f, bloomTime, Grow).Eased(Ease.OutBack);
        yield return Wait.Seconds(bloomTime);
        Managers.physLibManager.UseDefaultTimeStep();

        void Grow(float size)
        {
            foreach (Node flower in flowers)
                if (flower.Alive() is not null) flower.LocalScale = new Vector3(size, size, 1f);
        }
    }
}
