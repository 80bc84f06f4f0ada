using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>
/// Closes the finale: counts the level's total up, and the boats' share of it beside. The points of a minigame wait in
/// a row of their own until the game is over, then run into the total.
/// </summary>
public sealed class FeverScoreTally : Component
{
    private const float SlideDelta = 20f;
    private const float RecenterTime = 0.35f;
    private const string BonusScoreKey = "FeverScoreTallyBonus";
    private const string MinigameScoreKey = "FeverScoreTallyMinigame";

    private bool _isBonusComplete;

    // Settings

    /// <summary>Seconds in which the minigame's row slides in or out.</summary>
    [Within(0.01, 10)]
    public float slideTime = 0.7f;

    /// <summary>Seconds of the count.</summary>
    [Within(0.1, 20)]
    public float pointsDrainTime = 1.2f;

    [Within(0, 10)]
    public float delayTime = 0.1f;

    /// <summary>From the end of the count to the end of the level: the last star has popped by then.</summary>
    [Within(0, 10)]
    public float postTallyDelay = 0.9f;

    /// <summary>How long the boats' share stays once it is counted.</summary>
    [Within(0, 10)]
    public float postBonusTallyDelay = 0.5f;

    public TextRenderer textUpper = null!;
    public TextRenderer textLower1 = null!;
    public TextRenderer textMinigame = null!;

    /// <summary>Thrown up when the count of a won level is done.</summary>
    public Template? completeEffectTemplate;

    // State

    public int displayTotalScore { get; private set; }

    /// <summary>The minigame's points have run into the total.</summary>
    public bool _isMinigameTallyComplete { get; private set; }

    public override void OnStart() => Node.SetActive(false);

    // The count

    public void Activate()
    {
        Node.SetActive(true);
        Node.TweenScaleFrom(new Vector3(0.3f, 0.3f, 1f), 0.6f).Eased(Ease.OutBack);
        ShowTotal(0);
        Cheer();
        textMinigame.Node.SetActive(false);
        if (Managers.minigameManager.shouldActivateMinigame) ExpectMinigame();

        Managers.soundManager.PlayFeverScoreTallyStart();
        Node.TweenValue(0f, 1f, pointsDrainTime, Count).After(delayTime).OnComplete(EndCount);
    }

    private void EndCount()
    {
        Managers.soundManager.PlayFeverScoreTallyStop();
        HideBonus();
        // The longest totals fill the panel: with a greater pop they would cover its frame.
        textUpper.Node.Pop(0.15f, 0.7f);
        if (Cheer() && completeEffectTemplate is not null)
            Managers.effectManager.PlayParticleEffect(completeEffectTemplate, textUpper.Node.Position, null, Node);
        this.InvokeAsync(postTallyDelay, Managers.feverManager.OnFeverScoreTallyComplete);
    }

    private void Count(float part)
    {
        ScoreManager scores = Managers.scoreManager;
        int total = (int)(scores.runningTotalScore * (double)part);
        ShowTotal(total);

        if (_isBonusComplete) return;
        textLower1.Text = WithScore(BonusScoreKey, Math.Min(total, scores.feverPoints));
        if (total < scores.feverPoints) return;
        _isBonusComplete = true;
        this.InvokeAsync(postBonusTallyDelay, HideBonus);
    }

    /// <summary>From then on the total has the panel to itself.</summary>
    private void HideBonus()
    {
        if (!textLower1.Node.ActiveSelf) return;
        textLower1.Node.SetActive(false);
        textUpper.Node.TweenMoveTo(textUpper.Node.LocalPosition with { Y = 0f }, RecenterTime).Eased(Ease.OutBack);
    }

    /// <summary>Delights the Master on the cannon if the points are enough to win, and returns whether they are.</summary>
    private static bool Cheer()
    {
        if (Managers.playerScoreManager.GetStarsReached() == 0) return false;
        Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>()?.PlayAnimationState(CharacterAnimation.State.FeverExcited, false);
        return true;
    }

    private void ShowTotal(int total)
    {
        displayTotalScore = total;
        textUpper.Text = ScoreUIController.FormatScoreString(total);
        Managers.objectRegistry.scoreUI.ShowTotal(total);
        Managers.objectRegistry.starMeter.SetMeterForValue(total);
    }

    private static string WithScore(string textKey, int score) =>
        SharedManagers.localizationManager.GetLocalizedString(textKey).Replace("{SCORE}", ScoreUIController.FormatScoreString(score));

    // The minigame's row

    private void ExpectMinigame()
    {
        Managers.scoreManager.OnMinigamePointsChanged += RefreshMinigameRow;
        Managers.minigameManager.OnMinigameComplete += DrainMinigamePoints;
        RefreshMinigameRow();
        textMinigame.Node.SetActive(true);
        textMinigame.Node.LocalPosition -= new Vector3(SlideDelta, 0f, 0f);
        SlideMinigameRow(Ease.OutBounce);
    }

    private void RefreshMinigameRow() => textMinigame.Text = WithScore(MinigameScoreKey, Managers.scoreManager.minigamePoints);

    private void DrainMinigamePoints()
    {
        Managers.scoreManager.OnMinigamePointsChanged -= RefreshMinigameRow;
        Managers.minigameManager.OnMinigameComplete -= DrainMinigamePoints;
        bool isRead = false;
        Managers.boardManager.AllowLevelToComplete += () => isRead;
        // The total already holds these points. It is shown without them at first, and then gets them back.
        Node.TweenValue(0f, 1f, pointsDrainTime, part =>
        {
            ScoreManager scores = Managers.scoreManager;
            int waiting = (int)((1f - part) * scores.minigamePoints);
            textMinigame.Text = WithScore(MinigameScoreKey, waiting);
            ShowTotal(scores.runningTotalScore - waiting);
        }).After(delayTime).OnComplete(() =>
        {
            _isMinigameTallyComplete = true;
            // The organ can be played until the level ends.
            Managers.scoreManager.OnMinigamePointsChanged += () => ShowTotal(Managers.scoreManager.runningTotalScore);
            SlideMinigameRow(Ease.OutExpo);
            Managers.soundManager.PlayFeverScoreTallyStop();
            this.InvokeAsync(postTallyDelay, () => isRead = true);
        });
    }

    private void SlideMinigameRow(Ease ease)
    {
        Node row = textMinigame.Node;
        row.TweenMoveTo(row.LocalPosition + new Vector3(SlideDelta, 0f, 0f), slideTime).After(delayTime).Eased(ease);
    }
}
