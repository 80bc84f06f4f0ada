using Zonkle.Engine.Content;

namespace Zonkle.Engine.Input;

/// <summary>Recognised when one finger touches and lifts again in time and nearly on the spot.</summary>
public sealed class TapGesture : Gesture
{
    private bool _severalFingers;

    /// <summary>Longest time between touching and lifting, in seconds by the player's watch.</summary>
    [Within(0.05, 60)]
    public float LongestSeconds { get; set; } = 0.6f;

    /// <summary>How far the finger may stray, in design pixels; not farther than where a drag begins.</summary>
    [Within(0, 200)]
    public float LargestMove { get; set; } = PanGesture.DefaultStart;

    private protected override void Began(Touch touch) => _severalFingers = ActivePointers.Count > 1;

    private protected override void Ended(Touch touch)
    {
        if (_severalFingers || touch.IsDrag || touch.Reach > LargestMove) return;
        // A finger is no faster in a game that runs faster.
        if (Clock.RealTime - touch.StartTime <= LongestSeconds * MathF.Max(Clock.Hurry, 1f)) Report(GestureState.Recognized);
    }
}
