using Zonkle.Engine.Animation;
using Zonkle.Engine.Input;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Cannon;

/// <summary>A wheel on the screen that turns the cannon finely. It also spins with drags on the board.</summary>
public sealed class WheelController : Component
{
    // Settings

    /// <summary>How far the cannon turns for each screen pixel of a drag.</summary>
    public float degreesPerPixel = 0.05f;

    /// <summary>The wheel's picture; its frames are set by hand.</summary>
    public SpriteAnimator animator = null!;

    [Within(0.01, 1000)]
    public float pixelsPerFrame = 8f;

    [Within(1, 600)]
    public int movingAveragePeriod = 10;

    [Within(0, 1000)]
    public float deceleratedMultiplier = 0.1f;

    [Within(0.001, 1000)]
    public float nonDeceleratedMultiplier = 100f;

    /// <summary>Full motion is 1 / this, in pixels a frame.</summary>
    [Within(0, 1000)]
    public float oneOverDecelerationThreshold = 0.1f;

    // State

    private PressGesture _press = null!;
    private PanGesture _pan = null!;
    private ReleaseGesture _release = null!;
    private PanGesture? _boardPan;
    private MovingAverage? _movingAverage;
    private float _accumulatedMotion;
    private float _accumulatedPanPixels;
    private int _currentFrame;
    private bool _isTouched;

    /// <summary>The player has put a finger on it.</summary>
    public event Action? OnTouched;

    private MovingAverage Motion => _movingAverage ??= new MovingAverage(movingAveragePeriod);

    // Life cycle

    public override void OnStart()
    {
        _press = Node.Require<PressGesture>();
        _pan = Node.Require<PanGesture>();
        _release = Node.Require<ReleaseGesture>();
        _boardPan = Managers.objectRegistry.touchTarget.Get<PanGesture>();
        _press.StateChanged += PressStateChanged;
        _pan.StateChanged += PanStateChanged;
        _release.StateChanged += ReleaseStateChanged;
        if (_boardPan is not null) _boardPan.StateChanged += TouchTargetPanStateChanged;
        animator.Pause();
    }

    public override void OnUpdate()
    {
        Motion.AddSample(_accumulatedMotion);
        _accumulatedMotion = 0f;
    }

    public override void OnDestroy()
    {
        if (_press is null) return;
        _press.StateChanged -= PressStateChanged;
        _pan.StateChanged -= PanStateChanged;
        _release.StateChanged -= ReleaseStateChanged;
        if (_boardPan is not null) _boardPan.StateChanged -= TouchTargetPanStateChanged;
    }

    // Actions

    public bool IsTouched() => _isTouched;

    public void SetTouched(bool touched)
    {
        if (touched && !_isTouched) OnTouched.Raise();
        _isTouched = touched;
    }

    public float GetMotionMultiplier() => !Preferences.Should(Preferences.decelerateOnSlowWheelPan)
        ? 1f
        : TouchTargetController.Decelerate(Motion.GetAverage(), oneOverDecelerationThreshold, deceleratedMultiplier, nonDeceleratedMultiplier);

    /// <summary>Spins the picture with a drag: to the right, its frames run backwards.</summary>
    public void UpdateAnimator(float pannedPixels)
    {
        _accumulatedPanPixels += pannedPixels;
        int frames = (int)(_accumulatedPanPixels / pixelsPerFrame);
        _accumulatedPanPixels -= frames * pixelsPerFrame;
        int count = animator.FrameCount;
        _currentFrame = ((_currentFrame - frames) % count + count) % count;
        animator.SetFrame(_currentFrame);
    }

    // Handlers

    private void PressStateChanged(Gesture gesture, GestureState state)
    {
        if (state == GestureState.Recognized) SetTouched(true);
    }

    private void PanStateChanged(Gesture gesture, GestureState state)
    {
        if (state != GestureState.Changed || Managers.feverManager.IsFeverModeActive()) return;
        float pixels = gesture.ScreenPosition.X - gesture.PreviousScreenPosition.X;
        _accumulatedMotion += MathF.Abs(pixels);
        Managers.objectRegistry.activeShooter.Rotate(pixels * degreesPerPixel * GetMotionMultiplier(), true);
        UpdateAnimator(pixels);
        SetTouched(true);
    }

    private void ReleaseStateChanged(Gesture gesture, GestureState state)
    {
        if (state == GestureState.Recognized) _isTouched = false;
    }

    private void TouchTargetPanStateChanged(Gesture gesture, GestureState state)
    {
        if (state != GestureState.Changed || Managers.feverManager.IsFeverModeActive()) return;
        UpdateAnimator(gesture.ScreenPosition.X - gesture.PreviousScreenPosition.X);
    }
}
