namespace Zonkle.Game.Store;

/// <summary>One line of a bundle.</summary>
public sealed record MTXBundleItem(StoreItemID itemID, int quantity);

/// <summary>What the store sells under one id: an item and what comes on top.</summary>
public sealed class MTXBundle
{
    public required string bundleID { get; init; }

    /// <summary>The id under which the platform's store sells it.</summary>
    public required string sku { get; init; }

    public required MTXBundleItem primaryOffer { get; init; }

    public IReadOnlyList<MTXBundleItem> bonusOffers { get; init; } = [];
}

/// <summary>A step of the offers at a point of loss: the bundle that is offered from that many losses on.</summary>
public sealed record MTXBundleOfferDefinition(int numberOfLosses, string bundleID);
