namespace Zonkle.Game.Board;

/// <summary>From the last shot to what comes after the level.</summary>
public sealed partial class BoardManager
{
    public void OnLevelComplete(bool win, string reason) => SetState(State.PostLevelTutorial);

    public void FinishLevel(bool win, string reason)
    {
        if (AllowLevelToComplete is { } ask && !ask()) return;
        SetState(State.LevelFinished);
    }
}
