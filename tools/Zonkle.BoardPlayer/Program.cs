using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json;
using Zonkle.BoardPlayer;

// Plays boards without a window and prints how hard they are:
//   dotnet run -c Release --project tools/Zonkle.BoardPlayer -- [--games 200] [--players weak,fair] [LEVEL ...]
// Games run in several processes, since one host lives in each; a process plays one game after the other, warm.

if (args is ["--worker"])
{
    using var player = new Player();
    while (Console.ReadLine() is { } line)
    {
        Job job = JsonSerializer.Deserialize<Job>(line)!;
        Console.WriteLine(JsonSerializer.Serialize(player.Play(job.Level, job.Seed, Skill.All[job.Skill])));
    }
    return;
}

int games = 200;
string[] players = ["weak", "fair", "good"];
var levels = new List<string>();
for (int i = 0; i < args.Length; i++)
{
    if (args[i] == "--games") games = int.Parse(args[++i]);
    else if (args[i] == "--players") players = args[++i].Split(',');
    else levels.Add(args[i]);
}
if (levels.Count == 0)
    levels = [.. Directory.GetFiles(Path.Combine(Zonkle.Engine.Content.ContentFolder.Find(), "levels"), "level*.json").Select(path => Path.GetFileNameWithoutExtension(path)).Order()];

int[] skills = [.. players.Select(name => Array.FindIndex(Skill.All, skill => skill.Name == name))];
var jobs = new ConcurrentQueue<Job>(levels.SelectMany(level => skills.SelectMany(skill => Enumerable.Range(1, games).Select(seed => new Job(level, skill, seed)))));
var results = new ConcurrentBag<(Job Job, PlayedGame Game)>();
Task.WaitAll([.. Enumerable.Range(0, Environment.ProcessorCount).Select(_ => Task.Run(Work))]);

Console.WriteLine("| level | player | won | 3 stars | balls left | score 10 % / 50 % / 80 % | a shot | over 12 s | finale | hit in under 5 % of games | cost most games |");
Console.WriteLine("|---|---|---|---|---|---|---|---|---|---|---|");
foreach (string level in levels)
{
    int thirdStar = ThirdStar(level);
    foreach (int skill in skills)
    {
        PlayedGame[] played = [.. results.Where(result => result.Job.Level == level && result.Job.Skill == skill).Select(result => result.Game)];
        PlayedGame[] won = [.. played.Where(game => game.IsWon)];
        int[] scores = [.. won.Select(game => game.Score).Order()];
        Console.WriteLine($"| {level} | {Skill.All[skill].Name} | {100.0 * won.Length / played.Length:0} % | {100.0 * scores.Count(score => score >= thirdStar) / Math.Max(1, won.Length):0} % | " +
            $"{Average(won, game => game.BallsLeft):0.0} | {At(scores, 0.1)} / {At(scores, 0.5)} / {At(scores, 0.8)} | " +
            $"{Average(played, game => game.ShotSeconds):0.0} s | {100 * Average(played, game => game.LongShots):0} % | {Average(won, game => game.FinaleSeconds):0} s | {RarelyHit(played)} | {LeftOver(played)} |");
    }
}

void Work()
{
    var start = new ProcessStartInfo(Environment.ProcessPath!, "--worker") { RedirectStandardInput = true, RedirectStandardOutput = true };
    using Process process = Process.Start(start)!;
    while (jobs.TryDequeue(out Job? job))
    {
        process.StandardInput.WriteLine(JsonSerializer.Serialize(job));
        string line = process.StandardOutput.ReadLine() ?? throw new InvalidOperationException($"A game failed: {job}");
        results.Add((job, JsonSerializer.Deserialize<PlayedGame>(line)!));
    }
    process.StandardInput.Close();
    process.WaitForExit();
}

static int ThirdStar(string level)
{
    string path = Path.Combine(Zonkle.Engine.Content.ContentFolder.Find(), "levels", level + ".json");
    var options = new JsonDocumentOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };
    return JsonDocument.Parse(File.ReadAllText(path), options).RootElement.GetProperty("stars")[2].GetInt32();
}

static double Average(PlayedGame[] games, Func<PlayedGame, double> number) => games.Length == 0 ? 0 : games.Average(number);

static int At(int[] sorted, double part) => sorted.Length == 0 ? 0 : sorted[Math.Min(sorted.Length - 1, (int)(part * sorted.Length))];

static string RarelyHit(PlayedGame[] games) =>
    string.Join(" ", games.SelectMany(game => game.Unhit).GroupBy(peg => peg).Where(peg => peg.Count() > 0.95 * games.Length).Select(peg => peg.Key).Order());

static string LeftOver(PlayedGame[] games) =>
    string.Join(" ", games.SelectMany(game => game.LeftOver).GroupBy(peg => peg).OrderByDescending(peg => peg.Count()).ThenBy(peg => peg.Key).Take(5).Select(peg => peg.Key));

/// <summary>One game to play; the skill is a place in the list of all.</summary>
internal sealed record Job(string Level, int Skill, int Seed);
