/*
 * Covers what happens when a key is touched: its linked objects leave the board, visible orange
 * pegs among them count as touched, and hidden ones go uncounted. Other tests look at the locks on
 * linked objects, links whose targets are already gone, the coin flip, the key's shape, snapshots
 * and winning by key. Some throw a real ball, while others call OnCollision(null), which opens the
 * key without one. Removal is not always immediate, so many tests run a short time before they
 * look for what is left.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class KeyTests : IDisposable
{
    /// <summary>
    /// The key is mirrored and drawn at double size. All four pegs are orange: three in the cage
    /// and "far", which is not linked and must remain.
    /// </summary>
    private readonly ElementLevel _level = new("""
        { "template": "elements/key", "name": "key", "position": [0, 2], "scale": [-2, 2], "components": { "Key": { "unlockObjects": ["#cage"] } } },
        { "id": "cage", "name": "cage", "children": [ { "template": "elements/boom", "name": "boom", "position": [-3, 0] }, { "id": "row", "position": [3, 0], "line": { "length": 2, "count": 3 } } ] },
        { "id": "far", "points": { "at": [[-4, -6]] } }
        """, orange: 4);

    /// <summary>
    /// Looked up at each use, because a restored snapshot puts a new key in the old one's place.
    /// </summary>
    private Key Key => _level.Find<Key>("key");

    private Peg Pearl(int place) => _level.Find<Peg>($"cage/row/{place}");

    public void Dispose() => _level.Dispose();

    [Fact]
    public void A_touch_takes_all_that_it_is_linked_to_off_the_board_and_orange_pegs_count()
    {
        // Key, pegs and boom are fetched before the touch, since a lookup by name would find
        // nothing once they are gone.
        Key key = Key;
        Peg[] pegs = [Pearl(0), Pearl(1), Pearl(2)];
        var boom = _level.Find<LinePhysics>("cage/boom");
        // One of them went before.
        Managers.pegManager.RemovePeg(pegs[1]);
        _level.Game.Run(0.1f);
        _level.ThrowOnto(key.Node);
        _level.RunUntil(() => key.Alive() is null, "the touch");
        // Three pegs less the one removed earlier: a peg that is already gone is not counted
        // again.
        Assert.Equal(2, Managers.pegManager.redPegsTouched);
        _level.Game.Run(0.1f);
        Assert.Null(boom.Alive());
        Assert.All(pegs, peg => Assert.Null(peg.Alive()));
        Assert.Single(Managers.pegManager.allPegsAndBricks);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void Pegs_that_hang_on_something_else_open_with_it()
    {
        using ElementLevel nested = new("""
            { "template": "elements/key", "name": "key", "components": { "Key": { "unlockObjects": ["#boom"] } } },
            { "id": "boom", "template": "elements/boom", "children": [ { "id": "row", "position": [0, -2], "line": { "length": 2, "count": 3 } } ] },
            { "id": "far", "points": { "at": [[-4, -6]] } }
            """, orange: 4);
        // The key is linked to the boom alone. The three pegs are its children, and they go and
        // count with it.
        nested.Find<Key>("key").OnCollision(null);
        Assert.Equal(3, Managers.pegManager.redPegsTouched);
        Assert.Single(Managers.pegManager.allPegsAndBricks);
    }

    [Fact]
    public void Hidden_pegs_go_without_counting()
    {
        // The row "more" is inactive from the start. The objective to clear the board is active,
        // so opening the key could wrongly satisfy it if hidden pegs were counted.
        using var board = new TestLevel("""
            { "layout": [ { "template": "elements/key", "name": "key", "components": { "Key": { "unlockObjects": ["#more"] } } },
                { "id": "row", "position": [3, 0], "line": { "length": 2, "count": 3 } }, { "id": "more", "active": false, "position": [0, -3], "line": { "length": 2, "count": 3 } } ],
              "settings": { "ClearBoardObjective": { "isActiveForLevel": true } } }
            """);
        board.Game.Host.Scenes.FindComponent<Key>()!.OnCollision(null);
        board.Game.Run(0.1f);
        Assert.False(Managers.objectivesManager.AreAllObjectivesSatisfied());
        // Just the visible row is left to clear, and the hidden one is gone.
        Assert.Equal(3, board.Manager.GetNumberOfPegsLeft());
        Assert.Null(Managers.objectRegistry.levelObjects.Find("more/0"));
        Assert.Empty(board.Game.Problems);
    }

    [Fact]
    public void A_key_or_lighthouse_that_a_touch_brings_may_find_nothing_left_to_work_on()
    {
        using var board = new TestLevel("""
            { "layout": [ { "id": "row", "line": { "length": 2, "count": 3 } }, { "id": "far", "points": { "at": [[-4, -6], [4, -6]] } }, { "id": "barrel", "template": "elements/barrel", "position": [0, -4] },
                { "id": "hidden", "active": false, "position": [0, 3], "children": [
                    { "template": "elements/key", "components": { "Key": { "unlockObjects": ["#row", "#barrel"] } } },
                    { "template": "elements/lighthouse", "position": [3, 0], "components": { "ToggleButton": { "toggledObjects": ["#row", "#barrel"] } } } ] } ],
              "pegs": { "far/0": { "activateOnTouch": "#hidden" } } }
            """);
        // All targets of both links are removed first. Only then does the touch on "far/0" bring
        // in the key and the lighthouse, which therefore start with links that lead nowhere.
        for (int i = 0; i < 3; i++) board.Manager.RemovePeg(board.Peg($"row/{i}"));
        board.Game.Host.Scenes.FindComponent<ExplodingBarrel>()!.TakeHits(ZonklePhysicsComponent.AllHits);
        board.Game.Run(0.1f);
        board.Peg("far/0").OnCollision(null);
        board.Game.Run(0.1f);
        // Opening the key with nothing left to open must not report a problem either.
        board.Game.Host.Scenes.FindComponent<Key>()!.OnCollision(null);
        Assert.Empty(board.Game.Problems);
    }

    [Fact]
    public void A_lock_hangs_only_on_what_no_ball_clears()
    {
        // Of the two bricks only "row/1" is solid, so the same row gives one case with a lock and
        // one without.
        using var board = new TestLevel("""
            { "pegs": { "row/1": { "solid": "Gold" } },
              "layout": [ { "template": "elements/key", "components": { "Key": { "unlockObjects": ["#row", "#boom", "#beacon"] } } },
                { "id": "row", "position": [3, 0], "line": { "length": 2, "count": 2, "of": "brick" } },
                { "id": "boom", "name": "boom", "template": "elements/boom", "position": [-3, 0] },
                { "id": "beacon", "name": "beacon", "template": "elements/beacon", "position": [3, 3] } ] }
            """);
        Node things = Managers.objectRegistry.levelObjects;
        // The ordinary brick and the beacon get no lock, as balls can clear them. Where keeps the
        // order of the names, so the expected list has to follow it.
        Assert.Equal(["row/1", "boom"], new[] { "row/0", "row/1", "boom", "beacon" }.Where(name => things.Find(name)!.Find("Lock") is not null));
    }

    [Fact]
    public void A_shot_that_only_opens_a_lock_flips_no_coin()
    {
        // Without the row, the key has only the boom to open and no peg can count for the shot.
        _level.Game.Host.Destroy(Managers.objectRegistry.levelObjects.Find("cage/row")!);
        bool? isCoinFlip = null;
        Managers.boardManager.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        Ball ball = _level.ThrowOnto(Key.Node);
        // Waits for the ball's own mark that it changed something, then ends the shot by hand
        // before it can hit anything else.
        _level.RunUntil(() => ball.hasAffectedBoard, "the touch");
        Managers.boardManager.BallFinished(ball);
        // Fails on null too, so the shot must really have finished.
        Assert.False(isCoinFlip);
    }

    [Fact]
    public void It_collides_where_it_is_drawn_also_mirrored_and_large()
    {
        Key key = Key;
        // Its picture reaches 0.85 x 2 x 0.53 to the side and 0.85 x 2 x 0.22 up; a ball has a radius of 0.2.
        _level.Throw(new(key.Node.Position.X + 0.6f, key.Node.Position.Y + 0.5f + 0.374f), new(0f, -1f));
        // The lowest height is recorded in every frame, because the ball may have bounced up again
        // by the time the key is gone.
        float lowest = float.MaxValue;
        Zonkle.Physics.PhysShape ball = Managers.boardManager.GetBallList()[0].GetPhysShape()!;
        _level.RunUntil(() => { lowest = MathF.Min(lowest, ball.GetYPos()); return key.Alive() is null; }, "the touch");
        // The ball's centre should be about 0.374 + 0.2 = 0.574 above the key when they touch. A
        // shape that ignored the scale would reach up only 0.187 and let the ball sink below 0.5.
        Assert.InRange(lowest - key.Node.Position.Y, 0.5f, 0.75f);
    }

    [Fact]
    public void A_snapshot_brings_it_back_with_its_links()
    {
        // Taken while the key is still whole, so that restoring undoes its opening.
        Managers.serializationManager.GenerateStateSnapshot();
        Key.OnCollision(null);
        _level.Game.Run(0.1f);
        Managers.serializationManager.RestoreStateSnapshot(Managers.serializationManager.GetLastSnapshotID());
        _level.Game.Run(0.5f);
        Assert.Equal(4, Managers.pegManager.allPegsAndBricks.Count);
        Assert.NotNull(_level.Find<LinePhysics>("cage/boom").Node.Find("Lock"));
        // Opens the restored key. Only "far" remains, which shows that its links point to the
        // restored objects.
        Key.OnCollision(null);
        Assert.Single(Managers.pegManager.allPegsAndBricks);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void A_key_to_the_last_orange_pegs_wins_the_level()
    {
        // Both orange pegs are in the linked row and "far" can't become one, so the level can be
        // won through the key alone.
        using var board = new TestLevel("""
            { "balls": 3, "orange": 2, "green": 0, "purple": 0, "stars": [10, 20, 30], "pegs": { "far": { "orange": "never" } },
              "layout": [ { "template": "elements/key", "name": "key", "position": [0, 2], "components": { "Key": { "unlockObjects": ["#row"] } } },
                { "id": "row", "position": [3, 0], "line": { "length": 1, "count": 2 } }, { "id": "far", "points": { "at": [[-4, -6]] } } ] }
            """);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        // Fever mode must begin from the key's touch, and the level must then run to its end.
        board.Game.RunUntil(Managers.feverManager.IsFeverModeActive);
        board.Game.RunUntil(() => Managers.boardManager.state == BoardManager.State.LevelFinished);
        Assert.Empty(board.Game.Problems);
    }
}
