/*
 * Computes each position afresh between a fixed start and target, so rounding errors don't add up.
 * Init takes both from where the node is at the first physics step, and BeforeMove lets a subclass
 * act just before each placement.
 */
namespace Zonkle.Game.Elements.Movers;

/// <summary>Slides away and back.</summary>
public class MoverTranslate : Mover
{
    private Vector3 _startPosition;
    private Vector3 _targetPosition;
    private float _accumulatedTime;

    /// <summary>How far, in board units.</summary>
    public Vector2 delta = Vector2.One;

    protected override void Init()
    {
        _startPosition = Node.Position;
        _targetPosition = _startPosition + new Vector3(delta, 0f) * Managers.boardManager.boardScale;
    }

    protected override void ApplyMover(float dt)
    {
        _accumulatedTime = Later(_accumulatedTime, dt);
        float way = Swing(_accumulatedTime);
        BeforeMove(way);
        Node.Position = _startPosition + (_targetPosition - _startPosition) * way;
        _isDirty = true;
    }

    protected virtual void BeforeMove(float way) { }
}
