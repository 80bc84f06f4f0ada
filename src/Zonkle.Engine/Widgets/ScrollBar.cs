using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>Shows which part of a long list is in its window, and moves the list when it is dragged or pressed. Its own sprite is the track.</summary>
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

    /// <summary>A press beside the thumb brings the thumb there. The thumb's outline counts as part of it.</summary>
    protected internal override void OnTouchBegan(Touch touch)
    {
        Vector3 place = Host.Service<Painter>().MainCamera!.ScreenToWorld(touch.Pointer.Position);
        if (Thumb.WorldBounds is { } thumb && (place.Y < thumb.Min.Y || place.Y > thumb.Max.Y)) MoveThumb(Node.ToLocalPoint(place).Y - Thumb.Node.LocalPosition.Y);
    }

    protected internal override void OnTouchHeld(Touch touch) => MoveThumb(touch.Pointer.Delta.Y / Host.Display.PixelScale);

    private void MoveThumb(float way) => List?.ScrollTo(List.Offset - way * List.Length / _track.Size.Y);
}
