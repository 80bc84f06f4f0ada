/*
 * Moves Value by a damped spring in fixed steps, so that its path hardly depends on the frame
 * rate.
 */
namespace Zonkle.Engine.Widgets;

/// <summary>A value that swings towards a goal and settles there.</summary>
internal sealed class Spring(float stiffness, float damping)
{
    private const float Step = 1f / 120f;

    private float _speed;
    private float _rest;

    public float Value { get; private set; }

    public bool IsAtRest => Value == 0f && _speed == 0f;

    public void Advance(float goal, float seconds)
    {
        // Time short of a step waits in _rest: 0.02 s makes two steps and leaves about 0.0033 s.
        for (_rest += seconds; _rest >= Step; _rest -= Step)
        {
            _speed += ((goal - Value) * stiffness - _speed * damping) * Step;
            Value += _speed * Step;
        }
        if (goal == 0f && MathF.Abs(Value) < 0.01f && MathF.Abs(_speed) < 0.1f) Stop();
    }

    public void Stop() => (Value, _speed, _rest) = (0f, 0f, 0f);
}
