namespace Zonkle.Game.App;

/// <summary>Live events with their puzzles. None runs yet.</summary>
public sealed class EventManager : Component
{
    public bool IsCurrentLevelAnEventLevel() => false;

    public void MarkPuzzleCompletedAndApplyReward() { }
}
