/*
 * Feeds level JSON, written out in the tests, to TestLevel and checks what the loader makes of it.
 * A valid level must arrive in the managers' fields and on the pegs, which are addressed by path
 * id and index. An invalid one must throw a ContentException that names the file, the place and
 * the reason, so whoever writes levels can find the mistake.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Tests.Board.Levels;

public sealed class LevelLayoutTests
{
    [Fact]
    public void A_level_sets_the_boards_fields_and_names_its_pegs()
    {
        // A key under "pegs" names a whole path ("row"), a range ("row/1-2") or a single peg
        // ("spots/1"). Indices start at 0.
        using var level = new TestLevel("""
            {
              "name": "Test", "balls": 7, "orange": 3, "stars": [1, 2, 3],
              "settings": { "PegManager": { "crumbleDelay": 0.5 }, "ObjectivesManager": { "loopHighlight": true } },
              "layout": [
                { "id": "row", "position": [1, 2], "components": { "PegPathLine": { "customBrickYScale": 0.5 } }, "line": { "length": 4, "count": 3 } },
                { "id": "carrier", "position": [0, -2], "children": [ { "id": "spots", "points": { "at": [[0, 1], [2, 0]] } } ] },
                { "id": "door", "active": false }
              ],
              "pegs": {
                "row": { "canRefill": false },
                "row/1-2": { "green": "never", "armor": "HalfArmor", "group": "C" },
                "spots/1": { "color": "purple", "activateOnTouch": "#door" }
              }
            }
            """);
        Assert.Equal(7, Managers.boardManager.ballCount);
        Assert.Equal("Test", Managers.boardManager.levelDescriptiveName);
        // The first argument is the larger set: the thresholds must contain 1, 2 and 3 but may
        // hold others.
        Assert.Subset(Managers.playerScoreManager.starThresholds.ToHashSet(), new HashSet<int> { 1, 2, 3 });
        Assert.Equal(0.5f, level.Manager.crumbleDelay);
        Assert.True(Managers.objectivesManager.loopHighlight);
        // The line is 4 long and centred on x = 1, so it starts at 1 - 2 = -1. Scaled by 0.85, peg
        // 0 stands at (-0.85, 1.7).
        Assert.Equal(0.85f * new Vector3(-1f, 2f, 0f), level.Peg("row/0").Node.Position);
        // A child's place adds to its parent's: (0, -2) and (2, 0) give (2, -2) before scaling.
        Assert.Equal(0.85f * new Vector3(2f, -2f, 0f), level.Peg("carrier/spots/1").Node.Position);
        // The range 1-2 leaves peg 0 bare, and the path keeps its pegs in index order.
        Assert.Equal([false, true, true], level.Peg("row/0").path!.pegs.Select(node => node.Require<Peg>().IsArmored));
        Assert.Equal(0.5f, level.Peg("row/0").path!.customBrickYScale);
        // What is set for the whole row also holds for pegs 1 and 2, though they have an entry of
        // their own.
        Assert.All(level.Pegs.Where(peg => peg.path == level.Peg("row/0").path), peg => Assert.False(peg.canRefill));
        Assert.Equal(Peg.AllowedState.Disallowed, level.Peg("row/2").greenStatus);
        // The touch needs no ball. The door starts inactive, so only the peg's reference to
        // "#door" can have switched it on.
        level.Peg("carrier/spots/1").OnCollision(null);
        Assert.True(Managers.objectRegistry.levelObjects.Find("door")!.ActiveSelf);
        // Checked last, so that problems reported during the touch count as well.
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// Each case gives the inside of a level object, then a part of the place and a part of the
    /// reason expected in the message. Some pairs differ by little: a misspelt "cuont" is reported
    /// as the missing count, while a superfluous "colour" is reported as unknown. A line of 4 has
    /// the indices 0 to 3, so "a/4" is refused.
    /// </summary>
    [Theory]
    [InlineData(""" "layout": [ { "id": "a", "circle": { "radius": 2, "count": 40 } } ] """, "a: count", "don't fit")]
    [InlineData(""" "layout": [ { "id": "a", "circle": { "radius": 0.12, "of": "brick" } } ] """, "a: size", "fits")]
    [InlineData(""" "layout": [ { "id": "a", "circle": { "radius": -2, "count": 4 } } ] """, "a: radius", "not between")]
    [InlineData(""" "layout": [ { "id": "a", "circle": { "radius": 2, "cuont": 4 } } ] """, "a: count", "how many")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4, "colour": 1 } } ] """, "a: colour", "unknown")]
    [InlineData(""" "layout": [ { "line": { "length": 2, "count": 4 } } ] """, "level: line", "id")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4, "of": "pegs/pgg" } } ] """, "a: of", "pegs/pgg")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4 } } ], "pegs": { "a/4": {} } """, "level: pegs", "0 to 3")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4 } } ], "pegs": { "a/1-2": { "armor": "Iron" } } """, "a/1-2: armor", "FullArmor")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4 } } ], "pegs": { "a/1": { "restitution": 99 } } """, "a/1.Peg.restitution", "not between")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4 }, "components": { "PegPathLine": { "customBrickYScale": 99 } } } ] """, "a.PegPathLine.customBrickYScale", "not between")]
    [InlineData(""" "layout": [ { "id": "a", "line": null } ] """, "a: line", "object")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "of": "brick", "size": [-1, 1] } } ] """, "a: size", "above 0")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4, "of": "board/ball" } } ] """, "a: of", "no peg")]
    [InlineData(""" "layout": [ { "id": "a", "line": { "length": 2, "count": 4, "size": [1, 1] } } ] """, "a: size", "unknown")]
    [InlineData(""" "layout": [ { "id": "a", "points": { "at": [[0, 1, 90, 2]] } } ] """, "a: at", "2 to 3 numbers")]
    [InlineData(""" "layout": [ { "id": "a", "points": { "at": [[0, 1]] } }, { "id": "a", "points": { "at": [[2, 1]] } } ] """, "a: id", "two paths")]
    [InlineData(""" "layout": [], "settings": 3 """, "level: settings", "object")]
    [InlineData(""" "layout": [], "settings": { "Bucket": { "movementFrequency": 0.1 } } """, "level: settings", "'Bucket'")]
    [InlineData(""" "layout": [], "bals": 3 """, "level: bals", "unknown")]
    public void What_cant_be_is_refused(string json, string place, string reason)
    {
        // The two dollar signs keep single braces literal, so the case's text lands inside a JSON
        // object. Building the level should throw; Dispose only cleans up if a bad level loads
        // after all, and the assertion then fails.
        ContentException problem = Assert.Throws<ContentException>(() => new TestLevel($$"""{ {{json}} }""").Dispose());
        // The name under which TestLevel's JSON is loaded.
        Assert.Contains("level001.json", problem.Message);
        Assert.Contains(place, problem.Message);
        Assert.Contains(reason, problem.Message);
    }
}
