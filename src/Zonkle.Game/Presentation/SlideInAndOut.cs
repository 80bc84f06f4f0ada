using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Presentation;

/// <summary>Slides an element to a marked place and back. It starts hidden.</summary>
public sealed class SlideInAndOut : Component
{
    /// <summary>From the window's edge to the middle of an element that is out of sight.</summary>
    private const float Margin = 2f;

    private bool _firstSlide = true;
    private Vector3 _startPosition;
    private Vector3 _targetPosition;
    private float _startRotation;
    private float _targetRotation;
    private Action? _slideOutCompleteCallback;

    public Node slideTo = null!;

    [Within(0.01, 10)]
    public float slideInTime = 0.5f;

    [Within(0.01, 10)]
    public float slideOutTime = 0.5f;

    public override void OnStart()
    {
        if (_firstSlide) Node.SetActive(false);
    }

    /// <summary>Puts the element where its slide begins: there it can be active without being seen.</summary>
    public void MoveToStart()
    {
        if (_firstSlide)
        {
            _firstSlide = false;
            (_startPosition, _startRotation) = (Node.LocalPosition, Node.Angle);
            (_targetPosition, _targetRotation) = (InParent(slideTo.Position), slideTo.Angle);
        }
        Node.LocalPosition = OutOfSight();
    }

    public void SlideIn(bool useTween = true)
    {
        if (!Node.ActiveSelf) MoveToStart();
        Node.SetActive(true);
        Node.StopTweens();
        if (useTween)
        {
            Slide(_targetPosition, _targetRotation, slideInTime);
            return;
        }
        Node.LocalPosition = _targetPosition;
        Node.Angle = _targetRotation;
    }

    public void SlideOut(Action? callback)
    {
        _slideOutCompleteCallback = callback;
        Node.StopTweens();
        Slide(OutOfSight(), _startRotation, slideOutTime).OnComplete(SlideOutComplete);
    }

    private void SlideOutComplete()
    {
        _slideOutCompleteCallback?.Invoke();
        Node.SetActive(false);
    }

    /// <summary>The start, or further out in a window that shows more beside the board.</summary>
    private Vector3 OutOfSight()
    {
        if (Host.Service<Painter>().MainCamera is not { } camera) return _startPosition;
        float edge = InParent(camera.ViewportToWorld(new Vector2(0f, 0.5f))).X;
        return _startPosition with { X = Math.Min(_startPosition.X, edge - Margin) };
    }

    private Tween Slide(Vector3 position, float rotation, float seconds)
    {
        Node.TweenRotateTo(rotation, seconds).InWorld();
        return Node.TweenMoveTo(position, seconds).Eased(Ease.InOutQuad);
    }

    /// <summary>A place as seen from this node's parent: the screen that holds both may follow a camera that zooms meanwhile.</summary>
    private Vector3 InParent(Vector3 place)
    {
        if (Node.Parent is not { } parent || !Matrix4x4.Invert(parent.ToWorld, out Matrix4x4 toParent)) return place;
        return Vector3.Transform(place, toParent);
    }
}
