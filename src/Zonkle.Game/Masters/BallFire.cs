using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;

namespace Zonkle.Game.Masters;

/// <summary>Balls that burn what they pass. Each peg shows its flame once, and again only if it has left the board in between.</summary>
public sealed class BallFire
{
    private const int FlamePoolSize = 25;

    /// <summary>A ball must move this far before it burns again.</summary>
    private const float UpdateDistanceThreshold = 0.1f;

    private readonly List<Ball> _balls = [];
    private readonly List<Vector3> _lastPlaces = [];
    private readonly HashSet<Peg> _touchedPegs = [];
    private PegManager? _pegManager;

    /// <summary>Plays on each burnt peg.</summary>
    public Template? flame { get; init; }

    /// <summary>A ball has reached a peg for the first time.</summary>
    public Action<Ball, Peg>? OnPegBurnt { get; init; }

    public IReadOnlyList<Ball> balls => _balls;

    /// <summary>All balls that the next shot fires: several if the cannon holds a load.</summary>
    public static IEnumerable<Ball> LoadedBalls()
    {
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        if (cannon.load is { } load) return load.balls;
        return cannon.nextBall.Alive()?.Get<Ball>() is { } ball ? [ball] : [];
    }

    /// <summary>Begins with the loaded balls and forgets those of the last shot.</summary>
    public void Follow()
    {
        _balls.Clear();
        _balls.AddRange(LoadedBalls());
        _lastPlaces.Clear();
        foreach (Ball ball in _balls) _lastPlaces.Add(ball.Node.Position);
        PegManager pegs = Managers.pegManager;
        if (_pegManager == pegs) return;
        // The peg manager of the last level is gone, and the subscription with it.
        _pegManager = pegs;
        _touchedPegs.Clear();
        pegs.OnPegRemoved += Forget;
        if (flame is not null) Managers.objectPoolManager.SetPoolSize(flame.Name, FlamePoolSize);
    }

    public void End()
    {
        _balls.Clear();
        _touchedPegs.Clear();
        if (_pegManager.Alive() is { } pegs) pegs.OnPegRemoved -= Forget;
        _pegManager = null;
    }

    /// <summary>Call it each frame.</summary>
    /// <param name="radius">World units around each ball.</param>
    /// <param name="activationDelay">Seconds from reaching a peg to hitting it.</param>
    public void Update(float radius, float activationDelay)
    {
        if (_balls.Count == 0 || !Managers.InstanceInitialized() || Managers.boardManager.state != BoardManager.State.ShotInProgress) return;
        for (int i = 0; i < _balls.Count; i++)
        {
            if (_balls[i].Alive() is not { ringOfFireEnabled: true } ball) continue;
            Vector3 place = ball.Node.Position;
            if (Vector3.Distance(place, _lastPlaces[i]) < UpdateDistanceThreshold) continue;
            _lastPlaces[i] = place;
            BurnPegs(ball, place, radius, activationDelay);
            BurnElements(ball, place, radius, activationDelay);
        }
    }

    private void BurnPegs(Ball ball, Vector3 place, float radius, float activationDelay)
    {
        List<Peg> pegs = Managers.pegManager.FindPegsInRadius(place, radius);
        if (pegs.Count == 0) return;
        Managers.effectManager.ExplodePegs(pegs, activationDelay);
        ball.BallAffectedBoard();
        foreach (Peg peg in pegs)
        {
            if (peg.isIndestructible || !peg.areCollisionsEnabled || !_touchedPegs.Add(peg)) continue;
            if (flame is not null) Managers.effectManager.PlayPooledParticleEffect(flame.Name, peg.Node.Position);
            Managers.soundManager.FireballHitPeg(ball.Node);
            OnPegBurnt?.Invoke(ball, peg);
        }
    }

    private static void BurnElements(Ball ball, Vector3 place, float radius, float activationDelay)
    {
        List<ZonklePhysicsComponent> elements = Managers.physLibManager.GetPhysicsComponentsInRadius(radius, ZonklePhysicsComponent.MotraToDromVec(place));
        Managers.effectManager.ExplodePhysicsObjects(elements, activationDelay);
        foreach (ZonklePhysicsComponent element in elements)
        {
            if (!element.TakeHits(ZonklePhysicsComponent.AllHits, byFire: true)) continue;
            ball.BallAffectedBoard();
            Managers.boardManager.PreventCoinFlip();
        }
    }

    private void Forget(Peg peg) => _touchedPegs.Remove(peg);
}
