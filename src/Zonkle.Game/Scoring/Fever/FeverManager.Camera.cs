using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>The close-up of the last shot and the way back from it, in slow motion.</summary>
public sealed partial class FeverManager
{
    private const string ZoomTween = "FeverZoom";
    private const string SlowdownTween = "FeverSlowdown";

    private Camera _camera = null!;
    private Vector3 _feverBallPosition;
    private bool _zoomInNotActive = true;
    private bool _cameraShakeComplete;
    private bool _inDroppingSlowdown;

    // Settings

    /// <summary>The slowest speed of the close-up.</summary>
    [Within(0.05, 1)]
    public float maxSlowdownFactor = 0.18f;

    /// <summary>The speed at which the slowdown starts, and which the finale keeps: its balls fly faster than the player's.</summary>
    [Within(0.5, 2)]
    public float minSlowdownFactor = 1.35f;

    /// <summary>The speed while a last thing falls.</summary>
    [Within(0.05, 1)]
    public float maxDroppableSlowdownFactor = 0.3f;

    [Within(0.01, 10)]
    public float slowdownTime = 0.35f;

    /// <summary>Slow a fast ball down more.</summary>
    public bool allowDynamicSlowdownTime = true;

    public float dynamicSlowdownFactorMultiplier = 2.5f;

    /// <summary>The ball speed at which the slowdown is as it is set.</summary>
    [Within(0.1, 100)]
    public float dynamicSlowdownBaselineVelocity = 6f;

    [Within(1, 10)]
    public float zoomFactor = 2.1f;

    public Ease zoomInEaseType = Ease.OutCubic;
    public Ease zoomOutEaseType = Ease.InOutCubic;

    [Within(0.01, 10)]
    public float zoomInTime = 0.6f;

    [Within(0.01, 10)]
    public float feverZoomOutTime = 1f;

    [Within(0.01, 10)]
    public float missZoomOutTime = 0.5f;

    // State

    public float currentSlowdownFactor { get; private set; } = 1f;

    public float currentZoomFactor { get; private set; } = 1f;

    /// <summary>The ball, or the falling thing, that the camera follows.</summary>
    public Node? feverBall { get; private set; }

    // Towards the last target

    private void StartFeverSlowdown(float wanted, Ball? ball)
    {
        if (Managers.masterPowersManager.FindActive(static power => power.keepsCameraStill) is not null) return;
        state = State.ZoomIn;
        Managers.soundManager.HandleCameraZoom(State.ZoomIn);
        if (ball is not null)
        {
            feverBall = ball.Node;
            ball.StartFeverTrail();
        }
        _zoomInNotActive = false;
        ZoomTo(zoomFactor, zoomInTime, zoomInEaseType, () => _zoomInNotActive = true);
        SlowDownTo(SlowdownFor(wanted, ball), slowdownTime, from: minSlowdownFactor);
        if (!Managers.bossBattleManager.isBossBattleActive) Managers.objectRegistry.masterTVScreen.OnFeverNervous();
        Managers.objectRegistry.feverUICamera.Enabled = true;
    }

    private float SlowdownFor(float wanted, Ball? ball)
    {
        if (!allowDynamicSlowdownTime || _inDroppingSlowdown || ball?.GetPhysShape() is not { } shape) return wanted;
        float speed = shape.GetVelocity().Magnitude();
        if (speed <= 0f) return wanted;
        float scaled = MathF.Min(wanted / (speed / dynamicSlowdownBaselineVelocity), maxSlowdownFactor * dynamicSlowdownFactorMultiplier);
        return MathF.Max(MathF.Min(scaled, minSlowdownFactor), maxSlowdownFactor);
    }

    private void FollowLastShot()
    {
        UpdateCameraTarget();
        if (IsFeverModeActive() || !_zoomInNotActive || !HasLastShotMissed()) return;

        state = State.MissZoomOut;
        Managers.soundManager.HandleCameraZoom(State.MissZoomOut);
        ZoomTo(1f, missZoomOutTime, zoomOutEaseType, () =>
        {
            // The ball has hit after all, on the camera's way back: the finale goes on from here.
            if (IsFeverModeActive()) return;
            state = State.Default;
            feverBall = null;
            foreach (Ball ball in Managers.boardManager.GetBallList()) ball.StopFeverTrail();
            if (Managers.bossBattleManager.isBossBattleActive) Managers.objectRegistry.feverUICamera.Enabled = false;
            else Managers.objectRegistry.masterTVScreen.OnFeverMiss();
        });
        SlowDownTo(1f, missZoomOutTime);
    }

    // Back to the whole board

    /// <summary>Zooms out when the finale begins, once neither the way in nor the shake is under way.</summary>
    private void RequestFeverZoomOut() => this.InvokeWhenConditionIsTrue(() =>
    {
        state = State.FeverZoomOut;
        ZoomTo(1f, feverZoomOutTime, zoomOutEaseType, () => state = State.Fevering);
        SlowDownTo(minSlowdownFactor, feverZoomOutTime);
        Managers.objectRegistry.ultraExtremeFeverText.Activate(feverMode);
    }, () => _zoomInNotActive && _cameraShakeComplete);

    /// <summary>Starts from the camera's present zoom, since an extreme slide may have brought it closer.</summary>
    private void ZoomTo(float factor, float seconds, Ease ease, Action onComplete)
    {
        Node.StopTweens(ZoomTween);
        Node.TweenValue(Managers.cameraFXManager.HandOverZoom(), factor, seconds, value =>
        {
            currentZoomFactor = value;
            _camera.Size = CameraFXManager.CurrentCameraOrthographicSize / value;
            UpdateCameraTarget();
        }).Named(ZoomTween).Eased(ease).OnComplete(onComplete);
    }

    private void SlowDownTo(float factor, float seconds, float? from = null)
    {
        Node.StopTweens(SlowdownTween);
        Node.TweenValue(from ?? currentSlowdownFactor, factor, seconds, value =>
        {
            currentSlowdownFactor = value;
            Managers.physLibManager.ApplyTimeStepModifier(value, this);
        }).Named(SlowdownTween);
    }

    /// <summary>Between the ball and what it is about to hit, and never beyond the usual view.</summary>
    private void UpdateCameraTarget()
    {
        // What a whirl takes away comes up elsewhere: the camera doesn't jump there.
        if (feverBall.Alive() is { ActiveInTree: true } ball) _feverBallPosition = ball.Position;
        else feverBall = null;

        Vector3 position = _camera.Node.LocalPosition;
        Vector3 target = feverBall is null && feverStyle != Style.OriginalZonkle ? position : _feverBallPosition;
        if (feverStyle == Style.OriginalZonkle && _lastPegs.Count > 0)
        {
            Vector3 middle = Vector3.Zero;
            foreach (Peg peg in _lastPegs) middle += peg.Alive()?.Node.Position ?? _feverBallPosition;
            target = (_feverBallPosition + middle / _lastPegs.Count) * 0.5f;
        }
        if (state == State.FeverZoomOut) target = Vector3.Lerp(position, target, 0.01f);
        _camera.Node.LocalPosition = target with { Z = position.Z };
        Managers.cameraFXManager.ApplyCameraConstraint();
    }
}
