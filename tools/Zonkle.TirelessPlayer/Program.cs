using System.Diagnostics;
using Zonkle.TirelessPlayer;

// Games run in several processes, since one host lives in each. Every game leaves its host in memory, so a process makes
// room for a fresh one after some games.

const int GamesPerProcess = 50;
const string Usage = """
    Plays the game at random without a window, and tells what must not be.
    usage: dotnet run -c Release --project tools/Zonkle.TirelessPlayer -- boards|walks FROM TO [PROCESSES]
           dotnet run -c Release --project tools/Zonkle.TirelessPlayer -- board|walk SEED

    The first plays all seeds from FROM to TO: "boards" whole boards, "walks" everything around them.
    The second plays one again and tells everything that happened.
    """;

switch (args)
{
    case ["board" or "walk", var seed] when int.TryParse(seed, out int number):
        Play(args[0], number, isTold: true);
        return 0;
    case ["--worker", var kind]:
        while (Console.ReadLine() is { } line)
        {
            Play(kind, int.Parse(line), isTold: false);
            Console.WriteLine();
        }
        return 0;
    case ["boards" or "walks", var from, var to, ..] when int.TryParse(from, out int first) && int.TryParse(to, out int last) && first <= last:
        return PlayAll(args[0][..^1], first, last, args is [_, _, _, var count] && int.TryParse(count, out int wanted) ? wanted : Environment.ProcessorCount);
    default:
        Console.Error.WriteLine(Usage);
        return 2;
}

// Prints a line for each find, and each line of the diary if it is asked for.
static void Play(string kind, int seed, bool isTold)
{
    using var game = new QuietGame(seed);
    try
    {
        if (kind == "walk") Walk.Play(game);
        else BoardGame.Play(game);
    }
    catch (Exception error)
    {
        game.Expect(false, "nothing throws", error.ToString());
    }
    if (isTold) foreach (string line in game.Diary) Console.WriteLine(line);
    foreach (string find in game.Finds) Console.WriteLine($"{kind} {seed}: {find}");
}

static int PlayAll(string kind, int first, int last, int processes)
{
    int next = first - 1, played = 0, finds = 0;
    Task.WaitAll([.. Enumerable.Range(0, processes).Select(_ => Task.Run(Work))]);
    Console.WriteLine($"{played} {kind}s played, {finds} with finds");
    return finds > 0 ? 1 : 0;

    void Work()
    {
        while (Volatile.Read(ref next) < last) PlaySome();
    }

    void PlaySome()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["--worker", kind]) { RedirectStandardInput = true, RedirectStandardOutput = true };
        using Process process = Process.Start(start)!;
        for (int i = 0, seed; i < GamesPerProcess && (seed = Interlocked.Increment(ref next)) <= last; i++)
        {
            process.StandardInput.WriteLine(seed);
            bool hasFinds = false;
            while (process.StandardOutput.ReadLine() is { } line && line.Length > 0)
            {
                hasFinds = true;
                Console.WriteLine(line);
            }
            if (hasFinds) Interlocked.Increment(ref finds);
            if (Interlocked.Increment(ref played) % 1000 == 0) Console.Error.WriteLine($"{DateTime.Now:T} {played} played, {finds} with finds");
        }
        process.StandardInput.Close();
        process.WaitForExit();
    }
}
