/*
 * Exercises the board's snapshots through a real level: how they are numbered, when the oldest is
 * lost, and whether a restore undoes changes to pegs and ball count. The constructor plays
 * level001 until it is ready, by which time snapshot 0 exists, and both tests build on that one.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Snapshots;

namespace Zonkle.Game.Tests.Board.Snapshots;

public sealed class SnapshotTests : IDisposable
{
    private readonly TestGame _game = new();

    public SnapshotTests()
    {
        _game.Load("level001");
        _game.RunUntilReady();
    }

    private static SerializationManager Snapshots => Managers.serializationManager;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_turn_is_kept_and_a_full_pool_gives_up_its_oldest()
    {
        Assert.Equal(0, Snapshots.GetLastSnapshotID());
        Assert.False(Snapshots.CanRestoreStateSnapshot());
        for (int i = 0; i < 3; i++) Snapshots.GenerateStateSnapshot();
        Assert.Equal(3, Snapshots.GetLastSnapshotID());
        Assert.True(Snapshots.CanRestoreStateSnapshot());
        Assert.Empty(_game.Problems);

        // Three more snapshots have pushed number 0 out of the pool, so asking for it must log
        // exactly one problem.
        Snapshots.RestoreStateSnapshot(0);
        Assert.Single(_game.Problems);
    }

    [Fact]
    public void A_restore_brings_back_what_was_there_where_it_was()
    {
        int snapshot = Snapshots.GetLastSnapshotID();
        var before = Places();
        int balls = Managers.boardManager.ballCount;

        Peg moved = Managers.pegManager.allPegsAndBricks[5];
        moved.Node.LocalPosition += new Vector3(1f, 0f, 0f);
        // Indices 0 to 2 are destroyed while the moved peg is index 5, so the restore has to cover
        // both a lost peg and a displaced one.
        foreach (Peg peg in Managers.pegManager.allPegsAndBricks.Take(3).ToArray()) _game.Host.Destroy(peg.Node);
        Managers.boardManager.SetBallCount(3);
        _game.Run(0.1f);
        Assert.Equal(before.Count - 3, Places().Count);

        Snapshots.RestoreStateSnapshot(snapshot);
        _game.Run(2f);
        Assert.Empty(_game.Problems);
        Assert.Equal(before, Places());
        Assert.Equal(balls, Managers.boardManager.ballCount);
        Assert.True(Managers.boardManager.canShoot);
    }

    /// <summary>
    /// Sorting by serializableID makes two calls comparable whatever order the scene yields its
    /// pegs in.
    /// </summary>
    private SortedDictionary<int, (string Name, Vector3 Place)> Places()
    {
        var places = new SortedDictionary<int, (string, Vector3)>();
        foreach (Peg peg in _game.Host.Scenes.FindComponents<Peg>()) places[peg.serializableID] = (peg.Node.Path, peg.Node.LocalPosition);
        return places;
    }
}
