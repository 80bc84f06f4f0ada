using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>
/// Moves a long list behind its panel's window, by dragging anywhere in it or by the mouse wheel. It glides on after a
/// flick and draws back from beyond its ends.
/// </summary>
public sealed class ScrollView : TouchReceiver, ITouchArea
{
    private const float DragStart = 14f;
    private const float WheelStep = 160f;
    private const float GlidePerSecond = 0.04f;
    private const float DrawBackPerSecond = 0.00002f;

    private Panel _panel = null!;
    private Vector3 _top;
    private float _speed;
    private Touch? _drag;

    /// <summary>The node that is moved; its place in the template is where the list starts.</summary>
    public Node Content { get; set; } = null!;

    /// <summary>Length of the list in design pixels.</summary>
    [Within(0, 1000000)]
    public float Length { get; set; }

    /// <summary>Scrolls sideways instead of up and down.</summary>
    public bool Horizontal { get; set; }

    /// <summary>How far the list has been moved from its start, in design pixels.</summary>
    public float Offset { get; private set; }

    /// <summary>The farthest that the list can rest from its start.</summary>
    public float LargestOffset => MathF.Max(0f, Length - WindowLength);

    protected internal override bool SharesTouchesBelow => true;

    private float WindowLength => Horizontal ? _panel.ClipSize.X : _panel.ClipSize.Y;

    public override void OnCreate()
    {
        _panel = Node.Require<Panel>();
        if (Content is null) throw new InvalidOperationException($"'{Node.Path}' has a ScrollView without content: name the node that it moves.");
        _top = Content.LocalPosition;
    }

    public override void OnDisable() => _drag = null;

    public override void OnUpdate()
    {
        if (_drag is not null) return;
        float wheel = Host.Service<InputState>().ScrollDelta;
        if (wheel != 0f && Host.Service<TouchRouter>().IsUnderMouse(Node)) _speed -= wheel * WheelStep * -MathF.Log(GlidePerSecond);

        float seconds = Clock.RealDelta;
        float nearest = Math.Clamp(Offset, 0f, LargestOffset);
        if (_speed == 0f && Offset == nearest) return;
        float offset = Offset + _speed * seconds;
        _speed *= MathF.Pow(Offset == nearest ? GlidePerSecond : DrawBackPerSecond, seconds);
        nearest = Math.Clamp(offset, 0f, LargestOffset);
        offset = nearest + (offset - nearest) * MathF.Pow(DrawBackPerSecond, seconds);
        if (MathF.Abs(_speed) < 4f) _speed = 0f;
        if (_speed == 0f && MathF.Abs(offset - nearest) < 0.5f) offset = nearest;
        Move(offset);
    }

    /// <summary>Shows another part of the list at once.</summary>
    public void ScrollTo(float offset)
    {
        _speed = 0f;
        Move(Math.Clamp(offset, 0f, LargestOffset));
    }

    /// <summary>
    /// A list that fits into its window takes no touches, so that whatever else stands there gets them.
    /// </summary>
    public bool Covers(Vector2 worldPoint) => LargestOffset > 0f && _panel.ClipArea is { } area && area.Contains(worldPoint);

    protected internal override void OnTouchBegan(Touch touch) => _speed = 0f;

    protected internal override void OnTouchHeld(Touch touch)
    {
        Vector2 from = touch.Pointer.PreviousPosition;
        if (_drag is null)
        {
            if (touch.Reach <= DragStart) return;
            _drag = touch;
            from = touch.StartPosition;
            touch.IsDrag = true;
            touch.Claim(this);
        }
        if (!ReferenceEquals(_drag, touch)) return;
        Vector2 moved = (touch.Pointer.Position - from) / Host.Display.PixelScale;
        float along = Horizontal ? -moved.X : moved.Y;
        // Beyond an end the list follows the finger half as far.
        bool isBeyond = Offset < 0f || Offset > LargestOffset;
        Move(Offset + (isBeyond ? along * 0.5f : along));
        if (Clock.RealDelta > 0f) _speed = float.Lerp(_speed, along / Clock.RealDelta, 0.4f);
    }

    protected internal override void OnTouchEnded(Touch touch)
    {
        if (ReferenceEquals(_drag, touch)) _drag = null;
    }

    protected internal override void OnTouchLost(Touch touch) => OnTouchEnded(touch);

    private void Move(float offset)
    {
        Offset = offset;
        Content.LocalPosition = _top + (Horizontal ? new Vector3(-offset, 0f, 0f) : new Vector3(0f, offset, 0f));
    }
}
