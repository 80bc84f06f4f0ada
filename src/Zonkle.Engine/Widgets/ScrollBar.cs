using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>Shows which part of a long list is in its window, and moves the list when it is dragged. Its own sprite is the track.</summary>
public sealed class ScrollBar : TouchReceiver, ITouchArea
{
    /// <summary>It can be grabbed this far from its middle, however slender it looks.</summary>
    private const float Reach = 24f;

    private SpriteRenderer _track = null!;

    /// <summary>Without one there is nothing to show.</summary>
    public ScrollView? List { get; set; }

    public SpriteRenderer Thumb { get; set; } = null!;

    public override void OnCreate() => _track = Node.Require<SpriteRenderer>();

    public override void OnBeforeDraw()
    {
        ScrollView? list = List is { LargestOffset: > 0f } ? List : null;
        _track.Visible = Thumb.Visible = list is not null;
        if (list is null) return;
        float height = _track.Size.Y, share = 1f - list.LargestOffset / list.Length;
        Thumb.Size = Thumb.Size with { Y = height * share };
        float place = Math.Clamp(list.Offset / list.LargestOffset, 0f, 1f);
        Thumb.Node.LocalPosition = new Vector3(0f, (0.5f - place) * height * (1f - share), 0f);
    }

    public bool Covers(Vector2 worldPoint)
    {
        Vector3 place = Node.ToLocalPoint(new Vector3(worldPoint, Node.ToWorld.M43));
        return _track.Visible && MathF.Abs(place.X) <= Reach && MathF.Abs(place.Y) <= _track.Size.Y / 2f;
    }

    protected internal override void OnTouchHeld(Touch touch) =>
        List?.ScrollTo(List.Offset - touch.Pointer.Delta.Y / Host.Display.PixelScale * List.Length / _track.Size.Y);
}
