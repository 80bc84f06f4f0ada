using Zonkle.Engine.Files;

namespace Zonkle.Live.Social;

/// <summary>Texts that may be fetched again: kept under a key, and only trusted while they are young.</summary>
public static class LocalFileCache
{
    private static string CacheDirectory => EngineHost.Current.Data.PathOf("zonkleMobileCache");

    public static void Store(string key, string text)
    {
        try
        {
            SafeFile.Write(PathOf(key), text);
            File.SetLastWriteTimeUtc(PathOf(key), EngineHost.Current.Clock.UtcNow);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError("Failed to store data in cache: " + key);
        }
    }

    /// <summary>The text under a key when it was stored less than that many seconds ago, and not by a clock that ran ahead.</summary>
    public static bool TryLoad(string key, float maxAgeSeconds, out string? text)
    {
        text = null;
        try
        {
            string path = PathOf(key);
            if (!File.Exists(path) || (EngineHost.Current.Clock.UtcNow - File.GetLastWriteTimeUtc(path)).Duration().TotalSeconds >= maxAgeSeconds) return false;
            text = File.ReadAllText(path);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError("Failed to load data from cache: " + key);
            return false;
        }
    }

    public static void ClearCache()
    {
        try
        {
            if (Directory.Exists(CacheDirectory)) Directory.Delete(CacheDirectory, true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError("Failed to clear cache directory");
        }
    }

    /// <summary>Keys hold ids from outside: what could lead out of the folder is escaped.</summary>
    private static string PathOf(string key) => Path.Combine(CacheDirectory, Uri.EscapeDataString(key).Replace(".", "%2E"));
}
