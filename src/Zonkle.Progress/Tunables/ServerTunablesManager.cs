using System.Globalization;
using Zonkle.Engine.Files;
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Net;

namespace Zonkle.Progress.Tunables;

/// <summary>
/// Values that the studio can change after a release: one JSON document under a version number. The newest of the
/// packaged copy, the cached copy and the server's copy is in force.
/// </summary>
public sealed class ServerTunablesManager : Component
{
    public enum TunablesSource { Default = 0, Cache = 1, LiveData = 2 }

    public const string DataFileName = "tunableData.json";
    public const string DataVersionFileName = "tunableDataVersion.txt";

    private static readonly PerHost<TunableTables> Tables = new(_ => new TunableTables());

    /// <summary>A scene load reloads the tunables when more seconds of game time than this have passed since the last load.</summary>
    public float minimumUpdateInterval = 30f;

    /// <summary>0 waits as long as any request may.</summary>
    public float downloadTimeoutSeconds = 15f;

    public string defaultTunableDataFilename = "defaultTunableData";
    public string defaultTunableDataVersionFilename = "defaultTunableDataVersion";
    public string latestSavedTunableDataFilename = "latestTunableData.json";
    public string latestSavedTunableDataVersionFilename = "latestTunableDataVersion.txt";

    private double _lastUpdated = double.MinValue;

    /// <summary>Raised at the end of each load that completes. A failed download raises nothing.</summary>
    public event Action<TunablesSource>? OnTunablesLoaded;

    /// <summary>The document that was looked at last, refused ones included.</summary>
    public string latestText { get; private set; } = "";

    public string latestVersion { get; private set; } = "";

    public override void OnCreate()
    {
        latestSavedTunableDataFilename = Host.Data.PathOf(latestSavedTunableDataFilename);
        latestSavedTunableDataVersionFilename = Host.Data.PathOf(latestSavedTunableDataVersionFilename);
        Load();
    }

    public override void OnSceneLoaded(string sceneName)
    {
        if (Clock.Time - _lastUpdated > minimumUpdateInterval) Load();
    }

    // Queries

    public static string? QueryString(string key, string? defaultValue)
    {
        CheckInitialized();
        return Tables.Value.Strings.GetValueOrDefault(key) ?? defaultValue;
    }

