namespace Zonkle.Game.Scoring;

[ExecutionOrder(BoardOrder.Managers)]
public sealed class MinigameManager : Component
{
    public void SetShouldActivateMinigame(bool enable) { }
}
