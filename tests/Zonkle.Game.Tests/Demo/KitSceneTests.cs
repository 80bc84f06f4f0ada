/*
 * Loads the kit scene, makes each template of the kit folder in it, and checks that a dialog in
 * front keeps touches from the button behind. Clicks are fed in as pointer states, so they take
 * the way through the touch routing and don't call the button directly.
 */
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Tests.Demo;

public sealed class KitSceneTests
{
    [Fact]
    public void Every_piece_of_the_kit_can_be_made_and_shown()
    {
        using var game = new TestGame();
        game.Load("kit");
        Node kit = game.Host.Scenes.Find("Kit")!;
        foreach (string file in Directory.GetFiles(Path.Combine(game.Host.Content.Folder, "templates", "kit")))
            game.Host.Content.GetTemplate("kit/" + Path.GetFileNameWithoutExtension(file)).Instantiate(kit);
        game.Run(0.5f);
        // Stricter than a look at Problems: even a plain log entry fails here.
        Assert.Empty(game.Written);
    }

    [Fact]
    public void A_dialog_in_front_takes_all_touches_until_it_is_gone()
    {
        using var game = new TestGame();
        game.Load("kit");
        game.Run(0.1f);
        Button play = game.Host.Scenes.Find("Kit/Play")!.Require<Button>();
        int clicks = 0;
        play.Clicked += () => clicks++;

        Node dialog = game.Host.Content.GetTemplate("kit/dialog").Instantiate();
        game.Host.Service<PanelStack>().BringForward(dialog);
        game.Run(0.1f);
        Click();
        Assert.Equal(0, clicks);

        game.Host.Destroy(dialog);
        game.Run(0.5f);
        // The same point now counts a click, which proves that the first one was stopped by the
        // dialog and had not simply missed the button.
        Click();
        Assert.Equal(1, clicks);

        void Click()
        {
            var input = game.Host.Service<InputState>();
            // Press and release are both set before a frame runs, so even so short a click must be
            // noticed.
            input.SetPointer(0, new(165f, 1800f), true);
            input.SetPointer(0, new(165f, 1800f), false);
            game.Run(0.1f);
        }
    }
}
