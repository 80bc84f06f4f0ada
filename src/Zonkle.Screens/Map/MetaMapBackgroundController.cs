using Zonkle.Engine.Input;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Presentation;

namespace Zonkle.Screens.Map;

/// <summary>
/// Scrolls the map: with a finger, which can leave it gliding, or with the mouse wheel. The ends are hard; a hint
/// shows that there is no more.
/// </summary>
[ExecutionOrder(MapOrder.Background)]
public sealed class MetaMapBackgroundController : Component
{
    /// <summary>Units a frame at which a glide ends.</summary>
    private const float MinDeltaY = 0.025f;

    /// <summary>Frames after which a finger rests, and its last move starts no glide.</summary>
    private const int FramesOfRest = 3;

    // Settings

    /// <summary>Carries all of the map.</summary>
    public Node mapRoot = null!;

    [Within(0.1, 1)] public float initialScale = 1f;

    /// <summary>Units beyond an end at which the hint is fully seen.</summary>
    [Within(0.1, 20)] public float overscrollIndicatorScale = 3f;

    /// <summary>The share of its speed that a glide keeps each frame.</summary>
    [Within(0.01, 0.99)] public float motionDecay = 0.7f;

    /// <summary>Units a frame that a notch of the mouse wheel adds.</summary>
    [Within(0, 10)] public float wheelSpeed = 1f;

    // State

    private Camera _camera = null!;
    private BoxCollider _boxCollider = null!;
    private InputState _input = null!;
    private float _scaleFactor = 1f;
    private Vector2 _cameraSize;
    private float _lowestY, _highestY;
    private bool _hasMomentum;
    private float _lastDeltaY;
    private int _lastMoveFrame;

    /// <summary>Units that a finger has dragged beyond the lower end; below 0 beyond the upper one.</summary>
    private float _beyond;

    private float RootY => mapRoot.LocalPosition.Y;

    public override void OnStart()
    {
        _camera = Host.Scenes.FindByTag(Camera.MainTag)!.Require<Camera>();
        _boxCollider = Node.Require<BoxCollider>();
        _input = Host.Service<InputState>();
        mapRoot.LocalPosition = Vector3.Zero;
        FitWindow();
        Node.Require<PanGesture>().StateChanged += OnPanStateChanged;
    }

    public override void OnUpdate()
    {
        FitWindow();
        if (_input.ScrollDelta != 0f && Host.Service<TouchRouter>().IsUnderMouse(mapRoot))
        {
            // Turned away from the player, the wheel shows what lies further up.
            _lastDeltaY = (_hasMomentum ? _lastDeltaY : 0f) - _input.ScrollDelta * wheelSpeed / motionDecay;
            _hasMomentum = true;
        }
        if (_hasMomentum) Glide();
    }

    /// <summary>Brings something on the map to the middle of the screen, as far as the ends allow.</summary>
    public void FocusOnNode(Node place)
    {
        _hasMomentum = false;
        SetMapRootY(RootY - place.Position.Y);
    }

    /// <summary>Also hears of the drags that begin on the nodes.</summary>
    public void OnPanStateChanged(Gesture gesture, GestureState state)
    {
        switch (state)
        {
            case GestureState.Changed when gesture.ActivePointers.Count > 0:
                ApplyPan(gesture);
                _hasMomentum = false;
                break;
            case GestureState.Ended or GestureState.Cancelled:
                _hasMomentum = Clock.Frame - _lastMoveFrame < FramesOfRest;
                ShowHints(0f);
                break;
        }
    }

    private void ApplyPan(Gesture gesture)
    {
        float delta = _camera.ScreenToWorld(gesture.ScreenPosition).Y - _camera.ScreenToWorld(gesture.PreviousScreenPosition).Y;
        _lastDeltaY = delta;
        _lastMoveFrame = Clock.Frame;
        float wanted = RootY + delta;
        SetMapRootY(wanted);
        ShowHints(wanted > _lowestY && wanted < _highestY ? 0f : _beyond + wanted - RootY);
    }

    private void Glide()
    {
        float delta = _lastDeltaY * motionDecay;
        // A slow finger on a touchpad turns the wheel by less, but goes on.
        if (MathF.Abs(delta) < MinDeltaY && _input.ScrollDelta == 0f)
        {
            _hasMomentum = false;
            delta = 0f;
        }
        else
        {
            SetMapRootY(RootY + delta);
        }
        _lastDeltaY = delta;
    }

    private void SetMapRootY(float y) => mapRoot.LocalPosition = mapRoot.LocalPosition with { Y = Math.Clamp(y, _lowestY, _highestY) };

    private void ShowHints(float beyond)
    {
        _beyond = beyond;
        float alpha = beyond / overscrollIndicatorScale;
        MetaMapManager.instance?.uiController.SetOverscrollIndicatorAlpha(topAlpha: Math.Clamp(-alpha, 0f, 1f), bottomAlpha: Math.Clamp(alpha, 0f, 1f));
    }

    /// <summary>The window can change its size at any time; the middle of the view stays where it is.</summary>
    private void FitWindow()
    {
        _camera.Size = CameraFXManager.CurrentCameraOrthographicSize;
        Vector2 visible = _camera.HalfExtent * 2f;
        if (visible == _cameraSize) return;
        _cameraSize = visible;
        SetScaleFactor(initialScale);
    }

    private void SetScaleFactor(float requested)
    {
        // The map is never narrower than the screen. A screen that is higher than the map shows its upper end, and what lies below it.
        float factor = MathF.Max(MathF.Min(requested, 1f), _cameraSize.X / _boxCollider.Size.X);
        float middle = _boxCollider.Center.Y, half = _boxCollider.Size.Y * 0.5f;
        _lowestY = _cameraSize.Y * 0.5f - (middle + half) * factor;
        _highestY = MathF.Max(_lowestY, -_cameraSize.Y * 0.5f - (middle - half) * factor);
        mapRoot.LocalScale = new Vector3(factor, factor, 1f);
        SetMapRootY(RootY * factor / _scaleFactor);
        _scaleFactor = factor;
    }
}
