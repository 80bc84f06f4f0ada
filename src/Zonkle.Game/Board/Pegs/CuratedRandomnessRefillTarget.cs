using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Physics;

namespace Zonkle.Game.Board.Pegs;

/// <summary>Marks the place for something that still flies in. The mark hangs on that thing's parent, which may move meanwhile.</summary>
public sealed class CuratedRandomnessRefillTarget : Component
{
    private Vector3 _refillInitialPosition;
    private Quaternion _refillInitialRotation = Quaternion.Identity;
    private Node _refillObject = null!;

    public void DoRefillObjectTween(Node refillObject, Vector3 startOffset, float time, float delay, Action onLanded)
    {
        _refillObject = refillObject;
        Node.SetParent(refillObject.Parent);
        Node.LocalPosition = refillObject.LocalPosition;
        Node.LocalRotation = refillObject.LocalRotation;

        refillObject.SetParent(Managers.objectRegistry.levelObjects);
        refillObject.LocalPosition += startOffset;
        _refillInitialPosition = refillObject.Position;
        _refillInitialRotation = refillObject.Rotation;
        // The tween runs on the manager's node. The object's own parent may be switched off, and the next shot would wait for ever.
        Managers.curatedRandomnessManager.Node.TweenValue(0f, 1f, time, OnRefillTweenUpdate).After(delay).Eased(Ease.OutExpo).OnComplete(() =>
        {
            FinalizeTween();
            onLanded();
        });
    }

    private void OnRefillTweenUpdate(float value)
    {
        _refillObject.Position = Vector3.Lerp(_refillInitialPosition, Node.Position, value);
        _refillObject.Rotation = Quaternion.Lerp(_refillInitialRotation, Node.Rotation, value);
    }

    private void FinalizeTween()
    {
        _refillObject.SetParent(Node.Parent);
        _refillObject.LocalPosition = Node.LocalPosition;
        _refillObject.LocalRotation = Node.LocalRotation;
        // While the object was in the air, a simulated shot may have put its shape there.
        _refillObject.Get<ZonklePhysicsComponent>()?.MarkDirty();
    }
}
