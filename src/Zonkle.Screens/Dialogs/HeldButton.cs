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
        // Once for each time that it is held: what it asks for may fail, and be tried again.
        if (_held >= seconds && _button.IsPressed) return;
        // When the button is let go too early, the bar runs back faster than it came.
        _held = _button.IsPressed ? _held + Clock.RealDelta : MathF.Max(0f, _held - 3f * Clock.RealDelta);
        progress.Fill = MathF.Min(_held / seconds, 1f);
        if (_held < seconds) return;
        foreach (MethodBinding handler in onHeld) handler.Invoke();
    }
}
