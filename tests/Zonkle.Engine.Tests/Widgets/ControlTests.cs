/*
 * Plays a finger and a mouse on a small dialog of widgets and checks what they show and report.
 * The constructor writes the scene as JSON, loads it and runs a few frames, so each test begins
 * with a button, a check box and a scrolling list in place. All three report to one ClickCounter
 * on the dialog, whose count tells whether a touch got through. Finger positions are world units,
 * while the scene's sizes and positions are interface pixels, 96 to a unit.
 */
using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine.Tests.Widgets;

/// <summary>
/// The scene file names this class and its Count method in text, as "#dialog:ClickCounter.Count",
/// so renaming either here breaks the actions there.
/// </summary>
public sealed class ClickCounter : Component
{
    public int Clicks { get; private set; }

    public void Count() => Clicks++;
}

public sealed class ControlTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly Finger _finger;
    private readonly ClickCounter _counter;

    public ControlTests()
    {
        // The file has to be written before LoadNow. The list shows 300 of a length of 900, so its
        // offset ends at 600, and the row of 280 nearly fills the window.
        _content.Write("scenes/test.json", """
            { "objects": [
              { "name": "Camera", "components": { "Camera": {} } },
              { "name": "Dialog", "id": "dialog", "components": { "UiRoot": {}, "Panel": {}, "ClickCounter": {} },
                "children": [
                  { "name": "Button", "components": {
                      "SpriteWidget": { "sprite": "face", "size": [192, 96] },
                      "Button": { "pressedSprite": "down", "disabledSprite": "off", "content": "./Face", "onClick": ["#dialog:ClickCounter.Count"] } },
                    "children": [ { "name": "Face", "components": { "Label": { "text": "Go", "depth": 1 } } } ] },
                  { "name": "Check", "position": [0, 300, 0], "components": {
                      "SpriteWidget": { "sprite": "box", "size": [96, 96] },
                      "CheckBox": { "isOn": true, "onLook": "./Tick", "onChange": ["#dialog:ClickCounter.Count"] } },
                    "children": [ { "name": "Tick" } ] },
                  { "name": "List", "position": [0, -400, 0], "components": {
                      "Panel": { "clipSize": [400, 300] }, "ScrollView": { "content": "./Rows", "length": 900 } },
                    "children": [ { "name": "Rows", "children": [
                      { "name": "Row", "components": { "SpriteWidget": { "sprite": "row", "size": [380, 280] }, "Button": { "onClick": ["#dialog:ClickCounter.Count"] } } } ] } ] }
                ] }
            ] }
            """);
        _content.Host.Scenes.LoadNow("test");
        _content.Host.Service<TouchRouter>();
        _content.Run(0.05f);
        _counter = _content.Host.Scenes.FindComponent<ClickCounter>()!;
        _finger = new Finger(_content);
    }

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_button_gives_while_pressed_and_clicks_when_let_go_over_it()
    {
        Button button = Find<Button>("Button");
        int added = 0;
        Action handler = () => added++;
        button.Clicked += handler;
        var picture = button.Node.Require<SpriteWidget>();

        // The button is 192 by 96 pixels, so it reaches 1 unit to the left and right: 0.5 is on
        // it, while 3 and 4 used below are off it.
        _finger.Down(0.5f, 0);
        _content.Run(0.3f);
        Assert.Equal("down", picture.Sprite);
        Assert.True(picture.Scale.X < 0.99f);
        Assert.Equal(button.PressedShift.Y, button.Content!.LocalPosition.Y);
        Assert.Equal(0, _counter.Clicks);
        _finger.Up();
        // One click reaches both listeners, the action named in the scene and the handler added in
        // code, during Up itself.
        Assert.Equal((1, 1), (_counter.Clicks, added));
        Assert.Equal("face", picture.Sprite);
        _finger.Hover(0, 0);
        _content.Run(2f);
        // The mouse is still over the button, which keeps its scale changed however long one
        // waits; when the mouse leaves, the scale has to return to exactly 1.
        Assert.NotEqual(Vector3.One, picture.Scale);
        _finger.Hover(4, 4);
        _content.Run(2f);
        Assert.Equal(Vector3.One, picture.Scale);
        Assert.Equal(Vector3.Zero, button.Content!.LocalPosition);

        button.Clicked -= handler;
        _finger.Tap(0, 0);
        // The handler has been removed, so only the action from the scene counts this tap.
        Assert.Equal((2, 1), (_counter.Clicks, added));

        _finger.Down(0, 0);
        // Leaving the button with the finger still down ends the pressed look, and letting go out
        // there is no click.
        _finger.Move(3, 0);
        Assert.Equal("face", picture.Sprite);
        _finger.Up();
        Assert.Equal(2, _counter.Clicks);
    }

    [Fact]
    public void A_button_whose_picture_was_changed_keeps_it_when_the_mouse_has_passed()
    {
        var picture = Find<Button>("Button").Node.Require<SpriteWidget>();
        _finger.Hover(0, 0);
        // Changed while the mouse is over the button. Neither leaving nor a later press may bring
        // back "face", the picture from the scene.
        picture.Sprite = "chosen";
        _finger.Hover(4, 4);
        Assert.Equal("chosen", picture.Sprite);
        _finger.Down(0, 0);
        Assert.Equal("down", picture.Sprite);
        _finger.Up();
        Assert.Equal("chosen", picture.Sprite);
    }

    [Fact]
    public void A_button_that_is_off_stays_visible_and_covers_what_lies_below()
    {
        Button button = Find<Button>("Button");
        button.Interactable = false;
        int below = 0;
        Node board = _content.Host.Scenes.Create("Board");
        // The board lies below the dialog and takes touches anywhere. The tap at (4, 4) proves
        // that it listens; without that the zero for the covered spot would mean nothing.
        board.Add<InputBlocker>();
        board.Add<TouchItem>().Pressed += () => below++;

        _finger.Tap(0, 0);
        Assert.Equal("off", button.Node.Require<SpriteWidget>().Sprite);
        Assert.Equal((0, 0), (_counter.Clicks, below));
        _finger.Tap(4, 4);
        Assert.Equal(1, below);
    }

    [Fact]
    public void One_switch_silences_all_widgets()
    {
        _content.Host.Service<TouchRouter>().WidgetsAnswer = false;
        _finger.Tap(0, 0);
        Assert.Equal(0, _counter.Clicks);
        _content.Host.Service<TouchRouter>().WidgetsAnswer = true;
        _finger.Tap(0, 0);
        Assert.Equal(1, _counter.Clicks);
    }

    [Fact]
    public void A_check_box_tells_of_clicks_and_can_be_set_silently()
    {
        CheckBox box = Find<CheckBox>("Check");
        // Loading a box with isOn set to true is no change, so nothing has been counted yet.
        Assert.Equal(0, _counter.Clicks);
        Assert.True(box.OnLook!.ActiveSelf);

        _finger.Tap(0, 300f / 96f);
        Assert.False(box.IsOn);
        Assert.False(box.OnLook!.ActiveSelf);
        // The tick follows the new state but the count stays at 1, while assigning IsOn below does
        // report and makes it 2.
        box.SetSilently(true);
        Assert.Equal((1, true), (_counter.Clicks, box.OnLook!.ActiveSelf));
        box.IsOn = false;
        Assert.Equal(2, _counter.Clicks);
    }

    [Fact]
    public void Dragging_a_row_scrolls_its_list_instead_of_clicking()
    {
        ScrollView list = Find<ScrollView>("List");
        float y = -400f / 96f;
        // A plain tap on the row counts, so the unchanged count after the drag is due to the drag.
        _finger.Tap(0, y);
        Assert.Equal(1, _counter.Clicks);

        _finger.Down(0, y);
        // Ten moves of 0.1 make one unit, which is 96 pixels of scrolling.
        for (int i = 1; i <= 10; i++) _finger.Move(0, y + i * 0.1f);
        _content.Run(0.2f);
        Assert.Equal(96f, list.Offset, 0.5f);
        _finger.Up();
        Assert.Equal(1, _counter.Clicks);

        // Half of the row is scrolled out of the window: there is nothing to click there any more.
        list.ScrollTo(150f);
        _content.Run(0.1f);
        // 1.8 units are 172.8 pixels above the list's centre. The row, moved up by 150, spans 10
        // to 290 and lies there, but the window ends at 150.
        _finger.Tap(0, y + 1.8f);
        Assert.Equal(1, _counter.Clicks);

        list.ScrollTo(5000f);
        // A call past the end is held at 900 - 300 = 600. A finger may pull the list beyond that,
        // but it comes back to the same 600 once released.
        Assert.Equal(600f, list.Offset);
        _finger.Down(0, y);
        for (int i = 1; i <= 10; i++) _finger.Move(0, y + i * 0.2f);
        Assert.True(list.Offset > 600f);
        _finger.Up();
        _content.Run(2f);
        Assert.Equal(600f, list.Offset);
    }

    [Fact]
    public void The_wheel_scrolls_the_list_under_the_mouse_unless_something_lies_in_front()
    {
        ScrollView list = Find<ScrollView>("List");
        // On a touch screen a finger may come before the mouse.
        new Finger(_content, 1).Tap(4, 4);
        _finger.Hover(0, -400f / 96f);
        _content.Host.Service<InputState>().Scroll(-1f);
        _content.Run(3f);
        // One notch of the wheel moves the list by about 160 pixels; the 3 s let the movement run
        // out.
        Assert.Equal(160f, list.Offset, 8f);

        Node blocker = _content.Host.Scenes.Create("Blocker");
        // The deeper number puts this panel in front of the dialog, and a few frames run before
        // the wheel is used again.
        blocker.Add<Panel>(p => p.Depth = 9);
        blocker.Add<InputBlocker>();
        _content.Run(0.1f);
        // By now the earlier scrolling has come to rest, so the offset can be compared exactly
        // afterwards.
        float offset = list.Offset;
        _content.Host.Service<InputState>().Scroll(-1f);
        _content.Run(3f);
        Assert.Equal(offset, list.Offset);
    }

    [Fact]
    public void A_text_field_listens_from_a_click_on_it_to_one_elsewhere()
    {
        Node node = _content.Host.Scenes.Create("Field", _content.Host.Scenes.Find("Dialog"));
        node.LocalPosition = new Vector3(0, 600, 0);
        node.Add<SpriteWidget>(w => (w.Sprite, w.Size) = ("field", new Vector2(400, 80)));
        Label label = node.Add<Label>();
        var field = node.Add<TextField>(f => (f.Label, f.LongestText) = (label, 3));
        var changes = new List<string>();
        field.Changed += changes.Add;
        _content.Run(0.05f);

        // Typed before the tap, so it must not arrive, and neither must the "f" typed after the
        // tap elsewhere.
        Type("a");
        _finger.Tap(0, 600f / 96f);
        Type("bçd");
        // The field is full at three letters, so "e" is refused and the two backspaces turn "bçd"
        // into "b".
        Type("e\b\b");
        _finger.Tap(4, 4);
        Type("f");
        Assert.Equal(["bçd", "b"], changes);
        Assert.Equal("b", label.Text);

        void Type(string letters)
        {
            // The letters are all handed over before one frame runs, which is why the field
            // reports one change for a whole call.
            foreach (char letter in letters) _content.Host.Service<InputState>().Type(letter);
            _content.Run(1f / 60f);
        }
    }

    [Theory]
    [InlineData(0, 0.37f, 0.37f)]
    [InlineData(5, 0.59f, 0.4f)]
    [InlineData(5, 0.6f, 0.6f)]
    [InlineData(0, 3f, 1f)]
    public void A_bar_shows_its_value_or_whole_steps(int steps, float value, float shown)
    {
        Node node = _content.Host.Scenes.Create("Bar");
        var picture = node.Add<SpriteWidget>(w => w.Sprite = "bar");
        // With steps the value is rounded down to a whole one: 0.59 of 5 is 2.95, so 2 are shown,
        // or 0.4. Without steps the value is shown as it is, and 3 is cut to 1.
        node.Add<ProgressBar>(b => (b.Steps, b.Value) = (steps, value));
        Assert.Equal(shown, picture.Fill, 4);
    }

    /// <summary>
    /// Looks directly below the dialog by name; a missing node or component makes the test fail
    /// here.
    /// </summary>
    private T Find<T>(string name) where T : Component => _content.Host.Scenes.Find($"Dialog/{name}")!.Require<T>();
}
