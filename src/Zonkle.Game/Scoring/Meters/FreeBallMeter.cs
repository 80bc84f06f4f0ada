using Zonkle.Engine.Tweens;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Scoring.Meters;

/// <summary>The current ball's score on its way to free balls, with a caption that names the next price.</summary>
public sealed class FreeBallMeter : LinearMeter
{
    private const string FreeBallKey = "FreeBallMeter";
    private const string FreeBallEarned = "FreeBallEarned";
    private const string GlowTween = "freeBallTween";
    private const string CoverTween = "freeBallMeterCover";

    private int _currentMeterIndex;

    // Settings

    public TextRenderer freeBallText = null!;
    public TextRenderer freeBallThresholdPassedText = null!;

    // Shown while a ball has just been earned. Flash and counter take the segment's colour; the beam's glow breathes.
    public SpriteRenderer? meterFlash;
    public SpriteRenderer? meterGlow;
    public SpriteRenderer? meterBeamGlow;
    public SpriteRenderer? ballCounter;

    [Within(0.05, 5)]
    public float tweenTime = 0.4f;

    /// <summary>The caption's colour in each segment, usually and when the ball is earned.</summary>
    public Color[] textColors = [];
    public Color[] meterFlashColors = [];

    /// <summary>One fill for each segment between two prices.</summary>
    public SpriteRenderer[] meters = [];

    /// <summary>Flies from the meter to the ball counter.</summary>
    public Template? trailEffectTemplate;

    [Within(0.05, 5)]
    public float trailEffectDuration = 0.5f;

    /// <summary>Covers the meter until the board is revealed, and again in the finale.</summary>
    public Node? freeBallMeterCover;

    public Ease freeBallMeterCoverOpenTweenEaseType = Ease.InOutCubic;
    public Ease freeBallMeterCoverCloseTweenEaseType = Ease.InOutCubic;

    [Within(0.05, 5)]
    public float freeBallMeterCoverTweenTime = 0.5f;

    /// <summary>How far the meter moves up where no star meter stands above it.</summary>
    public float riseWithoutStars;

    // Life cycle

    public override void OnStart()
    {
        base.OnStart();
        if (!SharedManagers.levelManager.keepsStars) Node.LocalPosition += Vector3.UnitY * riseWithoutStars;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.feverManager.OnFeverStateChanged += OnFeverStateChanged;
    }

    public override void Reset()
    {
        foreach (SpriteRenderer meter in meters) meter.Node.SetActive(false);
        _currentMeterIndex = 0;
        base.Reset();
        UpdateText(false);
    }

    // Actions

    /// <summary>The usual caption names the next price; the other one the price just passed.</summary>
    /// <param name="passedPrice">The price of the ball that was earned. The bar may have passed the next one, too: that ball comes a peg later.</param>
    public void UpdateText(bool isThresholdPassed, int passedPrice = 0)
    {
        List<int> prices = Managers.scoreManager.freeBallThresholds;
        Node.StopTweens(GlowTween);
        freeBallText.Node.SetActive(!isThresholdPassed);
        freeBallThresholdPassedText.Node.SetActive(isThresholdPassed);
        foreach (SpriteRenderer? light in (ReadOnlySpan<SpriteRenderer?>)[meterFlash, meterGlow, meterBeamGlow, ballCounter])
            light?.Node.SetActive(isThresholdPassed);
        if (prices.Count == 0) return;

        int index = isThresholdPassed ? prices.IndexOf(passedPrice) : -1;
        if (index < 0) index = Math.Min(_currentMeterIndex, prices.Count - 1);
        TextRenderer caption = isThresholdPassed ? freeBallThresholdPassedText : freeBallText;
        caption.Text = SharedManagers.localizationManager.GetLocalizedString(isThresholdPassed ? FreeBallEarned : FreeBallKey)
            .Replace("{SCORE}", ScoreUIController.FormatScoreString(prices[index]));
        Color[] colors = isThresholdPassed ? meterFlashColors : textColors;
        if (colors.Length > 0) caption.Color = colors[Math.Min(index, colors.Length - 1)];
        if (isThresholdPassed) LightUp(caption.Color);
    }

    private void LightUp(Color color)
    {
        if (meterFlash is not null) meterFlash.Color = color;
        if (ballCounter is not null) ballCounter.Color = color;
        if (meterBeamGlow is { } glow) Node.TweenValue(0.4f, 1f, tweenTime, value => glow.Alpha = value).Named(GlowTween).Looping(TweenLoop.PingPong);
        if (trailEffectTemplate is not null)
            Managers.effectManager.DoParticleWipe(trailEffectTemplate, [freeBallText.Node.Position, Managers.objectRegistry.ballCounterText.Node.Position], trailEffectDuration, color);
    }

    protected override IReadOnlyList<int> GetThresholds() => [0, .. Managers.scoreManager.freeBallThresholds];

    protected override int GetCurrentValue() => Managers.scoreManager.accumulatedBallScore;

    protected override void SetMarkerStateByIndex(int index, bool active)
    {
        if (!active) return;
        _currentMeterIndex = index + 1;
        // While the earned ball is announced the caption waits for its end.
        if (!freeBallThresholdPassedText.Node.ActiveSelf) UpdateText(false);
    }

    protected override void SetClippedFillFraction(float fraction)
    {
        if (meters.Length == 0) return;
        // Where a level has more prices than there are fills, the last one begins anew.
        SpriteRenderer meter = meters[Math.Min(_currentMeterIndex, meters.Length - 1)];
        meter.Node.SetActive(true);
        meter.Fill = fraction;
    }

    // Cover

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.RevealBoard || Managers.bossBattleManager.isBossBattleActive) return;
        // The prices are final only now. A level may give no ball for any score.
        if (Managers.scoreManager.freeBallThresholds.Count == 0) return;
        UpdateText(false);
        SlideCover(1f, 0f, freeBallMeterCoverOpenTweenEaseType, () => freeBallMeterCover?.SetActive(false));
    }

    /// <summary>The finale gives no free balls.</summary>
    private void OnFeverStateChanged(FeverManager.State state)
    {
        if (state == FeverManager.State.Fevering && freeBallMeterCover?.ActiveSelf == false)
            SlideCover(0f, 1f, freeBallMeterCoverCloseTweenEaseType, null);
    }

    private void SlideCover(float from, float to, Ease ease, Action? onComplete)
    {
        if (freeBallMeterCover?.Get<SpriteRenderer>() is not { } cover) return;
        cover.Node.SetActive(true);
        Tween tween = Node.TweenValue(from, to, freeBallMeterCoverTweenTime, value => cover.Fill = value).Named(CoverTween).Eased(ease);
        if (onComplete is not null) tween.OnComplete(onComplete);
    }
}
