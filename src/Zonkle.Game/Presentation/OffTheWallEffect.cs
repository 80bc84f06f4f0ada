using Zonkle.Engine.Particles;
using Zonkle.Game.Presentation.Meshes;

namespace Zonkle.Game.Presentation;

/// <summary>Keeps particles flying from here to a target, however the two move: they die when they arrive.</summary>
public sealed class OffTheWallEffect : Component
{
    /// <summary>Squared distances below this are no movement.</summary>
    private const float SmallestMove = 1e-10f;

    private Quaternion _initialRotation;
    private Vector3 _wallTargetPosition;
    private Vector3 _lastPosition;

    public Node wallTarget = null!;
    public ParticleSystem[] particleSystems = [];

    public override void OnStart()
    {
        _wallTargetPosition = wallTarget.Position;
        _lastPosition = Node.Position;
        _initialRotation = Node.Rotation;
    }

    public override void OnUpdate()
    {
        Vector3 position = Node.Position;
        Vector3 target = wallTarget.Position;
        if (Vector3.DistanceSquared(position, _lastPosition) < SmallestMove && Vector3.DistanceSquared(target, _wallTargetPosition) < SmallestMove) return;
        _lastPosition = position;
        _wallTargetPosition = target;
        Vector3 way = target - position;
        float distance = way.Length();
        if (distance == 0f) return;
        float angle = MeshUtil.GetAngle(Vector2.UnitY, new Vector2(way.X, way.Y) / distance);
        Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle) * _initialRotation;
        // Particles measure their speed in units of their own node, which is smaller on a board.
        foreach (ParticleSystem system in particleSystems) system.Lifetime = new Vector2(distance / MathF.Abs(system.Node.WorldScale.Y)) / system.Speed;
    }
}
