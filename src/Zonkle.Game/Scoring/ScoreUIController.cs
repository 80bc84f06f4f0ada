using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Scoring;

/// <summary>A side's score in the HUD: the total, what the last shot brought, and the floating scores of pegs.</summary>
public sealed class ScoreUIController : Component
{
    private bool _updateScoreTotal = true;
    private int _shownTotal = -1;

    // Settings

    public TextRenderer? scoreTotal;
    public TextRenderer? scoreTallyUpper;
    public TextRenderer? scoreTallyLower;
    public TextRenderer? scoreTallyStyle;

    /// <summary>From a peg to its floating score.</summary>
    public Vector2 scoreTextOffset;

    /// <summary>Seconds that floating scores stay.</summary>
    [Within(0.1, 10)]
    public float scoreDisplayTime = 1f;

    // Actions

    /// <summary>How every score of the game is written.</summary>
    public static string FormatScoreString(int score) => Platform.FormatNumber(score);

    /// <summary>While off, as in the finale, the total changes only when forced.</summary>
    public void SetUpdateScoreTotal(bool update) => _updateScoreTotal = update;

    public void UpdateUI(bool forceUpdate)
    {
        ScoreManager scores = Managers.scoreManager;
        if (forceUpdate || _updateScoreTotal) ShowTotal(scores.runningTotalScore - scores.feverPoints);

        bool isTallyShown = scores.scorePerPeg > 0 && scores.scoredPegCount > 0
            && Managers.boardManager.state == BoardManager.State.ShotComplete && !Managers.boardManager.IsLevelFinished() && !Managers.feverManager.IsFeverModeActive();
        if (!isTallyShown)
        {
            scoreTallyUpper?.Node.SetActive(false);
            scoreTallyLower?.Node.SetActive(false);
            scoreTallyStyle?.Node.SetActive(false);
            return;
        }
        Show(scoreTallyUpper, DialogManager.Localized(scores.scoredPegCount > 1 ? "ScoreTallyMultiPeg" : "ScoreTallySinglePeg")
            .Replace("{SCORE}", FormatScoreString(scores.scorePerPeg)).Replace("{COUNT}", scores.scoredPegCount.ToString()));
        Show(scoreTallyLower, scores.ballScore > 0 ? FormatScoreString(scores.ballScore) : "");
        if (scores.ballStylePoints > 0)
            Show(scoreTallyStyle, DialogManager.Localized("ScoreTallyStylePoints").Replace("{SCORE}", FormatScoreString(scores.ballStylePoints)));
    }

    /// <summary>A peg's own score stands above it; a purple one tells afterwards what it is for.</summary>
    public void ActivateScoreText(int score, Vector3 position, bool isBoost)
    {
        var offset = new Vector3(scoreTextOffset, 0f);
        Managers.gameTextManager.ActivateGameText(FormatScoreString(score), position + offset, scoreDisplayTime, ObjectPoolManager.PoolType.GameText_Score);
        if (!isBoost) return;
        this.InvokeAsync(scoreDisplayTime, () => Managers.gameTextManager
            .ActivateGameText(DialogManager.Localized("PointBoostID"), position, scoreDisplayTime, ObjectPoolManager.PoolType.GameText_PurplePeg)
            .SetPositionTween(position + offset, position - offset, 1f));
    }

    public void ShowTotal(int total)
    {
        // Most calls change nothing: a text is made only for a new total.
        if (scoreTotal is null || total == _shownTotal) return;
        if (_updateScoreTotal && total > _shownTotal && _shownTotal >= 0) scoreTotal.Node.Pop(0.12f, 0.3f);
        _shownTotal = total;
        scoreTotal.Text = FormatScoreString(total);
    }

    private static void Show(TextRenderer? line, string text)
    {
        if (line is null) return;
        line.Node.SetActive(true);
        line.Text = text;
    }
}
