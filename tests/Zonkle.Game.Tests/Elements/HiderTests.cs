/*
 * Tests the scallop, whose Hider opens and closes around the pegs it is linked to. A closed one
 * keeps its pegs outside the walls of the board, and several checks rest on that: a ball passes
 * through, and an extra green peg or a vole must end up between the walls. The state changes by
 * shots, by ball count, by a timer or by a direct Close, and NextShot is what moves a test on to
 * the next shot. ElementLevel supplies the board and the thrown balls.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Elements;

public sealed class HiderTests
{
    /// <summary>
    /// Begins with a comma because it is appended to the scallop's own entry in the layout.
    /// </summary>
    private const string Pearl = """, { "id": "pearl", "position": [0, 0], "points": { "at": [[0, 0]] } }, { "id": "far", "points": { "at": [[-4, -6]] } }""";

    /// <summary>
    /// Returns the state, and on the way checks that picture and peg agree: exactly one sprite is
    /// active, and the pearl is between the walls only when the scallop is open.
    /// </summary>
    private static bool IsOpen(ElementLevel level)
    {
        var scallop = level.Find<Hider>("scallop");
        Peg pearl = level.Level.Peg("pearl/0");
        Assert.Equal(scallop.openSprite.ActiveSelf, Managers.boardManager.IsBetweenWalls(pearl.Node.Position.X));
        Assert.NotEqual(scallop.openSprite.ActiveSelf, scallop.closedSprite.ActiveSelf);
        return scallop.openSprite.ActiveSelf;
    }

    private static ElementLevel Load(string fields) =>
        new($$"""{ "template": "elements/scallop", "name": "scallop", "components": { "Hider": { "objectsToHideParent": "#pearl", {{fields}} } } }""" + Pearl, balls: 5);

    [Theory]
    [InlineData("\"startOpen\": true", "1010")]
    [InlineData("\"startOpen\": false", "0101")]
    // Four, three, two balls are left: the lists rule, and an open one wins.
    [InlineData("\"forceClosedOnShots\": [5, 4, 3], \"forceOpenOnShots\": [3]", "0011")]
    [InlineData("\"toggleWithShots\": false, \"forceClosedOnShots\": [3]", "1100")]
    public void It_moves_before_the_shots_that_it_should(string fields, string open)
    {
        using ElementLevel level = Load(fields);
        // The first digit is the state at load with five balls, the next three those with 4, 3 and
        // 2. "1100" thus means open at 5 and 4, closed at 3 by the list, and still closed at 2
        // because shots don't toggle it.
        string seen = IsOpen(level) ? "1" : "0";
        for (int balls = 4; balls >= 2; balls--)
        {
            // The count must be set before NextShot, since the lists are matched against it when
            // the next shot is set up.
            Managers.boardManager.SetBallCount(balls);
            level.Level.NextShot();
            seen += IsOpen(level) ? "1" : "0";
        }
        Assert.Equal(open, seen);
    }

    [Fact]
    public void Its_timer_stands_still_for_a_shot_that_it_must_stay_open_for()
    {
        using ElementLevel level = Load("\"toggleWithShots\": false, \"toggleWithTime\": true, \"minimumSecondsOpen\": 1, \"maximumSecondsOpen\": 1, \"minimumSecondsClosed\": 1, \"maximumSecondsClosed\": 1, \"forceOpenOnShots\": [3]");
        // Minimum and maximum are both 1 s, which leaves nothing to chance: one second later the
        // state must be the other one.
        bool before = IsOpen(level);
        level.Game.Run(1f);
        Assert.NotEqual(before, IsOpen(level));
        Managers.boardManager.SetBallCount(3);
        level.Level.NextShot();
        // Looks at 0, 1.1 and 2.2 s. A running timer would have closed it by the second look.
        for (int i = 0; i < 3; i++)
        {
            Assert.True(IsOpen(level));
            level.Game.Run(1.1f);
        }
        Managers.boardManager.SetBallCount(2);
        level.Level.NextShot();
        // The timer runs again for this shot, and 1.05 s is just more than one period.
        level.Game.Run(1.05f);
        Assert.False(IsOpen(level));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_closed_one_lets_balls_through(bool closesInFlight)
    {
        using ElementLevel level = Load($"\"startOpen\": {(closesInFlight ? "true" : "false")}");
        Peg pearl = level.Level.Peg("pearl/0");
        Ball ball = level.Throw(new(0f, 1f), new(0f, -6f));
        // The ball is already on its way down to the pearl when it closes.
        if (closesInFlight) level.Find<Hider>("scallop").Close();
        level.RunUntil(() => ball.Node.Position.Y < -1f, "it passes");
        Assert.False(pearl.IsTouched());
        // Hitting anything would have pushed the ball sideways, so it must still be on its
        // straight line.
        Assert.InRange(ball.Node.Position.X, -0.01f, 0.01f);
    }

    [Fact]
    public void An_extra_peg_never_lies_in_a_closed_one()
    {
        using ElementLevel level = new("""
            { "template": "elements/scallop", "name": "scallop", "components": { "Hider": { "objectsToHideParent": "#pearls" } } },
            { "id": "pearls", "line": { "length": 8, "count": 12 } }, { "id": "outside", "position": [0, -4], "line": { "length": 2, "count": 3 } }
            """);
        // Twelve of the fifteen pegs belong to the scallop, so a choice that ignored its state
        // would most likely pick a hidden one.
        Managers.pegManager.greenPegsCount = 1;
        SharedManagers.boostManager.GrantBoosts(Boost.BoostType.ExtraGreenPegs, 1, isSeeded: false, isFree: true);
        // This shot closes the scallop, which has to happen before the boost chooses its peg.
        level.Level.NextShot();
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.ExtraGreenPegs);
        level.Game.Run(1f);
        Assert.False(level.Find<Hider>("scallop").openSprite.ActiveSelf);
        Peg green = Assert.Single(level.Level.Pegs, peg => peg.type == Peg.Type.Green);
        Assert.InRange(green.Node.Position.X, -5f, 5f);
    }

    [Theory]
    [InlineData("MoverTranslate", "\"delta\": [3, 1]")]
    [InlineData("MoverRotate", "\"phase\": 0")]
    public void One_that_moves_opens_with_its_pearl_in_it(string mover, string field)
    {
        using ElementLevel level = new($$"""
            { "name": "boat", "components": { "{{mover}}": { "time": 7, {{field}} } }, "children": [
                { "template": "elements/scallop", "name": "scallop", "position": [1, 0], "components": { "Hider": { "objectsToHideParent": "#pearl" } } },
                { "id": "pearl", "position": [1, 0], "points": { "at": [[0, 0]] } } ] }, { "id": "far", "points": { "at": [[-4, -6]] } }
            """);
        // The first shot closes it, the boat then moves for a second, and the second shot opens
        // it. The pearl must come back to where the scallop is now, not to where it was when it
        // closed.
        level.Level.NextShot();
        level.Game.Run(1f);
        level.Level.NextShot();
        Vector3 scallop = level.Find<Hider>("boat/scallop").Node.Position;
        Assert.InRange(Vector3.Distance(scallop, level.Level.Peg("boat/pearl/0").Node.Position), 0f, 0.01f);
    }

    [Fact]
    public void It_closes_before_voles_choose_their_pegs()
    {
        // The vole stands before the scallop in the file.
        using ElementLevel level = new("""
            { "template": "elements/vole", "name": "vole" },
            { "template": "elements/scallop", "name": "scallop", "components": { "Hider": { "objectsToHideParent": "#pearl" } } },
            { "id": "pearl", "points": { "at": [[0, 0]] } }, { "id": "far", "points": { "at": [[-4, -6], [4, -6]] } }
            """, orange: 3);
        level.Level.NextShot();
        Assert.False(IsOpen(level));
        level.Game.Run(1.5f);
        // Had the vole chosen the pearl before the scallop closed, it would have followed it
        // outside the walls.
        Assert.InRange(level.Find<Baddie>("vole").Node.Position.X, -5f, 5f);
    }
}
