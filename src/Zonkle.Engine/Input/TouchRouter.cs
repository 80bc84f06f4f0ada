using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine.Input;

/// <summary>
/// Gives each touch to the topmost area under it, by the order in which things are drawn: queue, then z, then the
/// order of the tree. An area is a node with a <see cref="TouchReceiver"/> and an enabled collider or widget.
/// </summary>
public sealed class TouchRouter : IFrameService
{
    /// <summary>A second press within this many seconds and design pixels of a click is the rest of a double click.</summary>
    private const double DoubleClickSeconds = 0.5;
    private const float DoubleClickReach = 24f;

    /// <summary>Who presses sooner after something has opened by itself still means what was there before.</summary>
    public const double SecondsToSee = 0.6;

    private readonly List<Touch> _touches = [];
    private readonly List<TouchReceiver> _hovered = [];
    private EngineHost _host = null!;
    private InputState _input = null!;
    private Candidate _best;
    private int _searched;

    /// <summary>When a button or the back key was pressed or let go last, and when something opened by itself.</summary>
    private double _pressTime = double.NegativeInfinity, _surpriseTime = double.NegativeInfinity;

    /// <summary>Whether a button or the back key was pressed or let go in this frame: the player has asked for what opens now.</summary>
    public bool IsPressed => _pressTime == _host.Clock.RealTime;

    public FrameStage Stage => FrameStage.Input;

    /// <summary>The one switch for everything on panels: while off, widgets swallow touches and answer none.</summary>
    public bool WidgetsAnswer { get; set; } = true;

    public void Attach(EngineHost host)
    {
        _host = host;
        _input = host.Service<InputState>();
        _input.BackPressed += () => _pressTime = host.Clock.RealTime;
    }

    /// <summary>
    /// Called by whatever opens in front of all else. If it opened by itself, the player may still be tapping on what
    /// was there before: presses count only after he has had time to see it. If he opened it with a press in this
    /// frame, it answers at once, unless he didn't know what the press would bring.
    /// </summary>
    public void GiveTimeToSee(bool isSurprise = false) =>
        _surpriseTime = IsPressed && !isSurprise ? double.NegativeInfinity : _host.Clock.RealTime;

    public void RunFrame()
    {
        if (_host.Service<Painter>().MainCamera is not { } camera) return;
        for (int i = 0; i < _input.Pointers.Count; i++)
        {
            Pointer pointer = _input.Pointers[i];
            if (pointer.IsActive) Follow(pointer, camera);
            else if (pointer == _input.Mouse && pointer.Delta != Vector2.Zero) Hover(camera.ScreenToWorld(pointer.Position));
        }
    }

    /// <summary>The topmost node that a touch at this point of the world would go to.</summary>
    public Node? FindTarget(Vector3 worldPoint)
    {
        _best = default;
        _searched = 0;
        var point = new Vector2(worldPoint.X, worldPoint.Y);
        Search(_host.Scenes.Root, point);
        Search(_host.Scenes.Survivors, point);
        Node? found = _best.Node;
        _best = default;
        return found;
    }

    /// <summary>Whether the mouse is over a tree of nodes, with nothing in front of it.</summary>
    public bool IsUnderMouse(Node tree)
    {
        if (_input.Mouse is not { } mouse || !WidgetsAnswer || _host.Service<Painter>().MainCamera is not { } camera) return false;
        for (Node? node = FindTarget(camera.ScreenToWorld(mouse.Position)); node is not null; node = node.Parent)
            if (ReferenceEquals(node, tree)) return true;
        return false;
    }

    private void Follow(Pointer pointer, Camera camera)
    {
        Touch touch = TouchOf(pointer);
        Vector3 point = camera.ScreenToWorld(pointer.Position);
        if (pointer.Phase == PointerPhase.Began)
        {
            Node? met = FindTarget(point);
            Begin(touch, IsMeantForAnother(touch, met) ? null : met);
            NotePress(touch);
            Tell(touch, static (receiver, t) => receiver.OnTouchBegan(t));
            return;
        }
        touch.Reach = MathF.Max(touch.Reach, Vector2.Distance(pointer.Position, touch.StartPosition) / _host.Display.PixelScale);
        touch.IsOverTarget = touch.Target.Alive() is { ActiveInTree: true } target && Covers(target, new Vector2(point.X, point.Y));
        if (pointer.Phase == PointerPhase.Ended)
        {
            if (touch is { IsDrag: false, IsOverTarget: true }) (touch.Clicked, touch.ClickTime) = (touch.Target?.Get<TouchItem>(), _host.Clock.RealTime);
            NotePress(touch);
            Tell(touch, static (receiver, t) => receiver.OnTouchEnded(t));
            touch.Receivers.Clear();
            touch.Target = null;
        }
        else
        {
            Tell(touch, static (receiver, t) => receiver.OnTouchHeld(t));
        }
    }

