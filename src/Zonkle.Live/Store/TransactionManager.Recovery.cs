using Zonkle.Game.Board;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Live.Store;

/// <summary>
/// Purchases of earlier runs that were paid and not brought to their end. They come one after the other, without the
/// dialog that began them.
/// </summary>
public sealed partial class TransactionManager
{
    private const float MinRecoveredTransactionPeriod = 1f;

    /// <summary>Seconds that the store may take for all of them. What is left then waits for the next scene.</summary>
    private const float MaxTimeSpentRecoveringTransactions = 20f;

    private bool _recoveryIsPending;

    /// <summary>Looks for such purchases. They wait until the game can give things out, and for a purchase that is open.</summary>
    private void HandleRecoveredTransactions()
    {
        if (_recoveryIsPending || _store.GetRecoveredTransactions() is not { Length: > 0 }) return;
        _recoveryIsPending = true;
        this.InvokeWhenConditionIsTrue(() => StartTask(ProcessTransactionsInSequence()), CanGrant);
    }

    private bool CanGrant() =>
        (LevelManager.IsMetamapActiveScene() || (Managers.InstanceInitialized() && Managers.boardManager.Alive()?.IsInitialized() == true))
        && SharedManagers.mtxBundleManager.AreBundlesAvailable() && !_catalogRefreshInProgress;

    /// <summary>Tries each of these purchases once, also those that are paid meanwhile. If the goods can't be given out, the purchase stays open in the store.</summary>
    private IEnumerator<Wait> ProcessTransactionsInSequence()
    {
        var tried = new HashSet<string>();
        double end = Clock.Time + MaxTimeSpentRecoveringTransactions;
        while (Array.Find(_store.GetRecoveredTransactions(), transaction => tried.Add(transaction.GetTransactionId())) is { } recovered)
        {
            string id = recovered.GetTransactionId();
            yield return Wait.Until(() => !transactionInProgress);
            ZDebug.Log($"ZonkleMTXAsync: Going on with {recovered.GetItemSku()}, {recovered.GetTransactionState()}");
            transactionInProgress = true;
            _openTransactionId = id;
            using (TavrinBridge_Error error = _store.ResumeTransaction(id, ReceiptCallback, PurchaseComplete, ItemGrantedCallback, FinalizeCallback))
                if (!error.IsNull()) OnTransactionFinished();

            do yield return Wait.Seconds(MinRecoveredTransactionPeriod);
            while (_openTransactionId == id && Clock.Time < end);
            if (_openTransactionId != id) continue;
            ZDebug.LogError("ZonkleMTXAsync: Max time to recover transactions exceeded");
            OnTransactionFinished();
            break;
        }
        _recoveryIsPending = false;
    }
}
