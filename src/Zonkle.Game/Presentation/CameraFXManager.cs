using Zonkle.Engine.Logging;
using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Presentation;

/// <summary>The board's camera: its size for the window, shade and flash, colour, zoom onto a target, shake.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class CameraFXManager : Component
{
    public const float DefaultScreenWidth = 1080f;
    public const float DefaultScreenHeight = 1920f;
    public const float defaultCameraOrthographicSize = 10f;
    public const float DefaultAspectRatio = DefaultScreenWidth / DefaultScreenHeight;

    /// <summary>Windows of at least this aspect show the height of the reference screen, narrower ones its width.</summary>
    private const float NarrowAspect = 0.56f;

    private const string ZoomTween = "CameraZoom";
    private const float EaseRestartDelay = 0.1f;

    /// <summary>Flashes that follow each other faster can harm players who are sensitive to them.</summary>
    private const float SecondsBetweenFlashes = 0.5f;

    private Camera _camera = null!;
    private SpriteRenderer _levelShade = null!;
    private float _unzoomedSize;
    private Vector3 _originalCameraPosition;
    private bool _isCameraShakeActive;
    private float _currentCameraZoom = 1f;
    private Func<Vector3>? _cameraTargetGetter;
    private TweenHelper? _shadeFade;
    private int _shadeCount;
    private double _lastFlash = double.NegativeInfinity;

    /// <summary>The game time at which each eased value has arrived.</summary>
    private readonly Dictionary<string, double> _activeTweens = [];

    /// <summary>A sprite that covers every window.</summary>
    public Template levelShadeTemplate = null!;

    // Size

    /// <summary>How much higher than usual the view must be for the window.</summary>
    public static float CurrentMultiplier => DefaultAspectRatio / WindowAspect;

    /// <summary>Half the height of the unzoomed view. Follows the window when its size changes.</summary>
    public static float CurrentCameraOrthographicSize =>
        WindowAspect < NarrowAspect ? defaultCameraOrthographicSize * CurrentMultiplier : defaultCameraOrthographicSize;

    /// <summary>World units that a tall window shows more above the board, and as many below it.</summary>
    public static float BeyondBoard => CurrentCameraOrthographicSize - defaultCameraOrthographicSize;

    private static float WindowAspect => (float)EngineHost.Current.Display.Width / EngineHost.Current.Display.Height;

    // Life cycle

    public override void OnCreate()
    {
        // By its tag: the board's camera may not draw yet, while the loading screen's does.
        _camera = Host.Scenes.FindByTag(Camera.MainTag)?.Get<Camera>()
            ?? throw new InvalidOperationException($"The scene needs a camera tagged '{Camera.MainTag}'.");
        _originalCameraPosition = _camera.Node.LocalPosition;
        _camera.Size = _unzoomedSize = CurrentCameraOrthographicSize;
        Node shade = levelShadeTemplate.Instantiate(active: false);
        _levelShade = shade.Require<SpriteRenderer>();
        Managers.boardManager.OnGamePaused += _ => SetSaturation(_camera.Saturation);
    }

    public override void OnUpdate()
    {
        // The window can change its shape at any time; a zoom keeps its factor.
        float size = CurrentCameraOrthographicSize;
        if (size == _unzoomedSize) return;
        _camera.Size *= size / _unzoomedSize;
        _unzoomedSize = size;
        ApplyCameraConstraint();
    }

    // Colour

    /// <summary>The camera shows dialogs, too: while the game is paused they keep their own colours.</summary>
    public void SetSaturation(float value)
    {
        _camera.Saturation = value;
        _camera.SaturationEnabled = MathF.Abs(value - 1f) > 0.01f && Clock.TimeScale > 0f;
    }

    public void EaseSaturation(float toValue, float time = 0.3f) => EaseValue(_camera.Saturation, toValue, SetSaturation, time);

    /// <summary>Eases a value into one of this manager's setters. One that is still on its way stops first, and the new one starts a moment later.</summary>
    public void EaseValue(float fromValue, float toValue, Action<float> callback, float time = 0.3f)
    {
        string key = callback.Method.Name;
        if (!_activeTweens.TryGetValue(key, out double end) || Clock.Time >= end)
        {
            Begin();
            return;
        }
        Node.StopTweens(key);
        this.InvokeAsync(EaseRestartDelay, Begin);

        void Begin()
        {
            // Two tweens may have waited for the same moment: only the later one may change the value.
            Node.StopTweens(key);
            Node.TweenValue(fromValue, toValue, time, callback).Named(key);
            _activeTweens[key] = Clock.Time + time;
        }
    }

    /// <summary>Covers the board with a colour that fades away. One that comes too soon after another is left out.</summary>
    public void Flash(float duration, Color flashColor, float intensity = 1f)
    {
        if (Clock.RealTime - _lastFlash < SecondsBetweenFlashes) return;
        _lastFlash = Clock.RealTime;
        Node flash = levelShadeTemplate.Instantiate();
        flash.Position = _levelShade.Node.Position - new Vector3(0f, 0f, 0.1f);
        Managers.effectManager.FadeSprite(flash.Require<SpriteRenderer>(), duration, flashColor.WithAlpha(intensity), flashColor.WithAlpha(0f));
        this.InvokeAsync(duration * 1.1f, () => Host.Destroy(flash));
    }

    // Shade

    /// <summary>Dims the board. One that is dim already doesn't light up first.</summary>
    public void ShadeLevel(float easeDuration = 0.5f, Color? shadeColor = null)
    {
        Color shade = shadeColor ?? Color.Black;
        Color from = _levelShade.Node.ActiveSelf ? _levelShade.Color : shade.WithAlpha(0f);
        _shadeCount++;
        _levelShade.Node.SetActive(true);
        FadeShade(easeDuration, from, shade);
    }

    public void UnshadeLevel(float easeDuration = 0.5f)
    {
        int count = _shadeCount;
        FadeShade(easeDuration, _levelShade.Color, _levelShade.Color.WithAlpha(0f));
        this.InvokeAsync(easeDuration * 1.1f, () =>
        {
            // A shade that came meanwhile stays.
            if (count == _shadeCount) _levelShade.Node.SetActive(false);
        });
    }

    /// <summary>The last one who asks decides: two fades at once would flicker.</summary>
    private void FadeShade(float seconds, Color from, Color to)
    {
        _shadeFade?.Cancel(revertToInitialValue: false);
        _shadeFade = Managers.effectManager.FadeSprite(_levelShade, seconds, from, to);
    }

    // Zoom

    /// <summary>Zooms onto a target that may move; from wherever the camera is now.</summary>
    public void DoCameraZoom(float zoomFactor, float zoomInTime, Func<Vector3> getTargetLocation)
    {
        _cameraTargetGetter = getTargetLocation;
        ZoomTo(zoomFactor, zoomInTime);
    }

    public void DoCameraZoomToDefault(float zoomTime)
    {
        // Somebody else has taken over the camera meanwhile, and also brings it back.
        if (_cameraTargetGetter is null) return;
        _cameraTargetGetter = null;
        ZoomTo(1f, zoomTime);
    }

    /// <summary>Leaves the camera to somebody else, who goes on from the present zoom and also brings it back. Tells its factor.</summary>
    public float HandOverZoom()
    {
        Node.StopTweens(ZoomTween);
        _cameraTargetGetter = null;
        _currentCameraZoom = 1f;
        return CurrentCameraOrthographicSize / _camera.Size;
    }

    private void ZoomTo(float zoomFactor, float seconds)
    {
        Node.StopTweens(ZoomTween);
        _currentCameraZoom = CurrentCameraOrthographicSize / _camera.Size;
        Node.TweenValue(_currentCameraZoom, zoomFactor, seconds, SetZoom).Named(ZoomTween);
    }

    private void SetZoom(float zoomFactor)
    {
        _currentCameraZoom = zoomFactor;
        _camera.Size = CurrentCameraOrthographicSize / zoomFactor;
        UpdateCameraTarget();
    }

    /// <summary>Looks at the target, if there is one; whoever follows something that moves on calls it every frame.</summary>
    public void UpdateCameraTarget()
    {
        if (_cameraTargetGetter is { } target) _camera.Node.LocalPosition = target() with { Z = _camera.Node.LocalPosition.Z };
        ApplyCameraConstraint();
    }

    /// <summary>Keeps a zoomed view inside what the unzoomed one shows.</summary>
    public void ApplyCameraConstraint()
    {
        float room = CurrentCameraOrthographicSize - _camera.Size;
        var reach = new Vector2(MathF.Max(0f, room * _camera.Aspect), MathF.Max(0f, room));
        Vector3 offset = _camera.Node.LocalPosition - _originalCameraPosition;
        _camera.Node.LocalPosition = _originalCameraPosition
            + new Vector3(Math.Clamp(offset.X, -reach.X, reach.X), Math.Clamp(offset.Y, -reach.Y, reach.Y), offset.Z);
    }

    // Shake

    /// <summary>One shake at a time: another one that is asked for meanwhile is dropped.</summary>
    public void DoCameraShake(float startAmount, float endAmount, float duration, float secondsPerMove = 0.01f)
    {
        if (!_isCameraShakeActive) StartTask(CameraShake(startAmount, endAmount, duration, secondsPerMove));
    }

    private IEnumerator<Wait> CameraShake(float startAmount, float endAmount, float duration, float secondsPerMove)
    {
        _isCameraShakeActive = true;
        double start = Clock.Time;
        Vector3 displacement = Vector3.Zero;
        while (Clock.Time - start < duration)
        {
            float amount = float.Lerp(startAmount, endAmount, Math.Clamp((float)(Clock.Time - start) / duration, 0f, 1f));
            Vector3 next = new(DecorRandom.InsideUnitCircle() * amount, 0f);
            _camera.Node.Position += next - displacement;
            displacement = next;
            yield return Wait.Seconds(secondsPerMove);
        }
        if (MathF.Abs(Managers.feverManager.currentZoomFactor - 1f) < 0.01f && MathF.Abs(_currentCameraZoom - 1f) < 0.01f)
        {
            Log.Plain($"Restoring camera position after shake to {_originalCameraPosition}");
            _camera.Node.LocalPosition = _originalCameraPosition;
        }
        _isCameraShakeActive = false;
    }
}
