/*
 * Relays the gestures on one collider to the power last given to Activate. The collider's Enabled
 * flag also records whether Forward is subscribed, so Activate and Deactivate change both
 * together. MasterPowersManager switches the node on before Activate, and off after Deactivate.
 */
using Zonkle.Engine.Input;
using Zonkle.Engine.Shapes;

namespace Zonkle.Game.Masters;

/// <summary>Takes the touches on the board while a ball flies, and hands them to a power that answers to them.</summary>
public sealed class MasterPowerInShotTouchTargetController : Component
{
    private Collider _collider = null!;
    private Gesture[] _gestures = [];
    private MasterPower? _targetMasterPower;
    private bool _gamePaused;

    public override void OnCreate()
    {
        _collider = Node.Require<Collider>();
        _gestures =
        [
            Node.Require<TapGesture>(), Node.Require<PressGesture>(), Node.Require<ReleaseGesture>(), Node.Require<FlickGesture>(), Node.Require<PanGesture>(),
        ];
        // Must start disabled: otherwise the first Activate would return early and never subscribe
        // Forward.
        _collider.Enabled = false;
        Managers.boardManager.OnGamePaused += OnGamePaused;
    }

    public override void OnPause(bool paused)
    {
        // Leaves the collider alone, since its flag must go on telling whether Forward is
        // subscribed.
        foreach (Gesture gesture in _gestures) gesture.Enabled = !paused;
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.boardManager.OnGamePaused -= OnGamePaused;
    }

    /// <summary>Begins to listen for a power, or goes on for another.</summary>
    public void Activate(MasterPower targetMasterPower)
    {
        _targetMasterPower = targetMasterPower;
        // The new target is already in place; subscribing again would call the power twice for one
        // gesture.
        if (_collider.Enabled) return;
        _collider.Enabled = true;
        foreach (Gesture gesture in _gestures) gesture.StateChanged += Forward;
    }

    public void Deactivate()
    {
        if (!_collider.Enabled) return;
        _collider.Enabled = false;
        foreach (Gesture gesture in _gestures) gesture.StateChanged -= Forward;
        _targetMasterPower = null;
    }

    private void Forward(Gesture gesture, GestureState state)
    {
        if (_gamePaused || _targetMasterPower is not { } power) return;
        switch (gesture)
        {
            // A pan is passed on at each Changed state, so one drag can call the power many times.
            // Its other states match no case and are dropped, while the other gestures count only
            // once they are Recognized.
            case PanGesture pan when state == GestureState.Changed:
                power.OnPanGesture(pan);
                break;
            case TapGesture tap when state == GestureState.Recognized:
                power.OnTapGesture(tap);
                break;
            case PressGesture press when state == GestureState.Recognized:
                power.OnPressGesture(press);
                break;
            case ReleaseGesture release when state == GestureState.Recognized:
                power.OnReleaseGesture(release);
                break;
            case FlickGesture flick when state == GestureState.Recognized:
                power.OnFlickGesture(flick);
                break;
        }
    }

    private void OnGamePaused(bool isPaused) => _gamePaused = isPaused;
}
