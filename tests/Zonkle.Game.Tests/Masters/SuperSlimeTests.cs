/*
 * Checks the slime ball and the drops that fall from slimed pegs. One test plays a whole shot and
 * compares the pegs within the slime radius with those removed. The others create a drop, start it
 * on a chosen peg and steer it or the egg to a critical place, to see where it hangs, what it
 * bursts on and whether it delays the next shot. A drop has no physics shape at first, so tests
 * that move it or need it falling let the game run before going on.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;
using Zonkle.Progress.Save;
using Zonkle.Screens.Results;

namespace Zonkle.Game.Tests.Masters;

public sealed class SuperSlimeTests
{
    [Fact]
    public void The_slime_ball_hits_what_lies_around_its_way_and_each_slimed_peg_drips_once()
    {
        using var game = new TestGame();
        game.Load("super-slime");
        game.RunUntilReady();
        var power = (SuperSlime)Managers.masterPowersManager.currentMasterPower!;
        ExplodingBarrel barrel = game.Host.Scenes.FindComponent<ExplodingBarrel>()!;
        Ball ball = Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>();
        Assert.True(ball.slimeEnabled);

        Managers.objectRegistry.primaryShooter.Shoot(false, false);
        game.Run(0.5f);
        var reached = new HashSet<Peg>();
        int drops = 0;
        // At 60 frames a second this allows 50 seconds for the shot; the check of canShoot after
        // the loop tells whether it ended in time.
        for (int frame = 0; frame < 3000 && !Managers.boardManager.canShoot; frame++)
        {
            // Pegs are gathered before the frame runs, with the power's own radius, while the ball
            // exists and the shot is on. Later this set serves as the list of pegs that must be
            // gone.
            if (ball.Alive() is not null && Managers.boardManager.state == BoardManager.State.ShotInProgress)
                reached.UnionWith(Managers.pegManager.FindAllPegsInRadius(ball.Node.Position, power.slimeRadius));
            game.Run(1f / 60f);
            int hanging = Managers.objectRegistry.levelObjects.GetAllBelow<SlimeDrop>().Count();
            drops = Math.Max(drops, hanging);
            // As long as a drop exists the shot must not complete, or the next turn could begin
            // while pegs are still being hit.
            if (hanging > 0) Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        }

        Assert.True(barrel.Exploded);
        Assert.True(Managers.boardManager.canShoot);
        Assert.NotEmpty(reached);
        // The largest number of drops seen at once may exceed the gathered pegs by at most 3. Pegs
        // that dripped again and again would soon pass that bound.
        Assert.InRange(drops, 1, reached.Count + 3);
        Assert.All(reached, peg => Assert.True(peg.Alive() is null || peg.IsRemoved));
        Assert.True(Managers.objectRegistry.primaryShooter.nextBall!.Require<Ball>().slimeEnabled);
        Assert.Empty(game.Problems);
    }

    /// <summary>Inside the brick the drop would burst as soon as it falls.</summary>
    [Fact]
    public void A_drop_hangs_below_a_brick_that_stands_on_end()
    {
        using var level = new ElementLevel("""{ "id": "first", "points": { "at": [[0, 0, 90]], "of": "brick", "size": [1, 0.4] } }""");
        Peg brick = Assert.Single(Managers.pegManager.allPegsAndBricks, static peg => peg.isBrick);
        var power = (SuperSlime)Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.SUPER_SLIME)!;
        SlimeDrop drop = power.slimeDropTemplate.Instantiate<SlimeDrop>(Managers.objectRegistry.levelObjects);
        drop.StartDrip(brick);
        // Turned by 90 degrees, the brick of 1 by 0.4 stands 1 high, so its lower end is 0.5 below
        // the centre. A drop placed by the short side, 0.2 below, would still be inside.
        Assert.True(drop.Node.Position.Y < brick.Node.Position.Y - 0.5f * brick.size.X);
    }

    [Fact]
    public void A_drop_bursts_on_a_knob_between_the_boats_and_lights_no_sail()
    {
        using var level = new ElementLevel("""{ "id": "first", "points": { "at": [[-3, 3]] } }""");
        BonusBuckets boats = Managers.objectRegistry.bonusBuckets;
        level.Throw(new Vector2(0f, 3f), new Vector2(0f, 0f));
        boats.Activate();
        SlimeDrop drop = level.Game.Host.Content.GetTemplate("effects/slime-drop").Instantiate<SlimeDrop>(Managers.objectRegistry.levelObjects);
        drop.StartDrip(Assert.Single(Managers.pegManager.allPegsAndBricks));
        // Gives the drop time to let go of the peg and get the physics shape that SetPos needs.
        level.Game.Run(1f);
        Vector3 knob = boats.bumpers[1].Node.Position;
        // Slightly right of the knob's centre and 0.8 above it, so the drop falls onto the knob
        // and not into a boat.
        drop.GetPhysShape()!.SetPos(knob.X + 0.05f, knob.Y + 0.8f);
        // The wait ends either way, burst or fallen past the knob; the assertion after it accepts
        // just the burst.
        level.RunUntil(() => drop.Alive() is null || drop.Node.Position.Y < knob.Y, "the drop is down");
        Assert.Null(drop.Alive());
        Assert.DoesNotContain(boats.backs, static sail => sail.Children[0].ActiveSelf);
    }

    /// <summary>The loss that lay ahead has stopped the physics, so a drop in the air would never land.</summary>
    [Fact]
    public void After_an_egg_is_rescued_no_drop_in_the_air_holds_up_the_next_shot()
    {
        using var game = new TestGame();
        game.Load("level023", withIntro: true);
        (Managers.boardManager.introDialogPrefab, Managers.boardManager.replayIntroDialogPrefab) = (null, null);
        // With the intro dialogs and the Master's lines removed, nothing waits for a click before
        // the level is ready.
        Managers.masterDialogManager.dialogList.Clear();
        game.RunUntilReady();
        PersistedDataManager.instance.RecordCoinData(20);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        game.Run(0.1f);
        // The highest peg gives the drop the longest fall, so it is still in the air when the egg
        // is lost.
        Peg peg = Managers.pegManager.allPegsAndBricks.MaxBy(static peg => peg.Node.Position.Y)!;
        SlimeDrop drop = game.Host.Content.GetTemplate("effects/slime-drop").Instantiate<SlimeDrop>(Managers.objectRegistry.levelObjects);
        drop.StartDrip(peg);
        game.RunUntil(() => drop.GetPhysShape() is not null);
        EggHatcher egg = game.Host.Scenes.FindComponent<EggHatcher>()!;
        // Putting the egg below the floor brings on the loss at once, while the drop is falling.
        egg.GetPhysShape()!.SetPos(egg.Node.Position.X, Managers.boardManager.floorY - 1f);
        game.RunUntil(() => game.Host.Scenes.FindComponent<GUIPointOfLossDialog>() is not null);
        game.Press(game.Host.Scenes.FindComponent<GUIPointOfLossDialog>()!.OnAddBallsClicked);
        // No assertion follows, because reaching this state is the result: a drop stuck in the air
        // would keep the board from allowing another shot.
        game.RunUntil(() => Managers.boardManager.canShoot);
    }
}
