/*
 * Starts from a ready board-test scene and checks that a reset button reloads it and that an
 * activated jump leads to level002. xUnit makes a new instance for each test, so the constructor
 * gives each its own game and Dispose ends it.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Game.Ui;

namespace Zonkle.Game.Tests.Ui;

/// <summary>What a scene can hold to lead to another one, or to itself.</summary>
public sealed class SceneJumpTests : IDisposable
{
    private readonly TestGame game = new();

    public SceneJumpTests()
    {
        game.Load("board-test");
        game.RunUntilReady();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_reset_button_begins_the_scene_anew()
    {
        BoardManager before = Managers.boardManager;
        Node button = game.Host.Scenes.Create("Reset");
        button.Add<TouchItem>();
        button.Add<ResetButton>();
        button.Require<TouchItem>().Click();
        game.Run(2f);
        Assert.Equal("board-test", game.Host.Scenes.CurrentName);
        // The scene name is the same before and after, so it is the different board that proves
        // the reload.
        Assert.NotSame(before, Managers.boardManager);
    }

    [Fact]
    public void A_jump_loads_its_level_while_the_board_behind_it_crawls()
    {
        Node jump = game.Host.Scenes.Create("Jump");
        // Switched off before the component is added, so that the jump waits for SetActive(true).
        jump.SetActive(false);
        jump.Add<SelectLevelWhenActive>(item => item.levelToActivate = "level002");
        game.Run(1f);
        Assert.Equal("board-test", game.Host.Scenes.CurrentName);

        jump.SetActive(true);
        // No time has run since the activation: slowdown and text are due at once, the new scene
        // only later.
        Assert.Equal(0.1f, Managers.physLibManager.timeStepModifier);
        Assert.Contains(game.Host.Scenes.FindComponents<GameTextController>(), text => text.Node.Require<TextRenderer>().Text.EndsWith(" level002"));
        game.Run(2f);
        Assert.Equal("level002", game.Host.Scenes.CurrentName);
    }
}
