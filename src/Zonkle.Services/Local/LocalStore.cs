using Zonkle.Engine.Json;
using State = Zonkle.Services.SdkBridge.TavrinBridge_MTXTransaction.State;

namespace Zonkle.Services.Local;

/// <summary>
/// Stands in for the platform's store. A sheet tells that all is practice and no money is spent; what is bought there
/// goes the same road as a real purchase, and is as hard to lose.
/// </summary>
internal sealed class LocalStore : Component
{
    private const float SecondsBetweenLooks = 1f;

    /// <summary>Lets the player arrive before he is asked again about what he put off.</summary>
    private const float SecondsBeforeAskingAgain = 4f;

    /// <summary>The player's answers, as settings give them too.</summary>
    private const string Buy = "buy", AskLater = "later", Fail = "fail", Cancel = "cancel";

    private readonly LocalService _service = new("store");

    private List<LocalTransaction> _transactions = [];
    private bool _isLedgerOpen;
    private bool _wasClosed;

    public static LocalStore Instance => AppWide<LocalStore>.GetOrCreate("LocalStore");

    /// <summary>What the store sells; nothing before the first refresh that reached it.</summary>
    public IReadOnlyList<LocalStoreItem> Items { get; private set; } = [];

    /// <summary>Purchases of earlier runs that are paid and aren't finalized yet.</summary>
    public IReadOnlyList<LocalTransaction> Recovered { get; private set; } = [];

    /// <summary>Purchases that are finalized.</summary>
    public IReadOnlyList<LocalTransaction> Purchased => _transactions.FindAll(transaction => transaction.State == State.COMPLETE);

    /// <summary>Purchases that were paid, in this run or an earlier one, and aren't finalized yet.</summary>
    public IReadOnlyList<LocalTransaction> Pending => _transactions.FindAll(transaction => transaction.IsPaid && transaction.State != State.COMPLETE);

    /// <summary>Without its file of purchases the store would lose some, or give them out twice: it closes then, as it does without a network.</summary>
    private bool IsClosed => LocalService.IsOffline || !OpenLedger();

    public override void OnCreate()
    {
        OpenLedger();
        StartTask(WatchDoor());
    }

    /// <summary>Asks for the goods anew. The notice of the end has an "error" when the store can't be reached.</summary>
    public void Refresh() => _service.Answer(() =>
    {
        _wasClosed = IsClosed;
        if (!_wasClosed) Items = ReadItems();
        LocalSdk.Notify(TavrinBridge_MTX.NOTIFICATION_REFRESH_CATALOG_FINISHED, _wasClosed ? new JsonMap { ["error"] = "offline" } : []);
    });

    /// <summary>Only reports that it is done: the store knows all purchases at any time.</summary>
    public void Restore() => _service.Answer(() => LocalSdk.Notify(TavrinBridge_MTX.NOTIFICATION_RESTORE_PURCHASED_TRANSACTIONS_FINISHED, []));

    /// <summary>Asks the player whether he buys; returns an error when he can't be asked.</summary>
    public LocalError? Purchase(string sku, Action<LocalTransaction> receipt, Action<LocalTransaction> purchased)
    {
        if (IsClosed) return new LocalError((int)TavrinBridge_Error.Code.NETWORK_NO_CONNECTION, "offline", TavrinBridge_MTXError.ERROR_DOMAIN);
        if (Items.FirstOrDefault(item => item.Sku == sku) is not { } item) return Error(TavrinBridge_MTXError.Code.INVALID_SKU);
        // A name that no other purchase ever had, whatever becomes of the store's file: the game remembers what it has granted.
        var transaction = new LocalTransaction(Guid.NewGuid().ToString("N"), sku, item.Price, Clock.UnixTime);
        Ask(transaction, item, () =>
        {
            if (transaction.Error is null) _service.Answer(() => receipt(transaction));
            _service.Answer(() => purchased(transaction));
        });
        return null;
    }

    /// <summary>The game has given the player what he bought.</summary>
    public LocalError? ItemGranted(string id, Action<LocalTransaction> answered) => Step(id, State.WAITING_FOR_PLATFORM_CONSUMPTION, answered);

    /// <summary>The last step. Purchases that failed were never remembered, and end here as well.</summary>
    public LocalError? Finalize(string id, Action<LocalTransaction> answered) => Step(id, State.COMPLETE, transaction =>
    {
        answered(transaction);
        transaction.Finalized?.Invoke(transaction);
    });

    /// <summary>Goes on with a purchase of an earlier run: it is paid, or the game had granted it already.</summary>
    public LocalError? Resume(string id, Action<LocalTransaction> purchased, Action<LocalTransaction> granted, Action<LocalTransaction> finalized)
    {
        if (Recovered.FirstOrDefault(transaction => transaction.Id == id) is not { } transaction) return Error(TavrinBridge_MTXError.Code.UNRECOGNIZED_TRANSACTION_ID);
        transaction.Finalized = finalized;
        _service.Answer(() => (transaction.State == State.WAITING_FOR_PLATFORM_CONSUMPTION ? granted : purchased)(transaction));
        return null;
    }

