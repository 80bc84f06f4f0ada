/*
 * Plays level001 from the first shot to the result and checks the fever finale: its states, its
 * points, what it saves and what it costs in lives. xUnit builds the class anew for each test
 * case, so the constructor loads a game and Dispose ends it. The tests set the ball count and
 * thresholds they need, shoot, and then mark the orange pegs as touched through TouchOrangePegs
 * instead of aiming at them. From there they step the game's time by hand and read the outcome
 * from the static Managers and the saved data.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Meters;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Pause;

namespace Zonkle.Game.Tests.Scoring;

public sealed class FeverTests : IDisposable
{
    private readonly TestGame _game = new();

    public FeverTests()
    {
        _game.Load("level001");
        _game.RunUntilReady();
    }

    private static FeverManager Fever => Managers.feverManager;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_last_orange_peg_leads_through_the_whole_finale_to_a_won_level()
    {
        Managers.boardManager.SetBallCount(4);
        // Index 1 holds the points for the first star. A finale that ends below it loses the
        // level.
        Managers.playerScoreManager.starThresholds[1] = 5000;
        var states = new List<FeverManager.State>();
        // Subscribed before the shot, because the one-second steps further down could skip a short
        // state.
        Fever.OnFeverStateChanged += states.Add;

        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        TouchOrangePegs();
        Assert.Equal(FeverManager.Mode.Extreme, Fever.feverMode);
        while (Fever.state != FeverManager.State.Fevering) _game.Run(0.1f);
        // A pause while the balls fly must give back normal speed, so the modifier is read right
        // after play resumes.
        Managers.boardManager.PauseLevel();
        Managers.boardManager.UnpauseLevel();
        Assert.Equal(1f, Managers.physLibManager.timeStepModifier);
        // Gives up after 90 simulated seconds without failing. The check of the state below then
        // reports a level that did not end.
        for (int i = 0; i < 90 && Managers.boardManager.state != BoardManager.State.LevelFinished; i++) _game.Run(1f);

        Assert.Empty(_game.Problems.Select(problem => problem.Text));
        Assert.Equal(BoardManager.State.LevelFinished, Managers.boardManager.state);
        Assert.Contains(FeverManager.State.Fevering, states);
        // Four balls less the one shot leave three for the finale, and the bound asks 2000 points
        // for each, 6000 together.
        Assert.True(Managers.playerScoreManager.feverPoints >= 3 * 2000);
        Assert.Equal(Managers.playerScoreManager.runningTotalScore, Managers.objectRegistry.feverScoreTally.displayTotalScore);
        PersistedDataManager saved = PersistedDataManager.instance;
        Assert.Equal(Managers.playerScoreManager.runningTotalScore, saved.GetLevelMaxScore("level001"));
        Assert.Equal(5, LifeManager.instance.GetLifeCount());
    }

    [Fact]
    public void The_verdict_follows_soon_after_the_last_ball()
    {
        Managers.boardManager.SetBallCount(1);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        TouchOrangePegs();
        while (Managers.boardManager.ballCount + Managers.boardManager.GetActiveBallCount() > 0) _game.Run(1f / 60f);
        // The time allowed grows with the board, as pegs crumble one delay apart: 50 pegs at 0.02
        // seconds would add 1 second to the fixed 3.7.
        float seconds = 0f, clearing = Managers.pegManager.allPegsAndBricks.Count * Managers.pegManager.crumbleDelay;
        for (; !Managers.boardManager.IsLevelFinished(); seconds += 1f / 60f) _game.Run(1f / 60f);
        Assert.InRange(seconds, 1f, 3.7f + clearing);
        Assert.Equal(Managers.playerScoreManager.runningTotalScore, Managers.objectRegistry.feverScoreTally.displayTotalScore);
    }

    /// <summary>With the first star nothing can take it any more, not even the end of the program.</summary>
    [Theory]
    [InlineData("killed", 2)]
    [InlineData("killed after it", 3)]
    [InlineData("closed", 3)]
    [InlineData("closed on the result", 3)]
    [InlineData("left", 3)]
    public void A_victory_is_saved_as_soon_as_it_is_certain_and_the_finale_adds_its_points(string end, int stars)
    {
        // The first two stars share one threshold, so 1,000,000 points bring two stars at once and
        // 2,000,000 the third.
        ScoreManager scores = Managers.playerScoreManager;
        (scores.starThresholds[1], scores.starThresholds[2], scores.starThresholds[3]) = (1_000_000, 1_000_000, 2_000_000);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        TouchOrangePegs();
        _game.Run(0.1f);
        PersistedDataManager saved = PersistedDataManager.instance;
        // All orange pegs are touched, but the score is still short of the first star, so nothing
        // may be unlocked yet.
        Assert.True(saved.IsLevelLocked("level002"));

        // The frame after this lets the game notice the victory and save it with two stars. The
        // third star's points come after that frame, so a game killed at once keeps two, and the
        // other endings must save again to reach three.
        scores.score = 1_000_000;
        _game.Run(0.1f);
        scores.score = 2_000_000;
        int orangePegs = Managers.pegManager.redPegsTouched;
        if (end == "left")
        {
            Managers.boardManager.ShowPauseMenuDialog();
            _game.Press(_game.Host.Scenes.FindComponent<GUIInLevelPauseMenuDialog>()!.OnHomeButtonRelease);
            _game.Press(_game.Host.Scenes.FindComponent<GUIQuitConfirmationDialog>()!.OnQuitButtonRelease);
        }
        else
        {
            // Completing the level by hand saves the final score, which is why "killed after it"
            // expects three stars although the game is not closed properly.
            if (end is "killed after it" or "closed on the result") Managers.boardManager.OnLevelComplete(true, "");
            if (end == "closed on the result") _game.RunUntil(Managers.boardManager.IsLevelFinished);
            // Both kinds of "killed" skip Quit, so only what was saved before can be found after
            // the new start.
            if (!end.StartsWith("killed")) _game.Host.Quit();
            _game.Start();
        }
        // Fetched again, since the game may have been started anew in between.
        saved = PersistedDataManager.instance;
        Assert.Equal((false, stars, 5), (saved.IsLevelLocked("level002"), saved.GetLevelMaxStars("level001"), saved.GetLifeCount()));
        // Achievements count the whole play, once.
        Assert.Equal(end.StartsWith("killed") ? 0 : orangePegs, saved.GetAchievementsTrackingData("lifetimeOrangePegCount"));
    }

    [Fact]
    public void Who_leaves_a_finale_is_asked_first_and_loses_no_life()
    {
        // One point is enough for the first star and the others are far away, so the saved result
        // must be exactly one star.
        ScoreManager scores = Managers.playerScoreManager;
        (scores.starThresholds[1], scores.starThresholds[2], scores.starThresholds[3]) = (1, 1_000_000_000, 2_000_000_000);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        TouchOrangePegs();
        _game.Run(0.1f);
        Assert.True(Managers.boardManager.hasWon);
        Managers.boardManager.ShowPauseMenuDialog();
        _game.Press(_game.Host.Scenes.FindComponent<GUIInLevelPauseMenuDialog>()!.OnHomeButtonRelease);
        GUIQuitConfirmationDialog question = _game.Host.Scenes.FindComponent<GUIQuitConfirmationDialog>()!;
        // The level is already won, so the question comes without its second line.
        Assert.False(question.subHeaderText.Node.ActiveSelf);
        // Asking alone must not end the level; that happens when the quit button is pressed below.
        Assert.False(Managers.boardManager.IsLevelFinished());
        _game.Press(question.OnQuitButtonRelease);
        Assert.Equal((1, 5), (PersistedDataManager.instance.GetLevelMaxStars("level001"), LifeManager.instance.GetLifeCount()));
        Assert.True(Managers.boardManager.IsLevelFinished());
    }

    [Fact]
    public void A_finale_below_the_first_star_loses_the_level()
    {
        Managers.boardManager.SetBallCount(1);
        // Keeps the first star out of reach, so touching all orange pegs is not enough to win.
        Managers.playerScoreManager.starThresholds[1] = int.MaxValue;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        TouchOrangePegs();
        for (int i = 0; i < 90 && Managers.boardManager.state != BoardManager.State.LevelFinished; i++) _game.Run(1f);
        Assert.Equal(BoardManager.State.LevelFinished, Managers.boardManager.state);
        Assert.Equal(0, PersistedDataManager.instance.GetLevelMaxScore("level001"));
        Assert.Equal(4, LifeManager.instance.GetLifeCount());
    }

    [Fact]
    public void The_meter_for_free_balls_is_covered_when_the_finale_has_begun()
    {
        Managers.boardManager.SetBallCount(3);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        TouchOrangePegs();
        FreeBallMeter meter = Assert.Single(_game.Host.Scenes.FindComponents<FreeBallMeter>());
        while (Fever.state != FeverManager.State.Fevering)
        {
            Assert.False(meter.freeBallMeterCover!.ActiveSelf);
            _game.Run(0.1f);
        }
        Assert.True(meter.freeBallMeterCover!.ActiveSelf);
    }

    [Fact]
    public void The_balls_that_are_left_fly_in_a_fan_that_opens_to_both_sides()
    {
        Managers.boardManager.SetBallCount(6);
        // No score earns a free ball, so exactly five of the six balls are left after the shot,
        // one for each expected angle.
        Managers.playerScoreManager.freeBallThresholds = [int.MaxValue];
        Fever.maxAutoShotAngle = 30f;
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        TouchOrangePegs();
        var angles = new List<float> { 0f };
        for (int i = 0; i < 480; i++)
        {
            _game.Run(1f / 60f);
            // The remainder maps a full turn to -180 to 180, so 345.5 reads as -14.5. Rounding
            // keeps tiny float differences from counting as a new angle.
            float angle = MathF.Round(MathF.IEEERemainder(Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle, 360f), 2);
            if (angle != angles[^1]) angles.Add(angle);
        }
        // Around the middle at 0.5 the fan opens in steps of 15, left before right, up to the 30
        // set above. Only the last five entries count, whatever the cannon did before.
        Assert.Equal([0.5f, -14.5f, 15.5f, -29.5f, 30.5f], angles[^5..]);
    }

    private static void TouchOrangePegs()
    {
        // Walks over a copy, so that the loop holds even if a touch changes the collection.
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.ToArray()) peg.ForceTouchedState(true);
    }
}
