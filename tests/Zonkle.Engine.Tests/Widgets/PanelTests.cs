/*
 * Checks how panels sort their widgets into draw calls and share out the render queues, and how
 * they pass on fading and clipping. AddPanel builds a panel with one sprite for each depth given,
 * and AssertOrder compares the queues of several panels. Further tests cover things drawn among
 * the widgets, anchors at different window sizes, and the memory that moving a finger allocates.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine.Tests.Widgets;

public sealed class PanelTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void Panels_get_ranges_by_depth_and_again_after_one_came_forward()
    {
        // The two widgets of depth 0 share a draw call and come first, then depth 1, then 2,
        // whatever the order they were added in. Hence three calls holding 2, 1 and 1 widgets.
        Panel dialog = AddPanel("Dialog", 5, 0, 0, 2, 1);
        Panel hud = AddPanel("Hud", 1, 3);
        Panel shade = AddPanel("Shade", 3, 0);
        Assert.Equal([3, 1, 1], ((Panel[])[dialog, hud, shade]).Select(p => p.DrawCalls.Count));
        Assert.Equal([2, 1, 1], dialog.DrawCalls.Select(call => call.Widgets.Count));
        // The order follows the depths 1, 3 and 5, not the order in which the panels were made.
        // Bringing one forward then puts it last and keeps the other two as they were.
        AssertOrder(hud, shade, dialog);

        _content.Host.Service<PanelStack>().BringForward(hud.Node);
        AssertOrder(shade, dialog, hud);
        _content.Host.Service<PanelStack>().BringForward(shade.Node);
        AssertOrder(dialog, hud, shade);
    }

    [Fact]
    public void A_character_stands_between_two_widgets_of_a_panel()
    {
        Panel panel = AddPanel("Dialog", 0, 1, 2);
        SpriteRenderer character = _content.Host.Scenes.Create("Character", panel.Node).Add<SpriteRenderer>();
        character.Node.LocalPosition = new Vector3(0, 0, -0.1f);
        // Sharing the first widget's queue places the character in front of the panel's start and
        // before the second draw call; this must still hold after frames have run.
        character.Queue = panel.DrawCalls[0].Widgets[0].Queue;
        _content.Run(0.1f);

        Assert.True(character.Queue > panel.StartingQueue);
        Assert.Equal(panel.DrawCalls[0].Queue, character.Queue);
        Assert.True(panel.DrawCalls[1].Queue > character.Queue);
    }

    [Fact]
    public void Who_follows_a_widget_keeps_his_place_when_a_panel_below_goes()
    {
        Panel speech = AddPanel("Speech", 0, 0, 1, 2);
        Panel dialog = AddPanel("Dialog", 1, 0, 1);
        Follower character = _content.Host.Scenes.Create("Character", dialog.Node).Add<Follower>(f => f.Widget = dialog.DrawCalls[0].Widgets[0]);
        _content.Run(0.1f);

        _content.Host.Destroy(speech.Node);
        // Just one frame runs after the lower panel is gone. The follower copies the queue in
        // OnBeforeDraw, so the value must already be up to date there, not a frame later.
        _content.Host.RunFrame(1f / 60f);
        _content.Host.Draw();
        Assert.Equal(dialog.DrawCalls[0].Queue, character.Queue);
    }

    [Fact]
    public void What_lies_on_a_widget_goes_with_its_depth()
    {
        Panel panel = AddPanel("Dialog", 0, 1, 2);
        // The second draw call holds the widget of depth 2. The label is given no depth of its
        // own, yet it joins that call, right after the widget it hangs on.
        Node upper = panel.DrawCalls[1].Widgets[0].Node;
        Label label = _content.Host.Scenes.Create("Label", upper).Add<Label>();
        _content.Run(0.1f);
        Assert.Equal([upper.Get<SpriteWidget>()!, label], panel.DrawCalls[1].Widgets);
    }

    [Fact]
    public void A_panel_fades_and_cuts_what_it_holds_until_that_leaves()
    {
        Panel outer = AddPanel("Outer", 0, 0);
        outer.Alpha = 0.5f;
        outer.ClipSize = new Vector2(4, 4);
        Panel inner = AddPanel("Inner", 0, 0);
        inner.Alpha = 0.5f;
        inner.ClipSize = new Vector2(10, 2);
        inner.Node.SetParent(outer.Node);
        _content.Run(0.1f);

        Renderer widget = inner.DrawCalls[0].Widgets[0];
        // The alphas multiply, 0.5 * 0.5 = 0.25, and the clips are cut with each other: (4, 4) and
        // (10, 2) leave (4, 2).
        Assert.Equal(0.25f, widget.GroupAlpha);
        Assert.Equal(new Vector2(4, 2), widget.Clip!.Value.Size);
        Assert.True(inner.StartingQueue > outer.DrawCalls[0].Queue);

        // Outside its panels the widget must lose both the fading and the clip, not keep the last
        // values it was given.
        widget.Node.SetParent(null);
        _content.Run(0.1f);
        Assert.Equal(1f, widget.GroupAlpha);
        Assert.Null(widget.Clip);
    }

    [Theory]
    [InlineData(1080, 1920, 5.625f, 10f)]
    [InlineData(2160, 1920, 11.25f, 10f)]
    [InlineData(540, 1200, 5.625f, 12.5f)]
    public void Anchors_hold_to_the_visible_corner_at_every_window_size(int width, int height, float x, float y)
    {
        var display = (SilentDisplay)_content.Host.Display;
        // The view is 20 units high, so 1080 by 1920 shows 11.25 by 20, with its corner at half of
        // each. At 540 by 1200 that height would give a width of only 9; MinWidth widens it to
        // 11.25, and the height grows to 11.25 * 1200 / 540 = 25.
        _content.Host.Scenes.Create("Camera").Add<Camera>(c => c.MinWidth = 11.25f);
        Node root = _content.Host.Scenes.Create("Hud");
        root.Add<UiRoot>();
        Node corner = _content.Host.Scenes.Create("Corner", root);
        corner.Add<Anchor>(a => (a.Point, a.Offset) = (AnchorPoint.TopRight, new Vector2(-96, -96)));

        (display.Width, display.Height) = (width, height);
        _content.Run(0.1f);
        // The offset of -96 pixels is one unit inwards from the corner.
        Assert.Equal(x - 1f, corner.Position.X, 3);
        Assert.Equal(y - 1f, corner.Position.Y, 3);
    }

    [Fact]
    public void A_frame_allocates_nothing()
    {
        _content.Host.Scenes.Create("Camera").Add<Camera>();
        for (int i = 0; i < 5; i++) AddPanel($"Panel {i}", i % 3, 0, 1, 1, 2);
        var finger = new Finger(_content);
        finger.Down(0, 0);
        // Half a second of frames comes first, so that what is allocated once at the start is not
        // measured.
        _content.Run(0.5f);

        // The runtime itself may allocate something once, when it compiles a method anew.
        Assert.Contains(0, Enumerable.Range(0, 3).Select(_ => AllocatedWhileMoving()));

        long AllocatedWhileMoving()
        {
            // Counts this thread's allocations only. One round of the three without any is enough
            // to pass.
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < 60; i++) finger.Move(i * 0.01f, 0);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>
    /// Takes the panels from back to front and demands that each starts after the last draw call of
    /// the one before. A panel without widgets has no last call and would fail at the index below.
    /// </summary>
    private static void AssertOrder(params Panel[] panels)
    {
        int last = Renderer.DefaultQueue - 1;
        foreach (Panel panel in panels)
        {
            Assert.True(panel.StartingQueue > last, $"{panel.Node.Name} starts at {panel.StartingQueue}, after {last}.");
            last = panel.DrawCalls[^1].Queue;
        }
    }

    private Panel AddPanel(string name, int depth, params int[] widgetDepths)
    {
        Node node = _content.Host.Scenes.Create(name);
        Panel panel = node.Add<Panel>(p => p.Depth = depth);
        foreach (int widgetDepth in widgetDepths)
            _content.Host.Scenes.Create("Widget", node).Add<SpriteWidget>(w => (w.Sprite, w.Depth) = ("box", widgetDepth));
        return panel;
    }

    /// <summary>
    /// Widget has to be set while the component is added, since OnBeforeDraw reads it without a
    /// test for null.
    /// </summary>
    private sealed class Follower : Component
    {
        public Renderer Widget = null!;

        public int Queue { get; private set; }

        public override void OnBeforeDraw() => Queue = Widget.Queue;
    }
}
