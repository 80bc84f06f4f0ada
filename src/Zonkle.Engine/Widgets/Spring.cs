namespace Zonkle.Engine.Widgets;

/// <summary>A value that swings towards a goal and settles there.</summary>
internal sealed class Spring(float stiffness, float damping)
{
    private const float Step = 1f / 120f;

    private float speed;
    private float rest;

    public float Value { get; private set; }

    public bool IsAtRest => Value == 0f && speed == 0f;

    public void Advance(float goal, float seconds)
    {
        for (rest += seconds; rest >= Step; rest -= Step)
        {
            speed += ((goal - Value) * stiffness - speed * damping) * Step;
            Value += speed * Step;
        }
        if (goal == 0f && MathF.Abs(Value) < 0.01f && MathF.Abs(speed) < 0.1f) Stop();
    }

    public void Stop() => (Value, speed, rest) = (0f, 0f, 0f);
}
