namespace Zonkle.Game.Masters;

/// <summary>Fires a spread of small balls.</summary>
public sealed class Shotgun : MasterPower
{
    public bool _isSpinning { get; private set; }

    /// <summary>Takes over the launch of the cannon's ball.</summary>
    public void ShootShotgunBalls(Node ballObject, Vector3 direction) { }
}
