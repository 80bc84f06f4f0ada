namespace Zonkle.Game.Presentation;

/// <summary>Hands out floating texts.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class GameTextManager : Component
{
    public GameTextController? ActivateGameText(string text, Vector3 position, float displayTime, ObjectPoolManager.PoolType poolType) => null;
}
