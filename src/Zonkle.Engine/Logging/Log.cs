namespace Zonkle.Engine.Logging;

/// <summary>The kinds of log entry; the numbers are what listeners outside the engine expect.</summary>
public enum LogKind { Error = 0, Assertion = 1, Warning = 2, Plain = 3, Exception = 4 }

/// <summary>One written line: listeners get it on the thread that wrote it.</summary>
public readonly record struct LogEntry(LogKind Kind, string Text, string Stack, object? Context);

/// <summary>The engine's log. Everything that goes wrong in a step ends here, and play goes on.</summary>
public static class Log
{
    private static readonly Lock Gate = new();
    private static readonly AsyncLocal<Action<LogEntry>?> Listeners = new();

    /// <summary>Where lines go besides the listeners; tests set their own.</summary>
    public static TextWriter Output { get; set; } = Console.Error;

    /// <summary>
    /// Tells a listener what is written from here on by its own thread and those that it starts, so that two games in
    /// one process don't hear each other.
    /// </summary>
    public static event Action<LogEntry>? Written
    {
        add => Listeners.Value += value;
        remove => Listeners.Value -= value;
    }

    public static void Plain(string text, object? context = null) => Write(LogKind.Plain, text, "", context);

    public static void Warning(string text, object? context = null) => Write(LogKind.Warning, text, "", context);

    /// <summary>A warning that the listeners get but not the output: one that is too long for a console.</summary>
    public static void WarnListeners(string text) => Tell(new LogEntry(LogKind.Warning, text, "", null));

    public static void Error(string text, object? context = null) => Write(LogKind.Error, text, Environment.StackTrace, context);

    public static void Assertion(string text, object? context = null) => Write(LogKind.Assertion, text, Environment.StackTrace, context);

    public static void Exception(Exception exception, object? context = null) =>
        Write(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.StackTrace ?? "", context);

    private static void Write(LogKind kind, string text, string stack, object? context)
    {
        string line = kind == LogKind.Plain ? text : $"[{kind}] {text}{(context is null ? "" : $" ({context})")}";
        Print(kind == LogKind.Exception ? $"{line}{Environment.NewLine}{stack}" : line);
        Tell(new LogEntry(kind, text, stack, context));
    }

    /// <summary>
    /// A listener that fails is only written to the output: telling the listeners would call it again.
    /// </summary>
    private static void Tell(LogEntry entry)
    {
        foreach (Action<LogEntry> listener in Delegate.EnumerateInvocationList(Listeners.Value))
        {
            try
            {
                listener(entry);
            }
            catch (Exception exception)
            {
                Print(exception.ToString());
            }
        }
    }

    /// <summary>The terminal may be closed by now, or the disk of a log file be full: the game goes on without.</summary>
    private static void Print(string text)
    {
        try
        {
            lock (Gate) Output.WriteLine(text);
        }
        catch (IOException)
        {
            // There is nowhere left to tell it.
        }
    }
}
