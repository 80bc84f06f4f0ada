/*
 * Tests two components that replace the running scene: ResetButton, which loads the same scene
 * again when its node is clicked, and SelectLevelWhenActive, which loads a named level once its
 * node is active. Both tests start from a board that is ready to play and let time run after the
 * trigger, as the change is not immediate.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Screens;
using Zonkle.Screens.Pause;

namespace Zonkle.Game.Tests;

/// <summary>What a scene can hold to lead to another one, or to itself.</summary>
public sealed class SceneJumpTests : IDisposable
{
    private readonly TestGame _game = new();

    public SceneJumpTests()
    {
        _game.Load("board-test");
        _game.RunUntilReady();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_reset_button_begins_the_scene_anew()
    {
        BoardManager before = Managers.boardManager;
        Node button = _game.Host.Scenes.Create("Reset");
        button.Add<TouchItem>();
        button.Add<ResetButton>();
        button.Require<TouchItem>().Click();
        _game.Run(2f);
        Assert.Equal("board-test", _game.Host.Scenes.CurrentName);
        // The scene's name is the same before and after, so a different board manager is what
        // proves the reload.
        Assert.NotSame(before, Managers.boardManager);
    }

    [Fact]
    public void A_jump_loads_its_level_while_the_board_behind_it_crawls()
    {
        Node jump = _game.Host.Scenes.Create("Jump");
        // Switched off before the component is added, or the jump would begin at once.
        jump.SetActive(false);
        jump.Add<SelectLevelWhenActive>(item => item.levelToActivate = "level002");
        _game.Run(1f);
        Assert.Equal("board-test", _game.Host.Scenes.CurrentName);

        jump.SetActive(true);
        // Checked before a frame runs: slowing the board and showing the level's name belong to
        // the activation itself.
        Assert.Equal(0.1f, Managers.physLibManager.timeStepModifier);
        Assert.Contains(_game.Host.Scenes.FindComponents<GameTextController>(), text => text.Node.Require<TextRenderer>().Text.EndsWith(" level002"));
        _game.Run(2f);
        Assert.Equal("level002", _game.Host.Scenes.CurrentName);
    }
}
