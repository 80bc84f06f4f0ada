/*
 * Turns the tree of panels into one running order of queue numbers, and hands group alpha and clip
 * down to the renderers below them. Arrange first takes back what it gave out last time, then
 * finds the outermost panels, has Gather fill each panel's Widgets and Inner lists, and only then
 * has Number walk those lists by depth. RunFrame starts this in the layout stage, BringForward
 * after changing depths, and ArrangeChanges after a panel was added or removed.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>Gives panels their ranges of queue numbers, by depth and without overlap, anew before each frame is drawn.</summary>
public sealed class PanelStack : IFrameService
{
    private readonly List<Panel> _panels = [];
    private readonly List<Panel> _outer = [];
    private readonly List<Renderer> _grouped = [];
    private bool _hasChanged;

    public FrameStage Stage => FrameStage.Layout;

    public void Attach(EngineHost host) { }

    public void RunFrame()
    {
        // After the last panel has gone, one more pass must still reset the renderers in _grouped;
        // it empties that list, so later frames skip the work.
        if (_panels.Count > 0 || _grouped.Count > 0) Arrange();
    }

    /// <summary>Puts every panel of a tree in front of all others; both keep their order among themselves.</summary>
    public void BringForward(Node tree)
    {
        int highest = int.MinValue;
        int lowest = int.MaxValue;
        foreach (Panel panel in _panels)
        {
            if (IsBelow(panel.Node, tree)) lowest = Math.Min(lowest, panel.Depth);
            else highest = Math.Max(highest, panel.Depth);
        }
        // The tree is in front already, or one side has no panel and left its start value
        // untouched.
        if (highest < lowest) return;
        // One shift for the whole tree keeps its inner order: with others up to 5 and the tree at
        // 2 and 4, both gain 4 and end at 6 and 8.
        foreach (Panel panel in _panels)
            if (IsBelow(panel.Node, tree)) panel.Depth += highest + 1 - lowest;
        Arrange();
    }

    internal void Add(Panel panel)
    {
        _panels.Add(panel);
        _hasChanged = true;
    }

    internal void Remove(Panel panel)
    {
        _panels.Remove(panel);
        _hasChanged = true;
    }

    /// <summary>
    /// Numbers the panels anew when one has come or gone, in time for things between two widgets to take over their
    /// numbers before they are drawn.
    /// </summary>
    internal void ArrangeChanges()
    {
        if (!_hasChanged) return;
        _hasChanged = false;
        Arrange();
    }

    internal void Arrange()
    {
        foreach (Renderer renderer in _grouped)
        {
            renderer.GroupAlpha = 1f;
            renderer.Clip = null;
        }
        _grouped.Clear();
        _outer.Clear();
        foreach (Panel panel in _panels)
            if (!HasPanelAbove(panel.Node)) _outer.Add(panel);
        foreach (Panel panel in _outer) Gather(panel, 1f, null);
        Number(_outer, Panel.FirstQueue);
    }

    private static int Number(List<Panel> level, int start)
    {
        Sort(level, static panel => panel.Depth);
        foreach (Panel panel in level)
        {
            start = panel.Number(start);
            // Inner panels are numbered from where their parent ended and before its next sibling,
            // so their depth counts only among panels of the same parent.
            start = Number(panel.Inner, start);
        }
        return start;
    }

    private void Gather(Panel panel, float alpha, Bounds? clip)
    {
        panel.Inner.Clear();
        panel.Widgets.Clear();
        if (panel.ClipArea is { } area) clip = clip is { } outside ? area.Common(outside) : area;
        Gather(panel.Node, panel, 0, alpha * panel.Alpha, clip);
        Sort(panel.Widgets, static widget => widget.Depth);
    }

    private void Gather(Node node, Panel panel, int depth, float alpha, Bounds? clip)
    {
        for (int i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not Renderer { IsRunning: true } renderer) continue;
            renderer.GroupAlpha = alpha;
            renderer.Clip = clip;
            _grouped.Add(renderer);
            if (renderer is not IWidget widget) continue;
            // Depths add up down the tree: a widget of 3 below one of 2 is sorted at 5. The sum is
            // passed by value, so sibling nodes don't change each other's, and an inner panel
            // starts again from 0.
            depth += widget.Depth;
            panel.Widgets.Add((renderer, depth));
        }
        for (int i = 0; i < node.Children.Count; i++)
        {
            Node child = node.Children[i];
            if (!child.ActiveInTree) continue;
            if (child.Get<Panel>() is { IsRunning: true } inner)
            {
                panel.Inner.Add(inner);
                Gather(inner, alpha, clip);
            }
            else
            {
                Gather(child, panel, depth, alpha, clip);
            }
        }
    }

    /// <summary>A stable sort that is quick when the order hardly changes from frame to frame, and allocates nothing.</summary>
    private static void Sort<T>(List<T> list, Func<T, int> key)
    {
        for (int i = 1; i < list.Count; i++)
        {
            T item = list[i];
            int own = key(item);
            int place = i;
            // Only a strictly greater key moves, which keeps equal ones in their order.
            for (; place > 0 && key(list[place - 1]) > own; place--) list[place] = list[place - 1];
            list[place] = item;
        }
    }

    private static bool HasPanelAbove(Node node)
    {
        // Begins at the parent, so that a panel doesn't find itself. Panels that aren't running
        // don't count, which can make one below them outermost.
        for (Node? above = node.Parent; above is not null; above = above.Parent)
            if (above.Get<Panel>() is { IsRunning: true }) return true;
        return false;
    }

    private static bool IsBelow(Node node, Node top)
    {
        for (Node? above = node; above is not null; above = above.Parent)
            if (ReferenceEquals(above, top)) return true;
        return false;
    }
}