    private void NotePress(Touch touch)
    {
        if (touch.Target?.Get<TouchItem>() is not null) _pressTime = _host.Clock.RealTime;
    }

    private bool IsMeantForAnother(Touch touch, Node? met) => _host.Clock.RealTime - _surpriseTime < SecondsToSee || IsDoubleClick(touch, met);

    /// <summary>Whoever clicks a button twice means that button, not what lay beneath it when the first click took it away.</summary>
    private bool IsDoubleClick(Touch touch, Node? met) =>
        touch.Clicked is { } clicked && !ReferenceEquals(clicked.Node, met)
        && _host.Clock.RealTime - touch.ClickTime < DoubleClickSeconds
        && Vector2.Distance(touch.Pointer.Position, touch.StartPosition) < DoubleClickReach * _host.Display.PixelScale;

    private void Begin(Touch touch, Node? target)
    {
        touch.Target = target;
        touch.StartPosition = touch.Pointer.Position;
        touch.StartTime = _host.Clock.RealTime;
        touch.Reach = 0f;
        touch.IsDrag = false;
        touch.IsOverTarget = target is not null;
        touch.Receivers.Clear();
        if (target is null || (!WidgetsAnswer && target.GetAbove<Panel>() is not null)) return;
        AddReceivers(target, touch.Receivers, false);
        for (Node? above = target.Parent; above is not null; above = above.Parent) AddReceivers(above, touch.Receivers, true);
    }

    private static void AddReceivers(Node node, List<TouchReceiver> receivers, bool onlySharing)
    {
        for (int i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is TouchReceiver { EnabledInTree: true } receiver && (!onlySharing || receiver.SharesTouchesBelow))
                receivers.Add(receiver);
    }

    private static void Tell(Touch touch, Action<TouchReceiver, Touch> notice)
    {
        // Receivers hear in the order of their node; one that claims the touch is the last to hear of it.
        for (int i = 0; i < touch.Receivers.Count; i++)
        {
            TouchReceiver receiver = touch.Receivers[i];
            if (!receiver.EnabledInTree || receiver.IsDestroyed) continue;
            try
            {
                notice(receiver, touch);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, receiver);
            }
        }
    }

    private void Hover(Vector3 point)
    {
        Node? target = FindTarget(point);
        if (_hovered.Count > 0 && ReferenceEquals(_hovered[0].Node, target)) return;
        foreach (TouchReceiver receiver in _hovered)
            if (receiver.EnabledInTree) receiver.OnHover(false);
        _hovered.Clear();
        if (target is null || !WidgetsAnswer) return;
        AddReceivers(target, _hovered, false);
        foreach (TouchReceiver receiver in _hovered) receiver.OnHover(true);
    }

    private Touch TouchOf(Pointer pointer)
    {
        foreach (Touch known in _touches)
            if (known.Pointer == pointer) return known;
        var touch = new Touch(pointer);
        _touches.Add(touch);
        return touch;
    }

    private void Search(Node node, Vector2 point)
    {
        _searched++;
        if (Receives(node) && Covers(node, point))
        {
            var candidate = new Candidate(node, QueueOf(node), node.ToWorld.M43, _searched);
            if (_best.Node is null || candidate.IsAbove(_best)) _best = candidate;
        }
        IReadOnlyList<Node> children = node.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i].ActiveInTree) Search(children[i], point);
    }

    private static bool Receives(Node node)
    {
        for (int i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is TouchReceiver { EnabledInTree: true }) return true;
        return false;
    }

    private static bool Covers(Node node, Vector2 point)
    {
        // What has no size can't be hit, nor told where it was hit.
        if (node.ToWorld.GetDeterminant() == 0f) return false;
        for (int i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is ITouchArea area && node.Components[i].EnabledInTree && area.Covers(point)) return true;
        return false;
    }

    /// <summary>The queue that the node is drawn in; a bare area lies at the bottom of its panel, or among the things of the world.</summary>
    private static int QueueOf(Node node)
    {
        int queue = -1;
        for (int i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is Renderer renderer) queue = Math.Max(queue, renderer.Queue);
        return queue >= 0 ? queue : node.GetAbove<Panel>()?.StartingQueue ?? Renderer.DefaultQueue;
    }

    private readonly record struct Candidate(Node? Node, int Queue, float Z, int Index)
    {
        public bool IsAbove(in Candidate other)
        {
            if (Queue != other.Queue) return Queue > other.Queue;
            if (Z != other.Z) return Z < other.Z;
            return Index > other.Index;
        }
    }
}
