namespace Zonkle.Game.Masters;

/// <summary>A long guide of its own look, and a burning ball that scorches what it passes.</summary>
public sealed class GoodEvilSuperGuide : SuperGuide
{
    private const int InitialEffectPoolSize = 25;

    // The ball must move this far before it burns again.
    private const float UpdateDistanceThreshold = 0.1f;
    private const int HitsPerPeg = 2;

    /// <summary>The front layer of the guide, and the depth at which it is drawn.</summary>
    public Material? frontGuideMaterial;
    public float guideZCoordinate = 0.6f;

    /// <summary>World units around the ball.</summary>
    [Within(0, 20)]
    public float fireRadius = 1.75f;

    /// <summary>Seconds from reaching a peg to hitting it.</summary>
    public float activationDelay = 0.1f;

    public Template? radiusFX;

    /// <summary>Plays on each burnt peg.</summary>
    public Template? pegEffectPoolType;

    private readonly HashSet<Peg> _touchedPegs = [];
    private Ball? _ball;
    private Vector3 _lastBallUpdatePosition;
    private bool _setup;

    public override GuideReach GetReach(Shooter cannon) => new(cannon.goodGrimbulTrailTimeLimit, cannon.goodGrimbulTrailMaxCollisions, ShowsSlides: true, IsExact: false);

    public override void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay) => guide.DrawGoodGrimbulSuperGuide(path);

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (!_activeDuringThisShot) return;
        if (!_setup)
        {
            if (pegEffectPoolType is { } flame) Managers.objectPoolManager.SetPoolSize(flame.Name, InitialEffectPoolSize);
            Managers.pegManager.OnPegRemoved += Forget;
            _setup = true;
        }
        _ball = Managers.objectRegistry.primaryShooter.nextBall.Alive()?.Get<Ball>();
        if (_ball is null) return;
        _ball.EnableRingOfFire(true, radiusFX);
        _lastBallUpdatePosition = _ball.Node.Position;
    }

    public override void OnUpdate()
    {
        if (!Managers.InstanceInitialized() || Managers.boardManager.state != BoardManager.State.ShotInProgress) return;
        if (_ball.Alive() is not { ringOfFireEnabled: true } ball) return;
        Vector3 place = ball.Node.Position;
        if (Vector3.Distance(place, _lastBallUpdatePosition) < UpdateDistanceThreshold) return;
        _lastBallUpdatePosition = place;
        Burn(ball, place);
    }

    public override void OnShotEnd()
    {
        base.OnShotEnd();
        if (!_setup || WillBeActiveDuringNextShot()) return;
        StopTracking();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (_setup && Managers.InstanceInitialized()) StopTracking();
    }

    private void Burn(Ball ball, Vector3 place)
    {
        List<Peg> pegs = Managers.pegManager.FindPegsInRadius(place, fireRadius);
        Managers.effectManager.ExplodePegs(pegs, activationDelay, null, null, HitsPerPeg);
        if (pegs.Count > 0) ball.BallAffectedBoard();
        foreach (Peg peg in pegs)
        {
            if (peg.isIndestructible || !peg.areCollisionsEnabled || !_touchedPegs.Add(peg)) continue;
            if (pegEffectPoolType is { } flame) Managers.effectManager.PlayPooledParticleEffect(flame.Name, peg.Node.Position);
            Managers.soundManager.FireballHitPeg(ball.Node);
            ball.SetLastPegTouched(peg);
            ball.AddPegToSlide(peg);
        }
        List<ZonklePhysicsComponent> elements = Managers.physLibManager.GetPhysicsComponentsInRadius(fireRadius, new DromVector2(place.X, place.Y));
        Managers.effectManager.ExplodePhysicsObjects(elements, activationDelay);
        foreach (ZonklePhysicsComponent element in elements)
        {
            if (!element.TakeHits(ZonklePhysicsComponent.AllHits, byFire: true)) continue;
            ball.BallAffectedBoard();
            Managers.boardManager.PreventCoinFlip();
        }
    }

    private void StopTracking()
    {
        _ball = null;
        _setup = false;
        Managers.pegManager.OnPegRemoved -= Forget;
    }

    private void Forget(Peg peg) => _touchedPegs.Remove(peg);
}
