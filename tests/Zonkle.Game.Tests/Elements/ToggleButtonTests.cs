/*
 * Tests the lighthouse, a button that switches the collisions of booms and peg paths on and off
 * and shows its state by one of two images. The tests hit it with a real ball or call its hit
 * methods directly, then compare the collision flags, the images and the shapes active in the
 * physics world. They also cover the finale, snapshots and objects that are not yet active.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class ToggleButtonTests : IDisposable
{
    /// <summary>
    /// The open boom starts without collisions, so a hit has to turn it on while it turns the
    /// others off. The target called nothing has neither a shape nor pegs and is there to provoke
    /// the logged problem.
    /// </summary>
    private readonly ElementLevel _level = new("""
        { "template": "elements/lighthouse", "name": "lighthouse", "position": [0, 2], "components": { "ToggleButton": { "toggledObjects": ["#boom", "#open", "#row", "#nothing"] } } },
        { "id": "boom", "template": "elements/boom", "name": "boom", "position": [-3, 0] },
        { "id": "open", "template": "elements/boom", "name": "open", "components": { "LinePhysics": { "collideableByDefault": false } }, "overrides": { "p0": { "position": [-1, -3] }, "p1": { "position": [1, -3] } } },
        { "id": "row", "position": [3, 0], "line": { "length": 2, "count": 3 } },
        { "id": "nothing", "name": "nothing" },
        { "id": "far", "points": { "at": [[-4, -6]] } }
        """);

    private ToggleButton Lighthouse => _level.Find<ToggleButton>("lighthouse");

    private LinePhysics Boom => _level.Find<LinePhysics>("boom");

    private Peg[] Row => [.. Enumerable.Range(0, 3).Select(place => _level.Level.Peg($"row/{place}"))];

    public void Dispose() => _level.Dispose();

    [Fact]
    public void Each_hit_switches_the_boom_and_the_pegs_of_a_path_but_two_at_once_count_as_one()
    {
        // The unusable target is reported but doesn't stop the lighthouse from switching the
        // remaining ones.
        Assert.Contains(_level.Game.Problems, problem => problem.Text.Contains("neither a physics object nor a peg path"));
        Ball ball = _level.ThrowOnto(Lighthouse.Node);
        _level.RunUntil(() => !Boom.areCollisionsEnabled, "the first hit");
        Assert.All(Row, peg => Assert.False(peg.areCollisionsEnabled));
        // One that was open from the start stands in the way at once.
        Assert.Contains(_level.Find<LinePhysics>("open").GetPhysShape(), Managers.physLibManager.world!.GetActiveShapes());
        Assert.True(Lighthouse.stateImageAlternate.ActiveSelf);
        Assert.True(ball.hasAffectedBoard);
        // An upward speed shows that the ball bounced off the lighthouse and did not pass through
        // it.
        Assert.InRange(ball.GetPhysShape()!.GetVelocity().y, 3f, 7f);

        // Comes right after the first hit and is ignored, so the boom stays off. After 1.1 seconds
        // a collision counts again.
        Lighthouse.OnCollision(ball.GetPhysShape());
        Assert.False(Boom.areCollisionsEnabled);
        _level.Game.Run(1.1f);
        // With one peg of the row gone, the next hit must still switch the rest. From here on the
        // Row property can't be used, since it looks up all three pegs.
        Managers.pegManager.RemovePeg(Row[1]);
        Lighthouse.OnCollision(ball.GetPhysShape());
        Assert.True(Boom.areCollisionsEnabled && _level.Level.Peg("row/0").areCollisionsEnabled);
        Assert.True(Lighthouse.stateImageDefault.ActiveSelf);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_the_finale_nothing_that_it_switches_stands_in_the_way_unless_it_was_switched_already(bool wasHit)
    {
        // Hit already, the lighthouse has nothing left to do when the finale starts, so the boom
        // that was turned back on stays on. Not hit, it switches now and the boom goes off. Both
        // ways the alternate image is lit, and the boom's expected state equals wasHit.
        if (wasHit) Lighthouse.RegisterHit();
        // Somebody else switched the boom back on.
        if (wasHit) Boom.Toggle(null);
        Managers.feverManager.SetFeverMode(FeverManager.Mode.Extreme, null);
        Assert.Equal(wasHit, Boom.areCollisionsEnabled);
        Assert.True(Lighthouse.stateImageAlternate.ActiveSelf);
    }

    [Fact]
    public void A_snapshot_keeps_its_light_and_the_state_of_what_it_switches()
    {
        Lighthouse.RegisterHit();
        Managers.serializationManager.GenerateStateSnapshot();
        // The second hit undoes the first, so light and boom differ from the snapshot and
        // restoring it has something to bring back.
        Lighthouse.RegisterHit();
        Managers.serializationManager.RestoreStateSnapshot(Managers.serializationManager.GetLastSnapshotID());
        _level.Game.Run(0.5f);
        Assert.True(Lighthouse.stateImageAlternate.ActiveSelf);
        Assert.False(Boom.areCollisionsEnabled);
    }

    [Fact]
    public void It_leaves_alone_what_a_touch_is_still_to_bring()
    {
        using var board = new TestLevel("""
            { "layout": [ { "template": "elements/lighthouse", "position": [0, 3], "components": { "ToggleButton": { "toggledObjects": ["#more"] } } },
                { "id": "row", "line": { "length": 4, "count": 5 } }, { "id": "more", "active": false, "position": [0, -3], "line": { "length": 4, "count": 2, "of": "brick" } } ],
              "pegs": { "row/0": { "activateOnTouch": "#more" } } }
            """);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.physLibManager.SetupWorld(true);
        ToggleButton lighthouse = board.Game.Host.Scenes.FindComponent<ToggleButton>()!;
        // The bricks are still inactive at this hit, so it must pass them by. Had it switched
        // them, they would appear without collisions when the peg's touch activates them.
        lighthouse.RegisterHit();
        board.Peg("row/0").OnCollision(null);
        Assert.Contains(board.Peg("more/0").GetPhysShape(), Managers.physLibManager.world!.GetActiveShapes());
        // Now that the bricks are active they are switched like any other target, and their shapes
        // leave the physics world.
        lighthouse.RegisterHit();
        Assert.DoesNotContain(board.Peg("more/0").GetPhysShape(), Managers.physLibManager.world!.GetActiveShapes());
        board.Game.Run(0.1f);
        Assert.Empty(board.Game.Problems);
    }
}
