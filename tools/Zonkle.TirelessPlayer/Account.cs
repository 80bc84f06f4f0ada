using Zonkle.Progress.Save;

namespace Zonkle.TirelessPlayer;

/// <summary>What the player owns and has reached at one moment: how many of each thing.</summary>
internal sealed class Account
{
    public const string Coins = "coins", Hearts = "hearts", Purchases = "purchases", LevelsWon = "levels won", LevelsOpen = "levels open", Stars = "stars", Losses = "losses", Gate = "gate";

    /// <summary>The uses of a boost are counted under its name with this ending; its own count includes them.</summary>
    private const string Used = " used";

    private readonly Dictionary<string, int> _counts;

    public Account()
    {
        PersistedDataManager saved = PersistedDataManager.instance;
        IReadOnlyCollection<PersistedLevelData> levels = saved.GetLevels();
        _counts = new()
        {
            [Coins] = (int)saved.GetCoinBalance(),
            [Hearts] = saved.GetLifeCount(),
            [Purchases] = saved.GetLifetimePurchaseCount(),
            [LevelsWon] = levels.Count(static level => level.maxScore > 0),
            [LevelsOpen] = levels.Count(static level => !level.locked),
            [Stars] = levels.Sum(static level => level.maxStars),
            [Losses] = levels.Sum(static level => level.livesLost),
            [Gate] = saved.IsCrewGateCompleted() ? 1 : 0,
        };
        foreach (InventoryItemData item in saved.GetInventory())
        {
            string thing = item.type!;
            _counts[thing] = item.count + item.used;
            _counts[UseOf(thing)] = item.used;
        }
    }

    public int this[string thing] => _counts.GetValueOrDefault(thing);

    public IEnumerable<string> Things => _counts.Keys;

    public static string UseOf(string boost) => boost + Used;

    public static bool IsUse(string thing) => thing.EndsWith(Used, StringComparison.Ordinal);

    /// <summary>Plays with a hired Master, whose uses aren't counted.</summary>
    public static bool IsPlay(string thing) => thing.StartsWith("Credit", StringComparison.Ordinal);
}

/// <summary>What lies between two accounts.</summary>
internal sealed record Change(Account Before, Account Now)
{
    /// <summary>How many more there are.</summary>
    public int this[string thing] => Now[thing] - Before[thing];

    public string[] Things { get; } = [.. Now.Things.Union(Before.Things).Where(thing => Now[thing] != Before[thing])];

    public override string ToString() => string.Join(", ", Things.Select(thing => $"{thing} {this[thing]:+0;-0}"));
}
