/*
 * Builds a Markdown table in which each call of Add puts one row for a board and a player's skill,
 * computed from the games played there. The rows gather in one StringBuilder that starts with the
 * preface and the table's head, so their order is that of the calls. ToString gives the whole
 * text, while MergeInto also takes over rows from an earlier table for boards that have none here.
 * The small helpers at the end turn games into averages, shares and ranks, and let the lists of
 * wins or losses be empty.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Zonkle.BoardPlayer;

/// <summary>The table of what the games showed.</summary>
internal sealed class Figures(string levelFolder)
{
    /// <summary>
    /// Used from both sides: a peg is listed as hardly hit when it stayed unhit in more than 95 %
    /// of the games, and as left over when it remained in more than 5 %.
    /// </summary>
    private const double Rarely = 0.05;

    /// <summary>With no more of them left a loss is a near miss.</summary>
    private const int FewTargets = 3;

    /// <summary>
    /// By default JsonDocument rejects comments and trailing commas; with these options a level
    /// file may hold both.
    /// </summary>
    private static readonly JsonDocumentOptions LevelFormat = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>
    /// The empty last line of the literal leaves a line break after the table's head, so that the
    /// first row doesn't join it. The columns named here must stay in the order in which Add writes
    /// its cells.
    /// </summary>
    private readonly StringBuilder _text = new(string.Create(CultureInfo.InvariantCulture, $"""
        # How the boards play

        Played without a window by `dotnet run -c Release --project tools/Zonkle.BoardPlayer -- --write`.
        The weak player foresees the first peg that a ball touches, the fair one three, the good one twelve, and prefers shots that forgive a small error.
        All take moving pegs to stand still, so that foresight helps little where much moves. All use what the level's Master lends,
        and one of each boost that is new on a board: whoever plays it again has none.

        **What a board should ask**, in games won:

        | boards | weak | fair | good |
        |---|---|---|---|
        | 0 to 5 | 90 % and more | 95 % and more | all |
        | 6 to 18 | 70 to 80 % | 85 to 92 % | 97 % and more |
        | 19 to 31 | 55 to 70 % | 75 to 85 % | 93 % and more |
        | those of events | 65 to 80 % | | |

        Now and then comes a hard board, ten points below its neighbours but never under 45 % for the weak player, and after it a breather, ten to fifteen points above them.
        Where something is new the weak player wins 80 %. At least half of the losses are near misses: three orange pegs were left or fewer, or as many of whatever else is the board's aim.
        Three stars go to a tenth of the weak player's wins and to two fifths of the good one's; the first star lies below the lowest score with which anybody has cleared the board.
        Under 3 % of the shots take over 12 s, and none over 20.

        `level015` is the duel that the story loses; the other duels (`level024`, `level030c`) are to be won by half of the weak players and four fifths of the good ones.

        | board | balls | orange | player | games | won | near misses | 1, 2, 3 stars of the wins | balls left | score of the wins: lowest, 10 %, half, 60 %, 90 % | from the finale | pegs a shot | two or fewer | a shot | over 12 s | longest | above the window | finale | hit in under 5 % of games | orange pegs left most often |
        |---|---|---|---|---|---|---|---|---|---|---|---|---|---|---|---|---|---|---|---|

        """));

    /// <summary>
    /// Needs at least one game, since Max throws on an empty array, and a level file that has both
    /// "balls" and "orange", since GetProperty throws without them.
    /// </summary>
    public void Add(string level, Skill skill, PlayedGame[] played)
    {
        using var file = JsonDocument.Parse(File.ReadAllText(Path.Combine(levelFolder, level + ".json")), LevelFormat);
        PlayedGame[] won = [.. played.Where(game => game.Stars > 0)];
        PlayedGame[] lost = [.. played.Except(won)];
        // The cell stays blank when no game was lost, for "0 %" would say that there were losses
        // and none of them was near.
        string nearMisses = lost.Length == 0 ? "" : Percent(lost, game => game.TargetsLeft <= FewTargets ? 1 : 0);
        // Sorted upwards, as At expects; only wins count, so a lost game can't lower the lowest
        // score.
        int[] scores = [.. won.Select(game => game.Score).Order()];
        // Shares of the wins, not of all games: ten wins with 5, 3 and 2 games at one, two and
        // three stars give "50 %, 30 %, 20 %".
        string stars = string.Join(", ", Enumerable.Range(1, 3).Select(count => Percent(won, game => game.Stars == count ? 1 : 0)));
        // The part from the finale is averaged game by game: a win with 12000 points at the last
        // target and 20000 at the end counts as 40 %.
        _text.AppendLine(CultureInfo.InvariantCulture,
            $"| {level} | {file.RootElement.GetProperty("balls")} | {file.RootElement.GetProperty("orange")} | {skill.Name} | {played.Length} | {Percent(played, game => game.Stars > 0 ? 1 : 0)} | {nearMisses} | {stars} | " +
            $"{Average(won, game => game.BallsLeft):0.0} | {At(scores, 0):N0}, {At(scores, 0.1):N0}, {At(scores, 0.5):N0}, {At(scores, 0.6):N0}, {At(scores, 0.9):N0} | " +
            $"{Percent(won, game => 1.0 - (double)game.ScoreAtFever / game.Score)} | {Average(played, game => game.PegsPerShot):0.0} | {PercentOfShots(played, game => game.WeakShots)} | " +
            $"{AverageOfShots(played, game => game.ShotSeconds):0.0} s | {PercentOfShots(played, game => game.LongShots)} | {played.Max(game => game.LongestShot):0} s | {PercentOfShots(played, game => game.HighShots)} | {Average(won, game => game.FinaleSeconds):0} s | " +
            $"{MostOften(played, game => game.Unhit, 1 - Rarely)} | {MostOften(played, game => game.LeftOver, Rarely)} |");
    }

    /// <summary>Boards that weren't played again keep their earlier lines.</summary>
    public string MergeInto(string earlier)
    {
        string table = ToString();
        // Needs a row whose board name begins with "level" or "event"; with none, the lookup of
        // the first row below throws.
        string[] played = BoardLines(table);
        HashSet<string> names = [.. played.Select(NameOf)];
        // A board played again loses all its earlier rows, even those of a skill that wasn't
        // played this time.
        IEnumerable<string> kept = BoardLines(earlier).Where(line => !names.Contains(NameOf(line)));
        // The text above the first row comes from the new table. The sort is stable, so the rows
        // of one board keep the order in which they were added.
        return table[..table.IndexOf(played[0], StringComparison.Ordinal)] + string.Join('\n', played.Concat(kept).OrderBy(NameOf, StringComparer.Ordinal)) + '\n';

        // The row "| level024 | 10 |" splits at its blanks into "|", "level024" and so on, so the
        // name is the second piece.
        static string NameOf(string line) => line.Split(' ')[1];
        static string[] BoardLines(string table) => [.. table.Split('\n').Where(line => line.StartsWith("| level", StringComparison.Ordinal) || line.StartsWith("| event", StringComparison.Ordinal))];
    }

    public override string ToString() => _text.ToString();

    /// <summary>
    /// A part that returns 1 or 0 makes this a share, so 3 of 4 games give "75 %"; a fraction is
    /// averaged as it is.
    /// </summary>
    private static string Percent(PlayedGame[] games, Func<PlayedGame, double> part) =>
        string.Create(CultureInfo.InvariantCulture, $"{100 * Average(games, part):0} %");

    /// <summary>A game won with one shot counts no more than one shot.</summary>
    private static double AverageOfShots(PlayedGame[] games, Func<PlayedGame, double> number) =>
        games.Sum(game => game.Shots * number(game)) / Math.Max(1, games.Sum(game => game.Shots));

    /// <summary>
    /// Weighs each game by its shots: a share of 0.2 in 10 shots and of 0 in 30 gives 2 of 40, "5
    /// %", where a plain average would give 10 %.
    /// </summary>
    private static string PercentOfShots(PlayedGame[] games, Func<PlayedGame, double> part) =>
        string.Create(CultureInfo.InvariantCulture, $"{100 * AverageOfShots(games, part):0} %");

    /// <summary>
    /// LINQ's Average throws on an empty array of doubles, which a board without a win would bring
    /// here.
    /// </summary>
    private static double Average(PlayedGame[] games, Func<PlayedGame, double> number) => games.Length == 0 ? 0 : games.Average(number);

    /// <summary>
    /// The part must be below 1, or the index runs past the end. The index is cut to a whole
    /// number: of 7 scores, 0.5 takes index 3, the middle one, and 0.9 index 6, the highest.
    /// </summary>
    private static int At(int[] sorted, double part) => sorted.Length == 0 ? 0 : sorted[(int)(part * sorted.Length)];

    /// <summary>The pegs that are named in more than a part of the games, at most five.</summary>
    private static string MostOften(PlayedGame[] games, Func<PlayedGame, string[]> pegs, double part) =>
        string.Join(" ", games.SelectMany(pegs).GroupBy(peg => peg).Where(peg => peg.Count() > part * games.Length)
            .OrderByDescending(peg => peg.Count()).ThenBy(peg => peg.Key).Take(5).Select(peg => peg.Key));
}
