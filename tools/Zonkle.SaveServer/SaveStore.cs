using System.Text.Json.Nodes;

namespace Zonkle.SaveServer;

/// <summary>
/// The players' records, one file for each account and bucket, and the answers to what the game asks. A save names the
/// last change number that the game got: with an older one the game gets the newer record to merge instead.
/// </summary>
public sealed class SaveStore(string folder, int secondsBetweenSaves)
{
    public int SecondsBetweenSaves { get; set; } = secondsBetweenSaves;

    private const string PrivateBucket = "PrivatePersistedData";

    private readonly Lock _gate = new();

    /// <summary>The answer to a request, or null for one that isn't understood.</summary>
    public JsonNode? Answer(JsonObject request)
    {
        lock (_gate)
        {
            return (string?)request["execute"] switch
            {
                "load" => Load(request),
                "save" when request["playerData"] is JsonArray accounts => new JsonArray([.. accounts.Select(account => Save((JsonObject)account!, request["dto"]))]),
                "save" => Save(request, request["dto"]),
                _ => null,
            };
        }
    }

    /// <summary>
    /// Gives public records whole; of private ones only the names by which the service knows their accounts.
    /// </summary>
    private JsonNode Load(JsonObject request)
    {
        string bucket = (string)request["bucket"]!;
        IEnumerable<string> accounts = ((JsonArray)request["accounts"]!).Select(static account => (string)account!);
        if (bucket != PrivateBucket)
            return new JsonArray([.. accounts.Select(account => Read(bucket, account)["dto"]).OfType<JsonNode>().Select(static dto => new JsonObject { ["dto"] = dto.DeepClone() })]);
        return new JsonObject
        {
            ["data"] = new JsonArray([.. accounts.Select(account => new JsonObject { ["account"] = account, ["maskedId"] = (string?)Read(bucket, account)["maskedId"] ?? "" })]),
            ["deltaInterval"] = SecondsBetweenSaves,
        };
    }

    private JsonObject Save(JsonObject account, JsonNode? dto)
    {
        string id = account["account"]!.ToString(), bucket = (string)account["bucket"]!;
        JsonObject record = Read(bucket, id);
        // The first token that comes with a social account belongs to it: from then on nobody gets at the account
        // without that token, whatever kind of account he says it is.
        string access = (string?)account["access"] ?? "";
        bool isSocial = (string?)account["idtype"] == "fb";
        if ((string?)record["token"] is { } token ? token != access : isSocial && access == "") return new JsonObject { ["rwkError"] = "noFbAuth" };
        if (isSocial) record["token"] = access;
        // Without a record the service counts on from the game's number, so that it never gives a number a second time.
        long sent = (long?)account["cn"] ?? 0, known = (long?)record["cn"] ?? sent;
        var answer = new JsonObject { ["account"] = id, ["deltaInterval"] = SecondsBetweenSaves, ["time"] = Now };
        if ((bool?)account["delete"] is true)
        {
            record = new JsonObject { ["cn"] = known, ["lastDeletedCn"] = known, ["lastDeletedDate"] = Now };
            if (bucket == PrivateBucket) record["maskedId"] = Guid.NewGuid().ToString("N");
            answer["lastDeletedDate"] = Now;
            known = 0;
        }
        else if (sent != 0 && sent <= (long?)record["lastDeletedCn"])
        {
            // A game that hasn't heard of the deletion yet hears of it now: nothing of what it has comes back.
            answer["lastDeletedDate"] = (long?)record["lastDeletedDate"];
            known = 0;
        }
        else if (record["dto"] is { } newer && sent != known)
        {
            answer["dto"] = newer.DeepClone();
        }
        else
        {
            record["dto"] = dto?.DeepClone();
            known++;
            record["cn"] = known;
            answer["lastSavedDate"] = Now;
        }
        answer["cn"] = known;
        answer["maskedId"] = (string?)record["maskedId"] ?? "";
        Write(bucket, id, record);
        return answer;
    }

    private static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    private JsonObject Read(string bucket, string account)
    {
        string path = PathOf(bucket, account);
        return File.Exists(path) ? (JsonObject)JsonNode.Parse(File.ReadAllText(path))! : [];
    }

    private void Write(string bucket, string account, JsonObject record)
    {
        string path = PathOf(bucket, account), temporary = path + ".new";
        Directory.CreateDirectory(folder);
        // A record holds the token: only the service may read it.
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var writer = new StreamWriter(temporary, options)) writer.Write(record.ToJsonString());
        File.Move(temporary, path, overwrite: true);
    }

    /// <summary>Both names come from outside: every letter that could do harm in a file name is replaced.</summary>
    private string PathOf(string bucket, string account) => Path.Combine(folder, $"{Harmless(bucket)}-{Harmless(account)}.json");

    private static string Harmless(string name) => string.Concat(name.Select(static letter => char.IsAsciiLetterOrDigit(letter) ? $"{letter}" : $"_{(int)letter:x}"));
}
