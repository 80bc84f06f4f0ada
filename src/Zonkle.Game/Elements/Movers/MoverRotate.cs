/*
 * Adds a small turn each step at a speed that Init fixes once: a time of 4 gives 90 degrees a
 * second.
 */
namespace Zonkle.Game.Elements.Movers;

/// <summary>Spins clockwise, one turn a period.</summary>
public sealed class MoverRotate : Mover
{
    private float _degreesPerSecond;

    protected override void Init() => _degreesPerSecond = 360f / time;

    protected override void ApplyMover(float dt)
    {
        float degrees = _degreesPerSecond * dt;
        if (degrees == 0f) return;
        Node.Rotate(new Vector3(0f, 0f, -degrees));
        _isDirty = true;
    }
}
