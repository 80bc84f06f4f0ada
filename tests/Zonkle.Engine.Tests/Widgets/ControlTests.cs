using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine.Tests.Widgets;

public sealed class ClickCounter : Component
{
    public int Clicks { get; private set; }

    public void Count() => Clicks++;
}

public sealed class ControlTests : IDisposable
{
    private readonly TestContent content = new();
    private readonly Finger finger;
    private readonly ClickCounter counter;

    public ControlTests()
    {
        content.Write("scenes/test.json", """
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
        content.Host.Scenes.LoadNow("test");
        content.Host.Service<TouchRouter>();
        content.Run(0.05f);
        counter = content.Host.Scenes.FindComponent<ClickCounter>()!;
        finger = new Finger(content);
    }

    public void Dispose() => content.Dispose();

    [Fact]
    public void A_button_gives_while_pressed_and_clicks_when_let_go_over_it()
    {
        Button button = Find<Button>("Button");
        int added = 0;
        Action handler = () => added++;
        button.Clicked += handler;
        var picture = button.Node.Require<SpriteWidget>();

        finger.Down(0.5f, 0);
        content.Run(0.3f);
        Assert.Equal("down", picture.Sprite);
        Assert.True(picture.Scale.X < 0.99f);
        Assert.Equal(button.PressedShift.Y, button.Content!.LocalPosition.Y);
        Assert.Equal(0, counter.Clicks);
        finger.Up();
        Assert.Equal((1, 1), (counter.Clicks, added));
        Assert.Equal("face", picture.Sprite);
        finger.Hover(4, 4);
        content.Run(2f);
        Assert.Equal(Vector3.One, picture.Scale);
        Assert.Equal(Vector3.Zero, button.Content!.LocalPosition);

        button.Clicked -= handler;
        finger.Tap(0, 0);
        Assert.Equal((2, 1), (counter.Clicks, added));

        finger.Down(0, 0);
        finger.Move(3, 0);
        Assert.Equal("face", picture.Sprite);
        finger.Up();
        Assert.Equal(2, counter.Clicks);
    }

    [Fact]
    public void A_button_that_is_off_stays_visible_and_covers_what_lies_below()
    {
        Button button = Find<Button>("Button");
        button.Interactable = false;
        int below = 0;
        Node board = content.Host.Scenes.Create("Board");
        board.Add<InputBlocker>();
        board.Add<TouchItem>().Pressed += () => below++;

        finger.Tap(0, 0);
        Assert.Equal("off", button.Node.Require<SpriteWidget>().Sprite);
        Assert.Equal((0, 0), (counter.Clicks, below));
        finger.Tap(4, 4);
        Assert.Equal(1, below);
    }

    [Fact]
    public void One_switch_silences_all_widgets()
    {
        content.Host.Service<TouchRouter>().WidgetsAnswer = false;
        finger.Tap(0, 0);
        Assert.Equal(0, counter.Clicks);
        content.Host.Service<TouchRouter>().WidgetsAnswer = true;
        finger.Tap(0, 0);
        Assert.Equal(1, counter.Clicks);
    }

    [Fact]
    public void A_check_box_tells_of_clicks_and_can_be_set_silently()
    {
        CheckBox box = Find<CheckBox>("Check");
        Assert.Equal(0, counter.Clicks);
        Assert.True(box.OnLook!.ActiveSelf);

        finger.Tap(0, 300f / 96f);
        Assert.False(box.IsOn);
        Assert.False(box.OnLook!.ActiveSelf);
        box.SetSilently(true);
        Assert.Equal((1, true), (counter.Clicks, box.OnLook!.ActiveSelf));
        box.IsOn = false;
        Assert.Equal(2, counter.Clicks);
    }

    [Fact]
    public void Dragging_a_row_scrolls_its_list_instead_of_clicking()
    {
        ScrollView list = Find<ScrollView>("List");
        float y = -400f / 96f;
        finger.Tap(0, y);
        Assert.Equal(1, counter.Clicks);

        finger.Down(0, y);
        for (int i = 1; i <= 10; i++) finger.Move(0, y + i * 0.1f);
        content.Run(0.2f);
        Assert.Equal(96f, list.Offset, 0.5f);
        finger.Up();
        Assert.Equal(1, counter.Clicks);

        // Half of the row is scrolled out of the window: there is nothing to click there any more.
        list.ScrollTo(150f);
        content.Run(0.1f);
        finger.Tap(0, y + 1.8f);
        Assert.Equal(1, counter.Clicks);

        list.ScrollTo(5000f);
        Assert.Equal(600f, list.Offset);
        finger.Down(0, y);
        for (int i = 1; i <= 10; i++) finger.Move(0, y + i * 0.2f);
        Assert.True(list.Offset > 600f);
        finger.Up();
        content.Run(2f);
        Assert.Equal(600f, list.Offset);
    }

    [Fact]
    public void The_wheel_scrolls_the_list_under_the_mouse_unless_something_lies_in_front()
    {
        ScrollView list = Find<ScrollView>("List");
        finger.Hover(0, -400f / 96f);
        content.Host.Service<InputState>().Scroll(-1f);
        content.Run(3f);
        Assert.Equal(160f, list.Offset, 8f);

        Node blocker = content.Host.Scenes.Create("Blocker");
        blocker.Add<Panel>(p => p.Depth = 9);
        blocker.Add<InputBlocker>();
        content.Run(0.1f);
        float offset = list.Offset;
        content.Host.Service<InputState>().Scroll(-1f);
        content.Run(3f);
        Assert.Equal(offset, list.Offset);
    }

    [Fact]
    public void A_text_field_listens_from_a_click_on_it_to_one_elsewhere()
    {
        Node node = content.Host.Scenes.Create("Field", content.Host.Scenes.Find("Dialog"));
        node.LocalPosition = new Vector3(0, 600, 0);
        node.Add<SpriteWidget>(w => (w.Sprite, w.Size) = ("field", new Vector2(400, 80)));
        Label label = node.Add<Label>();
        var field = node.Add<TextField>(f => (f.Label, f.LongestText) = (label, 3));
        var changes = new List<string>();
        field.Changed += changes.Add;
        content.Run(0.05f);

        Type("a");
        finger.Tap(0, 600f / 96f);
        Type("bçd");
        Type("e\b\b");
        finger.Tap(4, 4);
        Type("f");
        Assert.Equal(["bçd", "b"], changes);
        Assert.Equal("b", label.Text);

        void Type(string letters)
        {
            foreach (char letter in letters) content.Host.Service<InputState>().Type(letter);
            content.Run(1f / 60f);
        }
    }

    [Theory]
    [InlineData(0, 0.37f, 0.37f)]
    [InlineData(5, 0.59f, 0.4f)]
    [InlineData(5, 0.6f, 0.6f)]
    [InlineData(0, 3f, 1f)]
    public void A_bar_shows_its_value_or_whole_steps(int steps, float value, float shown)
    {
        Node node = content.Host.Scenes.Create("Bar");
        var picture = node.Add<SpriteWidget>(w => w.Sprite = "bar");
        node.Add<ProgressBar>(b => (b.Steps, b.Value) = (steps, value));
        Assert.Equal(shown, picture.Fill, 4);
    }

    private T Find<T>(string name) where T : Component => content.Host.Scenes.Find($"Dialog/{name}")!.Require<T>();
}
