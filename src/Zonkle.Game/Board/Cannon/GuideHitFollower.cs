using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Cannon;

/// <summary>
/// A magnified view of the guide's marker, for those who aim finely: it opens when a finger rests on the board or
/// touches the wheel, and fades away a while after.
/// </summary>
public sealed class GuideHitFollower : Component
{
    private const int LensSegments = 48;
    private const float FullAlpha = 0.99f;
    private const float NoAlpha = 0.01f;

    // Settings

    /// <summary>Shows what the camera sees, and the frame around it.</summary>
    public MeshRenderer renderSurface = null!;
    public SpriteRenderer frame = null!;

    /// <summary>World units.</summary>
    [Within(0.1, 10)]
    public float lensRadius = 1.35f;

    /// <summary>Shares of the way to the marker, and to full sight, that are covered each frame.</summary>
    [Within(0, 1)]
    public float tweenSpeed = 0.1f;

    [Within(0, 1)]
    public float fadeSpeed = 0.05f;

    /// <summary>A finger slower than this rests, in world units a frame.</summary>
    public float touchMotionThreshold = 0.012f;

    /// <summary>Seconds that it must rest before the view opens, and that the view stays afterwards.</summary>
    public float touchActivationTime = 1f;
    public float delayBeforeDeactivation = 1f;

    // State

    private Camera _myCamera = null!;
    private float _lengthOfSlowBoardTouch;
    private float _timeUntilDeactivation;
    private float _alpha;
    private bool _isFollowerActive;

    public override void OnStart()
    {
        Node.Position = new Vector3(0f, 0f, Node.Position.Z);
        renderSurface.Mesh = CreateLens(lensRadius);
        ShowSurface(false);
        SetAlpha(0f);
        _myCamera = Node.Require<Camera>();
        _myCamera.Enabled = false;
    }

    public override void OnUpdate()
    {
        Shooter cannon = Managers.objectRegistry.activeShooter;
        Node? marker = cannon.guideHitObject;
        UpdateAndCheckActivationConditions(marker);
        if (_isFollowerActive && marker is { ActiveInTree: true } && Managers.masterPowersManager.superGuide?.reach.IsExact != true)
        {
            ShowSurface(true);
            float alpha = (1f - fadeSpeed) * _alpha + fadeSpeed;
            SetAlpha(alpha > FullAlpha ? 1f : alpha);
            Node.Position = Vector3.Lerp(Node.Position, marker.Position with { Z = Node.Position.Z }, tweenSpeed);
            return;
        }
        if (!renderSurface.Node.ActiveSelf) return;
        bool isGone = _alpha < NoAlpha;
        SetAlpha(isGone ? 0f : (1f - fadeSpeed) * _alpha);
        if (isGone) ShowSurface(false);
    }

    public float GetAlpha() => _alpha;

    public void SetAlpha(float value)
    {
        _alpha = value;
        renderSurface.Material.Tint = renderSurface.Material.Tint.WithAlpha(value);
        frame.Color = renderSurface.Material.Tint;
    }

    private void SetFollowerActive(bool active, Node? marker)
    {
        if (_isFollowerActive == active) return;
        _isFollowerActive = active;
        if (active && marker is not null) Node.Position = marker.Position with { Z = Node.Position.Z };
        _myCamera.Enabled = active;
    }

    private void UpdateAndCheckActivationConditions(Node? marker)
    {
        ObjectRegistry registry = Managers.objectRegistry;
        TouchTargetController board = registry.touchTarget;
        bool isWheelTouched = registry.wheel?.IsTouched() == true;
        bool isZoomOn = Preferences.Should(Preferences.zoomOnHold);
        bool isTouched = board.IsTouched();
        bool isCalm = !isTouched || board.GetMotionLevel() < touchMotionThreshold;
        bool isLongEnough = isTouched && _lengthOfSlowBoardTouch > touchActivationTime;
        bool isSlow = isTouched && isCalm && isZoomOn;
        _lengthOfSlowBoardTouch = isSlow ? _lengthOfSlowBoardTouch + Clock.Delta : 0f;

        if (Managers.bossBattleManager.isBossControllingShooter)
        {
            SetFollowerActive(false, marker);
            return;
        }
        if (((isLongEnough && isZoomOn) || isWheelTouched) && marker is { ActiveInTree: true }) SetFollowerActive(true, marker);

        if (isSlow || isWheelTouched || !_isFollowerActive)
        {
            _timeUntilDeactivation = delayBeforeDeactivation;
            return;
        }
        bool isOver = _timeUntilDeactivation < 0f;
        _timeUntilDeactivation -= Clock.Delta;
        if (!isCalm || isOver) SetFollowerActive(false, marker);
    }

    private void ShowSurface(bool isShown)
    {
        renderSurface.Node.SetActive(isShown);
        frame.Node.SetActive(isShown);
    }

    /// <summary>A disc that shows the whole picture across its width.</summary>
    private static Mesh CreateLens(float radius)
    {
        var mesh = new Mesh();
        mesh.SetSize(LensSegments + 1, 3 * LensSegments);
        mesh.TextureCoordinates[LensSegments] = new Vector2(0.5f);
        for (int i = 0; i < LensSegments; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / LensSegments);
            mesh.Vertices[i] = new Vector3(cos * radius, sin * radius, 0f);
            mesh.TextureCoordinates[i] = new Vector2(0.5f + cos * 0.5f, 0.5f + sin * 0.5f);
            mesh.Indices[3 * i] = LensSegments;
            mesh.Indices[3 * i + 1] = i;
            mesh.Indices[3 * i + 2] = (i + 1) % LensSegments;
        }
        return mesh;
    }
}
