/*
 * Checks how Brevantis chooses, stores, posts and retries its records, with a local server in
 * place of the real one. The server answers a request without a body with the throttle list, and
 * keeps the body of any other in _posts, refusing as many as _refusals says. Two files in the data
 * folder matter: the sampling key, written before the scene loads, and the queue of records not
 * yet accepted. Loading the scene already makes one GameplayButterflies record, which the counts
 * in the tests include.
 */
using System.Text.Json.Nodes;
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Tests.Net;
using Zonkle.Screens.Telemetry;

namespace Zonkle.Game.Tests.Telemetry;

public sealed class BrevantisTests : IDisposable
{
    private const string Butterflies = "GameplayButterflies";

    private readonly TestGame _game = new();
    private readonly LocalServer _server = new();
    private readonly List<string> _posts = [];

    /// <summary>
    /// A record is wanted only if the sampling key lies below its value. With the key 0.4,
    /// GameplayButterflies at 0.5 is sent, but Rare at 0.4 is not.
    /// </summary>
    private string _throttle = """{"Throttles":{"GameplayButterflies":{"value":0.5},"Rare":{"value":0.4}}}""";
    private int _refusals;

    public BrevantisTests()
    {
        _server.Reply = body =>
        {
            if (body.Length == 0) return _throttle;
            lock (_posts) _posts.Add(body);
            // Counts down at each post and refuses while the number was above zero: 1 refuses the
            // first post only, int.MaxValue refuses them all for the length of a test.
            return _refusals-- > 0 ? null! : "thanks";
        };
        File.WriteAllText(KeyPath, "0.4");
    }

    private string KeyPath => Path.Combine(_game.DataFolder, "metrics_sampling_key_v1.bin");

    private string QueuePath => Path.Combine(_game.DataFolder, "metrics_data_v1.bin");

    private Brevantis Records => _game.Host.Scenes.FindComponent<Brevantis>()!;

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void A_wanted_record_is_posted_until_the_server_takes_it()
    {
        _refusals = 1;
        Start();
        // Must leave no trace: the payload checked below holds a single record, the one made by
        // loading the scene.
        Records.SendMetric("Rare", []);
        WaitForPosts(1);
        double refused = _game.Host.Clock.RealTime;
        WaitForPosts(2);
        Assert.InRange(_game.Host.Clock.RealTime - refused, 4.9, 60);
        Assert.StartsWith("GET //v2/zonkle.json application/json", _server.Requests[0]);

        JsonNode payload = JsonNode.Parse(_posts[1])!;
        Assert.Equal(_game.Host.Clock.UnixTime, (long)payload["meta"]!["posttime"]!);
        JsonObject record = Assert.Single(payload["payloads"]!.AsArray())!.AsObject();
        Assert.Equal(24, ((string)record["DeviceID"]!).Length);
        // The device's ID is checked by its length alone and taken out, so that the rest can be
        // compared as one text, order of the keys included.
        record.Remove("DeviceID");
        Assert.Equal(
            $$"""{"LongString":"abcd12345","MetricsType":"GameplayButterflies","MetricsVersion":"1.0","ClientVersion":"3.3.4","SamplingProb":0.5,"UnixTime":{{_game.Host.Clock.UnixTime}},"ProductName":"Zonkle","PlatformName":"desktop"}""",
            record.ToJsonString());

        // The queue must be empty first, or the check at the end couldn't tell that the two
        // unwanted records stayed out of it.
        _game.WaitFor(() => File.ReadAllText(QueuePath) == "[]");
        Records.SendMetric("Rare", []);
        Records.SendMetric("Unheard of", []);
        _game.Run(0.1f);
        Assert.Equal("[]", File.ReadAllText(QueuePath));
    }

    [Fact]
    public void The_newest_six_records_wait_for_the_next_run()
    {
        _refusals = int.MaxValue;
        _throttle = """{"Throttles":{"GameplayButterflies":{"value":1}}}""";
        Start();
        for (int i = 1; i <= 7; i++) Records.SendMetric(Butterflies, new JsonMap { ["n"] = i });
        _game.Run(0.1f);
        Assert.Contains(_game.Written, entry => entry.Text == "Removing 2 messages from the metrics queue.");
        // The record of the scene and the seven sent here make 8. Six may stay, so the two oldest
        // go: the scene's own, which has no "n", and number 1.
        Assert.Equal([2, 3, 4, 5, 6, 7], Numbers(File.ReadAllText(QueuePath)));

        _game.Start();
        _refusals = 0;
        lock (_posts) _posts.Clear();
        Start();
        // A last try of the run before may still arrive.
        _game.WaitFor(() =>
        {
            // The new run adds its own record, without "n", to the six from the file. That makes
            // 7, so number 2 is dropped and the null stands last.
            lock (_posts) return _posts.Any(static post => Numbers(JsonNode.Parse(post)!["payloads"]!.ToJsonString()).SequenceEqual([3, 4, 5, 6, 7, null]));
        });

        static IEnumerable<int?> Numbers(string records) => JsonNode.Parse(records)!.AsArray().Select(record => (int?)record!["n"]);
    }

    [Fact]
    public void Damaged_files_are_replaced()
    {
        // With a value of 2, a newly drawn key between 0 and 1 can't keep the scene's record back,
        // so the new queue surely holds one.
        _throttle = """{"Throttles":{"GameplayButterflies":{"value":2}}}""";
        // Records that the server accepts would be gone from the file.
        _refusals = int.MaxValue;
        File.WriteAllText(KeyPath, "often");
        File.WriteAllText(QueuePath, "{");
        Start();
        _game.Run(0.1f);
        Assert.InRange(float.Parse(File.ReadAllText(KeyPath)), 0f, 1f);
        Assert.Single(JsonNode.Parse(File.ReadAllText(QueuePath))!.AsArray());
        Assert.Equal(2, _game.Written.Count(entry => entry.Kind == LogKind.Warning && (entry.Text.Contains("metrics store") || entry.Text.Contains("sampling key"))));
    }

    [Fact]
    public void Without_JSON_nothing_is_sent_and_the_records_stay()
    {
        Start();
        // Taken away before the scene's record has gone out, so the file must keep that one and
        // the one sent next, 2 in all.
        Records.Jsonizer = null;
        Records.SendMetric(Butterflies, []);
        _game.WaitFor(_game.Problems.Any);
        Assert.Contains("Jsonizer", _game.Problems.First().Text);
        Assert.Equal(2, JsonNode.Parse(File.ReadAllText(QueuePath))!.AsArray().Count);
    }

    /// <summary>
    /// Sets both addresses before loading, because the scene begins its telemetry as it loads.
    /// </summary>
    private void Start()
    {
        ServiceSettings.Set("metricsServer", _server.Address + "/metrics");
        ServiceSettings.Set("throttleServer", _server.Address + "/");
        _game.Load("challenges");
    }

    /// <summary>
    /// Waits for exactly this many posts, so a test must ask before a further one can arrive; once
    /// there are more, the condition stays false.
    /// </summary>
    private void WaitForPosts(int count) => _game.WaitFor(() =>
    {
        lock (_posts) return _posts.Count == count;
    });
}
