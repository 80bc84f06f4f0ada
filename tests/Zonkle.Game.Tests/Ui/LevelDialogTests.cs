/*
 * Drives the intro and the pause menu of level001 by calling their button handlers directly, then
 * runs game time and reads the outcome from the managers and the scene tree. Both tests press a
 * second button right after the first, and only the first may count. What a dialog borrows or
 * changes, such as the rider or the time scale, has to be restored when it goes.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.App;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Platform;
using Zonkle.Game.Presentation;
using Zonkle.Game.Save;
using Zonkle.Game.Ui;

namespace Zonkle.Game.Tests.Ui;

/// <summary>The dialogs that a player meets in a level, from "Play" to the result.</summary>
public sealed class LevelDialogTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_master_stands_in_the_intro_and_returns_to_the_cannon()
    {
        game.Load("level001", withIntro: true);
        game.Run(0.2f);
        ShooterCharacter rider = Managers.objectRegistry.primaryShooter.Node.Require<ShooterCharacter>();
        GUIIntroDialog intro = Open<GUIIntroDialog>();
        Assert.Equal(intro.Node.Require<DialogCharacter>().characterPlaceholder, rider.characterRoot.Parent);
        Assert.Equal(1f, rider.characterRoot.LocalScale.Y);
        Assert.Equal("1 · Thin Ice", intro.levelNameText.Text);
        // In the dialog the rider is drawn in the queue of the target widget; the -1 further down
        // shows that this has been undone.
        Assert.Equal(intro.Node.Require<DialogCharacter>().targetWidget.Queue, rider.GetCharacterAnimation()!.GetRenderQueue());

        intro.OnPlayButtonRelease();
        // Play has been pressed already, so this must change nothing: the scene stays level001 and
        // the cannon can shoot.
        intro.OnCloseButtonRelease();
        game.Run(4f);
        Assert.Equal(Managers.objectRegistry.primaryShooter.masterSeat, rider.characterRoot.Parent);
        Assert.Equal(-1, rider.GetCharacterAnimation()!.GetRenderQueue());
        Assert.Equal("level001", game.Host.Scenes.CurrentName);
        Assert.True(Managers.boardManager.canShoot);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_paused_level_goes_on_and_can_be_paused_again()
    {
        game.Load("level001");
        game.Run(4f);
        // The second round shows that the first left nothing behind that prevents a pause.
        for (int i = 0; i < 2; i++)
        {
            Managers.boardManager.OnBackButtonClicked();
            game.Run(0.5f);
            GUIInLevelPauseMenuDialog menu = Open<GUIInLevelPauseMenuDialog>();
            Assert.Equal(0f, game.Host.Clock.TimeScale);
            menu.OnResumeButtonRelease();
            // Comes too late after Resume; the level must go on.
            menu.OnHomeButtonRelease();
            game.Run(0.2f);
            Assert.Equal(1f, game.Host.Clock.TimeScale);
            Assert.Null(menu.Alive());
        }
        Assert.True(Managers.boardManager.canShoot);
        Assert.True(Managers.objectRegistry.touchTarget.Node.Require<Engine.Input.TapGesture>().Enabled);
    }

    private T Open<T>() where T : Component => game.Host.Scenes.FindComponent<T>()!;
}
