namespace Zonkle.Game.Store;

/// <summary>Purchases in the store. There is none yet, so none is ever under way.</summary>
public sealed class TransactionManager : Component
{
    public bool transactionInProgress => false;
}
