namespace Zonkle.Game.Board.Cannon;

/// <summary>Helps a player who keeps losing a level.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class AdaptiveDifficultyManager : Component
{
    public void SetPegWeightFunctions() { }
}
