using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board;

namespace Zonkle.Screens.LevelStart;

/// <summary>Tells at the start of a level what it asks for, and lets the board be revealed when it goes.</summary>
public sealed class ObjectiveBanner : Component, IObjectiveBanner
{
    private const string BossBattleTextFormat = "BossBattleTextFormatID";
    private const float SlideDistance = 20f;
    private const float UnshadeTime = 0.5f;

    private bool _dismissed;
    private double _startTime;

    // Settings

    /// <summary>Seconds before a tap closes the banner.</summary>
    [Within(0, 10)]
    public float minimumTimeOnScreen = 1f;

    [Within(0.01, 10)]
    public float slideInTime = 0.5f;

    [Within(0.01, 10)]
    public float slideOutTime = 1f;

    [Within(0.01, 60)]
    public float autoDismissTime = 1.5f;

    public Color shadeColor = Color.FromUnit(0f, 0f, 0f, 0.5f);
    public Ease easeInType = Ease.OutBack;
    public Ease easeOutType = Ease.InBack;
    public SpriteRenderer icon = null!;
    public TextRenderer text = null!;

    /// <summary>Where the level stands in its series.</summary>
    public TextRenderer? bossBattleText;

    public event Action? OnDismiss;

    // Actions

    public void Show()
    {
        Node.Require<TapGesture>().StateChanged += OnTap;
        _startTime = Clock.Time;
        text.Text = Managers.objectivesManager.GetObjectiveDescriptionForDisplay() ?? "";
        icon.Sprite = Managers.objectivesManager.GetObjectiveIconForDisplay() ?? "";
        ShowPlaceInSeries();
        Managers.cameraFXManager.ShadeLevel(slideInTime, shadeColor);
        Node.LocalPosition -= new Vector3(SlideDistance, 0f, 0f);
        Slide(slideInTime, easeInType);
        this.InvokeAsync(autoDismissTime, Dismiss);
    }

    /// <summary>Lets the board go on at once, while the banner slides away.</summary>
    public void Dismiss()
    {
        if (_dismissed) return;
        _dismissed = true;
        TapGesture taps = Node.Require<TapGesture>();
        taps.StateChanged -= OnTap;
        // The cannon below takes the touches from now on.
        taps.Enabled = false;
        Managers.cameraFXManager.UnshadeLevel(UnshadeTime);
        Slide(slideOutTime, easeOutType).OnComplete(() => Host.Destroy(Node));
        OnDismiss.Raise();
    }

    private Tween Slide(float seconds, Ease ease) =>
        Node.TweenMoveBy(new Vector3(SlideDistance * Managers.boardManager.boardScale, 0f, 0f), seconds).Eased(ease);

    private void ShowPlaceInSeries()
    {
        LevelManager levels = SharedManagers.levelManager;
        bossBattleText?.Node.SetActive(levels.isLevelInSeries());
        if (levels.isLevelInSeries() && bossBattleText is not null)
            bossBattleText.Text = string.Format(SharedManagers.localizationManager.GetLocalizedString(BossBattleTextFormat),
                levels.currentLevelSeriesIndex + 1, levels.seriesLevelCount);
    }

    private void OnTap(Gesture gesture, GestureState state)
    {
        if (state == GestureState.Recognized && Clock.Time - _startTime > minimumTimeOnScreen) Dismiss();
    }
}
