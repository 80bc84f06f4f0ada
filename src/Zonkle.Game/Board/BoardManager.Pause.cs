namespace Zonkle.Game.Board;

/// <summary>Pause, quit and restart.</summary>
public sealed partial class BoardManager
{
    public bool IsPaused { get; private set; }

    /// <summary>The screen stays awake while a ball flies.</summary>
    public void UpdateSleepTimeout() => Host.Display.AllowSleep = state != State.ShotInProgress || IsPaused;

    public void PauseGame(bool pause)
    {
        IsPaused = pause;
        OnGamePaused?.Invoke(pause);
    }
}
