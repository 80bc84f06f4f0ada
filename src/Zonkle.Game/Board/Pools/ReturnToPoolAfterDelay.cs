namespace Zonkle.Game.Board.Pools;

/// <summary>Puts its object back into its pool some time after it was handed out.</summary>
public sealed class ReturnToPoolAfterDelay : Component
{
    private ObjectPoolManager.PoolType _poolType = ObjectPoolManager.PoolType.Unknown;

    [Within(0, 60)]
    public float delay = 1f;

    public override void OnCreate() => _poolType = Node.Require<PoolObject>().poolType;

    public override void OnEnable() => this.InvokeAsync(delay, () => Managers.objectPoolManager.PutObject(_poolType, Node));
}
