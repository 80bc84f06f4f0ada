using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>More cannons catch the ball and fire it again.</summary>
public sealed class SpawnShooters : MasterPower
{
    public Template shooterTemplate = null!;

    public override bool raisesCannons => true;

    /// <summary>
    /// If the power is always active, the cannons rise for the first shot. Any earlier they would hit the pegs in their
    /// way, which would end a level that hasn't begun.
    /// </summary>
    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider)
    {
        if (Managers.boardManager.state >= BoardManager.State.ReadyToShoot) Managers.objectRegistry.spawnedShooterRoot?.CreateShooters(shooterTemplate);
    }

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (_activeDuringThisShot) Managers.objectRegistry.spawnedShooterRoot?.CreateShooters(shooterTemplate);
        else Managers.objectRegistry.spawnedShooterRoot?.DestroyShooters();
    }

    public override void DeactivatePower() => Managers.objectRegistry.spawnedShooterRoot?.DestroyShooters();
}
