/*
 * Checks that pooled objects are handed out to one user at a time, return by themselves when their
 * effect ends, and come back out unchanged. The tests load a board for its pool manager and take
 * objects through one helper. They rely on the pool giving out the last returned object first,
 * which lets them recognise it.
 */
using System.Numerics;
using System.Reflection;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Tests.Board.Pools;

public sealed class ObjectPoolTests : IDisposable
{
    private readonly TestGame _game = new();

    public ObjectPoolTests() => _game.Load("board-test");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_last_one_back_is_the_first_one_out_and_nobody_shares_one()
    {
        Node first = Take();
        Managers.objectPoolManager.PutObject(ObjectPoolManager.PoolType.BluePegPulse, first);
        Assert.False(first.ActiveInTree);
        // Returning the same object twice must not store it twice, or the two calls of Take below
        // would give one node to two users.
        Managers.objectPoolManager.PutObject(ObjectPoolManager.PoolType.BluePegPulse, first);
        Assert.Same(first, Take());
        Assert.NotSame(first, Take());
    }

    [Fact]
    public void An_empty_pool_grows_and_an_effect_returns_by_itself()
    {
        Node[] taken = [.. Enumerable.Range(0, 40).Select(_ => Take())];
        Assert.Equal(40, taken.Distinct().Count());
        _game.Run(3f);
        // Nobody calls PutObject here; the effects have to switch themselves off within three
        // seconds.
        Assert.All(taken, effect => Assert.False(effect.ActiveInTree));
    }

    [Fact]
    public void Every_named_pool_makes_what_finds_its_way_back_and_has_its_own_size_again()
    {
        Node enlargedGroup = _game.Host.Scenes.Create("Group");
        enlargedGroup.LocalScale = new Vector3(2f, 2f, 1f);
        // Reflection reads the pool names from the constants, so a newly added pool is tested
        // without a change here.
        foreach (FieldInfo name in typeof(ObjectPoolManager.PoolType).GetFields())
        {
            if ((string)name.GetRawConstantValue()! is not { Length: > 0 } pool) continue;
            Node copy = Take(pool);
            Vector3 size = copy.WorldScale;
            // The parent is twice as large, so a copy that kept a scale from its stay there would
            // differ from the size noted before.
            copy.SetParent(enlargedGroup);
            copy.Require<PoolObject>().ReturnToPool();
            Assert.Same(copy, Take(pool));
            Assert.Equal(size, copy.WorldScale);
        }
    }

    private static Node Take(string pool = ObjectPoolManager.PoolType.BluePegPulse) =>
        Managers.objectPoolManager.GetObject(pool, Vector3.Zero, Quaternion.Identity);
}
