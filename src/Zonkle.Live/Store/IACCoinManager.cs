namespace Zonkle.Live.Store;

/// <summary>The player's wallet. Whoever changes it sees to it that the game is saved.</summary>
public sealed class IACCoinManager
{
    private readonly PersistedDataManager _persistedDataManager = PersistedDataManager.instance;

    public long GetCurrentBalance() => _persistedDataManager.GetCoinBalance();

    public void Deposit(long amount) => _persistedDataManager.RecordCoinData(GetCurrentBalance() + amount);

    /// <summary>Takes coins out; false, and nothing happens, when there are too few.</summary>
    public bool Withdraw(long amount)
    {
        if (amount < 0 || GetCurrentBalance() < amount) return false;
        _persistedDataManager.RecordCoinData(GetCurrentBalance() - amount);
        return true;
    }
}
