using Zonkle.Engine.Input;
using Zonkle.Physics;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Cannon;

/// <summary>The area over the board where the player aims by dragging and fires by a tap.</summary>
public sealed class TouchTargetController : Component
{
    // Settings

    [Within(1, 600)]
    public int movingAveragePeriod = 10;

    /// <summary>How far the cannon turns for each degree that the finger sweeps around it: while the finger is slow, and at full motion.</summary>
    [Within(0, 100)]
    public float deceleratedMultiplier = 0.1f;

    [Within(0.001, 100)]
    public float nonDeceleratedMultiplier = 3f;

    /// <summary>Full motion is 1 / this, in world units a frame.</summary>
    [Within(0, 1000)]
    public float oneOverDecelerationThreshold = 10f;

    /// <summary>The strongest slow-down for long guides.</summary>
    [Within(0, 1)]
    public float superLongPathMultiplier = 0.1f;

    /// <summary>Where that slow-down starts and where it is complete, in steps of the guide.</summary>
    public float shortPathLength = 20f;
    public float superLongPathLength = 80f;

    /// <summary>A tap farther from the screen's middle lies beside the board in a wide or tall window, and fires nothing. World units.</summary>
    public Vector2 tapReach = new(6.4f, 10.6f);

    // State

    private PressGesture _press = null!;
    private PanGesture _pan = null!;
    private TapGesture _tap = null!;
    private ReleaseGesture _release = null!;
    private Gesture[] _gestures = [];
    private Vector3 _lastPanPoint;
    private MovingAverage? _movingAverage;
    private float _accumulatedMotion;
    private bool _isTouched;
    private Action<Vector2>? _tapGestureCallback;

    private MovingAverage Motion => _movingAverage ??= new MovingAverage(movingAveragePeriod);

    // Life cycle

    public override void OnStart()
    {
        _press = Node.Require<PressGesture>();
        _pan = Node.Require<PanGesture>();
        _tap = Node.Require<TapGesture>();
        _release = Node.Require<ReleaseGesture>();
        _gestures = [_press, _pan, _tap, _release];
        _press.StateChanged += PressStateChanged;
        _pan.StateChanged += PanStateChanged;
        _tap.StateChanged += OnTapGesture;
        _release.StateChanged += ReleaseStateChanged;
    }

    public override void OnUpdate()
    {
        Motion.AddSample(_accumulatedMotion);
        _accumulatedMotion = 0f;
    }

    public override void OnPause(bool paused)
    {
        try
        {
            SetGesturesEnabled(!paused);
        }
        catch (Exception exception)
        {
            ZDebug.LogError($"Caught error in TouchTargetController::{nameof(OnPause)}: {exception.Message}", this);
        }
    }

    public override void OnDestroy()
    {
        if (_gestures.Length == 0) return;
        _press.StateChanged -= PressStateChanged;
        _pan.StateChanged -= PanStateChanged;
        _tap.StateChanged -= OnTapGesture;
        _release.StateChanged -= ReleaseStateChanged;
    }

    // Actions

    /// <summary>A finger is down on the board.</summary>
    public bool IsTouched() => _isTouched;

    /// <summary>How far the finger went lately, in world units a frame.</summary>
    public float GetMotionLevel() => Motion.GetAverage();

    /// <summary>Takes the taps from the cannon, with their place on the screen; null gives them back.</summary>
    public void SetTapGestureCallback(Action<Vector2>? callback) => _tapGestureCallback = callback;

    /// <summary>Fires the cannon, unless somebody has taken the taps from it.</summary>
    public void Fire()
    {
        if (_tapGestureCallback is null) Managers.objectRegistry.activeShooter.Shoot(false, false);
    }

    /// <summary>
    /// Passes on a tap on something that lies in front of this area. It doesn't fire, but whoever has taken the taps
    /// from the cannon gets it, too.
    /// </summary>
    public void PassTap(Vector2 screenPoint) => _tapGestureCallback?.Invoke(screenPoint);

    public void SetGesturesEnabled(bool enabled)
    {
        if (!enabled) _isTouched = false;
        foreach (Gesture gesture in _gestures) gesture.Enabled = enabled;
    }

    /// <summary>Whatever a finger has begun ends here: when it lifts, it fires nothing.</summary>
    public void LetGo()
    {
        SetGesturesEnabled(false);
        SetGesturesEnabled(true);
    }

    /// <summary>How far the cannon turns for each degree that the finger sweeps: slow fingers aim finely, above all with a long guide.</summary>
    public float GetMotionMultiplier()
    {
        if (!Preferences.Should(Preferences.decelerateOnSlowPan)) return 1f;
        float multiplier = Decelerate(Motion.GetAverage(), oneOverDecelerationThreshold, deceleratedMultiplier, nonDeceleratedMultiplier);
        float speed = Math.Clamp(multiplier - 0.5f, 0f, 1f);
        float slowest = superLongPathMultiplier + speed * (1f - superLongPathMultiplier);
        int steps = Managers.objectRegistry.activeShooter.GetSimulationPath().Count;
        float length = Math.Clamp((steps - shortPathLength) / (superLongPathLength - shortPathLength), 0f, 1f);
        return multiplier * ((slowest - 1f) * length + 1f);
    }

    /// <summary>From one multiplier at rest to the other at full motion.</summary>
    internal static float Decelerate(float motion, float oneOverThreshold, float decelerated, float nonDecelerated)
    {
        float part = Math.Clamp(oneOverThreshold * motion, 0f, 1f);
        return nonDecelerated * (decelerated / nonDecelerated + (1f - decelerated / nonDecelerated) * part);
    }

    // Handlers

    private void PressStateChanged(Gesture gesture, GestureState state)
    {
        if (state != GestureState.Recognized) return;
        _lastPanPoint = PointOf(gesture);
        _isTouched = true;
    }

    private void PanStateChanged(Gesture gesture, GestureState state)
    {
        if (state != GestureState.Changed || Managers.feverManager.IsFeverModeActive()) return;
        Shooter shooter = Managers.objectRegistry.activeShooter;
        Vector3 point = PointOf(gesture);
        float multiplier = GetMotionMultiplier();
        float swept = VectorUtils.GetAngleChangeDegrees(_lastPanPoint, point, shooter.Node.Position);
        _accumulatedMotion += Vector3.Distance(point, _lastPanPoint);
        _lastPanPoint = point;
        shooter.Rotate(multiplier * swept, true);
        _isTouched = true;
    }

    private void OnTapGesture(Gesture gesture, GestureState state)
    {
        if (state != GestureState.Recognized) return;
        if (_tapGestureCallback is not null)
        {
            _tapGestureCallback(gesture.ScreenPosition);
            return;
        }
        _isTouched = false;
        Vector3 fromMiddle = PointOf(gesture) - Node.Position;
        if (MathF.Abs(fromMiddle.X) <= tapReach.X && MathF.Abs(fromMiddle.Y) <= tapReach.Y) Fire();
    }

    private void ReleaseStateChanged(Gesture gesture, GestureState state)
    {
        if (state == GestureState.Recognized) _isTouched = false;
    }

    private Vector3 PointOf(Gesture gesture) =>
        Host.Service<Painter>().MainCamera is { } camera ? camera.ScreenToWorld(gesture.ScreenPosition) : _lastPanPoint;
}
