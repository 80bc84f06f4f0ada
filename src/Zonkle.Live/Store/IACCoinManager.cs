namespace Zonkle.Live.Store;

/// <summary>The player's wallet, which is part of his save data.</summary>
public sealed class IACCoinManager
{
    private readonly PersistedDataManager _persistedDataManager = PersistedDataManager.instance;

    public long GetCurrentBalance() => _persistedDataManager.GetCoinBalance();

    public void Deposit(long amount) => _persistedDataManager.RecordCoinData(GetCurrentBalance() + amount);

    /// <summary>Takes coins out; false, and nothing happens, when there are too few.</summary>
    public bool Withdraw(long amount)
    {
        if (GetCurrentBalance() < amount) return false;
        _persistedDataManager.RecordCoinData(GetCurrentBalance() - amount);
        return true;
    }
}
