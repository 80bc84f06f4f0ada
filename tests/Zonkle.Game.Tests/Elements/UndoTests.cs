/*
 * Checks that restoring the snapshot of the last shot brings puffers, switched pegs and scallops
 * back to the state they had before that shot. Describe writes the state of the board into one
 * string, which the test takes before the shot, after it and after the undo. Shoot throws a ball
 * and lets its caller change the elements while the ball is in the air.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;

namespace Zonkle.Game.Tests.Elements;

/// <summary>What a developer's undo makes of a board whose elements the shot changed.</summary>
public sealed class UndoTests : IDisposable
{
    private readonly ElementLevel _level = new("""
        { "template": "elements/puffer", "name": "puffer", "position": [-3, 2], "components": { "TimeBomb": { "turnsUntilExplosion": 7 } } },
        { "template": "elements/lighthouse", "name": "lighthouse", "position": [0, 2], "components": { "ToggleButton": { "toggledObjects": ["#on", "#off"] } } },
        { "id": "on", "position": [3, 0], "line": { "length": 2, "count": 3 } },
        { "id": "off", "position": [3, -2], "line": { "length": 2, "count": 3 } },
        { "template": "elements/scallop", "name": "scallop", "position": [-3, -2], "components": { "Hider": { "objectsToHideParent": "#pearls", "forceClosedOnShots": [7] } } },
        { "id": "pearls", "position": [-3, -2], "line": { "length": 2, "count": 3 } },
        { "id": "far", "points": { "at": [[-4, -6]] } }
        """, orange: 10);

    public void Dispose() => _level.Dispose();

    [Fact]
    public void Calmed_puffers_switched_pegs_and_scallops_are_as_they_were()
    {
        // Starts from a switched state, so an undo that merely reset everything to its defaults
        // would be noticed.
        Lighthouse.RegisterHit();
        Shoot(() => { });
        string before = Describe();
        Shoot(() =>
        {
            _level.Find<TimeBomb>("puffer").OnAreaEffect();
            Lighthouse.RegisterHit();
            _level.Level.Peg("on/1").OnAreaEffect();
        });
        // Makes sure that the shot did change the board; without a difference the comparison after
        // the undo would prove nothing.
        Assert.NotEqual(before, Describe());

        Managers.serializationManager.RestoreStateSnapshot(Managers.boardManager.lastShotSnapshotID);
        _level.RunUntil(() => Managers.boardManager.canShoot, "the board is back");
        _level.Game.Run(1.5f);
        Assert.Equal(before, Describe());
        // The restored lighthouse must still be tied to the restored pegs. One more hit turns the
        // row back on, including the peg that was touched during the undone shot.
        Lighthouse.RegisterHit();
        Assert.All(Row("on"), peg => Assert.True(peg.areCollisionsEnabled));
        Assert.Empty(_level.Game.Problems);
    }

    private ToggleButton Lighthouse => _level.Find<ToggleButton>("lighthouse");

    private Peg[] Row(string name) => [.. Enumerable.Range(0, 3).Select(place => _level.Level.Peg($"{name}/{place}"))];

    /// <summary>
    /// A calmed puffer may be gone, so its lookup yields an empty count instead of failing. Pearls
    /// are judged by whether their x lies between the walls.
    /// </summary>
    private string Describe() => string.Join(", ",
        $"puffer {Managers.objectRegistry.levelObjects.Find("puffer")?.Get<TimeBomb>()?.currentTurnsRemaining}",
        $"light {Lighthouse.stateImageDefault.ActiveSelf}",
        $"scallop {_level.Find<Hider>("scallop").openSprite.ActiveSelf}",
        $"pearls {Managers.boardManager.IsBetweenWalls(_level.Level.Peg("pearls/0").Node.Position.X)}",
        "on " + string.Join(" ", Managers.objectRegistry.levelObjects.Find("on")!.GetAllBelow<Peg>().Select(peg => peg.areCollisionsEnabled)),
        "off " + string.Join(" ", Managers.objectRegistry.levelObjects.Find("off")!.GetAllBelow<Peg>().Select(peg => peg.areCollisionsEnabled)));

    private void Shoot(Action whileItFlies)
    {
        // The ball starts below all the elements and flies down, so the changes come from the
        // action alone. As it scores no hit, the coin flip has to be prevented for the shot to
        // count.
        _level.Throw(new(0f, -7f), new(0f, -6f));
        whileItFlies();
        Managers.boardManager.PreventCoinFlip();
        _level.RunUntil(() => Managers.boardManager.state == BoardManager.State.ReadyToShoot, "the next shot");
        _level.Game.Run(1.5f);
    }
}
