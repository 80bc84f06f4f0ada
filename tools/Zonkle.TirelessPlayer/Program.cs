/*
 * Plays one game for each number in a range, several at a time, and returns 0 without finds, 1
 * with finds and 2 for arguments it can't read. Each number gets its own QuietGame, which Walk or
 * BoardGame plays. The two counters are shared between threads, so they are raised with
 * Interlocked.
 */
using System.Collections.Concurrent;
using Zonkle.Engine.Logging;
using Zonkle.TirelessPlayer;

const string Usage = """
    Plays the game at random without a window, and tells what must not be.
    usage: dotnet run -c Release --project tools/Zonkle.TirelessPlayer -- boards|walks FROM [TO]

    "boards" are played shot by shot to their end, "walks" lead about everything around them. Each number from FROM to TO
    is a game of its own, five boards or one walk, and always the same. Without TO one is played, and everything that
    happened in it is told.
    """;

// Without TO, args[^1] is args[1]: "boards 7" gives 7 for both first and last, and that equality
// makes Play print the diary.
if (args is not ["boards" or "walks", _, ..] || args.Length > 3 || !int.TryParse(args[1], out int first) || !int.TryParse(args[^1], out int last) || last < first)
{
    Console.Error.WriteLine(Usage);
    return 2;
}

Log.Output = TextWriter.Null;
int played = 0, finds = 0;
var context = ExecutionContext.Capture()!;
// Without a limit the pool would take long games for stuck ones, and begin more and more.
var cores = new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount };
Parallel.ForEach(Partitioner.Create(Enumerable.Range(first, last - first + 1), EnumerablePartitionerOptions.NoBuffering), cores, seed =>
{
    // A game is forgotten together with all that it has left in its context.
    ExecutionContext.Run(context, _ => Play(seed), null);
    if (Interlocked.Increment(ref played) % 100 == 0) Console.Error.WriteLine($"{DateTime.Now:T} {played} played, {finds} with finds");
});
Console.WriteLine($"{played} games played, {finds} with finds");
return finds > 0 ? 1 : 0;

void Play(int seed)
{
    using var game = new QuietGame(seed);
    try
    {
        if (args[0] == "walks") Walk.Play(game);
        else BoardGame.Play(game);
    }
    catch (Exception error)
    {
        // An exception that got out would end the whole Parallel.ForEach; as a find it ends only
        // this game.
        game.Expect(false, "nothing throws", $"{error}");
    }
    if (first == last) Console.WriteLine(string.Join('\n', game.Diary));
    if (game.Finds.Count == 0) return;
    Interlocked.Increment(ref finds);
    Console.WriteLine(string.Join('\n', game.Finds.Select(find => $"{args[0]} {seed}: {find}")));
}
