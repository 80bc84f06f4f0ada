using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Physics;

/// <summary>
/// Owns the board's physics world. Every real shot gets a new one, filled from the registered components; previews of
/// the guide and the aim search share a saved one.
/// </summary>
[ExecutionOrder(BoardOrder.Physics)]
public sealed class PhysLibManager : Component
{
    private const float PausedBelow = 0.001f;

    // Settings

    public bool debugDraw;

    [Within(1, 1000)]
    public float maxVelocity = 100f;

    [Within(0, 100)]
    public float gravityStrength = 2f;

    /// <summary>The step of the board's physics as a multiple of the engine's fixed step.</summary>
    [Within(0.01, 20)]
    public float defaultTimeStepMultiplier = 1f;

    [Within(0.01, 20)]
    public float fastForwardTimeStepModifier = 2f;

    /// <summary>Seconds in which fast forward eases in.</summary>
    [Within(0, 10)]
    public float fastForwardTweenTime = 0.5f;

    // State

    private readonly List<ZonklePhysicsComponent> _physicsComponents = [];
    private readonly List<PhysShape> _tempShapesInRadius = [];
    private readonly List<(object Who, float Speed)> _speeds = [];
    private PhysWorld? _savedWorld;

    public PhysWorld? world { get; private set; }

    /// <summary>The speed at run time: 0 pauses, below 1 is slow motion, above 1 fast forward.</summary>
    public float timeStepModifier { get; private set; } = 1f;

    public float timeStepModifierReciprocal { get; private set; } = 1f;

    public float timeStepMultiplier => defaultTimeStepMultiplier * timeStepModifier;

    public IReadOnlyList<ZonklePhysicsComponent> physicsComponents => _physicsComponents;

    public bool paused => timeStepModifier < PausedBelow;

    public PhysWorld? GetWorld() => world;

    static PhysLibManager()
    {
        PhysLog.Warning += static message => ZDebug.LogWarning(message);
        PhysLog.Error += static message => ZDebug.LogError(message);
    }

    // Life cycle

    public override void OnFixedUpdate()
    {
        float dt = Clock.FixedDelta * timeStepMultiplier;
        if (world is not null)
        {
            if (!paused) world.UpdateWorld(dt);
            SyncPhysicsObjectsWithObjects();
        }
        Managers.objectRegistry.bucket.Alive()?.PhysicsUpdate(dt);
    }

    // Actions

    /// <summary>Makes a world, or takes the saved one for a preview, and fills it with the board's shapes.</summary>
    public void SetupWorld(bool newWorld)
    {
        if (newWorld || _savedWorld is null)
        {
            world = new PhysWorld();
            Action<PhysShape, PhysShape, float> sound = Managers.soundManager.HandleCollision;
            world.NewContact += sound.Raise;
            if (debugDraw) world.DebugLine = static (from, to) => ZDebug.DrawLine(from.ToMotraVec(), to.ToMotraVec());
        }
        else
        {
            world = _savedWorld;
            world.Reset();
        }
        _savedWorld = null;
        world.SetForce("gravity", new DromVector2(0f, -gravityStrength));
        AddPhysicsToScene();
    }

    public void TeardownWorld(bool saveWorld)
    {
        if (saveWorld) _savedWorld = world;
        world = null;
    }

    public void AddPhysicsToScene()
    {
        PhysCommon.PHYS_MAX_VELOCITY = maxVelocity;
        if (world is null) return;
        for (int i = 0; i < _physicsComponents.Count; i++) _physicsComponents[i].AddPhysicsToWorld(world);
    }

    /// <summary>
    /// Runs the board at another speed for somebody, until he asks for 1. Of several wishes the slowest counts: fast
    /// forward doesn't move a ball that a style shot holds, and nobody ends the slow motion of another.
    /// </summary>
    public void ApplyTimeStepModifier(float modifier, object who)
    {
        for (int i = _speeds.Count - 1; i >= 0; i--)
            if (_speeds[i].Who == who) _speeds.RemoveAt(i);
        if (modifier != 1f) _speeds.Add((who, modifier));
        UpdateSpeed();
    }

    public void UseDefaultTimeStep(object who) => ApplyTimeStepModifier(1f, who);

    /// <summary>Drops everybody's wishes: a resumed game runs at its usual speed.</summary>
    public void ResetTimeStep()
    {
        _speeds.Clear();
        UpdateSpeed();
    }

