namespace Zonkle.Game.Board.Cannon;

/// <summary>From the wish to fire to the ball in flight.</summary>
public sealed partial class Shooter
{
    /// <summary>Fires; answers false when that isn't possible now.</summary>
    /// <param name="force">Whatever the board is doing.</param>
    /// <param name="immediate">Without refined aim and animation.</param>
    public bool Shoot(bool force, bool immediate) => false;

    public void RefineShot(int iterations, float fractionOfBestShotToPick, float timeToSpendAiming) { }

    /// <summary>Sends a ball off; its shape must be in the world.</summary>
    public void ShootBall(Node ball, ZonklePhysicsComponent physics, Vector3 direction) { }
}
