using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Tests.Board.Pools;

public sealed class ObjectPoolTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly ObjectPool pool;

    public ObjectPoolTests()
    {
        game.Load("board-test");
        pool = new ObjectPool { template = game.Host.Content.GetTemplate("effects/star-pop"), initialSize = 2 };
        pool.Initialize();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void An_empty_pool_grows_and_keeps_what_it_made()
    {
        Node[] copies = [Take(), Take(), Take()];
        Assert.Equal(3, copies.Distinct().Count());
        foreach (Node copy in copies) pool.PutObject(copy);
        Assert.Equal(3, pool.idleCount);
        Assert.Same(copies[2], Take());
    }

    [Fact]
    public void A_copy_that_is_put_back_twice_is_handed_out_once()
    {
        Node copy = Take();
        pool.PutObject(copy);
        pool.PutObject(copy);
        Assert.NotSame(Take(), Take());
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(10, 10)]
    public void Growing_ahead_counts_the_idle_ones(int size, int idle)
    {
        pool.SetPoolSize(size);
        Assert.Equal(idle, pool.idleCount);
    }

    private Node Take() => pool.GetObject(Vector3.One, Quaternion.Identity);
}
