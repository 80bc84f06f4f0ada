using Zonkle.Game.Board.Balls;

namespace Zonkle.Game.Presentation;

/// <summary>Turns round a ball, and shrinks away once it no longer hangs on one.</summary>
public sealed class Aura : Component
{
    private const float ShrinkSeconds = 0.2f;

    public float degreesPerSecond = 90f;

    private float _left = 1f;
    private Vector3 _scale;

    public override void OnUpdate()
    {
        Node.Rotate(new Vector3(0f, 0f, degreesPerSecond * Clock.Delta));
        if (Node.GetAbove<Ball>() is not null)
        {
            // It may have shrunk while the ball was away: back on the ball it has its full size.
            if (_left < 1f) (_left, Node.LocalScale) = (1f, _scale);
            return;
        }
        if (_left <= 0f) return;
        if (_left == 1f) _scale = Node.LocalScale;
        _left = MathF.Max(0f, _left - Clock.Delta / ShrinkSeconds);
        Node.LocalScale = _left * _scale;
    }
}
