using Zonkle.Game.Board.Physics;

namespace Zonkle.Game.Elements.Movers;

/// <summary>Moves its node to and fro or round and round, in step with the physics, and takes along everything physical on it and below it.</summary>
[ExecutionOrder(BoardOrder.Movers)]
public abstract class Mover : Component
{
    private List<ZonklePhysicsComponent> _childPhysics = [];
    private bool _initialized;

    // Settings

    /// <summary>Seconds of one period.</summary>
    public float time = 1f;

    /// <summary>The part of a period by which the motion starts ahead.</summary>
    public float phase;

    /// <summary>Set by each kind of mover when it has moved its node in this step.</summary>
    protected bool _isDirty;

    // Life cycle

    public override void OnStart()
    {
        phase %= 1f;
        FindChildPhysics();
        Managers.serializationManager.OnStateSnapshotRestored += FindChildPhysics;
        if (time != 0f) return;
        ZDebug.LogWarning($"'{Node.Path}' stands still: its {GetType().Name} has a time of 0.");
        Enabled = false;
    }

    public override void OnFixedUpdate()
    {
        if (!_initialized)
        {
            _initialized = true;
            Init();
            ApplyMover(phase * time);
        }
        ApplyMover(Clock.FixedDelta * Managers.physLibManager.timeStepModifier);

        bool isAnyGone = false;
        for (int i = 0; i < _childPhysics.Count; i++)
        {
            if (_childPhysics[i].Alive() is not { } child) isAnyGone = true;
            else if (_isDirty) child.MarkDirty();
        }
        if (isAnyGone) _childPhysics.RemoveAll(static child => child.Alive() is null);
        _isDirty = false;
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.serializationManager.OnStateSnapshotRestored -= FindChildPhysics;
    }

    /// <summary>For what is attached to the mover after its start.</summary>
    public void AddChildPhysics(ZonklePhysicsComponent child)
    {
        _childPhysics.Add(child);
        child.SetMoving(true);
    }

    protected virtual void Init() { }

    /// <summary>Moves the node on by so many seconds of its motion.</summary>
    protected virtual void ApplyMover(float dt) { }

    /// <summary>
    /// Moves a time on within its period. One that only grew would be too large for these small steps on a board that
    /// stays open for days.
    /// </summary>
    protected float Later(float accumulatedTime, float dt) => (accumulatedTime + dt) % time;

    /// <summary>From 0 to 1 and back once a period, with eased ends.</summary>
    protected float Swing(float accumulatedTime) => (1f - MathF.Cos(2f * MathF.PI * accumulatedTime / time)) / 2f;

    private void FindChildPhysics()
    {
        _childPhysics = Node.GetAllBelow<ZonklePhysicsComponent>(includeInactive: true);
        foreach (ZonklePhysicsComponent child in _childPhysics) child.SetMoving(true);
    }
}
