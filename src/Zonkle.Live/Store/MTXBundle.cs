using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Store;

/// <summary>One line of a bundle.</summary>
public sealed record MTXBundleItem(StoreItemID itemID, int quantity)
{
    /// <summary>Whether the item is a play with a Master; no boost stands for those.</summary>
    public bool IsMasterCredit => itemID != StoreItemID.Unknown && GetItemAsBoost() == Boost.BoostType.Unknown;

    /// <summary>The boost that carries the item in the player's inventory.</summary>
    public Boost.BoostType GetItemAsBoost() => itemID switch
    {
        StoreItemID.MoreLives => Boost.BoostType.ExtraLivesDeferred,
        StoreItemID.MoreBalls => Boost.BoostType.ExtraBalls,
        StoreItemID.ExtraPurplePeg => Boost.BoostType.ExtraPurplePegs,
        StoreItemID.ExtraGreenPeg => Boost.BoostType.ExtraGreenPegs,
        StoreItemID.TimeBombExtender => Boost.BoostType.TimeBombExtender,
        StoreItemID.RingOfFire => Boost.BoostType.RingOfFire,
        StoreItemID.SuperGuide => Boost.BoostType.SuperGuide,
        StoreItemID.SuperMaster => Boost.BoostType.SuperMaster,
        StoreItemID.RainbowBall => Boost.BoostType.RainbowBall,
        StoreItemID.CrewGateA or StoreItemID.CrewGateB => Boost.BoostType.CrewGateDeferred,
        StoreItemID.BossRebattle => Boost.BoostType.BossBattleRetry,
        StoreItemID.MoreBallsPointOfLoss => Boost.BoostType.ExtraBallsPointOfLoss,
        StoreItemID.EggNet => Boost.BoostType.EggNet,
        StoreItemID.UnlimitedLives => Boost.BoostType.UnlimitedLives,
        StoreItemID.Coins => Boost.BoostType.CoinsDeferred,
        StoreItemID.LightningStrike => Boost.BoostType.RockIt,
        StoreItemID.PyroBall => Boost.BoostType.PyroBall,
        _ => Boost.BoostType.Unknown,
    };

    /// <summary>An item as the tunables write it, like "Coins:100"; null for anything else.</summary>
    public static MTXBundleItem? Read(string text) =>
        text.Split(':') is [var name, var number] && Enum.TryParse(name, out StoreItemID item) && Enum.IsDefined(item)
            && GameDataTunables.TryToConvertStringToInt(number) is { } quantity
            ? new MTXBundleItem(item, quantity)
            : null;

    public override string ToString() => $"{itemID}x{quantity}";
}

/// <summary>What the store sells under one id: an item and what comes on top.</summary>
public sealed class MTXBundle
{
    /// <summary>Also the id under which the catalog prices it.</summary>
    public required string bundleID { get; init; }

    /// <summary>The id under which the platform's store sells it.</summary>
    public required string sku { get; init; }

    public required MTXBundleItem primaryOffer { get; init; }

    public IReadOnlyList<MTXBundleItem> bonusOffers { get; init; } = [];

    /// <summary>What the player is told when the bundle arrives after its dialog has closed; "" for a general notice.</summary>
    public string deferredGrantMessage { get; init; } = "";

    public bool IsSingleItem() => bonusOffers.Count == 0;

    public override string ToString() => string.Join(", ", [primaryOffer, .. bonusOffers]);
}

/// <summary>A step of the offers at a point of loss: the bundle that is offered from that many losses on.</summary>
public sealed record MTXBundleOfferDefinition(int numberOfLosses, string bundleID);
