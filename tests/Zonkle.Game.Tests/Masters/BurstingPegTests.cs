/*
 * Checks powers that act through a green peg: KASSO, whose peg bursts into balls, and SUMMONER,
 * which calls puffers. Each test builds a level from the same row of pegs, chooses the master,
 * activates the power on the middle peg by hand and lets the game run. The master has to be set
 * before the activation, since that call uses whichever one is current. Much of the checking is
 * about timing: the burst comes a moment after the activation, and the board may change its state
 * in between.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Masters;

public sealed class BurstingPegTests
{
    /// <summary>
    /// Nine pegs, numbered from 0, so "row/4" is the middle one with four on either side.
    /// </summary>
    private const string Pegs = """{ "id": "row", "position": [0, -2], "line": { "length": 8, "count": 9 } }""";

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 4)]
    public void A_green_peg_bursts_into_balls_that_fly_their_own_ways(bool isSuper, int balls)
    {
        using var level = new ElementLevel(Pegs, orange: 9);
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.KASSO, false);
        Managers.masterPowersManager.SetSuperMasterEnabled(isSuper);
        Ball ball = level.Throw(new(0f, 3f), new(0f, 4f));
        var peg = level.Level.Peg("row/4");
        Managers.masterPowersManager.ActivateCurrentPower(peg, ball.GetPhysShape());
        level.Game.Run(0.15f);
        // The burst is delayed: the peg is still there after 0.15 seconds and gone after 0.27.
        Assert.False(peg.IsRemoved);
        level.Game.Run(0.12f);
        Assert.True(peg.IsRemoved);
        Assert.Equal(balls, Managers.boardManager.GetActiveBallCount());
        // Counting distinct horizontal speeds fails as soon as two balls share one.
        Assert.Equal(balls, Managers.boardManager.GetBallList().Select(one => one.GetPhysShape()!.GetVelocity().x).Distinct().Count());
        level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShoot, "the next shot");
        Assert.Empty(level.Game.Problems);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void On_the_brink_a_green_peg_brings_no_balls(bool isHitBefore)
    {
        using var level = new ElementLevel(Pegs);
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.KASSO, false);
        Ball ball = level.Throw(new(0f, 3f), new(0f, 4f));
        BoardManager board = Managers.boardManager;
        // The two cases differ in order. With false the level is about to be lost before the peg
        // is hit; with true the hit comes first and the state changes while the burst is still
        // pending. Neither may bring a ball.
        if (!isHitBefore) board.SetState(BoardManager.State.AboutToLose);
        Managers.masterPowersManager.ActivateCurrentPower(level.Level.Peg("row/4"), ball.GetPhysShape());
        board.SetState(BoardManager.State.AboutToLose);
        level.Game.Run(0.5f);
        Assert.Equal(BoardManager.State.AboutToLose, board.state);
        Assert.Equal(0, board.GetActiveBallCount());
    }

    /// <summary>A puffer may burst and light a green peg only after the ball that woke it is lost.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Balls_of_a_peg_that_is_lit_after_a_miss_are_gone_before_the_next_shot(bool areGoneBeforeTheCoinFalls)
    {
        using var level = new ElementLevel(Pegs, orange: 9);
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.KASSO, false);
        BoardManager board = Managers.boardManager;
        SharedManagers.boostManager.GrantBoosts(Boost.BoostType.SuperGuide, 1, isSeeded: false, isFree: true);
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.SuperGuide);
        MasterPower guide = Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.ORVIK)!;
        // Read after the boost has given its turns, so that the end of the test can show that the
        // whole shot cost exactly one.
        int turns = guide.turnsLeftWithMasterPower;
        // Held from before the throw until the peg is lit, so that the shot cannot complete in
        // between. The coin of the miss appears all the same.
        board.shotCompleteLock.Acquire(this);
        level.Throw(new(5f, -8f), new(0f, -9f));
        level.RunUntil(() => Managers.objectRegistry.coinFlip.Node.ActiveSelf, "the coin of a miss");
        Managers.masterPowersManager.ActivateCurrentPower(level.Level.Peg("row/4"), null);
        board.shotCompleteLock.Release(this);
        level.Game.Run(0.3f);
        // The thrown ball is lost by now, so both balls come from the peg. The first test counts
        // three for the same power because its thrown ball is still in play.
        Assert.Equal(2, board.GetActiveBallCount());
        (int setUps, int flying) = (0, 0);
        // Subscribed only now, so the count covers just what follows the burst: one set-up is
        // expected, not a second one for the late balls.
        board.OnShotSetup += () => setUps++;
        board.OnStateChanged += state =>
        {
            // Adds up the balls still in play whenever the board enters another state than
            // ShotInProgress. A sum of 0 therefore proves that none was left at any such change.
            if (state != BoardManager.State.ShotInProgress) flying += board.GetActiveBallCount();
        };
        if (areGoneBeforeTheCoinFalls)
        {
            board.PreventCoinFlip();
            // The loop walks a copy, so that a ball leaving the list in BallFinished cannot upset
            // the enumeration.
            foreach (Ball ball in board.GetBallList().ToArray()) board.BallFinished(ball);
        }
        level.Game.Run(15f);
        Assert.Equal((BoardManager.State.ReadyToShoot, 1, 0), (board.state, setUps, flying));
        Assert.Equal(turns - 1, guide.turnsLeftWithMasterPower);
    }

    [Fact]
    public void Called_puffers_hop_to_pegs_of_their_own_and_never_lose_the_level()
    {
        using var level = new ElementLevel(Pegs);
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.SUMMONER, false);
        Managers.masterPowersManager.ActivateCurrentPower(level.Level.Peg("row/4"), null);
        List<BaddieTimebomb> puffers = Managers.objectRegistry.levelObjects.GetAllBelow<BaddieTimebomb>();
        Assert.Equal(2, puffers.Count);
        // While they hop, the puffers neither collide nor explode; 1.2 seconds later they have
        // landed and collide again.
        Assert.All(puffers, puffer => Assert.True(puffer.suppressExplosion && !puffer.areCollisionsEnabled));
        level.Game.Run(1.2f);
        Assert.All(puffers, puffer => Assert.True(puffer.areCollisionsEnabled));
        // Pegs of one row differ in X, so different X values mean different pegs.
        Assert.NotEqual(puffers[0].Node.Position.X, puffers[1].Node.Position.X);
        Assert.Empty(level.Game.Problems);
    }
}
