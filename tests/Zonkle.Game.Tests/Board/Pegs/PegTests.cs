/*
 * Hits pegs by calling OnCollision directly and checks what follows on the board: armour wearing
 * off, pegs lighting up and crumbling, hidden pegs joining in, and snapshots bringing removed pegs
 * back. Passing null stands for a contact without a shape on the other side; where the ball
 * matters, a real one is created. Much of the outcome is read from shared managers, so tests about
 * a running shot first set the board to ShotInProgress and, where shapes count, set up the physics
 * world. Delayed effects appear once Run has let enough game time pass.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Board.Pegs;

public sealed class PegTests
{
    /// <summary>
    /// Five plain pegs, row/0 to row/4, with the special colours set to zero so that no random
    /// colour disturbs a count. PEGS is replaced either by nothing or by a "pegs" block, which must
    /// bring its own leading comma.
    /// </summary>
    private const string Row = """
        { "orange": 0, "green": 0, "purple": 0, "layout": [ { "id": "row", "line": { "length": 4, "count": 5 } } ] PEGS }
        """;

    /// <summary>
    /// The layers add up: goop takes one contact and full armour two, so the gooped full armour
    /// takes three.
    /// </summary>
    [Theory]
    [InlineData("Goop", 1)]
    [InlineData("FullArmor", 2)]
    [InlineData("GoopedFullArmor", 3)]
    public void Armour_takes_contacts_before_the_peg_lights_up(string armor, int layers)
    {
        using var level = new TestLevel(Row.Replace("PEGS", $$""", "pegs": { "row/0": { "armor": "{{armor}}" } }"""));
        Peg peg = level.Peg("row/0");
        for (int i = 0; i < layers; i++)
        {
            Assert.True(peg.IsArmored);
            peg.OnCollision(null);
        }
        // The contact that strips the last layer doesn't light the peg as well; that takes one
        // more.
        Assert.False(peg.IsTouched());
        Assert.True(level.Manager.armoredPegTouched);
        peg.OnCollision(null);
        Assert.True(peg.IsTouched());
        // Contacts with the armour don't count as touched pegs, so the total is 1 however many
        // layers there were.
        Assert.Equal(1, level.Manager.pegsTouchedThisShot);
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// The loop goes through the enum itself, so a new armour type is checked here too and needs a
    /// gooped and webbed form that follows the same naming.
    /// </summary>
    [Fact]
    public void Every_armour_state_can_be_gooped_webbed_and_worn_down()
    {
        using var level = new TestLevel(Row.Replace("PEGS", ""));
        Peg peg = level.Peg("row/0");
        foreach (Peg.ArmorType armor in Enum.GetValues<Peg.ArmorType>())
        {
            peg.SetArmored(armor, false);
            peg.GoopPeg();
            peg.AddWeb(0.1f);
            // The expected name is built by stripping web and goop from the start state and adding
            // both again: GoopedFullArmor becomes WebbedFullArmor, then WebbedGoopedFullArmor.
            // "Gooped" is removed before "Goop", since the other order would leave "ed" behind. If
            // no armour remains, the result is WebbedGoop.
            string expected = "Webbed" + armor.ToString().Replace("Webbed", "").Replace("None", "").Replace("Gooped", "").Replace("Goop", "");
            expected = expected == "Webbed" ? "WebbedGoop" : expected.Insert("Webbed".Length, "Gooped");
            Assert.Equal(expected, peg.GetArmorType().ToString());
        }
        int contacts = 0;
        peg.SetArmored(Peg.ArmorType.WebbedGoopedFullArmor, false);
        for (; peg.IsArmored; contacts++) peg.OnCollision(null);
        // The web adds one contact to the three that gooped full armour takes.
        Assert.Equal(4, contacts);
    }

    /// <summary>
    /// The second contact comes 0.1 seconds after the first and must be ignored as part of the same
    /// touch. The third comes another 0.2 seconds later and counts as a new one, which lights the
    /// peg now that its armour is gone.
    /// </summary>
    [Fact]
    public void A_ball_that_leans_on_a_peg_strips_one_layer_only()
    {
        using var level = new TestLevel(Row.Replace("PEGS", """, "pegs": { "row/0": { "armor": "HalfArmor" } }"""));
        Peg peg = level.Peg("row/0");
        var world = new PhysWorld();
        peg.CreatePhysicsObject(world);
        Ball ball = level.Game.Host.Content.GetTemplate("board/ball").Instantiate<Ball>();
        ball.CreatePhysicsObject(world);

        Contact();
        level.Game.Run(0.1f);
        Contact();
        Assert.False(peg.IsTouched());
        level.Game.Run(0.2f);
        Contact();
        Assert.True(peg.IsTouched());

        // Peg and ball are both told of the contact, each with the other's shape, so that either
        // side can act on it.
        void Contact()
        {
            peg.OnCollision(ball.GetPhysShape());
            ball.OnCollision(peg.GetPhysShape());
        }
    }

    [Fact]
    public void A_solid_brick_stays_and_balls_pass_it_while_it_is_switched_off()
    {
        using var level = new TestLevel("""
            { "layout": [ { "id": "row", "line": { "length": 4, "of": "brick" } } ], "pegs": { "row/0": { "solid": "Gold" } } }
            """);
        Peg brick = level.Peg("row/0");
        // A solid brick isn't among the pegs that level.Pegs gives, though it can still be found
        // by its path.
        Assert.DoesNotContain(brick, level.Pegs);
        brick.OnCollision(null);
        Assert.False(brick.IsTouched());

        var world = new PhysWorld();
        brick.AddPhysicsToWorld(world);
        Assert.Single(world.GetActiveShapes());
        // Toggle takes the shape out of the given world and fades the picture to 0.2; a second
        // call undoes both.
        brick.Toggle(world);
        Assert.Empty(world.GetActiveShapes());
        Assert.Equal(0.2f, brick.Node.Require<SpriteRenderer>().Alpha, 0.01f);
        brick.Toggle(world);
        Assert.Single(world.GetActiveShapes());
        Assert.Equal(1f, brick.Node.Require<SpriteRenderer>().Alpha);
    }

    [Fact]
    public void Touched_pegs_light_up_once_and_leave_in_the_order_of_their_touches()
    {
        // Only row/4 crumbles by itself, 0.05 seconds after its touch; the others wait for
        // CrumbleBoard.
        using var level = new TestLevel(Row.Replace("PEGS", """, "pegs": { "row/4": { "crumbleOnTouch": true, "crumbleOnTouchDelay": 0.05 } }"""));
        // The order 3, 1, 2 differs from that of the row, so a removal by index would be noticed.
        Peg[] touched = [level.Peg("row/3"), level.Peg("row/1"), level.Peg("row/2")];
        var left = new List<Peg>();
        level.Manager.OnPegRemoved += left.Add;

        // Each peg is hit twice, yet the count must stay at three.
        foreach (Peg peg in touched.Concat(touched)) peg.OnCollision(null);
        Assert.Equal(3, level.Manager.pegsTouchedThisShot);
        Assert.Equal("ballpeg0_hit", touched[0].Node.Require<SpriteRenderer>().Sprite);

        Peg hasty = level.Peg("row/4");
        hasty.OnCollision(null);
        level.Game.Run(0.1f);
        Assert.Equal([hasty], left);

        level.Manager.CrumbleBoard();
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        // One crumble delay passes for each of the three touched pegs, between the delays before
        // and after. The lock is checked 0.05 seconds before that sum and 0.1 seconds after it,
        // which pins down when the shot is released.
        float seconds = level.Manager.preCrumbleDelay + 3 * level.Manager.crumbleDelay + level.Manager.postCrumbleDelay;
        level.Game.Run(seconds - 0.05f);
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        level.Game.Run(0.15f);

        Assert.Equal([hasty, .. touched], left);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
        // Of the five pegs only the untouched row/0 is left.
        Assert.Single(Managers.objectRegistry.levelObjects.GetAllBelow<Peg>());
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// The touch of row/0 activates nine more pegs. With the board's five that makes 14 for the
    /// objective, and 13 left once row/0 is hit. The two oranges are row/4, the one peg of the row
    /// that may become orange, and more/8, which is orange by its settings.
    /// </summary>
    [Fact]
    public void Pegs_that_a_touch_brings_onto_the_board_can_be_hit_at_once_and_count()
    {
        using var level = new TestLevel("""
            { "green": 0, "layout": [ { "id": "row", "line": { "length": 4, "count": 5 } }, { "id": "more", "active": false, "position": [0, -3], "line": { "length": 8, "count": 9 } } ],
              "pegs": { "row/0": { "activateOnTouch": "#more" }, "row/0-3": { "orange": "never" }, "more/8": { "color": "orange" } },
              "settings": { "ClearBoardObjective": { "isActiveForLevel": true } } }
            """);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.physLibManager.SetupWorld(true);
        level.Peg("row/0").OnCollision(null);
        // No Run comes between the touch and this check: the shapes must be in the world at once,
        // or a ball could fly through the new pegs.
        Assert.Contains(level.Peg("more/0").GetPhysShape(), Managers.physLibManager.world!.GetActiveShapes());
        Assert.Equal(13, level.Manager.GetNumberOfPegsLeft());
        Assert.Equal(2, level.Manager.GetNumberOfRedPegsLeft());
        Assert.Equal(14, Managers.objectivesManager.GetPrimaryObjective()!.GetGoalValue());
        // Eight of the new pegs are hit, but more/8 and most of the row remain, so the shot must
        // not end the level.
        for (int i = 0; i < 8; i++) level.Peg($"more/{i}").OnCollision(null);
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void Pegs_that_a_touch_will_bring_can_ride_on_something_that_moves()
    {
        using var level = new TestLevel("""
            { "layout": [ { "id": "row", "line": { "length": 4, "count": 5 } },
                { "position": [0, -3], "components": { "MoverRotate": { "time": 9 } }, "children": [ { "id": "more", "name": "more", "active": false, "line": { "length": 4, "count": 2 } } ] } ],
              "pegs": { "row/0": { "activateOnTouch": "#more" }, "more/1": { "color": "orange" } } }
            """);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.physLibManager.SetupWorld(true);
        level.Game.Run(0.1f);
        level.Peg("row/0").OnCollision(null);
        level.Game.Run(0.1f);
        // The row's own pegs are in this world too, so the shapes are filtered by the parent of
        // their peg. Exactly two also means that no peg was added twice while its group moves.
        Assert.Equal(2, Managers.physLibManager.world!.GetActiveShapes().Count(static shape => shape.GetUserData() is Peg peg && peg.Node.Parent!.Name == "more"));
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// The level asks for 9 oranges with five pegs on the board, which works because pegs are
    /// refilled. The orange more/1 may therefore not raise the goal to 10.
    /// </summary>
    [Fact]
    public void Where_pegs_grow_back_new_ones_ask_for_no_more_than_the_level()
    {
        using var level = new TestLevel("""
            { "orange": 9, "layout": [ { "id": "row", "line": { "length": 4, "count": 5 } }, { "id": "more", "active": false, "position": [0, -3], "line": { "length": 4, "count": 2 } } ],
              "pegs": { "row/0": { "activateOnTouch": "#more" }, "more/1": { "color": "orange" } }, "settings": { "CuratedRandomnessManager": { "refillPegs": true } } }
            """);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        level.Peg("row/0").OnCollision(null);
        Assert.Equal(9, Managers.objectivesManager.GetPrimaryObjective()!.GetGoalValue());
    }

    /// <summary>
    /// Hitting row/0 takes the only orange on the board, but the same touch brings more/1, also
    /// orange. The finale must be judged with the new pegs counted.
    /// </summary>
    [Fact]
    public void The_last_orange_peg_begins_no_finale_when_it_brings_more()
    {
        using var level = new TestLevel("""
            { "orange": 1, "layout": [ { "id": "row", "line": { "length": 4, "count": 5 } }, { "id": "more", "active": false, "position": [0, -3], "line": { "length": 4, "count": 2 } } ],
              "pegs": { "row/0": { "orange": "always", "activateOnTouch": "#more" }, "more/1": { "color": "orange" } } }
            """);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        level.Peg("row/0").OnCollision(null);
        Assert.False(Managers.feverManager.IsFeverModeActive());
    }

    [Fact]
    public void A_second_crumble_holds_the_shot_open_after_the_first()
    {
        using var level = new TestLevel(Row.Replace("PEGS", ""));
        level.Manager.CrumbleBoard();
        level.Game.Run(0.5f);
        level.Manager.CrumbleBoard();
        level.Game.Run(0.3f);
        // This is 0.8 seconds after the first crumble and 0.3 after the second. With no touched
        // pegs a crumble is over within 0.8 seconds, as the last check shows, so by now it is the
        // second that must hold the lock.
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        level.Game.Run(0.5f);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
    }

    [Fact]
    public void A_snapshot_brings_pegs_back_with_their_colours()
    {
        using var level = new TestLevel("""
            { "orange": 3, "layout": [ { "id": "row", "line": { "length": 4, "count": 5 } }, { "id": "ring", "circle": { "radius": 2, "of": "brick" } } ] }
            """);
        string before = level.Colors();
        Managers.boardManager.MakeASnapShot();
        // The pegs are copied first, because removing them changes the collection being walked.
        foreach (Peg peg in level.Pegs.ToArray()) level.Manager.RemovePeg(peg);
        level.Game.Run(0.1f);
        Assert.Empty(level.Pegs);

        Managers.serializationManager.RestoreStateSnapshot(Managers.boardManager.lastShotSnapshotID);
        level.Game.Run(0.3f);
        // Sorting the characters compares how many pegs have each colour, and lets the restored
        // pegs come back in another order.
        Assert.Equal(before.Order(), level.Colors().Order());
        Assert.Equal(3, level.Manager.redPegsAndBricks.Count);
        Assert.Empty(level.Game.Problems);
    }
}
