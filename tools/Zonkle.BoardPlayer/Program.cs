using System.Diagnostics;
using System.Text.Json;
using Zonkle.BoardPlayer;

// Plays boards without a window and prints how hard they are:
//   dotnet run -c Release --project tools/Zonkle.BoardPlayer -- [--games 200] [LEVEL ...]
// Each level is played by a weak, a fair and a good player. Games run in several processes: one host lives in each.

(string Name, int SampledShots)[] players = [("weak", 3), ("fair", 8), ("good", 25)];
if (args is ["--worker", _, ..])
{
    using var player = new Player();
    int sampledShots = int.Parse(args[2]);
    for (int seed = int.Parse(args[3]); seed < int.Parse(args[4]); seed++)
        Console.WriteLine(JsonSerializer.Serialize(player.Play(args[1], seed, sampledShots)));
    return;
}

int games = 200;
var levels = new List<string>();
for (int i = 0; i < args.Length; i++)
{
    if (args[i] == "--games") games = int.Parse(args[++i]);
    else levels.Add(args[i]);
}
if (levels.Count == 0)
    levels = [.. Directory.GetFiles(Path.Combine(Zonkle.Engine.Content.ContentFolder.Find(), "levels"), "level*.json").Select(path => Path.GetFileNameWithoutExtension(path)).Order()];

Console.WriteLine("| level | player | won | balls left | shots | score 10 % / 50 % / 80 % | seconds | pegs hit in under 3 % of games |");
Console.WriteLine("|---|---|---|---|---|---|---|---|");
foreach (string level in levels)
{
    foreach ((string name, int sampledShots) in players)
    {
        PlayedGame[] played = PlayInProcesses(level, sampledShots);
        PlayedGame[] won = [.. played.Where(game => game.IsWon)];
        int[] scores = [.. won.Select(game => game.Score).Order()];
        double share = 100.0 * won.Length / played.Length;
        Console.WriteLine($"| {level} | {name} | {share:0} % | {Average(won, game => game.BallsLeft):0.0} | {Average(played, game => game.Shots):0.0} | " +
            $"{At(scores, 0.1)} / {At(scores, 0.5)} / {At(scores, 0.8)} | {Average(played, game => game.Seconds):0} | {RarelyHit(played)} |");
    }
}

PlayedGame[] PlayInProcesses(string level, int sampledShots)
{
    int workers = Math.Clamp(Environment.ProcessorCount, 1, games);
    Task<List<PlayedGame>>[] tasks = [.. Enumerable.Range(0, workers).Select(worker => Task.Run(() =>
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
        foreach (string argument in (string[])["--worker", level, $"{sampledShots}", $"{1 + games * worker / workers}", $"{1 + games * (worker + 1) / workers}"])
            start.ArgumentList.Add(argument);
        using Process process = Process.Start(start)!;
        var lines = new List<PlayedGame>();
        while (process.StandardOutput.ReadLine() is { } line)
            lines.Add(JsonSerializer.Deserialize<PlayedGame>(line)!);
        process.WaitForExit();
        if (process.ExitCode != 0) throw new InvalidOperationException($"A game of {level} failed: play it with --worker {level} {sampledShots} FROM TO.");
        return lines;
    }))];
    return [.. Task.WhenAll(tasks).Result.SelectMany(list => list)];
}

static double Average(PlayedGame[] games, Func<PlayedGame, double> number) => games.Length == 0 ? 0 : games.Average(number);

static int At(int[] sorted, double part) => sorted.Length == 0 ? 0 : sorted[Math.Min(sorted.Length - 1, (int)(part * sorted.Length))];

static string RarelyHit(PlayedGame[] games)
{
    int pegs = games.Max(game => game.Hits.Length);
    var rare = Enumerable.Range(0, pegs).Where(peg => games.Count(game => peg < game.Hits.Length && game.Hits[peg]) < 0.03 * games.Length);
    return string.Join(" ", rare);
}
