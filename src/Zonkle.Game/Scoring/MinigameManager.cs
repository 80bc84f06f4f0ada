namespace Zonkle.Game.Scoring;

[ExecutionOrder(BoardOrder.Managers)]
public sealed class MinigameManager : Component
{
    /// <summary>A minigame will be played at the end of the finale.</summary>
    public bool shouldActivateMinigame => false;

    public void SetShouldActivateMinigame(bool enable) { }
}
