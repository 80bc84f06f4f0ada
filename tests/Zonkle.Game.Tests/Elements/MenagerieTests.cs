/*
 * Plays whole levels that hold puffers, hopping puffers, crabs, beacons, a peg grid and a moving
 * line of pegs together, firing random shots until the board reports the level finished. One
 * seeded generator decides both when to fire and where to aim, so the three seeds give three
 * different games. The test passes when the end is reached within the frame limit and the game has
 * logged no problem.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

/// <summary>What none of the creatures does alone: all of them act in the same turns.</summary>
public sealed class MenagerieTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_game_among_all_of_them_comes_to_its_end(int seed)
    {
        using var level = new TestLevel("""
            {
              "balls": 12, "orange": 9, "green": 1, "purple": 1,
              "layout": [
                { "id": "rows", "position": [0, -2.6], "grid": { "columns": 8, "rows": 5, "width": 9.4, "height": 5.4, "shift": "RIGHT" } },
                { "id": "raft", "position": [0, 2.6], "components": { "MoverTranslate": { "delta": [2, 0], "time": 4 } }, "line": { "length": 3, "count": 4 } },
                { "template": "elements/puffer", "position": [-4, 2], "components": { "TimeBomb": { "turnsUntilExplosion": 9 } } },
                { "template": "elements/puffer", "position": [4, 2], "components": { "TimeBomb": { "turnsUntilExplosion": 3, "suppressExplosion": true } } },
                { "template": "elements/hopping-puffer", "position": [-2, 3.4], "components": { "BaddieTimebomb": { "turnsUntilExplosion": 9 } } },
                { "template": "elements/hopping-puffer", "position": [2, 3.4], "components": { "BaddieTimebomb": { "turnsUntilExplosion": 10 } } },
                { "template": "elements/crab", "position": [0, 1.2] },
                { "template": "elements/beacon", "position": [-2, 0.9] },
                { "template": "elements/beacon", "position": [2, 0.9], "components": { "FirePit": { "hasKillLimit": false } } }
              ],
              "settings": { "BaddieManager": { "baddieCount": 2 } }
            }
            """);
        BoardManager board = Managers.boardManager;
        var chance = new Random(seed);
        // 30000 frames of a sixtieth of a second are 500 seconds of play. A game that hangs runs
        // into this limit and then fails on the state check below instead of looping forever.
        for (int frame = 0; frame < 30000 && board.state != BoardManager.State.LevelFinished; frame++)
        {
            level.Game.Run(1f / 60f);
            Shooter cannon = Managers.objectRegistry.primaryShooter;
            // The random draw comes last, so it is made just on frames where a shot is possible.
            // One draw in 30 fires, which leaves about half a second on average between being
            // ready and shooting, and lets moving things stand elsewhere for each shot.
            if (board.state != BoardManager.State.ReadyToShoot || cannon.nextBall is null || chance.Next(30) > 0) continue;
            cannon.rotationPoint.LocalAngle = chance.Next(-70, 70);
            cannon.Shoot(true, true);
        }
        Assert.Equal(BoardManager.State.LevelFinished, board.state);
        // Comparing the texts with an empty list, rather than counting them, makes a failure print
        // what was logged.
        Assert.Equal([], level.Game.Problems.Select(entry => entry.Text));
    }
}
