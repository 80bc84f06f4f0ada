using Zonkle.Game.Boosts;

namespace Zonkle.Live.Store;

/// <summary>What others may hear of the shop. Its screens tell here how their offers end.</summary>
public sealed partial class TransactionDecider
{
    public event Action<Sale>? OnOffered;

    /// <summary>The player has left an offer without trying to buy.</summary>
    public event Action<Sale>? OnDeclined;

    public event Action<Sale, PurchaseOutcome>? OnSaleEnded;

    /// <summary>Something has come to the player, paid or not: the bundle that it was in, or null for the reward of a live event.</summary>
    public event Action<Boost.BoostType, MTXBundle?, bool>? OnGoods;

    /// <summary>All of a bundle that was paid for has come.</summary>
    public event Action<MTXBundle>? OnBundleBought;

    public void TellOffer(Sale sale) => OnOffered.Raise(sale);

    public void TellDeclined(Sale sale) => OnDeclined.Raise(sale);

    public void TellEnd(Sale sale, PurchaseOutcome outcome) => OnSaleEnded.Raise(sale, outcome);

    public void TellGoods(Boost.BoostType boost, MTXBundle? bundle, bool isPaid) => OnGoods.Raise(boost, bundle, isPaid);

    public void TellBundle(MTXBundle bundle) => OnBundleBought.Raise(bundle);
}