    private void UpdateSpeed()
    {
        timeStepModifier = _speeds.Count > 0 ? float.MaxValue : 1f;
        foreach ((_, float speed) in _speeds) timeStepModifier = MathF.Min(timeStepModifier, speed);
        timeStepModifierReciprocal = timeStepModifier > 0f ? 1f / timeStepModifier : 1f;
    }

    public void ApplyForce(PhysShape shape, DromVector2 force)
    {
        if (paused) return;
        shape.ModVelocity(timeStepModifier * defaultTimeStepMultiplier * Clock.FixedDelta, force.x, force.y);
    }

    /// <summary>The shapes that a circle reaches, in the order of the world; circles other than pegs count by their rim.</summary>
    public List<PhysShape> GetShapesInRadius(float radius, DromVector2 centre, List<PhysShape>? found = null)
    {
        found ??= [];
        if (world is null) return found;
        foreach (PhysShape shape in world.GetActiveShapes())
        {
            DromVector2 position = shape.GetPos();
            float reach = OwnReach(shape, shape.GetUserData() as ZonklePhysicsComponent) + radius;
            if (PhysCommon.distsqr(position.x, position.y, centre.x, centre.y) <= reach * reach) found.Add(shape);
        }
        return found;
    }

    public List<ZonklePhysicsComponent> GetPhysicsComponentsInRadius(float radius, DromVector2 centre, List<ZonklePhysicsComponent>? found = null)
    {
        GetShapesInRadius(radius, centre, _tempShapesInRadius);
        found ??= new List<ZonklePhysicsComponent>(_tempShapesInRadius.Count);
        foreach (PhysShape shape in _tempShapesInRadius)
            if (shape.GetUserData() is ZonklePhysicsComponent owner) found.Add(owner);
        _tempShapesInRadius.Clear();
        return found;
    }

    /// <summary>Like the above, but measured from where the objects stand, not their shapes.</summary>
    public List<ZonklePhysicsComponent> GetPhysicsComponentsInRadiusByMotraPosition(
        float radius, Vector3 centre, List<ZonklePhysicsComponent>? found = null, bool useCircleRadii = false)
    {
        found ??= [];
        if (world is null) return found;
        foreach (PhysShape shape in world.GetActiveShapes())
        {
            if ((shape.GetUserData() as ZonklePhysicsComponent).Alive() is not { } owner) continue;
            float reach = useCircleRadii ? OwnReach(shape, owner) + radius : radius;
            if (reach * reach >= VectorUtils.Get2DDistanceSquared(owner.Node.Position, centre)) found.Add(owner);
        }
        return found;
    }

    /// <summary>What stands near a line, measured like above: round things other than pegs at their rim.</summary>
    public List<ZonklePhysicsComponent> GetPhysicsComponentsAlongLine(float reach, Vector3 start, Vector3 end)
    {
        List<ZonklePhysicsComponent> found = [];
        if (world is null) return found;
        var from = new Vector2(start.X, start.Y);
        Vector2 way = new Vector2(end.X, end.Y) - from;
        float lengthSquared = way.LengthSquared();
        foreach (PhysShape shape in world.GetActiveShapes())
        {
            if ((shape.GetUserData() as ZonklePhysicsComponent).Alive() is not { } owner) continue;
            var place = new Vector2(owner.Node.Position.X, owner.Node.Position.Y);
            float part = lengthSquared > 0f ? Math.Clamp(Vector2.Dot(place - from, way) / lengthSquared, 0f, 1f) : 0f;
            if (Vector2.Distance(place, from + way * part) <= reach + OwnReach(shape, owner)) found.Add(owner);
        }
        return found;
    }

    public void SyncPhysicsObjectsWithObjects()
    {
        List<Ball> balls = Managers.boardManager.GetBallList();
        for (int i = balls.Count - 1; i >= 0; i--)
        {
            if (balls[i].Alive() is { } ball)
            {
                ball.PushPhysicsStateToObject();
                continue;
            }
            ZDebug.Log("Warning, found null ball in ball list, did you forget to call BallFinished?");
            balls.RemoveAt(i);
        }
    }

    /// <summary>Round things other than pegs are met at their rim, all else at its centre.</summary>
    private static float OwnReach(PhysShape shape, ZonklePhysicsComponent? owner) =>
        shape is PhysShapeCircle circle && owner is not (null or Peg) ? circle.GetRadius() - owner.radiusReductionForAreaEffects : 0f;

    internal void Register(ZonklePhysicsComponent component)
    {
        if (!_physicsComponents.Contains(component)) _physicsComponents.Add(component);
    }

    internal void Unregister(ZonklePhysicsComponent component) => _physicsComponents.Remove(component);
}
