using Zonkle.Game.Board.Pools;
using Zonkle.Game.Scoring;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Duels;

/// <summary>What a bad shot costs, and how the scores end a duel.</summary>
public sealed partial class BossBattleManager
{
    private const float BonusTextSeconds = 2.5f;
    private const int BonusStep = 1000;

    /// <summary>The part of its total that a side pays for a shot without an orange peg. The text "NoOrange" calls it a quarter.</summary>
    private const int PenaltyDivisor = 4;

    /// <summary>The duel is over: the player's and the boss's total.</summary>
    public event Action<int, int>? OnScoresCompared;

    /// <summary>By the present totals of a duel; a tie is the player's.</summary>
    public bool hasPlayerWon => Managers.playerScoreManager.runningTotalScore >= (bossScoreManager?.runningTotalScore ?? 0);

    /// <summary>Asked once the last orange peg is hit: whoever holds the cannon may score until his shot is over, and the other can't.</summary>
    public bool isWonWithThisShot =>
        isScriptedLoss || (hasPlayerWon && (!isBossControllingShooter || Managers.boardManager.state == BoardManager.State.ShotComplete));

    public bool IsPlayersScoreHigher() => Managers.playerScoreManager.runningTotalScore > (bossScoreManager?.runningTotalScore ?? 0);

    /// <summary>Ends a duel by its scores; false where there is none.</summary>
    public bool CompareScores()
    {
        if (!isBossBattleActive) return false;
        if (isScriptedLoss && hasPlayerWon)
        {
            TakeBonus();
            this.InvokeAsync(BonusTextSeconds, EndByScores);
        }
        else EndByScores();
        return true;
    }

    /// <summary>In a duel that the player must lose, a boss who is behind at the end simply helps himself to the points that he lacks.</summary>
    private void TakeBonus()
    {
        ScoreManager boss = bossScoreManager!;
        int lead = Managers.playerScoreManager.runningTotalScore - boss.runningTotalScore;
        int bonus = (lead / BonusStep + 1) * BonusStep;
        boss.score = boss.runningTotalScore + bonus;
        Managers.objectRegistry.bossScoreUI?.ShowTotal(boss.runningTotalScore);
        Announce($"{DialogManager.Localized(bossBonusText)}\n+{ScoreUIController.FormatScoreString(bonus)}", BonusTextSeconds, ObjectPoolManager.PoolType.GameText_GrimbulTurn);
    }

    private void EndByScores()
    {
        int player = Managers.playerScoreManager.runningTotalScore;
        int boss = bossScoreManager!.runningTotalScore;
        ZDebug.Log($"Player scored {player}, computer scored {boss}");
        OnScoresCompared.Raise(player, boss);
        Managers.boardManager.OnLevelComplete(hasPlayerWon, hasPlayerWon ? BoardManager.WinReasonBeatAI : BoardManager.LoseReasonLostToAI);
        Managers.objectRegistry.scoreUI.ShowTotal(Managers.scoreManager.runningTotalScore);
    }

    private void TakePenalty()
    {
        ScoreManager scores = Managers.scoreManager;
        int total = scores.runningTotalScore;
        int penalty = -(total / PenaltyDivisor);
        Managers.styleShotsManager.AddStyleShot(
            StyleShotsManager.StyleShot.BossBattleNoOrangePegs, penalty, Managers.boardManager.gameTextPosition, displayTextAndPoints: true, allCaps: false);
        scores.ResetBallScore();
        scores.score = total + penalty;
        Managers.objectRegistry.scoreUI.UpdateUI(false);
    }
}
