/*
 * Checks how hopping puffers move between pegs and how they burst. Two puffers share a row in
 * which only pegs 0 to 2 are free of armour, so a hop has few places to go. The tests let 1.1
 * seconds pass for a hop to end, then call NextShot to start another. The burst tests follow
 * shotCompleteLock, which must stay held until the last puffer of a chain is gone.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class BaddieTimebombTests : IDisposable
{
    private readonly TestLevel _level = new("""
        {
          "balls": 9, "orange": 1,
          "layout": [
            { "id": "row", "position": [0, -2], "line": { "length": 9, "count": 10 } },
            { "template": "elements/hopping-puffer", "name": "first", "position": [0, 2] },
            { "template": "elements/hopping-puffer", "name": "second", "position": [0, 3] }
          ],
          "pegs": { "row": { "armor": "FullArmor" }, "row/0-2": { "armor": "None" }, "row/9": { "orange": "always" } }
        }
        """);

    public void Dispose() => _level.Dispose();

    [Fact]
    public void It_hops_to_a_free_peg_and_never_back_to_its_own()
    {
        BaddieTimebomb first = Puffer("first"), second = Puffer("second");
        for (int i = 0; i < 5; i++)
        {
            Vector3 before = first.Node.Position;
            _level.Game.Run(1.1f);
            // A seated puffer has its middle one radius above its peg, so the radius is taken off
            // before comparing places.
            Assert.Contains(_level.Pegs, peg => peg.CanBeTouched() && Vector3.Distance(first.Node.Position - new Vector3(0f, first.radius, 0f), peg.Node.Position) < 0.001f);
            Assert.NotEqual(before.X, first.Node.Position.X);
            // The two must not choose the same peg.
            Assert.NotEqual(first.Node.Position.X, second.Node.Position.X);
            _level.NextShot();
        }
    }

    [Fact]
    public void A_hop_that_begins_before_the_last_one_has_ended_goes_on_from_there()
    {
        BaddieTimebomb puffer = Puffer("first");
        _level.Game.Run(1.1f);
        _level.NextShot();
        // This is too short for the hop to end, so the next shot interrupts it in the air.
        _level.Game.Run(0.8f);
        _level.NextShot();
        for (int i = 0; i < 60; i++)
        {
            Vector3 before = puffer.Node.Position;
            _level.Game.Run(1f / 60f);
            // A hop that restarted from a peg would show as one large step between two frames.
            Assert.InRange(Vector3.Distance(before, puffer.Node.Position), 0f, 0.5f);
        }
    }

    [Fact]
    public void Its_burst_holds_the_shot_wears_through_armour_and_sets_off_the_next_one()
    {
        _level.Game.Run(1.1f);
        BaddieTimebomb first = Puffer("first"), second = Puffer("second");
        Peg peg = _level.Peg("row/6");
        // The first puffer lies 0.5 from the peg (0.3, 0.4). The second lies 1.0 from the peg
        // (0.6, 0.8) but only 0.5 from the first, so the first burst can set it off.
        first.Node.Position = peg.Node.Position + new Vector3(0.3f, 0.4f, 0f);
        second.Node.Position = peg.Node.Position + new Vector3(0.6f, 0.8f, 0f);
        first.MarkDirty();
        second.MarkDirty();
        Managers.physLibManager.SetupWorld(true);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        // The second hit comes while the puffer is already set off. It must not leave an extra
        // hold on the lock, which has to be free at the end.
        first.OnCollision(null);
        first.OnCollision(null);
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        Assert.False(peg.IsTouched());

        _level.Game.Run(0.6f);
        Assert.True(peg.IsTouched());
        Assert.False(_level.Peg("row/1").IsTouched());
        Assert.Null(first.Alive());
        // The second puffer was set off by the first and now keeps the shot open by itself.
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        _level.Game.Run(0.6f);
        Assert.Null(second.Alive());
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
        // Bursting is not defusing, so the count stays at zero.
        Assert.Equal(0, Managers.timeBombManager.bombsDefused);
    }

    [Fact]
    public void A_ball_sets_it_off()
    {
        _level.Game.Run(1.1f);
        BaddieTimebomb puffer = Puffer("first");
        // Found before the shot, while the puffer still marks the column of its peg.
        Peg below = _level.Pegs.First(peg => MathF.Abs(peg.Node.Position.X - puffer.Node.Position.X) < 0.01f);
        Managers.objectRegistry.primaryShooter.AimAtWorldPoint(puffer.Node.Position);
        Managers.objectRegistry.primaryShooter.Shoot(true, true);
        _level.Game.Run(2.5f);
        Assert.Null(puffer.Alive());
        Assert.True(below.IsTouched());
    }

    private static BaddieTimebomb Puffer(string name) => Managers.objectRegistry.levelObjects.Find(name)!.Require<BaddieTimebomb>();
}
