using Zonkle.Game.Board;
using Zonkle.Game.Masters;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Messages;
using Zonkle.Screens.Settings;
using Zonkle.Screens.Shop;
using static Zonkle.TirelessPlayer.Account;

namespace Zonkle.TirelessPlayer;

/// <summary>What must always hold around the boards: whatever the player gets or loses has its reason.</summary>
public sealed class Ledger(QuietGame game)
{
    /// <summary>Game time after which a change stands in the save file.</summary>
    private const double SecondsToSave = 1.1;

    /// <summary>Gifts that have come, and wheels that have turned.</summary>
    private readonly HashSet<object> _given = [];

    /// <summary>Accounts that the save file may still hold, and until when they were true.</summary>
    private readonly List<(Account Account, double Until)> _recent = [];

    private Account _last = new();

    private DateTime _nextHeart;
    private int _letters;
    private int _loginReward;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static int Letters => MessageManager.instance?.GetIncomingMessageCount() ?? 0;

    private void Check(Change change)
    {
        bool isPaid = change[Coins] < 0 || change[Purchases] > 0;
        bool isPrize = !isPaid && TurnsWheel();
        bool isOnBoard = Managers.InstanceInitialized();
        bool isHeartDue = _nextHeart <= game.Host.Clock.UtcNow || Letters < _letters || Saved.GetLifeReward() > _loginReward;

        Expect("coins buy something", change[Coins] >= 0 || change.Things.Any(thing => thing != Coins && change[thing] > 0));
        Expect("coins are bought, or won in an event", change[Coins] <= 0 || isPaid || change[LevelsWon] > 0);
        Expect("hearts are lost with levels, or with the friends who gave one", change[Hearts] >= 0 || change[Losses] > 0 || change.Before[Hearts] > LifeManager.CalculateMaxLives());
        Expect("a lost level costs a heart", change[Losses] <= 0 || change[Hearts] < 0 || change.Before[Hearts] == 0 || isHeartDue || !LifeManager.instance.LossCostsLife());
        Expect("hearts come in time, or from somebody", change[Hearts] <= 0 || isPaid || isPrize || isHeartDue);
        Expect("levels and stars are won, or lie behind a gate", (isOnBoard && Managers.boardManager.hasWon) || (change[LevelsWon] <= 0 && change[LevelsOpen] <= change[Gate] && change[Stars] <= 0));
        foreach (string thing in change.Things.Where(static thing => thing is not (Coins or Hearts) && !IsUse(thing)))
        {
            Expect("nothing vanishes", change[thing] > 0 || IsPlay(thing));
            // A boost that is used in the same frame was no gift.
            bool isGift = !isPaid && !isPrize && change[thing] > change[UseOf(thing)] && Saved.GetInventory().Any(item => item.type == thing);
            Expect("a gift comes with a board, and once", !isGift || change[LevelsWon] > 0 || (isOnBoard && _given.Add((thing, game.Scene, change.Now[Losses]))));
        }

        void Expect(string rule, bool holds) => game.Expect(holds, $"it doesn't hold that {rule}", $"{change}");
    }

    /// <summary>To be called after every frame.</summary>
    public void Look()
    {
        var change = new Change(_last, new Account());
        if (change.Things.Length > 0)
        {
            game.Note($"({change})");
            // Whoever deletes his account begins anew, and gets all gifts once more.
            if (game.Find<DeleteAccountManager>()?.deleteState == DeleteAccountState.Success) _given.Clear();
            else Check(change);
        }
        double time = game.Host.Clock.Time;
        _recent.RemoveAll(old => old.Until < time - SecondsToSave);
        if (change.Things.Length > 0) _recent.Add((_last, time));
        Remember(change.Now);
    }

    /// <summary>The game has begun anew. The save file holds all that was true at the end, or all that was a moment before it was killed.</summary>
    public void Compare(bool isKilled)
    {
        var now = new Account();
        bool isHeartDue = Saved.GetNextLifeTime() <= game.Host.Clock.UtcNow;
        IEnumerable<Account> possible = isKilled ? _recent.Select(static old => old.Account).Append(_last) : [_last];
        game.Expect(possible.Any(account => IsSame(new Change(account, now))), "a new start changes something", $"{new Change(_last, now)}");
        _recent.Clear();
        if (isKilled)
        {
            // A gift that the save file doesn't know of yet comes again.
            var lost = new Change(_last, now);
            _given.RemoveWhere(gift => gift is (string thing, _, _) && lost[thing] < 0);
        }
        Remember(now);

        // Hearts that are due come as soon as somebody counts them. A boost that is used as soon as it is bought may be saved
        // as bought and not yet as used. The first plays with a Master are saved a moment later than the boosts that come with
        // a board, and are given again.
        bool IsSame(Change change) => Array.TrueForAll(change.Things, thing => (thing == Hearts && isHeartDue) || (IsUse(thing) && change[thing] < 0)
            || (IsPlay(thing) && !Saved.GetInventoryItemSeeded(MasterPowersManager.MasterCreditInventoryCategory, thing)));
    }

    /// <summary>The store's own book tells what was paid with money. What was interrupted comes a little later.</summary>
    public void CloseBook()
    {
        string book = game.Host.Data.PathOf("services/journal.txt");
        int paid = File.Exists(book) ? File.ReadLines(book).Count(static line => line.Contains(" store: buy ", StringComparison.Ordinal)) : 0;
        for (int seconds = 0; seconds < 20 && _last[Purchases] < paid; seconds++) game.Run(1f);
        game.Expect(_last[Purchases] == paid, "what was paid with money doesn't come once", $"{_last[Purchases]} times for {paid} payments");
    }

    private void Remember(Account account)
    {
        _last = account;
        _nextHeart = Saved.GetNextLifeTime();
        _letters = Letters;
        _loginReward = Saved.GetLifeReward();
    }

    /// <summary>A wheel gives one prize.</summary>
    private bool TurnsWheel() => game.Find<AdsSpinnerDialog>() is { } wheel && _given.Add(wheel);
}
