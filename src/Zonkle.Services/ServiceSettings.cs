using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;

namespace Zonkle.Services;

/// <summary>
/// Addresses, ids and keys of the services that the game talks to. They stand in tunables/services.json of the
/// content; a services.json in the data folder overrides single ones, also while the game runs. An empty address means
/// that there is no such service.
/// </summary>
public static class ServiceSettings
{
    private const string FileName = "services.json";
    private const double SecondsBetweenLooks = 1.0;

    private static readonly PerHost<Sources> Settings = new(host => new Sources(host));

    public static string Get(string key, string defaultValue = "") => Settings.Value.Find(key) ?? defaultValue;

    /// <summary>Something could leave this computer: one of the servers has an address.</summary>
    public static bool NamesServer => Settings.Value.Keys.Any(static key =>
        (key.EndsWith("Server", StringComparison.Ordinal) || key.EndsWith(".url", StringComparison.Ordinal)) && Get(key) != "");

    public static bool IsOn(string key) => bool.TryParse(Get(key), out bool isOn) && isOn;

    /// <summary>Changes a setting for this run.</summary>
    public static void Set(string key, string value) => Settings.Value.Changed[key] = value;

    private static JsonMap Parse(string? text, string name)
    {
        if (text is null) return [];
        if (JsonText.TryParseMap(text, out JsonMap? map)) return map;
        Log.Error($"{name} holds no JSON object and is passed over.");
        return [];
    }

    private sealed class Sources(EngineHost host)
    {
        private readonly JsonMap _packaged = Parse(host.Content.ReadText($"tunables/{FileName}"), "the packaged " + FileName);
        private readonly string _ownPath = host.Data.PathOf(FileName);
        private JsonMap _own = [];
        private DateTime _ownTime;
        private double _nextLook = double.MinValue;

        public JsonMap Changed { get; } = [];

        public IEnumerable<string> Keys => _packaged.Keys.Concat(_own.Keys).Concat(Changed.Keys);

        public string? Find(string key)
        {
            if (host.Clock.RealTime >= _nextLook) LookForChanges();
            return Changed.GetText(key) ?? _own.GetText(key) ?? _packaged.GetText(key);
        }

        private void LookForChanges()
        {
            _nextLook = host.Clock.RealTime + SecondsBetweenLooks;
            try
            {
                DateTime time = File.GetLastWriteTimeUtc(_ownPath);
                if (time == _ownTime) return;
                _own = Parse(File.Exists(_ownPath) ? File.ReadAllText(_ownPath) : null, _ownPath);
                _ownTime = time;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{_ownPath} can't be read now: {exception.Message}");
            }
        }
    }
}
