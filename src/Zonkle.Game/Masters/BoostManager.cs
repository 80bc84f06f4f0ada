namespace Zonkle.Game.Masters;

/// <summary>The player's boosts. None can be won or bought yet, so all are locked.</summary>
public sealed class BoostManager : Component
{
    /// <summary>The rocket, once it can be used.</summary>
    public RockIt? rockIt => null;

    public bool IsBoostUnlocked(Boost.BoostType boostType) => false;

    public static int GetBoostInventoryCount(Boost.BoostType boostType) => 0;

    public bool ShouldForcePyroBall() => false;

    public void ActivateBoost(Boost.BoostType boostType) { }

    public void DeactivateAllBoosts() { }

    /// <summary>True while a lightning strike waits for its target, strikes, or struck with the last shot.</summary>
    public bool IsLightningStrikeActive() => false;
}
