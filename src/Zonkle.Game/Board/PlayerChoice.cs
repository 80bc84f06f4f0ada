namespace Zonkle.Game.Board;

/// <summary>The ways that the player can take in the pause menu, and then in the result.</summary>
public enum PlayerChoice
{
    Pause,
    AskToRestart,
    AskToQuit,
    Restart,
    Quit,
    Retry,
    Next,
    LeaveResult,
}
