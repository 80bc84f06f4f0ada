/*
 * Drives the board through its states, from the reveal through shots, coin flips and announcements
 * to a lost level, and checks what each step leaves behind. Tests take the loaded ball from the
 * cannon with Shoot or add one with AddBall, then usually report it to BallFinished themselves
 * instead of waiting for it to fall. After that the game runs for a stretch of simulated time, so
 * that coins, crumbling pegs and the next setup can play out. The constructor loads the board anew
 * for each test and records its state changes from then on.
 */
using Zonkle.Engine.Audio;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Progress;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Board;

/// <summary>The turn cycle alone: balls are made and finished by hand.</summary>
public sealed class TurnCycleTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<BoardManager.State> _states = [];

    /// <summary>
    /// The listener is added after Load and before the half second of play, so the record begins
    /// with RevealBoard.
    /// </summary>
    public TurnCycleTests()
    {
        _game.Load("board-test");
        Board.OnStateChanged += _states.Add;
        _game.Run(0.5f);
    }

    private static BoardManager Board => Managers.boardManager;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_board_opens_by_itself_and_is_ready_with_all_its_balls()
    {
        Assert.Equal([BoardManager.State.RevealBoard, BoardManager.State.ReadyToShoot], _states);
        Assert.Equal("10", Managers.objectRegistry.ballCounterText.Text);
    }

    [Fact]
    public void A_total_miss_flips_a_coin_and_a_won_flip_gives_the_ball_back()
    {
        // Null means that the event never came, so the later check fails both for a missing event
        // and for a wrong flag.
        bool? isCoinFlip = null;
        Board.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        Ball ball = Shoot();
        Assert.Equal(9, Board.ballCount);

        Board.BallFinished(ball);
        Assert.True(isCoinFlip);
        Assert.Equal(BoardManager.State.ShotComplete, Board.state);
        Assert.Contains(Text("TotalMissID"), TextsOnTheBoard());
        _game.Run(0.3f);
        // It waits where the coin lands, in the middle of the board.
        Assert.Equal(0f, _game.Host.Scenes.FindComponent<GameTextController>()!.Node.Position.X, 0.1f);
        _game.Run(4f);
        // The shot took the count from 10 to 9, and the won flip brings it back to 10.
        Assert.Equal(10, Board.ballCount);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
    }

    /// <summary>While the coin of a miss flies, a late burst may bring more balls, and after them the player may fire again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_coin_that_falls_while_balls_fly_again_prepares_nothing(bool isNextShot)
    {
        // Spin and wait now add up to 0.4 seconds, so the first coin is through within the 0.5
        // seconds that run below.
        CoinFlip coin = Managers.objectRegistry.coinFlip;
        (coin.spinTime, coin.postSpinTime) = (0.3f, 0.1f);
        Board.BallFinished(Shoot());
        // Both ways put the board back into play while the coin is in the air: a regular setup
        // with a new shot, or a bare state change with an extra ball.
        if (isNextShot) Board.SetupNextShot();
        else Board.SetState(BoardManager.State.ShotInProgress);
        Ball ball = isNextShot ? Shoot() : AddBall();
        _game.Run(0.5f);
        Assert.False(coin.Node.ActiveSelf);
        Board.BallFinished(ball);
        // The second miss must toss a coin of its own. After 0.2 of its 0.4 seconds it is still
        // spinning, so the board has to be in ShotComplete and not yet ready.
        _game.Run(0.2f);
        Assert.True(coin.Node.ActiveSelf);
        Assert.Equal(BoardManager.State.ShotComplete, Board.state);
    }

    [Fact]
    public void A_ball_in_the_bucket_comes_back_without_a_coin()
    {
        bool? isCoinFlip = null;
        Board.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        Ball ball = Shoot();
        var bucket = Managers.objectRegistry.bucket!;
        var shape = ball.GetPhysShape()!;
        // Lowers the ball from the bucket's position in steps of 0.1 until the bucket itself says
        // that it contains the shape, so the test needs no knowledge of the bucket's measurements.
        for (float depth = 0f; depth < 5f && !bucket.ContainsPhysShape(shape); depth += 0.1f)
            shape.SetPos(bucket.Node.Position.X, bucket.Node.Position.Y - depth);
        // Without its speed the ball can't leave the bucket before the next step notices it.
        shape.SetVelocity(0f, 0f);
        _game.Run(0.05f);
        Assert.False(isCoinFlip);
        Assert.Equal(10, Board.ballCount);
        Assert.Contains(Text("FreeBallText"), TextsOnTheBoard());
        _game.Run(3f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
    }

    [Theory]
    [InlineData(4, null)]
    [InlineData(3, "3 {BallsLeftID}")]
    [InlineData(1, "{LastBallID}")]
    public void The_last_balls_are_announced(int left, string? announcement)
    {
        // The shot uses up one ball, hence one more than should be left: for 3 the count is set to
        // 4, and the text expected is "3 " with the localized words after it.
        Board.SetBallCount(left + 1);
        Ball ball = Shoot();
        // A won flip would give the ball back and change the number announced.
        Board.PreventCoinFlip();
        Board.BallFinished(ball);
        // Stops at the first frame that allows a shot, after 5 seconds at most, because the
        // announcement is read while it is still on the board.
        for (int i = 0; i < 300 && !Board.canShoot; i++) _game.Run(1f / 60f);
        string[] expected = announcement is null
            ? [] : [announcement.Replace("{BallsLeftID}", Text("BallsLeftID")).Replace("{LastBallID}", Text("LastBallID"))];
        Assert.Equal(expected, TextsOnTheBoard());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Armour_or_an_element_that_was_hit_spares_the_coin_and_lets_the_pegs_crumble(bool isArmor)
    {
        Ball ball = Shoot();
        if (isArmor) Managers.pegManager.ArmoredPegTouched();
        else Board.PreventCoinFlip();
        Board.BallFinished(ball);
        _game.Run(3f);
        // Still 9 of 10: no coin gave the ball back.
        Assert.Equal(9, Board.ballCount);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
    }

    [Fact]
    public void A_listener_that_fails_stops_neither_the_others_nor_the_next_shot()
    {
        int heard = 0;
        // Added before the counting listener, so the count also proves that an exception doesn't
        // cut off those that come later.
        Board.OnStateChanged += _ => Fail();
        Board.OnStateChanged += _ => heard++;
        Board.OnShotFinished += (_, _, _) => Fail();
        Managers.pegManager.OnCrumbleComplete += Fail;
        Ball ball = Shoot();
        Board.PreventCoinFlip();
        Board.BallFinished(ball);
        _game.Run(3f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
        Assert.Equal(3, heard);
        // Three state changes, one finished shot and one completed crumble each threw once: 3 + 1
        // + 1 = 5.
        Assert.Equal(5, _game.Problems.Count());
        Assert.All(_game.Problems, problem => Assert.Contains("deaf", problem.Text));

        static void Fail() => throw new InvalidOperationException("deaf");
    }

    [Fact]
    public void Whatever_still_moves_holds_the_shot_open()
    {
        var holder = new object();
        Ball ball = Shoot();
        Board.PreventCoinFlip();
        // The lock stands for anything on the board that is still moving. While someone holds it,
        // the last ball alone can't complete the shot.
        Board.shotCompleteLock.Acquire(holder);
        Board.BallFinished(ball);
        _game.Run(1f);
        Assert.Equal(BoardManager.State.ShotInProgress, Board.state);

        // Nobody calls BallFinished again: the release alone has to let the shot go on.
        Board.shotCompleteLock.Release(holder);
        _game.Run(3f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
    }

    [Fact]
    public void A_shot_ends_with_its_last_ball_only()
    {
        Ball first = Shoot();
        Ball second = AddBall();
        int finished = 0;
        Board.OnShotFinished += (_, _, _) => finished++;
        Board.BallFinished(first);
        // A ball reported twice must count once, or the second report would stand in for the other
        // ball still in flight.
        Board.BallFinished(first);
        // Another one is about to join them.
        Board.IncrementPendingBallCount(1);
        // No ball is left in play here, but the pending one keeps the shot open.
        Board.BallFinished(second);
        Assert.Equal(0, finished);
        Ball third = AddBall();
        // The pending count drops only after the third ball has joined, so there is no moment with
        // neither a ball nor a promise of one.
        Board.DecrementPendingBallCount(1);
        Board.BallFinished(third);
        Board.BallFinished(third);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void Without_balls_the_level_is_lost_once_and_accepts_nothing_more()
    {
        Board.SetBallCount(1);
        Ball ball = Shoot();
        Board.PreventCoinFlip();
        Board.BallFinished(ball);
        _game.Run(3f);
        Assert.Equal(BoardManager.State.LevelFinished, Board.state);
        Assert.Equal(4, LifeManager.instance.GetLifeCount());

        // Each of these calls would normally change a running level. After the loss the state, the
        // clock and the lives must all stay as they are, so a late victory doesn't count and no
        // second life is taken.
        Board.FinishLevel(true, "");
        Board.SetupNextShot();
        Board.TimeBombWillExplode();
        Board.ShowPauseMenuDialog();
        Board.SetState(BoardManager.State.ReadyToShoot);
        Assert.Equal(1f, _game.Host.Clock.TimeScale);
        Assert.Equal(BoardManager.State.LevelFinished, Board.state);
        Assert.Equal(4, LifeManager.instance.GetLifeCount());
    }

    [Fact]
    public void Of_several_speeds_the_slowest_counts()
    {
        PhysLibManager physics = Managers.physLibManager;
        object fast = new(), held = new();
        // Modifiers are kept per owner. The second value of "fast" replaces its first, and the 0
        // of "held" wins until it is withdrawn. Then 1.5 applies, and with no owner left the speed
        // is 1.
        physics.ApplyTimeStepModifier(2f, fast);
        physics.ApplyTimeStepModifier(0f, held);
        physics.ApplyTimeStepModifier(1.5f, fast);
        Assert.True(physics.paused);
        physics.UseDefaultTimeStep(held);
        Assert.Equal(1.5f, physics.timeStepModifier);
        physics.UseDefaultTimeStep(fast);
        Assert.Equal(1f, physics.timeStepModifier);
    }

    [Fact]
    public void A_pause_stops_all_clocks_and_loops_and_a_resume_always_gives_full_speed()
    {
        var heard = new List<string>();
        ((SilentSound)_game.Host.Sound).Posted += heard.Add;
        // This slow motion is never withdrawn by its owner, yet the resume below must bring the
        // speed to 1 and not back to 0.3.
        Managers.physLibManager.ApplyTimeStepModifier(0.3f, this);
        Board.PauseLevel();
        Assert.Equal(0f, _game.Host.Clock.TimeScale);
        Assert.True(Managers.physLibManager.paused);
        // Getting the focus back must not end a pause that the player asked for.
        _game.Host.NotifyFocus(true);
        Assert.Equal(0f, _game.Host.Clock.TimeScale);

        Board.UnpauseLevel();
        Assert.Equal(1f, _game.Host.Clock.TimeScale);
        Assert.Equal(1f, Managers.physLibManager.timeStepModifier);

        _game.Host.NotifyFocus(false);
        Assert.Equal(0f, _game.Host.Clock.TimeScale);
        _game.Host.NotifyFocus(true);
        Assert.Equal(1f, _game.Host.Clock.TimeScale);
        // One pair comes from the explicit pause and one from losing the focus. The focus gained
        // during the pause adds nothing.
        Assert.Equal(["Level_Paused", "Level_Unpaused", "Level_Paused", "Level_Unpaused"], heard.Where(static name => name.StartsWith("Level_")));
    }

    [Fact]
    public void The_screen_may_go_dark_while_a_ball_in_flight_waits_behind_another_window()
    {
        Shoot();
        Assert.False(_game.Host.Display.AllowSleep);
        _game.Host.NotifyFocus(false);
        Assert.True(_game.Host.Display.AllowSleep);
        _game.Host.NotifyFocus(true);
        Assert.False(_game.Host.Display.AllowSleep);
    }

    [Fact]
    public void A_rescue_goes_on_although_the_next_shot_was_already_waited_for()
    {
        var holder = new object();
        Ball ball = Shoot();
        Board.PreventCoinFlip();
        Board.shotCompleteLock.Acquire(holder);
        Board.BallFinished(ball);
        // Asks for the next shot while the lock is still held, so that this request is outstanding
        // when the rescue begins.
        Board.SetupNextShot();
        Board.SetState(BoardManager.State.AboutToLose);
        Board.shotCompleteLock.Release(holder);
        _game.Run(2f);
        // The release must not let the older request move the board on to ReadyToShoot while the
        // offer is open.
        Assert.Equal(BoardManager.State.AboutToLose, Board.state);

        Board.OnPointOfLossResumeGame();
        _game.Run(3f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
        Assert.NotNull(Managers.objectRegistry.primaryShooter.nextBall);
    }

    [Fact]
    public void A_thing_that_dropped_ends_the_level_also_after_a_pause()
    {
        Board.PauseLevel();
        Board.UnpauseLevel();
        Shoot();
        // A ball is in flight at this point, and ending the level must also take it out of play.
        Board.DroppedEgg();
        _game.Run(0.1f);
        Assert.Equal(BoardManager.State.LevelFinished, Board.state);
        Assert.Equal(0, Board.GetActiveBallCount());
    }

    private static string Text(string key) => LocalizationManager.GetInstance().GetLocalizedString(key);

    private string[] TextsOnTheBoard() =>
        [.. _game.Host.Scenes.FindComponents<GameTextController>().Where(text => text.Node.ActiveInTree).Select(text => text.Node.Require<TextRenderer>().Text)];

    private static Ball Shoot()
    {
        // Read before the shot, since afterwards the cannon's next ball need not be the one that
        // was fired.
        Node ball = Managers.objectRegistry.primaryShooter.nextBall!;
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        return ball.Require<Ball>();
    }

    /// <summary>Another ball in play, as a power would put it there.</summary>
    private static Ball AddBall()
    {
        Node levelObjects = Managers.objectRegistry.levelObjects;
        var ball = levelObjects.Host.Content.GetTemplate("board/ball").Instantiate<Ball>(levelObjects);
        // Makes the ball count as active, so the shot waits for it as for a fired one.
        ball.AddToBoardManager();
        return ball;
    }
}
