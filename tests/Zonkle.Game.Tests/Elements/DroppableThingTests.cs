/*
 * Checks treasures that have to be brought down: how they count, what they pay and how they hold
 * up a shot or end the level. Most tests call Load for a board with two treasures, each resting on
 * two pegs. Drop then moves one below the floor and runs the game briefly, while Place can also
 * put it above the bucket. The results are read from the objective, the score and the board's
 * state, all reached through the static Managers.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Elements;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class DroppableThingTests : IDisposable
{
    /// <summary>
    /// Stays null until a test has loaded its board, since the tests need different ones.
    /// </summary>
    private TestLevel? _level;

    private static BoardManager Board => Managers.boardManager;

    public void Dispose() => _level?.Dispose();

    [Fact]
    public void Below_the_floor_it_counts_and_the_last_one_starts_the_finale()
    {
        Load("");
        DropTheThingObjective objective = Assert.IsType<DropTheThingObjective>(Managers.objectivesManager.GetPrimaryObjective());
        Drop("left");
        Assert.Equal("1/2", objective.GetProgressText());
        Assert.Equal("1 treasure left", objective.GetProgressRemainingText());
        Assert.Equal(5000, Managers.playerScoreManager.ballStylePoints);
        // One of two is down, so the finale must wait for the other.
        Assert.False(Managers.feverManager.IsFeverModeActive());
        Drop("right");
        Assert.Equal(FeverManager.Mode.Extreme, Managers.feverManager.feverMode);
        // The finale is given up to 60 seconds, and the loop stops as soon as the level is over.
        for (int i = 0; i < 60 && !Board.IsLevelFinished(); i++) _level!.Game.Run(1f);
        Assert.True(Board.IsLevelFinished());
        Assert.Equal(-9.6f, Managers.objectRegistry.levelObjects.Find("Treasure Glow")!.LocalPosition.Y);
        Assert.Equal([], _level!.Game.Problems.Select(problem => problem.Text));
    }

    [Fact]
    public void The_last_one_may_fall_after_the_ball_and_the_shot_lasts_until_the_balls_of_the_finale_are_gone()
    {
        Load("");
        Shoot();
        // The test holds the lock itself, so the shot cannot complete when the ball leaves. That
        // leaves room for the treasures to fall afterwards.
        Board.shotCompleteLock.Acquire(this);
        for (int i = 0; i < 1200 && Board.GetActiveBallCount() > 0; i++) _level!.Game.Run(1f / 60f);
        // The -1 tells a state that never came from one that came with no balls flying. Only the
        // second gives the 0 expected below.
        int flying = -1;
        Board.OnStateChanged += state =>
        {
            if (state == BoardManager.State.ShotComplete) flying = Board.GetActiveBallCount();
        };
        Drop("left");
        Drop("right");
        // Let go only after both treasures are down, so that the board judges the shot with the
        // goal already met.
        Board.shotCompleteLock.Release(this);
        for (int i = 0; i < 60 && !Board.IsLevelFinished(); i++) _level!.Game.Run(1f);
        Assert.True(Board.IsLevelFinished());
        Assert.Equal(0, flying);
    }

    [Fact]
    public void In_the_bucket_it_pays_three_times_as_much()
    {
        Load("");
        Bucket bucket = Managers.objectRegistry.bucket!;
        // Without a swing the bucket stays under the treasure while it falls.
        bucket.movementAmplitude = 0f;
        _level!.Game.Run(0.1f);
        Place("left", bucket.Node.Position + new Vector3(0f, 1.5f, 0f));
        _level!.Game.Run(1f);
        // Three times the 5000 that a treasure pays below the floor.
        Assert.Equal(15000, Managers.playerScoreManager.ballStylePoints);
        // The picture of the catch crosses the middle of the board first.
        Assert.Contains(_level!.Game.Host.Scenes.FindComponents<GameTextController>(), text => text.Node.Require<TextRenderer>().Text.StartsWith("TREASURE DROP"));
        _level!.Game.Run(1f);
        Assert.NotNull(bucket.Node.Find("Treasure Fountain"));
    }

    [Fact]
    public void A_level_that_needs_it_in_the_bucket_is_lost_without_it()
    {
        // The goal needs both treasures in the bucket. Once one has missed it, the other cannot
        // make up for it and the level ends at once.
        Load(""" "settings": { "StyleShotObjective": { "shotTypes": ["DropIntoBucket"], "numberOfShotsRequired": 2 } }, """);
        Drop("left");
        Assert.True(Board.IsLevelFinished());
        Assert.Equal(0, Managers.playerScoreManager.ballStylePoints);
    }

    [Fact]
    public void It_falls_when_the_pegs_below_it_crumble_and_the_next_shot_waits_for_it()
    {
        Load("");
        Shoot();
        // Both pegs that carry the treasure are marked as touched, as if the ball had hit them.
        foreach (string peg in (string[])["seat/0", "seat/1"]) _level!.Peg(peg).ForceTouchedState(true);
        int frames = 0;
        for (; frames < 1200 && Board.state != BoardManager.State.ReadyToShoot; frames++) _level!.Game.Run(1f / 60f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
        // The count is read the moment the next shot is ready, so it shows that the board waited
        // for the fall.
        Assert.Equal(1, Managers.dropTheThingObjective!.GetCurrentValue());
    }

    [Fact]
    public void A_fixed_one_that_rides_on_a_wheel_is_not_about_to_fall_and_holds_up_no_shot()
    {
        // The treasure rides close to the floor and keeps moving up and down with the wheel. Since
        // it is not a dynamic object, that movement must not be taken for a fall.
        _level = new TestLevel("""
            { "balls": 5, "orange": 1, "stars": [10, 20, 30], "layout": [
              { "id": "wheel", "position": [0, -7.5], "components": { "MoverRotate": { "time": 4 } },
                "children": [ { "template": "elements/treasure", "position": [0.3, 0], "components": { "DroppableThing": { "isDynamicPhysicsObject": false } } } ] },
              { "id": "aside", "points": { "at": [[0, 4]] } } ] }
            """);
        _level.Game.Run(1f);
        Assert.Null(Managers.dropTheThingObjective!.AreAllThingsAboutToBeDropped());
        Assert.False(Board.shotCompleteLock.IsLocked());
    }

    [Fact]
    public void Eggs_and_treasures_on_one_board_must_both_be_seen_to()
    {
        // The egg is fixed in its place, so only hits can deal with it, and it cannot fall by
        // itself.
        Load("", """ { "template": "elements/egg", "name": "egg", "position": [0, 3], "components": { "EggHatcher": { "isDynamicPhysicsObject": false } } }, """);
        Shoot();
        // Three hits hatch the egg and meet one of the two goals. The finale must still wait for
        // both treasures.
        Managers.objectRegistry.levelObjects.Find("egg")!.Require<EggHatcher>().TakeHits(3);
        for (int i = 0; i < 900 && Board.state != BoardManager.State.ReadyToShoot; i++) _level!.Game.Run(1f / 60f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Board.state);
        Drop("left");
        Assert.False(Managers.feverManager.IsFeverModeActive());
        Drop("right");
        Assert.True(Managers.feverManager.IsFeverModeActive());
    }

    /// <summary>
    /// Plain placeholders are used because the braces of the JSON would clash with interpolation.
    /// Both texts are put in front of other entries, so each must end with a comma unless it is
    /// empty.
    /// </summary>
    private void Load(string settings, string more = "") => _level = new TestLevel("""
        { "balls": 5, "orange": 1, "stars": [10, 20, 30], SETTINGS
          "layout": [ MORE
            { "template": "elements/treasure", "name": "left", "position": [-3, 0] }, { "id": "seat", "position": [-3, -0.69], "line": { "length": 0.9, "count": 2 } },
            { "template": "elements/treasure", "name": "right", "position": [3, 0] }, { "id": "perch", "position": [3, -0.69], "line": { "length": 0.9, "count": 2 } },
            { "id": "aside", "points": { "at": [[0, -4], [4, -4]] } } ] }
        """.Replace("SETTINGS", settings).Replace("MORE", more));

    /// <summary>
    /// The shooter may refuse a shot, and without one the rest of a test would mean nothing, so its
    /// answer is checked.
    /// </summary>
    private static void Shoot()
    {
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = 0f;
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
    }

    /// <summary>
    /// A treasure is moved only while a shot is under way. If the board is still waiting for the
    /// player, one is fired first.
    /// </summary>
    private static void Place(string name, Vector3 place)
    {
        if (Board.state == BoardManager.State.ReadyToShoot) Shoot();
        Managers.objectRegistry.levelObjects.Find(name)!.Require<DroppableThing>().ResetPosition(place);
    }

    private void Drop(string name)
    {
        // Beside the tub, wherever that is.
        Place(name, new Vector3(4.8f, Board.floorY - 1f, 0f));
        // The game needs a few frames to notice that the treasure is below the floor.
        _level!.Game.Run(0.1f);
    }
}
