using System.Numerics;

namespace Zonkle.Engine.Input;

/// <summary>
/// Recognises one movement of the fingers on its node's areas. Switched off, it follows nothing and says nothing.
/// </summary>
public abstract class Gesture : TouchReceiver
{
    private readonly List<Pointer> _pointers = [];

    /// <summary>Raised with the gesture and its new state, within the frame's input step.</summary>
    public event Action<Gesture, GestureState>? StateChanged;

    public GestureState State { get; private set; }

    /// <summary>The pointers on it, first finger first; one that lifts is still there in that frame.</summary>
    public IReadOnlyList<Pointer> ActivePointers => _pointers;

    /// <summary>Where the first pointer is, or was when it lifted; in pixels of the frame buffer, y up.</summary>
    public Vector2 ScreenPosition { get; private protected set; }

    /// <summary>Where the first pointer was a frame ago.</summary>
    public Vector2 PreviousScreenPosition { get; private protected set; }

    public override void OnDisable()
    {
        _pointers.Clear();
        State = GestureState.Possible;
    }

    protected internal sealed override void OnTouchBegan(Touch touch)
    {
        _pointers.Add(touch.Pointer);
        if (_pointers.Count == 1) ScreenPosition = PreviousScreenPosition = touch.Pointer.Position;
        Began(touch);
    }

    protected internal sealed override void OnTouchHeld(Touch touch)
    {
        if (!IsFirst(touch)) return;
        Move(touch);
        Held(touch);
    }

    protected internal sealed override void OnTouchEnded(Touch touch)
    {
        if (!_pointers.Contains(touch.Pointer)) return;
        if (IsFirst(touch)) Move(touch);
        Ended(touch);
        _pointers.Remove(touch.Pointer);
        if (_pointers.Count == 0) State = GestureState.Possible;
        else ScreenPosition = PreviousScreenPosition = _pointers[0].Position;
    }

    protected internal sealed override void OnTouchLost(Touch touch)
    {
        _pointers.Remove(touch.Pointer);
        if (_pointers.Count > 0) return;
        if (State is GestureState.Began or GestureState.Changed) Report(GestureState.Cancelled);
        State = GestureState.Possible;
    }

    private protected virtual void Began(Touch touch) { }

    /// <summary>Every frame, for the first pointer only.</summary>
    private protected virtual void Held(Touch touch) { }

    private protected virtual void Ended(Touch touch) { }

    private protected void Report(GestureState state)
    {
        State = state;
        StateChanged.Raise(this, state);
    }

    private protected bool IsFirst(Touch touch) => _pointers.Count > 0 && _pointers[0] == touch.Pointer;

    private void Move(Touch touch)
    {
        PreviousScreenPosition = ScreenPosition;
        ScreenPosition = touch.Pointer.Position;
    }
}
