namespace Zonkle.Game.Masters;

/// <summary>A ball that grows in flight.</summary>
public sealed class GrowingBall : MasterPower
{
    /// <summary>A ball that had got stuck was taken off the board.</summary>
    public void OnStuckBall() { }
}
