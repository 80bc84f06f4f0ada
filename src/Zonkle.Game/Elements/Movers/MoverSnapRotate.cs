/*
 * Saves up elapsed time and spends it in whole jumps of degreeStep, setting the node's local angle
 * outright instead of adding to it.
 */
namespace Zonkle.Game.Elements.Movers;

/// <summary>Turns in jumps.</summary>
public sealed class MoverSnapRotate : Mover
{
    private float _secondsPerAngle;
    private float _rotation;
    private float _elapsedTime;

    public float degreeStep = 45f;

    protected override void Init()
    {
        time = MathF.Abs(time);
        phase = MathF.Abs(phase);
        // With a time of 8 and steps of 45 degrees a jump falls due every second. Left at 0, the
        // value makes ApplyMover return early.
        if (degreeStep != 0f) _secondsPerAngle = MathF.Abs(time / (360f / degreeStep));
        else ZDebug.LogWarning($"'{Node.Path}' stands still: its MoverSnapRotate has steps of 0 degrees.");
    }

    protected override void ApplyMover(float dt)
    {
        if (_secondsPerAngle <= 0f) return;
        _elapsedTime += dt;
        float rotation = _rotation;
        // The starting phase can make several jumps due at once.
        while (_elapsedTime > _secondsPerAngle)
        {
            _elapsedTime -= _secondsPerAngle;
            rotation += degreeStep;
        }
        if (rotation == _rotation) return;
        // For example, 225 becomes -135, the same direction.
        if (rotation > 180f) rotation -= 360f;
        else if (rotation < -180f) rotation += 360f;
        _rotation = rotation;
        Node.LocalEuler = new Vector3(0f, 0f, -rotation);
        Managers.soundManager.MoverSnapRotate(Node);
        _isDirty = true;
    }
}
