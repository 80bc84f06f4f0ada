using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;

namespace Zonkle.Game.Tests.Board;

/// <summary>The turn cycle alone: balls are made and finished by hand.</summary>
public sealed class TurnCycleTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<BoardManager.State> states = [];

    public TurnCycleTests()
    {
        game.Load("board-test");
        Board.OnStateChanged += states.Add;
        game.Run(0.5f);
    }

    private static BoardManager Board => Managers.boardManager;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_board_opens_by_itself_and_is_ready_with_all_its_balls()
    {
        Assert.Equal([BoardManager.State.RevealBoard, BoardManager.State.ReadyToShoot], states);
        Assert.Equal("10", Managers.objectRegistry.ballCounterText.Text);
    }

    [Fact]
    public void A_total_miss_flips_a_coin_and_a_won_flip_gives_the_ball_back()
    {
        bool? isCoinFlip = null;
        Board.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        Ball ball = Shoot();
        Assert.Equal(9, Board.ballCount);

        Board.BallFinished(ball);
        Assert.True(isCoinFlip);
        Assert.Equal(BoardManager.State.ShotComplete, Board.state);
        game.Run(4f);
        Assert.Equal(10, Board.ballCount);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
    }

    [Fact]
    public void An_element_that_did_something_spares_the_coin_and_lets_the_pegs_crumble()
    {
        Ball ball = Shoot();
        Board.PreventCoinFlip();
        Board.BallFinished(ball);
        game.Run(3f);
        Assert.Equal(9, Board.ballCount);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
    }

    [Fact]
    public void Whatever_still_moves_holds_the_shot_open()
    {
        var holder = new object();
        Ball ball = Shoot();
        Board.PreventCoinFlip();
        Board.shotCompleteLock.Acquire(holder);
        Board.BallFinished(ball);
        game.Run(1f);
        Assert.Equal(BoardManager.State.ShotInProgress, Board.state);

        Board.shotCompleteLock.Release(holder);
        game.Run(3f);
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
        Assert.Equal(0, finished);
        Board.BallFinished(second);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void Without_balls_the_level_is_lost_once_and_accepts_nothing_more()
    {
        Board.SetBallCount(1);
        Ball ball = Shoot();
        Board.PreventCoinFlip();
        Board.BallFinished(ball);
        game.Run(3f);
        Assert.Equal(BoardManager.State.LevelFinished, Board.state);
        Assert.Equal(4, Zonkle.Game.App.LifeManager.instance.GetLifeCount());

        Board.FinishLevel(true, "");
        Board.SetState(BoardManager.State.ReadyToShoot);
        Assert.Equal(BoardManager.State.LevelFinished, Board.state);
        Assert.Equal(4, Zonkle.Game.App.LifeManager.instance.GetLifeCount());
    }

    [Fact]
    public void A_pause_stops_all_clocks_and_a_resume_always_gives_full_speed()
    {
        Managers.physLibManager.ApplyTimeStepModifier(0.3f);
        Board.PauseLevel();
        Assert.Equal(0f, game.Host.Clock.TimeScale);
        Assert.True(Managers.physLibManager.paused);
        game.Host.NotifyFocus(true);
        Assert.Equal(0f, game.Host.Clock.TimeScale);

        Board.UnpauseLevel();
        Assert.Equal(1f, game.Host.Clock.TimeScale);
        Assert.Equal(1f, Managers.physLibManager.timeStepModifier);
    }

    private static Ball Shoot()
    {
        Node ball = Managers.objectRegistry.primaryShooter.nextBall!;
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        return ball.Require<Ball>();
    }

    /// <summary>Another ball in play, as a power would put it there.</summary>
    private static Ball AddBall()
    {
        Node levelObjects = Managers.objectRegistry.levelObjects;
        var ball = levelObjects.Host.Content.GetTemplate("board/ball").Instantiate<Ball>(levelObjects);
        ball.AddToBoardManager();
        return ball;
    }
}
