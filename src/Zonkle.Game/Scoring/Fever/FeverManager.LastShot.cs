/*
 * Decides when the close-up of a last shot begins and whether that shot has since missed.
 * WatchForLastShot picks a ball or a falling thing by the fever style and hands it to
 * StartFeverSlowdown; FollowLastShot later asks HasLastShotMissed, which repeats the prediction
 * from the ball's present flight. Both paths fill _targetPhysics first and then call
 * WillHitTargets, which steps one reused probe through the physics world while the real balls are
 * taken out of it. The target lists and hit sets are shared scratch state, so each prediction must
 * refill them before it runs.
 */
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Physics;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>Looks ahead whether a ball will hit the last targets, by flying another ball through the real world.</summary>
public sealed partial class FeverManager
{
    private const int MostPegsWatched = 2;

    private readonly List<Peg> _lastPegs = [];
    private readonly List<ZonklePhysicsComponent> _targetPhysics = [];
    /// <summary>
    /// Gathers hits over a whole flight, while _collisionObjectSet holds those of a single step. As
    /// a set, it counts a target struck twice once.
    /// </summary>
    private readonly HashSet<IPhysOwner?> _targetsHit = [];
    private readonly HashSet<IPhysOwner?> _collisionObjectSet = [];
    private EggHatcherObjective? _eggObjective;
    private PhysShapeCircle? _lookAheadBall;

    // Settings

    /// <summary>Seconds of flight that are looked ahead.</summary>
    [Within(0, 10)]
    public float lookAheadTime = 0.5f;

    /// <summary>A ball larger by this factor is flown ahead as well: a near miss is as exciting.</summary>
    [Within(1, 10)]
    public float lookAheadBallRadiusMultiplier = 1.8f;

    private void WatchForLastShot()
    {
        _inDroppingSlowdown = false;
        Ball? candidate = null;
        if (feverStyle == Style.OriginalZonkle)
        {
            // The order matters: AreLastPegsInReach fills _lastPegs and is true only when it holds
            // a peg, which makes index 0 valid.
            if (AreLastPegsInReach() && Managers.boardManager.GetClosestBallToPoint(_lastPegs[0].Node.Position) is { isInWarp: false } ball
                && WillHitLastPegs(ball)) candidate = ball;
        }
        else if (feverStyle == Style.EggOrThingObjective)
        {
            candidate = FindBallForLastEgg();
            if (candidate is null && FindFallingThing() is { } thing)
            {
                // Set here because StartFeverSlowdown takes over the node of a Ball only, and a
                // falling thing comes with a null candidate.
                feverBall = thing;
                _inDroppingSlowdown = true;
            }
        }
        if (candidate is not null || _inDroppingSlowdown)
            StartFeverSlowdown(_inDroppingSlowdown ? maxDroppableSlowdownFactor : maxSlowdownFactor, candidate);
    }

    /// <summary>Whether only a few targets are left and all of them can be touched. Gathers them in <see cref="_lastPegs"/>.</summary>
    private bool AreLastPegsInReach()
    {
        PegManager pegs = Managers.pegManager;
        bool isClearBoard = Managers.objectivesManager.GetPrimaryObjective() is ClearBoardObjective;
        int left = isClearBoard ? pegs.GetNumberOfPegsLeft() : pegs.GetNumberOfRedPegsLeft();
        if (left > MostPegsWatched || Managers.boardManager.state != BoardManager.State.ShotInProgress) return false;
        _lastPegs.Clear();
        IReadOnlyList<Peg> targets = isClearBoard ? pegs.allPegsAndBricks : pegs.redPegsAndBricks;
        for (int i = 0; i < targets.Count; i++)
        {
            if (targets[i].IsTouched()) continue;
            // One untouched target that can't be touched rules out the close-up, even if the other
            // could be hit. _lastPegs may then be left partly filled.
            if (!targets[i].CanBeTouched()) return false;
            _lastPegs.Add(targets[i]);
        }
        return _lastPegs.Count > 0;
    }

    private bool WillHitLastPegs(Ball? ball)
    {
        _targetPhysics.Clear();
        foreach (Peg peg in _lastPegs)
            if (peg.Alive() is { } live && !live.IsTouched()) _targetPhysics.Add(live);
        return WillHitTargets(ball);
    }

