using Zonkle.Game.Board.Balls;

namespace Zonkle.Game.Presentation;

/// <summary>Turns round a ball, and shrinks away once it no longer hangs on one.</summary>
public sealed class Aura : Component
{
    private const float ShrinkSeconds = 0.2f;

    public float degreesPerSecond = 90f;

    private float _left = 1f;

    public override void OnUpdate()
    {
        Node.Rotate(new Vector3(0f, 0f, degreesPerSecond * Clock.Delta));
        if (_left <= 0f || Node.GetAbove<Ball>() is not null) return;
        float left = MathF.Max(0f, _left - Clock.Delta / ShrinkSeconds);
        Node.LocalScale *= left / _left;
        _left = left;
    }
}
