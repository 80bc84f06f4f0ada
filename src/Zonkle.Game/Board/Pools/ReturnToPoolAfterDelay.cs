namespace Zonkle.Game.Board.Pools;

/// <summary>Puts its object back into its pool some time after it was handed out.</summary>
public sealed class ReturnToPoolAfterDelay : Component
{
    [Within(0, 60)]
    public float delay = 1f;

    public override void OnEnable() => this.InvokeAsync(delay, Node.Require<PoolObject>().ReturnToPool);
}
