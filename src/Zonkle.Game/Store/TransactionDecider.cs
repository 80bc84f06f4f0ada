namespace Zonkle.Game.Store;

/// <summary>The one way to buy something, for coins or money. Nothing can be bought yet.</summary>
public sealed class TransactionDecider : Component
{
    /// <summary>Screens show prices in coins.</summary>
    public bool PreferCoins() => true;

    /// <summary>Exactly one of the answers comes.</summary>
    public void PurchaseBundle(
        string productIdentifier, Action grantItemCallback, Action<string> failureCallback,
        Action<string>? cancelCallback = null, Action<string>? deferredCallback = null, Action<string>? insufficientBalanceCallback = null) =>
        failureCallback("");
}