    /// <summary>Reads the purchases of earlier runs; false as long as they can't be read.</summary>
    private bool OpenLedger()
    {
        if (_isLedgerOpen || !_service.KnowsAll()) return _isLedgerOpen;
        _isLedgerOpen = true;
        _transactions = [.. _service.Kept.GetList("transactions")?.OfType<JsonMap>().Select(LocalTransaction.Read).OfType<LocalTransaction>() ?? []];
        Recovered = Pending;
        if (Recovered.Count > 0) _service.Answer(TellOfRecovered);
        StartTask(AskAgain());
        return true;
    }

    /// <summary>Asks the player to pay. What he puts off is kept, to ask again at the next start.</summary>
    private void Ask(LocalTransaction transaction, LocalStoreItem item, Action answered) => _service.Ask(Question(item), choice =>
    {
        transaction.Error = choice switch
        {
            Buy => Advance(transaction, State.WAITING_FOR_GAME_TO_CONFIRM_ITEM_GRANT),
            AskLater => Advance(transaction, State.WAITING_FOR_PLATFORM_RESPONSE) ?? Error(TavrinBridge_MTXError.Code.TRANSACTION_DEFERRED),
            Cancel => Error(TavrinBridge_MTXError.Code.USER_CANCELED),
            _ => Error(TavrinBridge_MTXError.Code.PLATFORM_ERROR),
        };
        if (choice is not (Buy or AskLater) && _transactions.Remove(transaction)) Keep();
        _service.Note($"{choice} {item.Title} ({item.Sku}) for {item.PriceText}, {transaction.Id}");
        answered();
    });

    private IEnumerator<Wait> AskAgain()
    {
        List<LocalTransaction> putOff = _transactions.FindAll(transaction => !transaction.IsPaid);
        if (putOff.Count == 0) yield break;
        do
        {
            yield return Wait.Until(() => Items.Count > 0 && !IGameSide.Current.IsOnBoard);
            yield return Wait.Seconds(SecondsBeforeAskingAgain);
        }
        while (IGameSide.Current.IsOnBoard);
        foreach (LocalTransaction transaction in putOff)
        {
            if (Items.FirstOrDefault(item => item.Sku == transaction.Sku) is not { } item) continue;
            Ask(transaction, item, () =>
            {
                if (transaction.Error is not null) return;
                // Nobody waits for its answer any more: the purchase comes like any of an earlier run.
                Recovered = [.. Recovered, transaction];
                TellOfRecovered();
            });
        }
    }

    private static void TellOfRecovered() => LocalSdk.Notify(TavrinBridge_MTX.NOTIFICATION_TRANSACTIONS_RECOVERED, []);

    private LocalError? Step(string id, State state, Action<LocalTransaction> answered)
    {
        LocalTransaction transaction = _transactions.Find(transaction => transaction.Id == id) ?? new LocalTransaction(id, "", 0.0, Clock.UnixTime);
        if (transaction.IsPaid && Advance(transaction, state) is { } error) return error;
        Recovered = [.. Recovered.Where(open => open.State != State.COMPLETE)];
        _service.Answer(() => answered(transaction));
        return null;
    }

    /// <summary>Writes a step before anybody hears of it; one that can't be written isn't taken.</summary>
    private LocalError? Advance(LocalTransaction transaction, State state)
    {
        State before = transaction.State;
        transaction.State = state;
        if (!_transactions.Contains(transaction)) _transactions.Add(transaction);
        if (Keep()) return null;
        transaction.State = before;
        if (!transaction.IsPaid) _transactions.Remove(transaction);
        return Error(TavrinBridge_MTXError.Code.INTERNAL_STATE);
    }

    private bool Keep()
    {
        _service.Kept["transactions"] = _transactions.ConvertAll(object? (kept) => kept.Write());
        return _service.Keep();
    }

    private PracticeQuestion Question(LocalStoreItem item) => new(
        item.Title, Text("PracticeStoreTextID"), new(Buy, Text("BuyBtnID")), new(AskLater, Text("PracticeAskLaterID")), new(Fail, Text("PracticeFailID")), new(Cancel, Text("PracticeCancelID")))
    {
        Picture = item.Picture,
        Price = item.PriceText,
    };

    private IEnumerator<Wait> WatchDoor()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            bool isClosed = IsClosed;
            if (_wasClosed && !isClosed) Refresh();
            _wasClosed = isClosed;
        }
    }

    private List<LocalStoreItem> ReadItems()
    {
        if (!JsonText.TryParseMap(Host.Content.ReadText("tunables/store.json"), out JsonMap? items)) return [];
        return [.. items.Select(item => LocalStoreItem.Read(item.Key, (JsonMap)item.Value!))];
    }

    private static LocalError Error(TavrinBridge_MTXError.Code code) => new((int)code, code.ToString(), TavrinBridge_MTXError.ERROR_DOMAIN);

    private static string Text(string key) => IGameSide.Current.GetText(key);
}
