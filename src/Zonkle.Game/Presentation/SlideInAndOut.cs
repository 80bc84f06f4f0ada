using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Presentation;

/// <summary>Slides an element to a marked place and back. It starts hidden.</summary>
public sealed class SlideInAndOut : Component
{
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

    /// <summary>The next slide comes from the other side of the screen.</summary>
    public bool isMirrored { get; set; }

    public override void OnStart()
    {
        if (_firstSlide) Node.SetActive(false);
    }

    public void SlideIn(bool useTween = true)
    {
        if (_firstSlide)
        {
            _firstSlide = false;
            (_startPosition, _startRotation) = (Node.LocalPosition, Node.Angle);
            (_targetPosition, _targetRotation) = (PlaceOf(slideTo), slideTo.Angle);
        }
        if (!Node.ActiveSelf) Node.LocalPosition = Sided(_startPosition);
        Node.SetActive(true);
        Node.StopTweens();
        if (useTween)
        {
            Slide(Sided(_targetPosition), _targetRotation, slideInTime);
            return;
        }
        Node.LocalPosition = Sided(_targetPosition);
        Node.Angle = _targetRotation;
    }

    public void SlideOut(Action? callback)
    {
        _slideOutCompleteCallback = callback;
        Node.StopTweens();
        Slide(Sided(_startPosition), _startRotation, slideOutTime).OnComplete(SlideOutComplete);
    }

    private void SlideOutComplete()
    {
        _slideOutCompleteCallback?.Invoke();
        Node.SetActive(false);
    }

    private Vector3 Sided(Vector3 place) => isMirrored ? place with { X = -place.X } : place;

    private Tween Slide(Vector3 position, float rotation, float seconds)
    {
        Node.TweenRotateTo(rotation, seconds).InWorld();
        return Node.TweenMoveTo(position, seconds).Eased(Ease.InOutQuad);
    }

    /// <summary>A place as seen from this node's parent: the screen that holds both may follow a camera that zooms meanwhile.</summary>
    private Vector3 PlaceOf(Node place)
    {
        if (Node.Parent is not { } parent || !Matrix4x4.Invert(parent.ToWorld, out Matrix4x4 toParent)) return place.Position;
        return Vector3.Transform(place.Position, toParent);
    }
}
