using Zonkle.Game.Presentation;

namespace Zonkle.Game.Scoring;

/// <summary>Praises a good shot with a picture.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class ScoreFeedbackManager : Component
{
    private const float ImageScale = 0.65f;

    private Func<bool>? _delayCondition;

    // Settings

    /// <summary>One picture for each threshold, in rising order.</summary>
    public Template[] feedbackTemplates = [];
    public int[] feedbackThresholds = [];

    [Within(0.1, 10)]
    public float feedbackDuration = 1.5f;

    /// <summary>Subscribes after the duel, which must first clear the ball's score of a shot that hit nothing orange: it earns no praise.</summary>
    public override void OnStart() => Managers.boardManager.OnStateChanged += OnBoardStateChanged;

    /// <summary>The next praise waits for a condition.</summary>
    public void DelayFeedbackUntil(Func<bool> condition) => _delayCondition = condition;

    public void ShowFeedbackForScore(int score)
    {
        if (Managers.feverManager.IsFeverModeActive()) return;
        if (_delayCondition is { } condition && !condition())
        {
            this.InvokeWhenConditionIsTrue(() =>
            {
                _delayCondition = null;
                ShowFeedbackForScore(score);
            }, condition);
            return;
        }
        int chosen = -1;
        while (chosen + 1 < feedbackThresholds.Length && score >= feedbackThresholds[chosen + 1]) chosen++;
        if (chosen < 0 || chosen >= feedbackTemplates.Length) return;
        Managers.effectManager.DisplayFeedbackImage(feedbackTemplates[chosen], null, feedbackDuration, false, ImageScale);
        Managers.objectRegistry.primaryShooter.PlayReactionAnimation(CharacterAnimation.State.ShooterExcited);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        // The touched pegs still stand here, so the score of the removed ones is not yet what the shot was worth.
        if (state == BoardManager.State.ShotComplete) ShowFeedbackForScore(Managers.scoreManager.accumulatedBallScore + Managers.scoreManager.ballStylePoints);
    }
}
