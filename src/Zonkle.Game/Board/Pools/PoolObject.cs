namespace Zonkle.Game.Board.Pools;

/// <summary>Knows the pool that an object belongs to.</summary>
public class PoolObject : Component
{
    internal ObjectPool? pool { get; set; }

    /// <summary>A copy that no pool made stays where it is.</summary>
    public void ReturnToPool() => pool?.PutObject(Node);
}
