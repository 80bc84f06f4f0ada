namespace Zonkle.Engine.Input;

/// <summary>Recognised when the last finger lifts, wherever it is by then.</summary>
public sealed class ReleaseGesture : Gesture
{
    private protected override void Ended(Touch touch)
    {
        if (ActivePointers.Count == 1) Report(GestureState.Recognized);
    }
}
