namespace Zonkle.Game.Masters;

/// <summary>Fires a spread of small balls.</summary>
public sealed class Shotgun : MasterPower
{
    public bool _isSpinning { get; private set; }
}
