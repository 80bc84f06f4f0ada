using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>Closes the finale: counts the level's total up, and the boats' share of it beside.</summary>
public sealed class FeverScoreTally : Component
{
    private const string BonusScoreKey = "FeverScoreTallyBonus";

    private int _displayBonusScore;
    private bool _isBonusComplete;

    // Settings

    /// <summary>Seconds of the count.</summary>
    [Within(0.1, 20)]
    public float pointsDrainTime = 2.6f;

    [Within(0, 10)]
    public float delayTime = 0.5f;

    /// <summary>From the end of the count to the end of the level.</summary>
    [Within(0, 10)]
    public float postTallyDelay = 1.4f;

    /// <summary>How long the boats' share stays once it is counted.</summary>
    [Within(0, 10)]
    public float postBonusTallyDelay = 0.8f;

    public TextRenderer textUpper = null!;
    public TextRenderer textLower1 = null!;

    // State

    public int displayTotalScore { get; private set; }

    public override void OnStart() => Node.SetActive(false);

    public void Activate()
    {
        Node.SetActive(true);
        textLower1.Node.SetActive(Managers.scoreManager.feverPoints > 0);
        Managers.soundManager.PlayFeverScoreTallyStart();
        Node.TweenValue(0f, 1f, pointsDrainTime, Count).After(delayTime).Eased(Ease.InOutSine).OnComplete(() =>
        {
            Managers.soundManager.PlayFeverScoreTallyStop();
            textLower1.Node.SetActive(false);
            this.InvokeAsync(postTallyDelay, Managers.feverManager.OnFeverScoreTallyComplete);
        });
    }

    private void Count(float part)
    {
        ScoreManager scores = Managers.scoreManager;
        int total = (int)(scores.runningTotalScore * (double)part);
        int growth = total - displayTotalScore;
        displayTotalScore = total;
        ScoreUIController display = Managers.objectRegistry.scoreUI;
        textUpper.Text = display.FormatScoreString(total);
        display.ShowTotal(total);
        Managers.objectRegistry.starMeter.SetMeterForValue(total);

        if (_isBonusComplete) return;
        _displayBonusScore = Math.Min(_displayBonusScore + growth, scores.feverPoints);
        textLower1.Text = SharedManagers.localizationManager.GetLocalizedString(BonusScoreKey).Replace("{SCORE}", display.FormatScoreString(_displayBonusScore));
        if (_displayBonusScore < scores.feverPoints) return;
        _isBonusComplete = true;
        this.InvokeAsync(postBonusTallyDelay, () => textLower1.Node.SetActive(false));
    }
}
