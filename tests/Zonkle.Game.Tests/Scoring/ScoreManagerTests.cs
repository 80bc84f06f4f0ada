/*
 * Checks how touched pegs turn into points and what those points bring: multipliers, free balls,
 * the tally, praise, finale prices, star thresholds and the level's objective. The constructor
 * loads level001 into a TestGame and waits until a shot is possible. From then on the tests reach
 * the game through the static Managers, so they depend on that load. Several set thresholds on the
 * running ScoreManager, call Touch, and compare the total it returns or what the managers then
 * hold.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Objectives;

namespace Zonkle.Game.Tests.Scoring;

/// <summary>Scores on a real level; pegs are touched by hand.</summary>
public sealed class ScoreManagerTests : IDisposable
{
    private readonly TestGame _game = new();

    public ScoreManagerTests()
    {
        _game.Load("level001");
        _game.RunUntilReady();
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
    }

    private static ScoreManager Scores => Managers.playerScoreManager;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_balls_score_grows_with_every_peg_it_touches()
    {
        // The total is the sum of the pegs' values times their number: 10 × 1, 20 × 2, 30 × 3,
        // then (30 + 100) × 4 = 520 with the red one. The spread runs Touch in the array's order,
        // on which these totals rely.
        int[] totals = [.. new[] { Peg.Type.Default, Peg.Type.Default, Peg.Type.Default, Peg.Type.Red }.Select(Touch)];
        Assert.Equal([10, 40, 90, 520], totals);
    }

    [Fact]
    public void The_peg_that_reaches_a_step_already_scores_more()
    {
        // The second red peg raises the multiplier to 2 and is itself paid at that rate, so the
        // sum is 100 + 200. The first keeps its 100; if it were revalued too, 400 would come out.
        Scores.multiplierThresholds = [0, 0, 2];
        Touch(Peg.Type.Red);
        Assert.Equal(100, Scores.scorePerPeg);
        Touch(Peg.Type.Red);
        Assert.Equal(300, Scores.scorePerPeg);
        Assert.Equal(2, Scores.GetMultiplier());
    }

    [Fact]
    public void Each_threshold_gives_one_ball_a_touch_and_every_ball_starts_anew()
    {
        // The first touch makes 10, below both thresholds. The second makes 40 and passes both at
        // once, yet brings one ball. The other ball comes with the third touch, and the fourth
        // finds no threshold left.
        Scores.freeBallThresholds = [15, 20];
        int balls = Managers.boardManager.ballCount;
        Touch(Peg.Type.Default);
        Assert.Equal(balls, Managers.boardManager.ballCount);
        Touch(Peg.Type.Default);
        Assert.Equal(balls + 1, Managers.boardManager.ballCount);
        Touch(Peg.Type.Default);
        Touch(Peg.Type.Default);
        Assert.Equal(balls + 2, Managers.boardManager.ballCount);

        // Going through a shot and back starts the total and the thresholds afresh, so 10 and then
        // 40 earn one ball again.
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.boardManager.SetState(BoardManager.State.ReadyToShoot);
        Touch(Peg.Type.Default);
        Touch(Peg.Type.Default);
        Assert.Equal(balls + 3, Managers.boardManager.ballCount);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_shot_its_pegs_are_told_with_what_they_brought(bool firstCrumblesMeanwhile)
    {
        // In the second case this peg crumbles before the other two are touched, and the final
        // tally must still include it.
        Touch(Peg.Type.Default);
        if (firstCrumblesMeanwhile) Managers.boardManager.DoCrumbleBoard(false);
        // A key may take away bricks that score nothing.
        Peg brick = Managers.pegManager.allPegsAndBricks.First(static peg => !peg.IsTouched());
        brick.isIndestructible = true;
        Managers.pegManager.RemovePeg(brick);
        _game.Run(2f);
        Assert.Equal(firstCrumblesMeanwhile ? 1 : 0, Scores.scoredPegCount);
        for (int i = 0; i < 2; i++) Touch(Peg.Type.Default);
        ScoreUIController display = Managers.objectRegistry.playerScoreUI;
        Managers.boardManager.DoCrumbleBoard(true);
        // Stops in the frame in which the third peg is counted, after a second at most, because
        // the tally is hidden again once the shot is over.
        for (int i = 0; i < 60 && Scores.scoredPegCount < 3; i++) _game.Run(1f / 60f);
        Assert.Equal("3 pegs × 30", display.scoreTallyUpper!.Text);
        Assert.Equal("90", display.scoreTallyLower!.Text);
        _game.Run(3f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        Assert.False(display.scoreTallyUpper.Node.ActiveInTree);
    }

    [Theory]
    [InlineData(99, 0)]
    [InlineData(100, 1)]
    [InlineData(5000, 1)]
    public void A_good_shot_is_praised_once(int score, int pictures)
    {
        ScoreFeedbackManager praise = _game.Host.Scenes.FindComponent<ScoreFeedbackManager>()!;
        // 99 misses the lowest threshold, 100 just reaches it, and 5000 passes all three but still
        // gets a single picture.
        praise.feedbackThresholds = [100, 200, 300];
        bool mayBegin = false;
        praise.DelayFeedbackUntil(() => mayBegin);
        praise.ShowFeedbackForScore(score);
        _game.Run(0.1f);
        Assert.Equal(0, Pictures());
        mayBegin = true;
        _game.Run(0.1f);
        Assert.Equal(pictures, Pictures());
        _game.Run(praise.feedbackDuration);
        Assert.Equal(0, Pictures());

        int Pictures() => Managers.objectRegistry.levelObjects.GetAllBelow<TextRenderer>().Count(static text => text.Node.Name == "Words");
    }

    [Theory]
    [InlineData(Peg.Type.Red, false, 1000)]
    [InlineData(Peg.Type.Purple, false, 10000)]
    [InlineData(Peg.Type.Red, true, 100)]
    [InlineData(Peg.Type.Purple, true, 1000)]
    public void In_the_finale_pegs_are_worth_more_but_its_own_shots_get_a_tenth(Peg.Type type, bool isBonusShot, int value)
    {
        (Scores.PegScoreDefaultFever, Scores.PegScorePurpleFever) = (1000, 10000);
        // The shot comes first because it puts a ball in the list. The peg is hit through
        // OnCollision and not Touch, since the price depends on the ball: a fever ball gets 1000 /
        // 10 = 100 for a red peg.
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        Managers.feverManager.SetFeverMode(FeverManager.Mode.Extreme, null);
        Ball ball = Managers.boardManager.GetBallList()[0];
        ball.isFeverBall = isBonusShot;
        Managers.pegManager.allPegsAndBricks.First(peg => peg.type == type).OnCollision(ball.GetPhysShape());
        Assert.Equal(value, Scores.scorePerPeg);
    }

    [Fact]
    public void Test_variables_apply_to_the_levels_own_prices_however_often_they_come()
    {
        Scores.starThresholds[1] = 1;
        int second = Scores.starThresholds[2];
        // The second round shows that the multiplier doesn't pile up: the result is twice the
        // level's own threshold, not four times.
        for (int i = 0; i < 2; i++) Scores.ApplyABTestVariables(new() { ["star_threshold_1_absolute"] = "9000", ["star_threshold_2_multiplier"] = "2" });
        Assert.Equal([0, 9000, second * 2], Scores.starThresholds[..3]);
        // A second threshold of 5 would lie below the first, so it ends up 1000 above it. A value
        // that is no number must not stop the other from being applied.
        Scores.ApplyABTestVariables(new() { ["star_threshold_2_absolute"] = "5", ["star_threshold_3_absolute"] = "many" });
        Assert.Equal(Scores.starThresholds[1] + 1000, Scores.starThresholds[2]);
    }

    [Fact]
    public void Minigames_add_no_more_than_their_share()
    {
        // Ten rounds make 9500; the eleventh would make 10450 and is cut at 10000.
        for (int i = 0; i < 11; i++) Scores.AddMinigamePoints(950);
        Assert.Equal(10000, Scores.minigamePoints);
    }

    [Fact]
    public void The_orange_pegs_are_the_objective_when_no_other_is()
    {
        LevelObjective objective = Managers.objectivesManager.GetPrimaryObjective()!;
        Assert.IsType<RedPegObjective>(objective);
        int allSatisfied = 0;
        Managers.objectivesManager.OnAllObjectivesSatisfied += () => allSatisfied++;
        int goal = objective.GetGoalValue();
        Touch(Peg.Type.Red);
        Assert.Equal($"1/{goal}", objective.GetProgressText());
        for (int i = 1; i < goal; i++) Touch(Peg.Type.Red);
        Assert.Equal(1, allSatisfied);
        Assert.True(Managers.objectivesManager.AreAllObjectivesSatisfied());
    }

    /// <summary>Touches a peg of a colour and gives the total after it.</summary>
    private static int Touch(Peg.Type type)
    {
        // Sets the state without a ball or a collision. First throws when no untouched peg of the
        // type is left, so the level must have enough of them.
        Managers.pegManager.allPegsAndBricks.First(peg => peg.type == type && !peg.IsTouched()).ForceTouchedState(true);
        return Scores.runningTotalScore;
    }
}
