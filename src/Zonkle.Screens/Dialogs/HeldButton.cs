using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Dialogs;

/// <summary>Makes a button wait until it was held for a while: nobody does by mistake what can't be undone.</summary>
public sealed class HeldButton : Component
{
    [Within(0.1, 10)] public float seconds = 1.5f;

    /// <summary>Fills while the button is held.</summary>
    public SpriteWidget progress = null!;

    public List<MethodBinding> onHeld = [];

    private Button _button = null!;
    private float _held;

    public override void OnStart()
    {
        _button = Node.Require<Button>();
        progress.Fill = 0f;
    }

    public override void OnUpdate()
    {
        bool wasFull = _held >= seconds;
        // When the button is let go, the bar runs back faster than it came.
        _held = Math.Clamp(_held + (_button.IsPressed ? 1f : -3f) * Clock.RealDelta, 0f, seconds);
        progress.Fill = _held / seconds;
        // Once for each time that it is held: what it asks for may fail, and be tried again.
        if (wasFull || _held < seconds) return;
        foreach (MethodBinding handler in onHeld) handler.Invoke();
    }
}
