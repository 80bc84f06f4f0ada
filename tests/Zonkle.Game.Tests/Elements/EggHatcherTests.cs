/*
 * Checks eggs that must be hatched and must not be lost: by hits, by the chick of another egg, in
 * the bucket, and after falls or undone shots. The usual board has two eggs, one above the other,
 * each resting on two pegs; tests that need another board dispose of the first and load their own.
 * Fire starts a shot, and the tests then hit or move the eggs directly instead of aiming at them.
 * DropOne does this for the lower egg by putting it below the floor. Progress is read from the
 * objective, and a win or a loss from the board's state.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Game.Tests.Board;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens;

namespace Zonkle.Game.Tests.Elements;

public sealed class EggHatcherTests : IDisposable
{
    // All pegs that a ball may hit are blue: a coloured one that it hits off a wall pays, and stops the board for a moment.
    private const string Level = """
        { "balls": 5, "orange": 1, "green": 0, "purple": 0, "stars": [10, 20, 30], SETTINGS "pegs": { "aside/0": { "orange": "always" } },
          "layout": [
            { "template": "elements/egg", "name": "low", "position": [0, 0] }, { "id": "seat", "position": [0, -0.69], "line": { "length": 0.9, "count": 2 } },
            { "template": "elements/egg", "name": "high", "position": [0, 3] }, { "id": "perch", "position": [0, 2.31], "line": { "length": 0.9, "count": 2 } },
            { "id": "aside", "points": { "at": [[-4, -4], [4, -4]] } } ] }
        """;

    /// <summary>
    /// Not readonly, since several tests replace it. They must dispose of the old level first, and
    /// Dispose then ends whichever one is current.
    /// </summary>
    private TestLevel _level = new(Level.Replace("SETTINGS", ""));

    private static BoardManager Board => Managers.boardManager;

    private static EggHatcherObjective Objective => Managers.eggHatcherObjective!;

    private static EggHatcher Egg(string name) => Managers.objectRegistry.levelObjects.Find(name)!.Require<EggHatcher>();

    public void Dispose() => _level.Dispose();

    [Fact]
    public void The_third_hit_hatches_it_and_the_chick_hatches_all_eggs_on_its_way()
    {
        Ball ball = Fire(80f);
        EggHatcher egg = Egg("low");
        // Each round hits the egg twice at once, so six collisions make three hits. The pause of
        // 0.3 seconds is what lets the next round count again.
        for (int hit = 0; hit < 3; hit++)
        {
            Assert.False(egg.Hatched);
            _level.Game.Run(0.3f);
            // Hits that follow each other at once are one.
            egg.OnCollision(ball.GetPhysShape());
            egg.OnCollision(ball.GetPhysShape());
        }
        Assert.True(egg.Hatched);
        Assert.Equal("1/2", Objective.GetProgressText());
        // The chick is still flying, and the shot must not end before it has reached the other
        // egg.
        Assert.True(Board.shotCompleteLock.IsLocked());
        _level.Game.Run(1.5f);
        Assert.Equal("2/2", Objective.GetProgressText());
        // Both eggs count for the style shot, the one that was hit and the one the chick met on
        // its way.
        Assert.Equal(2, Managers.styleShotsManager.GetStyleShotCount(StyleShotsManager.StyleShot.PhoenixHatch));
        Assert.NotNull(egg.tailLocationPlaceholder.Find("Chick Trail"));
        Assert.True(_level.Peg("perch/0").IsTouched());
        Assert.Equal(FeverManager.Mode.Extreme, Managers.feverManager.feverMode);
        for (int i = 0; i < 60 && !Board.IsLevelFinished(); i++) _level.Game.Run(1f);
        // The trail belongs to the flight and must not be left behind on the board.
        Assert.Null(Managers.objectRegistry.levelObjects.Find("Chick Trail"));
        Assert.Equal([], _level.Game.Problems.Select(problem => problem.Text));
        Assert.True(PersistedDataManager.instance.GetLevelMaxScore("level001") > 10000);
    }

    [Fact]
    public void In_the_bucket_it_hatches_at_once_and_pays_more()
    {
        Bucket bucket = Managers.objectRegistry.bucket!;
        // Without a swing the egg falls straight into the bucket.
        bucket.movementAmplitude = 0f;
        _level.Game.Run(0.1f);
        Egg("low").ResetPosition(bucket.Node.Position + new Vector3(0f, 1.5f, 0f));
        Fire(80f);
        _level.Game.Run(1f);
        // No hit was made here, so the bucket alone has hatched it.
        Assert.True(Egg("low").Hatched);
        Assert.Equal(15000, Managers.playerScoreManager.ballStylePoints);
    }

    [Fact]
    public void One_that_falls_past_the_bucket_loses_the_level()
    {
        DropOne();
        Assert.True(Board.IsLevelFinished());
        Assert.Equal(4, LifeManager.instance.GetLifeCount());
    }

    /// <summary>
    /// Without a net the fall brings a close-up, which must give way to the loss. With a net the
    /// fever state must stay at its default throughout.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_close_up_of_falling_eggs_ends_with_the_first_loss_and_never_begins_above_a_net(bool isNetOut)
    {
        _level.Dispose();
        // The eggs start far out on both sides. One has nothing below it and the other has two
        // pegs, so they need not come down together.
        _level = new TestLevel("""
            { "balls": 5, "orange": 1, "stars": [10, 20, 30],
              "layout": [
                { "template": "elements/egg", "position": [-4.6, -7.2] }, { "template": "elements/egg", "position": [4.6, -7.1] },
                { "id": "seat", "points": { "at": [[4.1, -8.6], [5.1, -8.6]] } } ] }
            """);
        // With the bucket gone, it cannot catch an egg and spoil the case.
        Managers.objectRegistry.bucket!.GoAway();
        // The net has to be out before the shot, because an egg without support may start to fall
        // right after it.
        if (isNetOut) SharedManagers.boostManager.GetBoost(Boost.BoostType.EggNet)!.Activate();
        Fire(0f);
        if (isNetOut)
        {
            // They lie in the net by now, and fall into it once more.
            EggHatcher[] eggs = [.. _level.Game.Host.Scenes.FindComponents<EggHatcher>()];
            // Just below the threshold, so each egg passes the height at which a drop is noticed.
            foreach (EggHatcher egg in eggs) egg.ResetPosition(egg.Node.Position with { Y = Board.dropYThreshold - 0.01f });
            for (int i = 0; i < 120; i++)
            {
                _level.Game.Run(1f / 60f);
                Assert.Equal(FeverManager.State.Default, Managers.feverManager.state);
            }
            return;
        }
        // Waits at most two seconds for the close-up to begin, so that its end can be told from
        // its never having come.
        for (int i = 0; i < 120 && Managers.feverManager.state == FeverManager.State.Default; i++) _level.Game.Run(1f / 60f);
        Assert.Equal(FeverManager.State.ZoomIn, Managers.feverManager.state);
        _level.Game.Run(15f);
        Assert.True(Board.IsLevelFinished());
    }

    /// <summary>Its place on the wheel rises above the floor again, with nothing in it.</summary>
    [Fact]
    public void One_that_falls_from_a_wheel_loses_the_level_too()
    {
        _level.Dispose();
        _level = new TestLevel("""
            { "balls": 5, "orange": 1, "stars": [10, 20, 30],
              "layout": [
                { "components": { "MoverRotate": { "time": 3 } }, "children": [ { "template": "elements/egg", "position": [-4, -3] } ] },
                { "id": "aside", "points": { "at": [[-4, 3], [4, 3]] } } ] }
            """);
        Managers.objectRegistry.bucket!.GoAway();
        Fire(0f);
        // At 3 seconds a turn this is more than six turns. The egg's old place comes up above the
        // floor several times, and the loss must stand all the same.
        _level.Game.Run(20f);
        Assert.True(Board.IsLevelFinished());
    }

    [Fact]
    public void Nothing_bounces_off_an_empty_shell_that_moves()
    {
        _level.Dispose();
        _level = new TestLevel("""
            { "balls": 5, "orange": 1, "layout": [
                { "name": "wheel", "components": { "MoverRotate": { "time": 9 } }, "children": [ { "template": "elements/egg", "name": "egg", "position": [-4, 0], "components": { "EggHatcher": { "isDynamicPhysicsObject": false } } } ] },
                { "id": "aside", "points": { "at": [[-4, -4], [4, -4]] } } ] }
            """);
        Fire(80f);
        _level.Game.Run(0.1f);
        EggHatcher egg = Egg("wheel/egg");
        // Makes sure that there was a shape before, so that its absence after hatching means
        // something.
        Assert.NotNull(egg.GetPhysShape());
        // AllHits hatches the egg in one call, without the pauses that single hits need.
        egg.TakeHits(ZonklePhysicsComponent.AllHits);
        _level.Game.Run(0.1f);
        Assert.Null(egg.GetPhysShape());
    }

    [Fact]
    public void One_that_fell_can_be_brought_back()
    {
        EggHatcher egg = Egg("low");
        Managers.physLibManager.SetupWorld(true);
        // Remembered before the fall, as the place to bring the egg back to.
        Vector3 seat = egg.Node.Position;
        // Somebody holds the verdict up.
        Managers.objectRegistry.feverUICamera.Enabled = true;
        DropOne();
        Assert.Equal(1, Objective.GetRemainingHatchersCount());
        // The egg is moved back first and restored afterwards, so it does not come back to life
        // below the floor.
        egg.ResetPosition(seat);
        Objective.RestoreDroppedEggs();
        Assert.True(egg.Node.ActiveInTree);
        Assert.Equal(2, Objective.GetRemainingHatchersCount());
    }

    /// <summary>
    /// A puffer with one turn left bursts with this shot and the level is lost for good. If it is
    /// calmed, or has two turns left, only the egg is lost and the player can still save it.
    /// </summary>
    [Theory]
    [InlineData(1, false, BoardManager.State.LevelFinished)]
    [InlineData(1, true, BoardManager.State.AboutToLose)]
    [InlineData(2, false, BoardManager.State.AboutToLose)]
    public void One_that_fell_can_be_saved_unless_a_puffer_bursts_with_the_same_shot(int turns, bool isCalmed, BoardManager.State expected)
    {
        _level.Dispose();
        _level = new TestLevel($$"""
            { "balls": 5, "orange": 1,
              "layout": [
                { "template": "elements/egg", "name": "low", "position": [0, 0] }, { "id": "aside", "points": { "at": [[-4, -4], [4, -4]] } },
                { "template": "elements/puffer", "position": [-4, 2], "components": { "TimeBomb": { "turnsUntilExplosion": {{turns}} } } } ] }
            """);
        // The chance to save the egg is offered in a dialog, so the level needs a template for
        // one.
        Managers.pointOfLossPurchaseManager.pointOfLossDialogTemplate = _level.Game.Host.Content.GetTemplate("dialogs/offer");
        // The shot ends while the close-up still shows the fall.
        Managers.objectRegistry.feverUICamera.Enabled = true;
        DropOne();
        // A hit calms the puffer, and it has to come before the shot ends and the turn is counted.
        if (isCalmed) Managers.timeBombManager.timeBombs[0].OnCollision(null);
        Board.PreventCoinFlip();
        // The shot is ended by hand, with no coin flip in between, while the camera is still on.
        Board.BallFinished(Board.GetBallList()[0]);
        // Only now may the board give its verdict, and half a second is enough for it.
        Managers.objectRegistry.feverUICamera.Enabled = false;
        _level.Game.Run(0.5f);
        Assert.Equal(expected, Board.state);
    }

    [Fact]
    public void Once_the_finale_runs_nothing_can_be_lost_any_more()
    {
        _level.Dispose();
        // The goal here is one egg in the basket, so a single call below meets it and starts the
        // finale while both eggs are still whole.
        _level = new TestLevel(Level.Replace("SETTINGS", """ "settings": { "StyleShotObjective": { "shotTypes": ["EggBasket"], "numberOfShotsRequired": 1 } }, """));
        Assert.IsType<StyleShotObjective>(Managers.objectivesManager.GetPrimaryObjective());
        Fire(80f);
        Managers.styleShotsManager.OnEggOrGemInBucket(StyleShotsManager.StyleShot.EggBasket, 1);
        Assert.True(Managers.feverManager.IsFeverModeActive());
        // Beside the tub, wherever that is.
        Egg("low").ResetPosition(new Vector3(4.8f, Board.floorY - 1f, 0f));
        _level.Game.Run(0.5f);
        // The fall would lose the level at any other time. During the finale it may neither offer
        // a rescue nor end the level.
        Assert.NotEqual(BoardManager.State.AboutToLose, Board.state);
        Assert.False(Board.IsLevelFinished());
    }

    [Fact]
    public void An_undone_shot_brings_it_back_without_raising_the_goal()
    {
        Fire(80f);
        // One hit and two more make the three that hatch it.
        Egg("high").TakeHits(1);
        Egg("high").TakeHits(2);
        for (int i = 0; i < 900 && Board.state != BoardManager.State.ReadyToShoot; i++) _level.Game.Run(1f / 60f);
        Assert.Equal("1/2", Objective.GetProgressText());
        // Goes back to the state before the shot, in which the egg was whole.
        Managers.serializationManager.RestoreStateSnapshot(Board.lastShotSnapshotID);
        _level.Game.Run(0.2f);
        Assert.Equal("0/2", Objective.GetProgressText());
        // Looked up again, because restoring may have put another object in its place.
        EggHatcher again = Egg("high");
        Assert.True(again.state_whole.ActiveInTree);
        again.TakeHits(ZonklePhysicsComponent.AllHits);
        // The total is still 2. An egg that was added to the goal a second time would show here as
        // 1/3.
        Assert.Equal("1/2", Objective.GetProgressText());
    }

    /// <summary>
    /// The ball is taken from the shooter before the shot, since nextBall may hold another one
    /// afterwards.
    /// </summary>
    private static Ball Fire(float degrees)
    {
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = degrees;
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        return ball;
    }

    /// <summary>
    /// The shot comes first, so that the fall happens during play. The short run then lets the
    /// board notice the egg below its floor.
    /// </summary>
    private void DropOne()
    {
        Fire(80f);
        // Beside the tub, wherever that is.
        Egg("low").ResetPosition(new Vector3(4.8f, Board.floorY - 1f, 0f));
        _level.Game.Run(0.1f);
    }
}
