/*
 * Takes callbacks for resume, replay and quit, and calls none.
 */
namespace Zonkle.Game.Ui;

/// <summary>The pause menu.</summary>
public sealed class GUIInLevelPauseMenuDialog : Component
{
    public void Activate(Action resumeCallback, Action replayCallback, Action quitCallback) { }
}
