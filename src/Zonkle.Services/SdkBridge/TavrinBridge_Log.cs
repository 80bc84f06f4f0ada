/*
 * Writes lines into the library's log and lets the game listen to it. The short static methods
 * come in pairs: one takes a source and asks it for its title, then calls its partner ending in S,
 * which takes the title itself. From there all lines go through WriteWithTitle into the library.
 * In the other direction SetCallback registers a listener, and OnLogCallback passes it what the
 * library reports.
 */
using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>Something that writes into the library's log under a title of its own.</summary>
public interface TavrinBridge_LogSource
{
    string GetLogSourceTitle();
}

/// <summary>The library's log. It may be written to from any thread.</summary>
public sealed class TavrinBridge_Log : SdkComponent<TavrinBridge_Log>
{
    /// <summary>
    /// The order of the numbers matters, since the threshold is compared with them: at LEVEL_WARN
    /// (400) a line of LEVEL_INFO (300) is dropped and one of LEVEL_ERROR (500) is written.
    /// </summary>
    public enum TavrinBridge_Log_Level
    {
        LEVEL_ALL = 0,
        LEVEL_VERBOSE = 100,
        LEVEL_DEBUG = 200,
        LEVEL_INFO = 300,
        LEVEL_WARN = 400,
        LEVEL_ERROR = 500,
        LEVEL_FATAL = 600,
    }

    /// <summary>Hears what is written, on the main thread.</summary>
    public delegate void LogCallback(int level, string? title, string? message);

    public void WriteWithTitle(TavrinBridge_Log_Level level, string? title, string message) => Tell("writeWithTitle", level, title, message);

    /// <summary>
    /// The source is asked for its title at every call, even if the threshold then drops the line,
    /// so GetLogSourceTitle should be cheap and fit for the calling thread.
    /// </summary>
    public void WriteWithSource(TavrinBridge_Log_Level level, TavrinBridge_LogSource source, string message) => WriteWithTitle(level, source.GetLogSourceTitle(), message);

    public string? GetLogFilePath() => Ask<string?>("getLogFilePath");

    /// <summary>Lines below this level aren't written.</summary>
    public TavrinBridge_Log_Level GetThreshold() => Ask<TavrinBridge_Log_Level>("getThresholdLevel");

    /// <summary>
    /// The library's names aren't symmetrical: it is "setThreshold" here but "getThresholdLevel"
    /// for reading.
    /// </summary>
    public void SetThreshold(TavrinBridge_Log_Level level) => Tell("setThreshold", level);

    public void SetCallback(LogCallback callback) => Tell("Set_Callback", new Action<int, nint, nint, nint>(OnLogCallback), Key(callback));

    /// <summary>
    /// Writes without a title; the library gets null for it.
    /// </summary>
    public static void LOG(TavrinBridge_Log_Level level, string message) => GetComponent().WriteWithTitle(level, null, message);

    public static void LOGV(TavrinBridge_LogSource source, string message) => LOGVS(source.GetLogSourceTitle(), message);

    public static void LOGD(TavrinBridge_LogSource source, string message) => LOGDS(source.GetLogSourceTitle(), message);

    public static void LOGI(TavrinBridge_LogSource source, string message) => LOGIS(source.GetLogSourceTitle(), message);

    public static void LOGW(TavrinBridge_LogSource source, string message) => LOGWS(source.GetLogSourceTitle(), message);

    public static void LOGE(TavrinBridge_LogSource source, string message) => LOGES(source.GetLogSourceTitle(), message);

    public static void LOGF(TavrinBridge_LogSource source, string message) => LOGFS(source.GetLogSourceTitle(), message);

    public static void LOGVS(string title, string message) => GetComponent().WriteWithTitle(TavrinBridge_Log_Level.LEVEL_VERBOSE, title, message);

    public static void LOGDS(string title, string message) => GetComponent().WriteWithTitle(TavrinBridge_Log_Level.LEVEL_DEBUG, title, message);

    public static void LOGIS(string title, string message) => GetComponent().WriteWithTitle(TavrinBridge_Log_Level.LEVEL_INFO, title, message);

    public static void LOGWS(string title, string message) => GetComponent().WriteWithTitle(TavrinBridge_Log_Level.LEVEL_WARN, title, message);

    public static void LOGES(string title, string message) => GetComponent().WriteWithTitle(TavrinBridge_Log_Level.LEVEL_ERROR, title, message);

    /// <summary>
    /// Writes a line at the highest level and returns; it doesn't end the game.
    /// </summary>
    public static void LOGFS(string title, string message) => GetComponent().WriteWithTitle(TavrinBridge_Log_Level.LEVEL_FATAL, title, message);

    /// <summary>
    /// Title comes before message, and both are plain pointers, so swapping them would compile and
    /// mix up the texts.
    /// </summary>
    private static void OnLogCallback(int level, nint title, nint message, nint key)
    {
        // Both strings are read here, on the library's thread, so that the queued step holds
        // managed text instead of pointers.
        string? said = MarshalUtility.ReadString(message), by = MarshalUtility.ReadString(title);
        Queue<LogCallback>(key, callback => callback(level, by, said));
    }
}
