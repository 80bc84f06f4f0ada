/*
 * Checks the puffers' countdown: which shots take a turn, what happens at zero, and how touches,
 * added turns and undo change the count. Three puffers stand on the range, with 2, 6 and 1 turns,
 * and the last of them has its explosion suppressed. Shoot plays a shot that ends at once and
 * waits until the board is ready or the level is over, so the tests can read the counts straight
 * after it.
 */
using Zonkle.Engine.Audio;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class TimeBombTests : IDisposable
{
    private readonly ShootingRange _range = new("""
        { "template": "elements/puffer", "name": "short", "position": [-2, 1], "components": { "TimeBomb": { "turnsUntilExplosion": 2 } } },
        { "template": "elements/puffer", "name": "long", "position": [2, 1], "scale": [-1.5, 1.5], "components": { "TimeBomb": { "turnsUntilExplosion": 6 } } },
        { "template": "elements/puffer", "name": "meek", "position": [4, 1], "components": { "TimeBomb": { "turnsUntilExplosion": 1, "suppressExplosion": true } } }
        """);

    public void Dispose() => _range.Dispose();

    private static BoardManager Board => Managers.boardManager;

    [Fact]
    public void It_counts_shots_but_no_coin_flip_and_at_zero_the_level_is_lost()
    {
        TimeBomb bomb = Bomb("short"), meek = Bomb("meek");
        // The shot touches nothing and the coin flip is left to happen, so no turn is taken and
        // the count stays at 2.
        Shoot(isMiss: true);
        Assert.Equal(2, bomb.currentTurnsRemaining);

        List<string> heard = [];
        ((SilentSound)_range.Game.Host.Sound).Posted += heard.Add;
        Shoot();
        Assert.Contains("Play_Time_Bomb_Countdown", heard);
        Assert.Equal((1, 5), (bomb.currentTurnsRemaining, Bomb("long").currentTurnsRemaining));
        // The meek puffer reached zero with this shot. With its explosion suppressed it just
        // disappears and the level goes on.
        Assert.Null(meek.Alive());
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);

        Shoot();
        Assert.Equal(BoardManager.State.LevelFinished, Board.state);
        Assert.Equal(0, bomb.currentTurnsRemaining);
        Assert.Equal([], _range.Game.Problems.Select(entry => entry.Text));
    }

    [Fact]
    public void A_ball_that_joins_a_shot_late_costs_no_other_turn()
    {
        Ball ball = _range.Fire();
        Board.PreventCoinFlip();
        // The lock keeps the shot from completing when its first ball is finished, which leaves
        // time for the late ball to join. After the release the shot ends with the late ball, and
        // the count drops once, from 6 to 5.
        Board.shotCompleteLock.Acquire(this);
        Board.BallFinished(ball);
        Ball late = _range.Cannon.SpawnBall(default, Managers.objectRegistry.levelObjects).Require<Ball>();
        Board.AddBall(late);
        Board.shotCompleteLock.Release(this);
        Board.BallFinished(late);
        for (int i = 0; i < 600 && Board.state != BoardManager.State.ReadyToShoot; i++) _range.Game.Run(1f / 60f);
        Assert.Equal((BoardManager.State.ReadyToShoot, 5), (Board.state, Bomb("long").currentTurnsRemaining));
    }

    [Fact]
    public void A_touch_calms_it_once_and_for_good()
    {
        TimeBomb bomb = Bomb("short");
        bomb.OnAreaEffect();
        // A second touch while it is already calmed must not raise the number of defused bombs
        // again.
        bomb.OnAreaEffect();
        Assert.Equal(1, Managers.timeBombManager.bombsDefused);
        _range.Game.Run(1.1f);
        Assert.Null(bomb.Alive());
        Assert.DoesNotContain(bomb, Managers.timeBombManager.timeBombs);
    }

    [Fact]
    public void Turns_of_tests_and_rescues_never_pile_up()
    {
        TimeBomb bomb = Bomb("long");
        var longer = new Dictionary<string, string> { ["time_bomb_tick_additive"] = "3" };
        Managers.timeBombManager.ApplyABTestVariables(longer);
        // Applying the same bonus twice adds it once: 6 + 3 = 9. The rescue of 5 turns doesn't
        // come on top of that either.
        Managers.timeBombManager.ApplyABTestVariables(longer);
        Assert.Equal(9, bomb.currentTurnsRemaining);
        Managers.timeBombManager.AddTurnsToBombs(5);
        Assert.Equal(9, bomb.currentTurnsRemaining);

        Shoot();
        Assert.Equal(8, bomb.currentTurnsRemaining);
        // A changed bonus replaces the old one and keeps the turns already used: from 8 the bonus
        // of 3 goes and 1 comes, which gives 6.
        Managers.timeBombManager.ApplyABTestVariables(new Dictionary<string, string> { ["time_bomb_tick_additive"] = "1" });
        Assert.Equal(6, bomb.currentTurnsRemaining);
    }

    [Fact]
    public void An_undone_shot_brings_a_calmed_one_back_with_its_count()
    {
        Shoot();
        TimeBomb bomb = Bomb("long");
        Managers.serializationManager.GenerateStateSnapshot();
        bomb.OnAreaEffect();
        _range.Game.Run(1.1f);
        Managers.serializationManager.RestoreStateSnapshot(Managers.serializationManager.GetLastSnapshotID());
        _range.Game.Run(0.5f);
        // The puffer is looked up by name again, because the object held in the variable went away
        // after it was calmed.
        Assert.Equal(5, Bomb("long").currentTurnsRemaining);
    }

    /// <summary>
    /// The long puffer is mirrored, with a horizontal scale of -1.5, so the radius has to follow
    /// the size of the scale and not its sign.
    /// </summary>
    [Fact]
    public void It_is_touched_where_it_is_drawn() => Assert.Equal(0.39f * 1.5f * Board.boardScale, Bomb("long").radius, 0.001f);

    private static TimeBomb Bomb(string name) => Managers.objectRegistry.levelObjects.Find(name)!.Require<TimeBomb>();

    /// <summary>A shot that ends at once, and all that follows it.</summary>
    private void Shoot(bool isMiss = false)
    {
        Ball ball = _range.Fire();
        // A ball that ends without a hit would otherwise get its coin flip, and the shot would
        // cost no turn.
        if (!isMiss) Board.PreventCoinFlip();
        Board.BallFinished(ball);
        // Waits at most 600 frames, or ten seconds. The extra 1.1 seconds afterwards let calmed or
        // spent puffers disappear before a test looks for them.
        for (int i = 0; i < 600 && Board.state is not (BoardManager.State.ReadyToShoot or BoardManager.State.LevelFinished); i++) _range.Game.Run(1f / 60f);
        _range.Game.Run(1.1f);
    }
}
