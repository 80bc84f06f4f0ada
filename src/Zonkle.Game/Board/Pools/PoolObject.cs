namespace Zonkle.Game.Board.Pools;

/// <summary>Says which pool an object belongs to.</summary>
public class PoolObject : Component
{
    public ObjectPoolManager.PoolType poolType = ObjectPoolManager.PoolType.Unknown;

    protected void ReturnToPool() => Managers.objectPoolManager.PutObject(poolType, Node);
}
