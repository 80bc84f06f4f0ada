using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>
/// Draws the widgets below it in the order of their depths, all above panels of lower depth. Whatever else is drawn
/// can stand between two of its widgets: give it the queue number of one, then z decides.
/// </summary>
public sealed class Panel : Component
{
    /// <summary>Panels are drawn above the world, whose things use the numbers below this one.</summary>
    public const int FirstQueue = 3100;

    internal readonly List<Panel> Inner = [];
    internal readonly List<(Renderer Widget, int Depth)> Widgets = [];
    private readonly List<DrawCall> _calls = [];
    private PanelStack _stack = null!;
    private int _callCount;

    /// <summary>
    /// Higher panels are drawn above. The depth of a panel within another one counts only among the panels in there.
    /// </summary>
    public int Depth { get; set; }

    /// <summary>Fades everything below the panel.</summary>
    [Within(0, 1)]
    public float Alpha { get; set; } = 1f;

    /// <summary>Width and height that the panel's contents are cut to, around its node in design pixels; 0 for no limit.</summary>
    public Vector2 ClipSize { get; set; }

    /// <summary>The queue number just below all that the panel draws.</summary>
    public int StartingQueue { get; private set; } = FirstQueue;

    /// <summary>What the panel draws, from back to front.</summary>
    public IReadOnlyList<DrawCall> DrawCalls
    {
        get
        {
            if (_callCount == 0) _stack.Arrange();
            return _calls;
        }
    }

    public override void OnCreate() => _stack = Host.Service<PanelStack>();

    public override void OnEnable() => _stack.Add(this);

    public override void OnDisable() => _stack.Remove(this);

    internal Bounds? ClipArea => ClipSize == Vector2.Zero ? null : Bounds.Around(Vector2.Zero, ClipSize).Transformed(Node.ToWorld);

    /// <summary>Gives its widgets the numbers after a given one; returns the first that is free.</summary>
    internal int Number(int start)
    {
        StartingQueue = start;
        _calls.ForEach(static call => call.Drawn.Clear());
        _callCount = 0;
        int depth = 0;
        foreach ((Renderer widget, int own) in Widgets)
        {
            if (_callCount == 0 || own != depth) _callCount++;
            depth = own;
            if (_callCount > _calls.Count) _calls.Add(new DrawCall());
            DrawCall call = _calls[_callCount - 1];
            call.Queue = widget.Queue = start + _callCount;
            call.Drawn.Add(widget);
        }
        if (_calls.Count > _callCount) _calls.RemoveRange(_callCount, _calls.Count - _callCount);
        // One number is left for effects in front of the last widget.
        return start + _callCount + 1;
    }
}
