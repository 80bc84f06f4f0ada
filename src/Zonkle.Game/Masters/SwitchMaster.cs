using Zonkle.Engine.Input;

namespace Zonkle.Game.Masters;

/// <summary>An object on the board that calls the next Master to the cannon when it is tapped.</summary>
public sealed class SwitchMaster : Component
{
    private TapGesture _tap = null!;

    public override void OnStart()
    {
        _tap = Node.Require<TapGesture>();
        _tap.StateChanged += OnTap;
    }

    public override void OnDestroy()
    {
        if (_tap is not null) _tap.StateChanged -= OnTap;
    }

    private static void OnTap(Gesture gesture, GestureState state)
    {
        if (state == GestureState.Recognized) Managers.masterPowersManager.SwitchToNextMaster();
    }
}
