namespace Zonkle.Game.Scoring;

[ExecutionOrder(BoardOrder.Managers)]
public sealed class MinigameManager : Component
{
    /// <summary>A minigame will be played at the end of the finale.</summary>
    public bool shouldActivateMinigame => false;

    /// <summary>The minigame is over: its points can be counted.</summary>
    public event Action? OnMinigameComplete { add { } remove { } }

    public void SetShouldActivateMinigame(bool enable) { }
}
