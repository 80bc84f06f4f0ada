namespace Zonkle.Live.Store;

/// <summary>How a purchase ended. The names end the keys of the texts that tell it, like "PurchaseFailed".</summary>
public enum PurchaseOutcome
{
    /// <summary>It is paid, and the player has the goods.</summary>
    Succeeded,

    Failed,

    /// <summary>The player thought better of it.</summary>
    Canceled,

    /// <summary>It awaits somebody's approval and is not paid. Once it is, the goods come by themselves.</summary>
    Deferred,

    /// <summary>Nothing happened but that the coin store opens.</summary>
    TooFewCoins,
}
