/*
 * Holds the totals of one simulated journey, which Journey fills in when it ends, and sets the
 * journeys of several players side by side. Compare first gathers from all journeys which boards
 * and dialogs deserve a row, then joins these to the fixed rows. Each row is a name and a function
 * from a journey to a number, so a new figure needs only one more entry.
 */
using System.Globalization;
using System.Text;

namespace Zonkle.BoardPlayer;

/// <summary>What the whole map has cost somebody.</summary>
public sealed record PlayedJourney
{
    /// <summary>
    /// Limits the rows for single boards to those that cost the most hearts.
    /// </summary>
    private const int DearestBoards = 12;

    /// <summary>He hasn't given up.</summary>
    public bool HasArrived { get; init; }

    /// <summary>By boards; those without a loss are missing.</summary>
    public Dictionary<string, int> HeartsLost { get; init; } = [];

    /// <summary>For a heart, in each evening.</summary>
    public int[] Waits { get; init; } = [];

    /// <summary>Of play.</summary>
    public double Minutes { get; init; }

    /// <summary>
    /// The sum of the rises in the balance from one look to the next; a gain and a payment between
    /// two looks show only as their difference.
    /// </summary>
    public int CoinsGot { get; init; }

    /// <summary>
    /// Kept as a positive number, though it is summed from falls in the balance.
    /// </summary>
    public int CoinsSpent { get; init; }

    /// <summary>
    /// Those still in the inventory plus those used: 3 left and 2 used make 5.
    /// </summary>
    public int BoostsGot { get; init; }

    public int BoostsUsed { get; init; }

    /// <summary>How often each dialog and lesson was there, by its name.</summary>
    public Dictionary<string, int> Opened { get; init; } = [];

    /// <summary>Rules of the game that didn't hold.</summary>
    public string[] Faults { get; init; } = [];

    public string[] Diary { get; init; } = [];

    /// <summary>A table with a column for each player: the average of his journeys, and the worst.</summary>
    public static string Compare(IReadOnlyList<(string Player, PlayedJourney[] Journeys)> all)
    {
        // Rows are chosen over all players together, so that each column answers the same
        // questions.
        PlayedJourney[] every = [.. all.SelectMany(static player => player.Journeys)];
        // Losses are added up over all journeys: a board with 3 in one and 4 in another comes
        // before a board with 6 in a single one.
        IEnumerable<string> boards = every.SelectMany(static journey => journey.HeartsLost).GroupBy(static lost => lost.Key)
            .OrderByDescending(static board => board.Sum(static lost => lost.Value)).Select(static board => board.Key).Take(DearestBoards);
        // A dialog seen in just one journey gets a row too; the others count 0 there.
        IEnumerable<string> dialogs = every.SelectMany(static journey => journey.Opened.Keys).Distinct().Order();
        (string Name, Func<PlayedJourney, double> Number)[] rows =
        [
            ("gave up", static journey => journey.HasArrived ? 0 : 1),
            ("hearts lost", static journey => journey.HeartsLost.Values.Sum()),
            ("on one board", static journey => journey.HeartsLost.Values.DefaultIfEmpty().Max()),
            ("waits for a heart", static journey => journey.Waits.Sum()),
            ("in one evening", static journey => journey.Waits.Max()),
            ("minutes", static journey => journey.Minutes),
            ("evenings", static journey => journey.Waits.Length),
            ("coins got", static journey => journey.CoinsGot),
            ("coins spent", static journey => journey.CoinsSpent),
            ("boosts got", static journey => journey.BoostsGot),
            ("boosts used", static journey => journey.BoostsUsed),
            .. boards.Select(static board => ($"lost on {board}", (Func<PlayedJourney, double>)(journey => journey.HeartsLost.GetValueOrDefault(board)))),
            .. dialogs.Select(static dialog => ($"saw \"{dialog}\"", (Func<PlayedJourney, double>)(journey => journey.Opened.GetValueOrDefault(dialog)))),
        ];
        // The rule below the head needs one "---|" for each player besides that of the name
        // column, or the Markdown table breaks.
        var table = new StringBuilder($"| average (most) | {string.Join(" | ", all.Select(static player => player.Player))} |\n|---|{string.Concat(all.Select(static _ => "---|"))}\n");
        // Journeys with 2, 3 and 7 give "4.0 (7)". Each player needs at least one journey, and
        // each journey at least one evening in Waits, since Average and Max throw on nothing.
        foreach ((string name, Func<PlayedJourney, double> number) in rows)
            table.AppendLine(CultureInfo.InvariantCulture, $"| {name} | {string.Join(" | ", all.Select(player => string.Create(CultureInfo.InvariantCulture, $"{player.Journeys.Average(number):0.0} ({player.Journeys.Max(number):0})")))} |");
        return table.ToString();
    }
}
