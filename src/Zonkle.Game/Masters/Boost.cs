namespace Zonkle.Game.Masters;

/// <summary>A consumable that helps for one level or shot.</summary>
public abstract class Boost : Component
{
    public enum BoostType
    {
        Unknown = -1,
        ExtraGreenPegs = 0,
        ExtraPurplePegs = 1,
        SuperMaster = 2,
        RainbowBall = 3,
        TimeBombExtender = 4,
        RingOfFire = 5,
        ExtraBalls = 6,
        SuperGuide = 7,
        ExtraBallsPointOfLoss = 8,
        ExtraLivesDeferred = 9,
        CrewGateDeferred = 10,
        PyroBall = 11,
        EggNet = 12,
        UnlimitedLives = 13,
        CoinsDeferred = 14,
        BossBattleRetry = 15,
        RockIt = 16,
    }

    public abstract BoostType boostType { get; }

    /// <summary>An egg fell below the floor; true if this boost sees to it.</summary>
    public virtual bool RescueEgg(EggHatcher egg) => false;
}
