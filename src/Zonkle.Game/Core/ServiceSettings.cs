using Zonkle.Engine.Files;
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;

namespace Zonkle.Game.Core;

/// <summary>
/// Addresses, ids and keys of the services that the game talks to. They stand in tunables/services.json of the
/// content; a services.json in the data folder overrides single ones. An empty address means that there is no such service.
/// </summary>
public static class ServiceSettings
{
    private const string FileName = "services.json";

    private static readonly PerHost<JsonMap> Settings = new(Load);

    public static string Get(string key, string defaultValue = "") => Settings.Value.GetText(key) ?? defaultValue;

    public static bool IsOn(string key) => bool.TryParse(Get(key), out bool isOn) && isOn;

    /// <summary>Changes a setting for this run.</summary>
    public static void Set(string key, string value) => Settings.Value[key] = value;

    private static JsonMap Load(EngineHost host)
    {
        string own = host.Data.PathOf(FileName);
        JsonMap settings = Parse(host.Content.ReadText($"tunables/{FileName}"), "the packaged " + FileName);
        foreach ((string key, object? value) in Parse(ReadOwn(own), own)) settings[key] = value;
        return settings;
    }

    private static string? ReadOwn(string file)
    {
        try
        {
            return SafeFile.Read(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} can't be opened and is passed over: {exception.Message}");
            return null;
        }
    }

    private static JsonMap Parse(string? text, string name)
    {
        if (text is null) return [];
        if (JsonText.TryParseMap(text, out JsonMap? map)) return map;
        Log.Error($"{name} holds no JSON object and is passed over.");
        return [];
    }
}
