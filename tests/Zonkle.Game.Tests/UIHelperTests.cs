/*
 * Taps the board of a loaded level with the input blocker on and then off, and reads from the
 * board's state whether the touch came through.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Live;
using Zonkle.Progress;

namespace Zonkle.Game.Tests;

public sealed class UIHelperTests
{
    [Fact]
    public void The_input_blocker_keeps_touches_from_the_board_until_it_is_switched_off()
    {
        using var game = new TestGame();
        game.Load("level001");
        game.RunUntilReady();
        SharedManagers.uiHelper.SetFullscreenInputBlockerActive(true);
        // On twice, off once: the blocker is a switch and does not count its calls.
        SharedManagers.uiHelper.SetFullscreenInputBlockerActive(true);
        Tap();
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        SharedManagers.uiHelper.SetFullscreenInputBlockerActive(false);
        Tap();
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);

        void Tap()
        {
            game.Run(0.1f);
            game.Touch(Vector3.Zero, true);
            game.Touch(Vector3.Zero, false);
            game.Run(0.3f);
        }
    }
}
