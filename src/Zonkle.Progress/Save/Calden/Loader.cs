using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save.Calden;

/// <summary>Reads records of one kind from the service. An answer that can't be read counts as an empty one.</summary>
public sealed class Loader<T>(MotraHttpStringPoster poster, string serverUri) where T : PersistableData, new()
{
    private const long VERSION = 2;

    private readonly IntervalChecker _intervalChecker = new IntervalCheckerImpl(poster.Host.Clock);
    private TimeSpan _interval = TimeSpan.FromMinutes(15);

    /// <summary>The records of some accounts by their ids; refused when asked again too soon.</summary>
    public void load(string[] playerIds, Action<CaldenResponseStatus, Dictionary<string, T?>> loadCallback)
    {
        if (_intervalChecker.tooSoon(_interval))
        {
            loadCallback(CaldenResponseStatus.RequestLimitExceeded, []);
            return;
        }
        Post(playerIds, "<<Calden>> Calden: load request is ", "<<Calden>> Calden: load response from server is ", answer =>
        {
            var records = new Dictionary<string, T?>();
            if (JsonText.TryParseMap(answer, out JsonMap? map))
            {
                foreach ((string account, JsonMap entry) in EntriesOf(map)) records[account] = ReadRecord(entry);
                if (map.TryGetValue("deltaInterval", out object? seconds) && seconds is long whole) _interval = TimeSpan.FromSeconds(whole);
            }
            _intervalChecker.setLastEventTime();
            loadCallback(CaldenResponseStatus.Success, records);
        });
    }

    /// <summary>Asks for the names by which the service knows some accounts; a name that has changed means that the account was deleted.</summary>
    public void load(string[] playerIds, Action<CaldenResponseStatus, Dictionary<string, string>> loadCallback) => Post(
        playerIds, "<<Calden>> Calden2:  request is \t", "<<Calden>> Calden2:  response from server is \t", answer =>
    {
        var maskedIds = new Dictionary<string, string>();
        if (JsonText.TryParseMap(answer, out JsonMap? map))
            foreach ((string account, JsonMap entry) in EntriesOf(map)) maskedIds[account] = entry.GetText("maskedId") ?? "";
        loadCallback(CaldenResponseStatus.Success, maskedIds);
    });

    /// <summary>What friends may read, in the service's order, without the records that are malformed. Nobody is called when the answer is no list.</summary>
    public void load(string[] playerIds, Action<CaldenResponseStatus, List<PublicPersistedData>> loadCallback) => Post(
        playerIds, "<<Calden>> Calden3: load request is ", "<<Calden>> Calden3: load response from server is ", answer =>
    {
        if (JsonText.Parse(answer) is not List<object?> entries) throw new FormatException("The public records are no list.");
        var records = new List<PublicPersistedData>();
        foreach (object? entry in entries)
        {
            if ((entry as JsonMap)?.GetMap("dto") is { } dto && dto.TryGetValue("maxLevelPlayed", out object? level) && level is long number)
                records.Add(new PublicPersistedData { playerFBID = dto.GetText("playerFBID"), maxLevelPlayed = (int)number });
        }
        loadCallback(CaldenResponseStatus.Success, records);
    });

    private void Post(string[] playerIds, string requestText, string responseText, Action<string> answered)
    {
        string request = JsonText.Write(new JsonMap { ["execute"] = "load", ["accounts"] = playerIds, ["bucket"] = new T().getServerBucket(), ["v"] = VERSION });
        ZDebug.Log(requestText + request);
        poster.UploadString(serverUri, request, answer =>
        {
            ZDebug.Log(responseText + answer);
            answered(answer);
        });
    }

    private static IEnumerable<(string Account, JsonMap Entry)> EntriesOf(JsonMap answer)
    {
        foreach (object? item in answer.GetList("data") ?? [])
            if (item is JsonMap entry && entry.GetText("account") is { } account) yield return (account, entry);
    }

    private static T? ReadRecord(JsonMap entry)
    {
        if (entry.GetMap("dto") is not { } dto) return default;
        var record = new T();
        ObjectParser.setObjectFieldsFromJsonDictionary(record, dto);
        return record;
    }
}