    /// <summary>
    /// The larger probe may strike something earlier and be turned away from a target that the true
    /// size reaches, so either flight is enough.
    /// </summary>
    private bool WillHitTargets(Ball? ball) =>
        ball.Alive() is { } live && (WillBallCollideWithTargets(live, nearMiss: true) || WillBallCollideWithTargets(live, nearMiss: false));

    private bool WillBallCollideWithTargets(Ball ball, bool nearMiss)
    {
        if (Managers.physLibManager.world is not { } world || ball.GetPhysShape() is not PhysShapeCircle shape || lookAheadTime <= 0f) return false;
        List<Ball> balls = Managers.boardManager.GetBallList();
        // Out of the world, the real balls can't get in the probe's way. They must go back in
        // after the loop, before any return.
        foreach (Ball active in balls) active.RemoveShape(world);

        PhysShapeCircle probe = _lookAheadBall ??= new PhysShapeCircle(null, true);
        probe.SetRadius(shape.GetRadius() * (nearMiss ? lookAheadBallRadiusMultiplier : 1f));
        probe.SetPos(shape.GetPos());
        probe.SetVelocity(shape.GetVelocity());
        probe.SetMass(shape.GetMass());
        probe.SetRestitution(shape.GetRestitution());
        probe.SetActive(true);

        _targetsHit.Clear();
        float step = Clock.FixedDelta * Managers.physLibManager.timeStepMultiplier;
        // A step of zero would never advance elapsed, hence the check. With a step of 0.02 and 0.5
        // seconds to look ahead, it runs about 25 steps, or fewer once every target is hit.
        for (float elapsed = 0f; step > 0f && elapsed < lookAheadTime && _targetsHit.Count < _targetPhysics.Count; elapsed += step)
        {
            _collisionObjectSet.Clear();
            if (!world.UpdateOneBall(step, probe, out _, _collisionObjectSet)) continue;
            foreach (ZonklePhysicsComponent target in _targetPhysics)
                if (_collisionObjectSet.Contains(target)) _targetsHit.Add(target);
        }

        foreach (Ball active in balls) active.AddShapeIfCollisionsEnabled(world);
        // Without the first check, an empty target list would count as a hit, since 0 equals 0.
        return _targetPhysics.Count > 0 && _targetsHit.Count == _targetPhysics.Count;
    }

    // Eggs and falling things

    private Ball? FindBallForLastEgg()
    {
        if (_eggObjective is null || Managers.boardManager.state != BoardManager.State.ShotInProgress) return null;
        // The pattern matches exactly one remaining egg: with two left, or none, there is no last
        // shot to watch.
        if (_eggObjective.GetRemainingEggs() is not [{ } egg] || !egg.CanHatchNextHit()) return null;
        return Managers.boardManager.GetClosestBallToPoint(egg.Node.Position) is { isInWarp: false } ball && WillHitEgg(ball, egg) ? ball : null;
    }

    private bool WillHitEgg(Ball? ball, EggHatcher egg)
    {
        _targetPhysics.Clear();
        _targetPhysics.Add(egg);
        return WillHitTargets(ball);
    }

    /// <summary>An egg that falls into a net isn't lost: the camera stays with the ball.</summary>
    private Node? FindFallingThing() =>
        !SharedManagers.boostManager.IsEggNetOut() && Managers.boardManager.shotCompleteLock.IsLocked()
            ? (Managers.objectivesManager.GetPrimaryObjective() as DroppableObjective)?.AreAllThingsAboutToBeDropped()
            : null;

    private bool HasLastShotMissed()
    {
        if (Managers.boardManager.state == BoardManager.State.ReadyToShootFromSecondaryCannon) return true;
        Ball? ball = feverBall.Alive()?.Get<Ball>();
        if (feverStyle == Style.OriginalZonkle) return !WillHitLastPegs(ball);
        // The board tells of a lost egg only when the close-up is over.
        if (_inDroppingSlowdown) return !Managers.boardManager.shotCompleteLock.IsLocked() || _eggObjective?.IsEggHatcherObjectiveFailed() == true;
        // With no egg objective, or any number of eggs but one, the shot counts as missed. So does
        // a ball that is gone, since WillHitTargets is false for it.
        return _eggObjective?.GetRemainingEggs() is not [{ } egg] || !WillHitEgg(ball, egg);
    }
}
