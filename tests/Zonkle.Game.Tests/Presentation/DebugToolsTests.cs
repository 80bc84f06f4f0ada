/*
 * Drives the debug tools as a user would: through the buttons of the menu, through preferences and
 * by letting frames pass. The menu test finds its buttons by their text, so a label is part of
 * what is checked, including the mark that shows whether a preference is on. The two displays are
 * tested on a board, first switched off and then switched on by their preference.
 */
using System.Diagnostics;
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Save;
using Zonkle.Screens;

namespace Zonkle.Game.Tests.Presentation;

public sealed class DebugToolsTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_menu_toggles_preferences_and_starts_over()
    {
        _game.Load("debug-menu");
        _game.Run(0.1f);
        // Kept to check at the end that closing the menu puts its button back in the same place.
        Vector3 place = Button("Menu").Position;
        Press("Menu");
        Assert.DoesNotContain(Texts(), text => text.StartsWith(Preferences.autoCompleteTransactions));
        Assert.Contains("Select Level", Texts());

        Press("Show framerate [ ]");
        Assert.True(Preferences.GetPreference(Preferences.showFramerate));
        // The balance is changed before the data is deleted. Otherwise the 10 coins expected below
        // could simply be the untouched starting amount.
        PersistedDataManager.instance.RecordCoinData(99);
        Press("Show framerate [x]");
        Press("Delete save data");
        Assert.Equal(10, PersistedDataManager.instance.GetCoinBalance());

        Press("Back");
        _game.Run(0.1f);
        Assert.Equal(["Menu"], Texts());
        Assert.Equal(place, Button("Menu").Position);
    }

    [Fact]
    public void The_frame_rate_is_measured_and_shown_while_wanted()
    {
        _game.Load("board-test");
        _game.Run(0.1f);
        FramerateDisplay display = _game.Host.Scenes.FindComponent<FramerateDisplay>(includeInactive: true)!;
        Assert.False(display.Node.ActiveInTree);

        long now = 0;
        // Each reading moves this clock on by a thirtieth of a second, so the average comes to 30
        // however fast the test itself runs.
        Managers.framerateManager.Watch = () => now += Stopwatch.Frequency / 30;
        Preferences.SetPreference(Preferences.showFramerate, true);
        _game.Run(1f);
        Assert.Equal(30f, Managers.framerateManager.averageFramerate, 0.01f);
        Assert.Equal("30", display.text.Text);
        Assert.Equal(display.thresholds[1].Color, display.Node.Require<SpriteRenderer>().Color);

        Preferences.SetPreference(Preferences.showFramerate, false);
        // No frame runs between the change and this check, so the display has to react to the
        // preference at once.
        Assert.False(display.Node.ActiveInTree);
    }

    [Fact]
    public void The_debug_text_appears_within_a_second_of_being_switched_on()
    {
        _game.Load("board-test");
        DebugDisplay display = _game.Host.Scenes.FindComponent<DebugDisplay>()!;
        display.StatusText += () => "all is well";
        TextRenderer text = display.Node.Require<TextRenderer>();
        _game.Run(1f);
        Assert.False(text.Visible);

        Preferences.SetPreference(Preferences.showDebugDisplay, true);
        // A little more than the second the text may take to appear. The same wait with the
        // preference off has shown nothing.
        _game.Run(1.1f);
        Assert.True(text.Visible);
        Assert.Contains("all is well\n", text.Text);
        Assert.Contains("Heap Size: ", text.Text);
    }

    /// <summary>
    /// Looked up anew at each use, because a press can replace the items or their texts.
    /// </summary>
    private static List<TouchItem> Menu => Managers.debugMenuManager.Node.GetAllBelow<TouchItem>();

    private static List<string> Texts() => [.. Menu.Select(TextOf)];

    /// <summary>
    /// Single throws unless exactly one item bears the text. Pressing "Show framerate [x]"
    /// therefore also proves that the mark was set.
    /// </summary>
    private static Node Button(string text) => Menu.Single(item => TextOf(item) == text).Node;

    private static string TextOf(TouchItem button) => button.Node.GetBelow<TextRenderer>()!.Text;

    private static void Press(string text)
    {
        TouchItem button = Button(text).Require<TouchItem>();
        button.Press();
        button.Release();
    }
}
