namespace Zonkle.Engine.Input;

/// <summary>Recognised as soon as the first finger touches.</summary>
public sealed class PressGesture : Gesture
{
    private protected override void Began(Touch touch)
    {
        if (ActivePointers.Count == 1) Report(GestureState.Recognized);
    }
}
