/*
 * Works out an absolute angle between 0 and degreeRange from the accumulated time, then turns the
 * node only by the difference from the last angle, so whatever rotation it began with is kept
 * underneath.
 */
namespace Zonkle.Game.Elements.Movers;

/// <summary>Swings clockwise by some degrees and back.</summary>
public sealed class MoverConstrainedRotate : Mover
{
    private float _accumulatedTime;
    private float _currentRotation;

    public float degreeRange = 180f;

    protected override void ApplyMover(float dt)
    {
        _accumulatedTime = Later(_accumulatedTime, dt);
        float rotation = degreeRange * Swing(_accumulatedTime);
        float change = rotation - _currentRotation;
        if (change == 0f) return;
        Node.Rotate(new Vector3(0f, 0f, -change));
        _currentRotation = rotation;
        _isDirty = true;
    }
}
