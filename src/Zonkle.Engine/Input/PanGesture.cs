using Zonkle.Engine.Content;

namespace Zonkle.Engine.Input;

/// <summary>
/// A drag with one finger. It begins once the finger has left its spot, changes with each move and ends when the
/// finger lifts. The first change covers the whole way from where the finger touched.
/// </summary>
public sealed class PanGesture : Gesture
{
    internal const float DefaultStart = 12f;

    /// <summary>How far the finger must go before it is a drag, in design pixels.</summary>
    [Within(0, 200)]
    public float StartDistance { get; set; } = DefaultStart;

    private protected override void Held(Touch touch)
    {
        if (IsPanning)
        {
            if (ScreenPosition != PreviousScreenPosition) Report(GestureState.Changed);
            return;
        }
        if (touch.Reach <= StartDistance) return;
        touch.IsDrag = true;
        PreviousScreenPosition = touch.StartPosition;
        Report(GestureState.Began);
        Report(GestureState.Changed);
    }

    private protected override void Ended(Touch touch)
    {
        if (IsFirst(touch)) Held(touch);
        if (IsPanning && ActivePointers.Count == 1) Report(GestureState.Ended);
    }

    private bool IsPanning => State is GestureState.Began or GestureState.Changed;
}
