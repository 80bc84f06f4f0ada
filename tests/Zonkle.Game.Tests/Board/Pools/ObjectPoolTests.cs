using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Tests.Board.Pools;

public sealed class ObjectPoolTests : IDisposable
{
    private const ObjectPoolManager.PoolType Kind = ObjectPoolManager.PoolType.BluePegPulse;

    private readonly TestGame game = new();

    public ObjectPoolTests() => game.Load("board-test");

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_last_one_back_is_the_first_one_out_and_nobody_shares_one()
    {
        Node first = Take();
        Managers.objectPoolManager.PutObject(Kind, first);
        Assert.False(first.ActiveInTree);
        Managers.objectPoolManager.PutObject(Kind, first);
        Assert.Same(first, Take());
        Assert.NotSame(first, Take());
    }

    [Fact]
    public void An_empty_pool_grows_and_an_effect_returns_by_itself()
    {
        Node[] taken = [.. Enumerable.Range(0, 40).Select(_ => Take())];
        Assert.Equal(40, taken.Distinct().Count());
        game.Run(3f);
        Assert.All(taken, effect => Assert.False(effect.ActiveInTree));
    }

    [Fact]
    public void Every_pool_holds_what_returns_to_it()
    {
        foreach (ObjectPoolManager.PoolType type in Enum.GetValues<ObjectPoolManager.PoolType>().Where(type => type >= 0))
            Assert.Equal(type, Managers.objectPoolManager.GetObject(type, Vector3.Zero, Quaternion.Identity).Require<PoolObject>().poolType);
    }

    private static Node Take() => Managers.objectPoolManager.GetObject(Kind, Vector3.Zero, Quaternion.Identity);
}
