/*
 * Carries pegs and obstacles through the air, in both directions. FlyIn takes a target from a
 * stack, lets it mark the landing place and has it tween the object down; Drop hangs a node under
 * the level's objects and tweens it below the board, and DropPeg wraps this to restore the peg's
 * place afterwards. A flight holds a lock keyed by its node until its callback has run, and the
 * shuffle waits on these locks. MakeRefillTargets must come before the first FlyIn, as it creates
 * the targets' parent.
 */
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Board.Pegs;

/// <summary>What flies in from above, and what drops off the board.</summary>
public sealed partial class CuratedRandomnessManager
{
    private const int InitialRefillTargetsCount = 25;
    private const string RefillTargetsBucketName = "CuratedRandomnessRefillTargets";

    // Settings

    public Template refillTargetPrefab = null!;

    /// <summary>How far above its place a peg starts.</summary>
    public float newPegStartOffsetY = 14f;

    [Within(0, 10)]
    public float newPegTweenTime = 0.6f;

    /// <summary>Each thing starts after a delay of its own between these two, in seconds.</summary>
    [Within(0, 10)]
    public float newPegTweenDelayMin;

    [Within(0, 10)]
    public float newPegTweenDelayMax = 0.35f;

    [Within(0, 10)]
    public float shuffleDropPegsTime = 0.7f;

    /// <summary>Height in the world to which things drop.</summary>
    public float shuffleDropPegsTargetY = -13f;

    /// <summary>
    /// InBack first pulls a thing slightly upwards, then lets it fall.
    /// </summary>
    public Ease shuffleDropPegsEaseType = Ease.InBack;

    // State

    /// <summary>Held by whatever flies in, or drops.</summary>
    private readonly ObjectLock _refillTweens = new(), _droppedPegs = new(), _droppedObstacles = new();

    /// <summary>
    /// Idle targets only: one in flight is off the stack until its object lands, so no two objects
    /// share a mark.
    /// </summary>
    private readonly Stack<CuratedRandomnessRefillTarget> _refillTargets = [];
    private Node _refillTargetsBucket = null!;

    private Wait UntilAllHaveLanded => Wait.Until(() => !_refillTweens.IsLocked());

    /// <summary>
    /// Drawn anew at each read, so things that start together spread out. By default a drop ends at
    /// most 0.35 + 0.7 = 1.05 seconds after its start.
    /// </summary>
    private float FlightDelay => Random.Range(newPegTweenDelayMin, newPegTweenDelayMax);

    // In

    private void MakeRefillTargets()
    {
        _refillTargetsBucket = Host.Scenes.Create(RefillTargetsBucketName, Managers.objectRegistry.levelObjects);
        _refillTargetsBucket.SetActive(false);
        for (int i = 0; i < InitialRefillTargetsCount; i++) _refillTargets.Push(MakeRefillTarget());
    }

    private CuratedRandomnessRefillTarget MakeRefillTarget() => refillTargetPrefab.Instantiate<CuratedRandomnessRefillTarget>(_refillTargetsBucket);

    private void FlyIn(Node newObject)
    {
        if (!_refillTargets.TryPop(out CuratedRandomnessRefillTarget? target)) target = MakeRefillTarget();
        _refillTweens.Acquire(newObject);
        // The callback comes after the object has taken its place from the target; moving the
        // target to the bucket earlier would lose that place.
        target.DoRefillObjectTween(newObject, new Vector3(0f, newPegStartOffsetY, 0f), newPegTweenTime, FlightDelay, () =>
        {
            target.Node.SetParent(_refillTargetsBucket);
            _refillTargets.Push(target);
            _refillTweens.Release(newObject);
        });
    }

    // Out

    private void DropPeg(Peg peg)
    {
        Node node = peg.Node;
        // Drop changes the parent. A later FlyIn reads the landing place from parent and local
        // position, so both must be back by then.
        Node? parent = node.Parent;
        (Vector3 position, Quaternion rotation, Vector3 scale) = (node.LocalPosition, node.LocalRotation, node.LocalScale);
        peg.beingDropped = true;
        Managers.effectManager.PlayPooledParticleEffect(ObjectPoolManager.PoolType.PegDropEffect, node.Position, null, node);
        Drop(node, _droppedPegs, () =>
        {
            peg.beingDropped = false;
            Managers.pegManager.RemovePeg(peg);
            node.SetParent(parent);
            node.LocalPosition = position;
            node.LocalRotation = rotation;
            node.LocalScale = scale;
        });
    }

    private void Drop(Node node, ObjectLock dropped, Action onComplete)
    {
        dropped.Acquire(node);
        // Otherwise the next ball could still hit it where it was.
        if (node.Get<ZonklePhysicsComponent>() is { areCollisionsEnabled: true } solid) solid.ToggleCollisionsEnabled(null);
        // An obstacle thereby leaves its marker at once, and SpawnObstacle counts a marker without
        // children as free.
        node.SetParent(Managers.objectRegistry.levelObjects);
        node.TweenMoveTo(node.Position with { Y = shuffleDropPegsTargetY }, shuffleDropPegsTime).InWorld()
            .After(FlightDelay).Eased(shuffleDropPegsEaseType).OnComplete(() =>
            {
                // Runs before the release, so that whoever waits for this lock finds the node
                // already cleaned up.
                onComplete();
                dropped.Release(node);
            });
    }
}
