/*
 * Measures how hard boards are by sharing games out among child processes that run this same
 * program. The parent turns its options into a queue of jobs and starts one Work loop for each
 * process. A child, started with --worker, reads a job as one line of JSON from standard input and
 * answers with one line on standard output. Only when every loop has ended does the parent sort
 * the results by level and skill and print a comparison of journeys or a table of figures.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json;
using Zonkle.BoardPlayer;
using Zonkle.Engine.Content;
using Zonkle.Engine.Logging;
using Zonkle.Game.Masters;

// Games run in several processes. Each plays one game after the other, since its code is compiled only once.

// Stands for all levels in a row, in one game.
const string WholeMap = "the whole map";
const string Usage = """
    Plays boards without a window and prints how hard they are.
    usage: dotnet run -c Release --project tools/Zonkle.BoardPlayer -- [OPTION ...] [LEVEL ...]

      --games N            games for each board and player, 200 unless told otherwise
      --journeys N         instead of single boards, N games from the first start to the end of the map for each player:
                           what they cost in hearts, time and coins
      --players NAME,...   of weak, fair and good
      --master NAME        whose power the green pegs lend, like KASSO or NONE, in place of the level's own
      --losses N           hearts that the player has lost on the board before, 0 unless told otherwise: the game helps whoever keeps losing
      --processes N        how many play at the same time
      --keep FILE          write every game there as it ends, a line of JSON each; a seed always plays the same game
      --write              keep the lines in content/levels/figures.md
    """;

if (args is ["--worker"])
{
    // The parent takes each line on standard output for the result of a game, so nothing else may
    // be printed there.
    Log.Output = TextWriter.Null;
    using var player = new Player();
    var context = ExecutionContext.Capture()!;
    while (Console.ReadLine() is { } line)
    {
        Job job = JsonSerializer.Deserialize<Job>(line)!;
        Skill skill = Skill.All[job.Skill];
        // A game is forgotten together with all that it has left in its context.
        ExecutionContext.Run(context, _ => Console.WriteLine(job.Level == WholeMap
            ? JsonSerializer.Serialize(Journey.Play(skill, job.Seed))
            : JsonSerializer.Serialize(player.Play(job.Level, job.Seed, skill, job.Master, job.Losses))), null);
    }
    return 0;
}

// Half the logical processors; on a machine with one, 1 / 2 gives 0 and Max lifts it to 1.
int games = 200, losses = 0, processes = Math.Max(1, Environment.ProcessorCount / 2);
string[] players = ["weak", "fair", "good"];
string? keptGames = null;
MasterPowersManager.MasterPowerID? master = null;
bool isWritten = false, isJourney = false;
string folder = Path.Combine(ContentFolder.Find(), "levels");
var levels = new List<string>();
try
{
    // An option that takes a value moves i onto it with ++i. If the value is missing, the index
    // runs past the end and the catch below refuses the call.
    for (int i = 0; i < args.Length; i++)
    {
        switch (args[i])
        {
            case "--help": Console.WriteLine(Usage); return 0;
            case "--games": games = int.Parse(args[++i]); break;
            case "--journeys": (games, isJourney) = (int.Parse(args[++i]), true); break;
            case "--players": players = args[++i].Split(','); break;
            case "--master": master = Enum.Parse<MasterPowersManager.MasterPowerID>(args[++i]); break;
            case "--losses": losses = int.Parse(args[++i]); break;
            case "--processes": processes = int.Parse(args[++i]); break;
            case "--keep": keptGames = args[++i]; break;
            case "--write": isWritten = true; break;
            // A mistyped option lands here too and is refused below, as a level without a file.
            default: levels.Add(args[i]); break;
        }
    }
}
catch (Exception error) when (error is FormatException or ArgumentException or OverflowException or IndexOutOfRangeException)
{
    return Refuse("An option has no value that makes sense.");
}
if (games < 1 || processes < 1) return Refuse("Somebody has to play.");
if (losses < 0) return Refuse("Nobody has lost fewer than no hearts.");
if (isWritten && (losses > 0 || master is not null)) return Refuse("The figures that are kept tell of new players with the level's own Master.");
if (players.FirstOrDefault(name => Skill.All.All(skill => skill.Name != name)) is { } stranger) return Refuse($"There is no player {stranger}.");
if (levels.FirstOrDefault(level => !File.Exists(Path.Combine(folder, level + ".json"))) is { } unknown) return Refuse($"There is no level {unknown}.");
// This has to follow the check for files, which the name of the whole map would fail. Levels named
// in the call are dropped.
if (isJourney) levels = [WholeMap];
if (levels.Count == 0) levels = [.. Directory.GetFiles(folder, "*.json").Select(path => Path.GetFileNameWithoutExtension(path)).Order()];

// The check of names above keeps FindIndex from giving -1. With "weak,good" the result is [0, 2].
int[] skills = [.. players.Select(name => Array.FindIndex(Skill.All, skill => skill.Name == name))];
// Each board in turn: a run that is stopped early has as many games of one as of the other.
var jobs = new ConcurrentQueue<Job>(Enumerable.Range(1, games).SelectMany(seed => levels.SelectMany(level => skills.Select(skill => new Job(level, skill, seed, master, losses)))));
// Games arrive in no fixed order, and they stay raw JSON because a job yields either a PlayedGame
// or a PlayedJourney.
var results = new ConcurrentBag<(Job Job, JsonElement Game)>();
using TextWriter kept = keptGames is null ? TextWriter.Null : TextWriter.Synchronized(new StreamWriter(keptGames) { AutoFlush = true });
// If one loop throws, the others still empty the queue before the exception comes out here, and no
// summary is printed.
Task.WaitAll([.. Enumerable.Range(0, processes).Select(_ => Task.Run(Work))]);

if (isJourney)
{
    Console.Write(PlayedJourney.Compare([.. skills.Select(skill => (Skill.All[skill].Name, ResultsOf<PlayedJourney>(WholeMap, skill)))]));
    foreach (string fault in results.SelectMany(static result => result.Game.Deserialize<PlayedJourney>()!.Faults)) Console.Error.WriteLine(fault);
    return 0;
}
var figures = new Figures(folder);
foreach (string level in levels)
    foreach (int skill in skills)
        figures.Add(level, Skill.All[skill], ResultsOf<PlayedGame>(level, skill));
Console.Write(figures);
string table = Path.Combine(folder, "figures.md");
// The merge starts from the present text of the table, so the file must exist already.
if (isWritten) File.WriteAllText(table, figures.MergeInto(File.ReadAllText(table)));
return 0;

static int Refuse(string reason)
{
    Console.Error.WriteLine(reason);
    Console.Error.WriteLine(Usage);
    return 2;
}

T[] ResultsOf<T>(string level, int skill) => [.. results.Where(result => result.Job.Level == level && result.Job.Skill == skill).Select(static result => result.Game.Deserialize<T>()!)];

void Work()
{
    var start = new ProcessStartInfo(Environment.ProcessPath!, "--worker") { RedirectStandardInput = true, RedirectStandardOutput = true };
    using Process process = Process.Start(start)!;
    while (jobs.TryDequeue(out Job? job))
    {
        process.StandardInput.WriteLine(JsonSerializer.Serialize(job));
        // A null line means that the child has closed its output, so it ended without answering
        // this job.
        string line = process.StandardOutput.ReadLine() ?? throw new InvalidOperationException($"A game failed: {job}");
        JsonElement game = JsonSerializer.Deserialize<JsonElement>(line);
        results.Add((job, game));
        // Several loops write here at once; the synchronized writer keeps their lines whole.
        kept.WriteLine(JsonSerializer.Serialize(new { job.Level, job.Seed, Player = Skill.All[job.Skill].Name, Game = game }));
    }
    // The end of input makes ReadLine in the child return null, which ends its loop and disposes
    // its player. Without this, child and parent would wait for each other forever.
    process.StandardInput.Close();
    process.WaitForExit();
}

/// <summary>One game to play; the skill is a place in the list of all.</summary>
internal sealed record Job(string Level, int Skill, int Seed, MasterPowersManager.MasterPowerID? Master, int Losses);
