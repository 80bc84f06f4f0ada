/*
 * Translates boost types into store items and pays out bundle items to the player. Both granting
 * methods hand each item to Grant, which credits coins or boosts and returns whether the item was
 * of a known kind; the transaction decider is told of the goods only if it was. Saving follows the
 * grants, so that one save covers a whole bundle.
 */
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;

namespace Zonkle.Live.Store;

/// <summary>Boosts as goods: what the store calls them, and bundles of them that the player gets.</summary>
public static class BoostGoods
{
    extension(Boost)
    {
        // Called as Boost.GetStoreItemID. A type without an arm, such as CoinsDeferred, gives
        // Unknown, so callers must expect that value. The crew gate pass is read from the bundle
        // manager at each call, which therefore has to exist by then.
        public static StoreItemID GetStoreItemID(Boost.BoostType boostType) => boostType switch
        {
            Boost.BoostType.ExtraGreenPegs => StoreItemID.ExtraGreenPeg,
            Boost.BoostType.ExtraPurplePegs => StoreItemID.ExtraPurplePeg,
            Boost.BoostType.SuperMaster => StoreItemID.SuperMaster,
            Boost.BoostType.RainbowBall => StoreItemID.RainbowBall,
            Boost.BoostType.TimeBombExtender => StoreItemID.TimeBombExtender,
            Boost.BoostType.RingOfFire => StoreItemID.RingOfFire,
            Boost.BoostType.ExtraBalls => StoreItemID.MoreBalls,
            Boost.BoostType.SuperGuide => StoreItemID.SuperGuide,
            Boost.BoostType.ExtraBallsPointOfLoss => StoreItemID.MoreBallsPointOfLoss,
            Boost.BoostType.ExtraLivesDeferred => StoreItemID.MoreLives,
            Boost.BoostType.CrewGateDeferred => SharedManagers.mtxBundleManager.crewGatePass,
            Boost.BoostType.EggNet => StoreItemID.EggNet,
            Boost.BoostType.UnlimitedLives => StoreItemID.UnlimitedLives,
            Boost.BoostType.BossBattleRetry => StoreItemID.BossRebattle,
            Boost.BoostType.RockIt => StoreItemID.LightningStrike,
            _ => StoreItemID.Unknown,
        };
    }

    /// <summary>Gives the player all that is in a bundle, and saves.</summary>
    public static void GrantBundleContents(this BoostManager boosts, MTXBundle bundle, bool purchase)
    {
        TransactionDecider shop = SharedManagers.transactionDecider;
        // The primary offer goes first, then the bonus offers in their order. An item of unknown
        // kind is passed over and the rest are still given.
        foreach (MTXBundleItem item in (MTXBundleItem[])[bundle.primaryOffer, .. bundle.bonusOffers])
            if (Grant(boosts, item)) shop.TellGoods(item.GetItemAsBoost(), bundle, purchase);
        PersistedDataManager.instance.SaveImmediate(true, false);
        if (purchase) shop.TellBundle(bundle);
    }

    /// <summary>A reward of a live event.</summary>
    public static void GrantRewardBundleItem(this BoostManager boosts, MTXBundleItem item)
    {
        // No bundle belongs to an event's reward, hence the null.
        if (Grant(boosts, item)) SharedManagers.transactionDecider.TellGoods(item.GetItemAsBoost(), null, isPaid: false);
        PersistedDataManager.instance.Save();
    }

    /// <summary>False for what is no boost.</summary>
    private static bool Grant(BoostManager boosts, MTXBundleItem item)
    {
        Boost.BoostType boostType = item.GetItemAsBoost();
        // Coins go to the coin balance instead of the boost inventory, yet count as granted, so
        // they are reported like boosts.
        if (boostType == Boost.BoostType.CoinsDeferred) SharedManagers.transactionDecider.coinManager.Deposit(item.quantity);
        else if (boostType != Boost.BoostType.Unknown) boosts.GrantBoosts(boostType, item.quantity, isSeeded: false, isFree: true);
        return boostType != Boost.BoostType.Unknown;
    }
}
