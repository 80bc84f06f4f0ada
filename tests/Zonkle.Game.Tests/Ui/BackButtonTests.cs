/*
 * Sends back presses to buttons of differing priority on bare nodes and records through Clicked
 * which of them were reached. A press goes to the active buttons of the highest priority together.
 * Buttons that are inactive or destroyed no longer count, so the next lower priority takes over.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Tests.Ui;

public sealed class BackButtonTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_back_key_goes_to_the_highest_priority()
    {
        var device = new TestDevice();
        Platform.Use(device);
        var pressed = new List<string>();
        Add("map", 0).exitApplication = true;
        Node dialog = Add("dialog", 5).Node;
        Add("twin", 5);

        _game.PressBack();
        // One press reaches both buttons of priority 5, in the order of their creation, and not
        // the map at 0.
        Assert.Equal(["dialog", "twin"], pressed);
        ZonkleUtil.Instance.ignoreAllEvents = true;
        _game.PressBack();
        ZonkleUtil.Instance.ignoreAllEvents = false;
        dialog.SetActive(false);
        _game.PressBack();
        Assert.Equal(["dialog", "twin", "twin"], pressed);
        _game.Host.Destroy(_game.Host.Scenes.Find("twin"));
        // Time must run for the destruction to take effect; the dialog is inactive already, so the
        // map's 0 is what remains.
        _game.Run(0.1f);
        Assert.Equal(0, BackButton.topPriority);
        _game.PressBack();
        Assert.Equal(1, device.Minimized);

        var map = _game.Host.Scenes.Find("map")!.Require<BackButton>();
        // The answer "no" must not minimise: of the two counted below, one came from the key and
        // one from the accepted alert.
        map.QuitAppDialogResult("no");
        map.ShowQuitApplicationDialog();
        AlertQueue.Instance.Accept(Assert.Single(AlertQueue.Instance.Open));
        _game.Run(0.1f);
        Assert.Equal(2, device.Minimized);

        BackButton Add(string name, int priority)
        {
            var button = _game.Host.Scenes.Create(name).Add<BackButton>(made => made.priority = priority);
            button.Clicked += () => pressed.Add(name);
            return button;
        }
    }

    [Fact]
    public void A_dialog_that_the_back_key_closes_keeps_the_press_from_the_screen_beneath()
    {
        int screen = 0;
        var dialog = _game.Host.Scenes.Create("dialog").Add<BackButton>(static made => made.priority = 5);
        // The handler switches off its own button during the press, yet the screen may hear only
        // the next one.
        dialog.Clicked += () => dialog.Node.SetActive(false);
        _game.Host.Scenes.Create("screen").Add<BackButton>().Clicked += () => screen++;
        foreach (int expected in (int[])[0, 1])
        {
            _game.PressBack();
            Assert.Equal(expected, screen);
        }
    }
}