    public static float QueryFloat(string key, float defaultValue) =>
        float.TryParse(QueryString(key, null), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : defaultValue;

    /// <summary>A whole number; a text that is further than 0.001 from one gives the default.</summary>
    public static int QueryInt(string key, int defaultValue)
    {
        float value = QueryFloat(key, float.NaN);
        float whole = MathF.Round(value);
        return MathF.Abs(value - whole) < 0.001f && MathF.Abs(whole) < int.MaxValue ? (int)whole : defaultValue;
    }

    public static bool QueryBool(string key, bool defaultValue) =>
        bool.TryParse(QueryString(key, null), out bool value) ? value : defaultValue;

    public static JsonMap? QueryObject(string key)
    {
        CheckInitialized();
        return Tables.Value.Objects.GetValueOrDefault(key);
    }

    public static void CheckInitialized()
    {
        if (!Tables.Value.Initialized)
            ZDebug.LogError("Server vars not initialized, but an attempt was made to access them! You should probably wait until later in the initialization sequence to access this variable");
    }

    /// <summary>Where the tunables and the content bundles lie; "" when no content server is set.</summary>
    public static string GetBaseURL()
    {
        string server = ServiceSettings.Get("contentServer").TrimEnd('/');
        return server.Length == 0 ? "" : server + "/tunables/android/3.1.1/";
    }

    // Loading

    public void TunablesLoaded(TunablesSource source) => OnTunablesLoaded.Raise(source);

    /// <summary>Compares two whole numbers that are given as text.</summary>
    /// <exception cref="FormatException">One of the texts isn't a whole number.</exception>
    public static bool IsNewerVersion(string checkMe, string againstSavedVersion) => Version(checkMe) > Version(againstSavedVersion);

    private void Load()
    {
        _lastUpdated = Clock.Time;
        latestVersion = Host.Content.ReadText($"tunables/{defaultTunableDataVersionFilename}.txt") ?? latestVersion;
        latestText = Host.Content.ReadText($"tunables/{defaultTunableDataFilename}.json") ?? latestText;
        Apply();
        TakeCache();
        StartTask(Update());
    }

    private void TakeCache()
    {
        if (ReadFile(latestSavedTunableDataVersionFilename) is not { } version || ReadFile(latestSavedTunableDataFilename) is not { } text) return;
        if (!int.TryParse(version, out _) || Validate(text, version) is null)
        {
            Log.Warning("The cached tunables are damaged and are written anew.");
            Persist();
            return;
        }
        if (IsNewerVersion(version, latestVersion))
        {
            latestVersion = version;
            latestText = text;
            Apply();
        }
        else if (IsNewerVersion(latestVersion, version))
        {
            Persist();
        }
    }

    private IEnumerator<Wait> Update()
    {
        string root = Platform.IsNetworkReachable() ? GetBaseURL() : "";
        if (root.Length == 0)
        {
            // Without a network or a server nothing is newer. As with a server's answer, listeners get the time to subscribe first.
            yield return Wait.Frame;
            TunablesLoaded(TunablesSource.Cache);
            yield break;
        }

        WebRequest request = Download(root + DataVersionFileName);
        yield return request.Answer;
        if (HasFailed(request)) yield break;
        string version = request.Text;
        if (version.Length > 0 && !int.TryParse(version, CultureInfo.InvariantCulture, out _))
        {
            // A hotel's network answers with its login page until somebody signs in.
            ZDebug.LogError($"Tunables: {request.Address} holds no version");
            yield break;
        }
        if (version.Length == 0 || !IsNewerVersion(version, latestVersion))
        {
            TunablesLoaded(TunablesSource.Cache);
            yield break;
        }

        request = Download(root + DataFileName);
        yield return request.Answer;
        if (HasFailed(request)) yield break;
        if (request.Text.Length > 0)
        {
            latestVersion = version;
            latestText = request.Text;
            Apply();
            Persist();
        }
        TunablesLoaded(TunablesSource.LiveData);
    }

    /// <summary>The random number keeps caches on the way from answering.</summary>
    private WebRequest Download(string address) =>
        new WebRequest($"{address}?{DecorRandom.Value.ToString(CultureInfo.InvariantCulture)}") { TimeoutSeconds = downloadTimeoutSeconds }.Send(Host);

    private static bool HasFailed(WebRequest request)
    {
        if (request.Error is null) return false;
        ZDebug.Log($"Tunables: {request.Address}: {request.Error}");
        return true;
    }

    private void Apply()
    {
        if (Validate(latestText, latestVersion) is { } document) Tables.Value.Apply(document);
        else Log.Error("Loaded data did not validate, returning without applying changes");
    }

    private void Persist()
    {
        if (Validate(latestText, latestVersion) is null) return;
        WriteToFile(latestSavedTunableDataFilename, latestText);
        WriteToFile(latestSavedTunableDataVersionFilename, latestVersion);
    }

    /// <summary>The parsed document when its own version is that of the version file, letter for letter; else null.</summary>
    private static JsonMap? Validate(string text, string version)
    {
        if (!JsonText.TryParseMap(text, out JsonMap? document) || !document.TryGetValue("version", out object? own)) return null;
        if (own is null)
            ZDebug.Notice($"Exception caught in ServerTunablesManager::ValidateLoadedData, full json was: {text} and latest version was: {version}");
        return JsonText.ValueText(own) == version ? document : null;
    }

    private static int Version(string text) => int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>Null when there is no file, or none that can be opened now.</summary>
    private static string? ReadFile(string file)
    {
        try
        {
            return SafeFile.Read(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.Log($"Error reading file at {file}: {exception.Message}");
            return null;
        }
    }

    private static void WriteToFile(string file, string contents)
    {
        try
        {
            SafeFile.Write(file, contents);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("Error writing to file at " + file);
        }
    }
}
