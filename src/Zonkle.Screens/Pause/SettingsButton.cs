/*
 * Subscribes once at start, but looks up the board manager only at each press.
 */
using Zonkle.Engine.Input;
using Zonkle.Game.Board;

namespace Zonkle.Screens.Pause;

/// <summary>Opens the pause menu.</summary>
public sealed class SettingsButton : Component
{
    public override void OnStart() => Node.Require<TouchItem>().Pressed += () => Managers.boardManager.ShowPauseMenuDialog();
}
