using System.Numerics;
using Zonkle.Engine.Content;

namespace Zonkle.Engine.Input;

/// <summary>Recognised when the finger lifts while it still moves fast.</summary>
public sealed class FlickGesture : Gesture
{
    /// <summary>Least speed at the end, in design pixels a second.</summary>
    [Within(0, 100000)]
    public float LeastSpeed { get; set; } = 900f;

    /// <summary>The finger's velocity when it lifted, in design pixels a second, y up.</summary>
    public Vector2 Velocity { get; private set; }

    private protected override void Began(Touch touch) => Velocity = Vector2.Zero;

    private protected override void Held(Touch touch)
    {
        if (Clock.RealDelta <= 0f) return;
        Vector2 now = (ScreenPosition - PreviousScreenPosition) / (Host.Display.PixelScale * Clock.RealDelta);
        // Half of the newest frame: single frames jitter, and the last one before lifting is often empty.
        Velocity = Vector2.Lerp(Velocity, now, 0.5f);
    }

    private protected override void Ended(Touch touch)
    {
        if (!IsFirst(touch)) return;
        if (ScreenPosition != PreviousScreenPosition) Held(touch);
        if (Velocity.Length() >= LeastSpeed) Report(GestureState.Recognized);
    }
}
