using System.Numerics;
using Zonkle.Engine.Graphics;

namespace Zonkle.Services;

/// <summary>
/// The game's log. Warnings, errors and exceptions always reach the engine's log; informational lines only in
/// development builds, where they let play be followed from outside.
/// </summary>
public static class ZDebug
{
    private static readonly PerHost<bool> Verbose = new(static _ =>
#if DEBUG
        true
#else
        false
#endif
    );

    private static readonly PerHost<Action<string>?> Noticed = new();

    /// <summary>Something went on in play that its makers want to hear of, though it is no error.</summary>
    public static event Action<string>? OnNotice
    {
        add => Noticed.Value += value;
        remove => Noticed.Value -= value;
    }

    /// <summary>Whether informational lines are written.</summary>
    public static bool IsVerbose { get => Verbose.Value; set => Verbose.Value = value; }

    public static void Log(object? message, object? context = null)
    {
        if (IsVerbose) Engine.Logging.Log.Plain(message?.ToString() ?? "", context);
    }

    public static void Log(string tag, string message)
    {
        if (IsVerbose) Engine.Logging.Log.Plain($"{tag}: {message}");
    }

    /// <summary>Like <see cref="Log(object?, object?)"/>: a console has no use for the colour.</summary>
    public static void LogColor(string color, object? message) => Log(message);

    /// <summary>Marks what the code takes for granted; a false condition is neither reported nor does it stop anything.</summary>
    public static void Assert(bool condition, string message) { }

    /// <summary>Marks a line that a debugger may want to see; nothing is drawn.</summary>
    public static void DrawLine(Vector3 start, Vector3 end, Color color = default) { }

    /// <summary>Passes a notice on to the error log of the game's makers; nothing is written here.</summary>
    public static void Notice(string message) => Noticed.Value.Raise(message);

    public static void LogWarning(object? message, object? context = null) => Engine.Logging.Log.Warning(message?.ToString() ?? "", context);

    public static void LogError(object? message, object? context = null) => Engine.Logging.Log.Error(message?.ToString() ?? "", context);

    public static void LogException(Exception exception, object? context = null) => Engine.Logging.Log.Exception(exception, context);
}
