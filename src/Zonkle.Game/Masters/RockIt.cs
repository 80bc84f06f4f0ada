/*
 * Identifies itself as RockIt, reports inactive and does nothing before a shot.
 */
namespace Zonkle.Game.Masters;

/// <summary>The rocket boost.</summary>
public sealed class RockIt : Boost
{
    public override BoostType boostType => BoostType.RockIt;

    public bool IsActive() => false;

    public void OnReadyToShoot() { }
}
