/*
 * Checks which copy of the tunables is in force, the packaged, the cached or the remote one, and
 * when the game asks its server and announces a result. The constructor packages version 10; a
 * test puts other versions into the cache or onto a local server and then calls Load, which adds
 * the manager and records its announcements. Local copies are in force when Load returns. The
 * server's answer takes real time, so the tests run frames until it has arrived.
 */
using System.Diagnostics;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Tests.Net;
using Zonkle.Progress.Tunables;
using static Zonkle.Progress.Tunables.ServerTunablesManager;

namespace Zonkle.Game.Tests.Tunables;

public sealed class ServerTunablesManagerTests : IDisposable
{
    /// <summary>
    /// Pages are published under this path; if the game asked under another one, it would find
    /// nothing and the waits would run out.
    /// </summary>
    private const string RemotePath = "/tunables/android/3.1.1/";
    private const string Refused = "Loaded data did not validate, returning without applying changes";

    private readonly LocalServer _server = new();
    private readonly TestDevice _device = new();
    /// <summary>
    /// The announcements in their order; tests compare the whole list, so one too many is noticed.
    /// </summary>
    private readonly List<TunablesSource> _announced = [];
    private readonly TestGame _game = new(hasOwnContent: true);

    public ServerTunablesManagerTests()
    {
        _game.Write("scenes/empty.json", """{ "objects": [] }""");
        Package(10);
        Platform.Use(_device);
    }

    private string CachedText => Path.Combine(_game.DataFolder, "latestTunableData.json");

    private string CachedVersion => Path.Combine(_game.DataFolder, "latestTunableDataVersion.txt");

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void The_newest_of_packaged_cached_and_remote_copy_is_in_force_and_cached()
    {
        // The packaged 10 loses to the cached 12, and that to the remote 13. The gate holds the
        // server's answer back so that 12 can be seen in force first.
        Cache(12);
        Publish("13");
        var gate = new TaskCompletionSource();
        _server.Gate = gate.Task;
        Load();
        RunFor(0.1);
        Assert.Equal("from 12", QueryString("source", ""));

        gate.SetResult();
        WaitForAnnouncement();
        Assert.Equal([TunablesSource.LiveData], _announced);
        Assert.Equal("from 13", QueryString("source", ""));
        Assert.Equal("13", File.ReadAllText(CachedVersion));
        // The cache receives the document exactly as the server sent it.
        Assert.Equal(Document("13"), File.ReadAllText(CachedText));
    }

    /// <summary>
    /// The packaged 10 beats the cached 9, and the cache is brought up to 10 without any network.
    /// </summary>
    [Fact]
    public void A_cache_behind_the_packaged_copy_is_written_over()
    {
        Cache(9);
        _device.Network = EPlatform_Network_Status.Network_Status_None;
        Load();
        Assert.Equal("from 10", QueryString("source", ""));
        Assert.Equal("10", File.ReadAllText(CachedVersion));
    }

    /// <summary>
    /// The damage is a document cut short, a document of another version than its version file
    /// claims, or a version that is no number. If the claimed 99 were believed, the remote 11 would
    /// look old; after the repair the cache says 10 and 11 gets through.
    /// </summary>
    [Theory]
    [InlineData("99", "{ half a docum")]
    [InlineData("99", """{"version":"98","source":"from 98"}""")]
    [InlineData("twelve", """{"version":"twelve","source":"from twelve"}""")]
    public void A_damaged_cache_is_repaired_and_does_not_keep_updates_out(string version, string text)
    {
        File.WriteAllText(CachedVersion, version);
        File.WriteAllText(CachedText, text);
        Publish("11");
        Load();
        Assert.Equal("from 10", QueryString("source", ""));
        Assert.Equal("10", File.ReadAllText(CachedVersion));
        WaitForAnnouncement();
        Assert.Equal("from 11", QueryString("source", ""));
    }

    /// <summary>
    /// The version file promises 13 but the document says 14. The refusal is still announced as
    /// LiveData, so that announcement doesn't prove that values have changed. Nothing is cached
    /// either.
    /// </summary>
    [Fact]
    public void A_remote_document_of_another_version_is_refused()
    {
        Publish("13", Document("14"));
        Load();
        WaitForAnnouncement();
        Assert.Equal([TunablesSource.LiveData], _announced);
        Assert.Contains(_game.Written, entry => entry.Text == Refused);
        Assert.Equal("from 10", QueryString("source", ""));
        Assert.False(File.Exists(CachedText));
    }

    [Theory]
    [InlineData("10")]
    [InlineData("")]
    public void Nothing_newer_announces_the_cache(string version)
    {
        Publish(version);
        Load();
        WaitForAnnouncement();
        Assert.Equal([TunablesSource.Cache], _announced);
        // The one request was for the version; the document isn't fetched unless that is newer.
        Assert.Single(_server.Requests);
    }

    [Fact]
    public void Missing_and_wrong_answers_announce_nothing_and_leave_the_tunables_alone()
    {
        Load();
        WaitFor(() => _server.Requests.Count == 1);
        _server.Pages[RemotePath + DataVersionFileName] = "<html>please sign in</html>";
        // A scene load asks the server again only if enough game time has passed, hence the 31
        // seconds.
        _game.Run(31f);
        _game.Host.Scenes.LoadNow("empty");
        WaitFor(() => _server.Requests.Count == 2);
        // No announcement is expected that could be waited for, so the answer simply gets some
        // time to be handled.
        RunFor(0.2);
        Assert.Empty(_announced);
        Assert.DoesNotContain(_game.Written, static entry => entry.Kind == LogKind.Exception);
        Assert.Equal("from 10", QueryString("source", ""));
    }

    [Fact]
    public void Without_a_network_or_a_server_the_copy_at_hand_is_announced()
    {
        _device.Network = EPlatform_Network_Status.Network_Status_None;
        Load();
        _game.Run(0.1f);
        Assert.Equal([TunablesSource.Cache], _announced);

        // The network is back, yet the second round announces the cache again and no request
        // reaches the server.
        _device.Network = EPlatform_Network_Status.Network_Status_OK_WIFI;
        ServiceSettings.Set("contentServer", "");
        _game.Run(31f);
        _game.Host.Scenes.LoadNow("empty");
        _game.Run(0.1f);
        Assert.Equal([TunablesSource.Cache, TunablesSource.Cache], _announced);
        Assert.Empty(_server.Requests);
    }

    /// <summary>
    /// The load at 20 seconds must not ask, which leaves one request at 31 seconds; the load then
    /// makes the second. Waiting for an exact count lets an extra request fail the test.
    /// </summary>
    [Fact]
    public void Scene_loads_reload_only_after_a_while()
    {
        Publish("10");
        Load();
        _game.Run(20f);
        _game.Host.Scenes.LoadNow("empty");
        _game.Run(11f);
        WaitFor(() => _server.Requests.Count == 1);
        _game.Host.Scenes.LoadNow("empty");
        WaitFor(() => _server.Requests.Count == 2);
    }

    [Fact]
    public void Queries_convert_or_give_the_default()
    {
        _game.Write("tunables/defaultTunableData.json", """
            { "version": "10", "near": "3.0004", "far": 3.5, "word": "abc", "yes": "TRUE", "whole": 5.0, "none": null, "big": 1e15, "list": [1], "map": { "a": 1 } }
            """);
        _device.Network = EPlatform_Network_Status.Network_Status_None;
        Load();
        // "3.0004" is near enough to a whole number to give 3. 3.5, a word, null and 1e15, which
        // no int can hold, give the default 7.
        Assert.Equal([3, 7, 7, 5, 7, 7], new[] { "near", "far", "word", "whole", "none", "big" }.Select(key => QueryInt(key, 7)));
        Assert.True(QueryBool("yes", false));
        Assert.Equal(3.5f, QueryFloat("far", 0f));
        Assert.Equal("5", QueryString("whole", null));
        Assert.Equal(1L, QueryObject("map")!["a"]);
        Assert.Null(QueryObject("list"));
    }

    /// <summary>
    /// Load is not called here, so the query has no document: it gives the default and logs why.
    /// </summary>
    [Fact]
    public void Queries_before_the_first_document_say_so()
    {
        Assert.Equal(4, QueryInt("maxLives", 4));
        Assert.Contains(_game.Written, entry => entry.Text.StartsWith("Server vars not initialized"));
    }

    /// <summary>
    /// "source" repeats the version, so that a query tells which copy answered.
    /// </summary>
    private static string Document(string version) => $$"""{"version":"{{version}}","source":"from {{version}}"}""";

    private void Package(int version)
    {
        _game.Write("tunables/defaultTunableData.json", Document($"{version}"));
        _game.Write("tunables/defaultTunableDataVersion.txt", $"{version}");
    }

    private void Cache(int version)
    {
        File.WriteAllText(CachedText, Document($"{version}"));
        File.WriteAllText(CachedVersion, $"{version}");
    }

    /// <summary>
    /// Without a document of its own, the page matches the version; passing one makes the two
    /// disagree.
    /// </summary>
    private void Publish(string version, string? document = null)
    {
        _server.Pages[RemotePath + DataVersionFileName] = version;
        _server.Pages[RemotePath + DataFileName] = document ?? Document(version);
    }

    /// <summary>
    /// The manager is placed among the survivors so that it outlives the scene loads of the tests.
    /// Its event is subscribed to after it was added, so what gets recorded was announced later
    /// than that.
    /// </summary>
    private void Load()
    {
        ServiceSettings.Set("contentServer", _server.Address);
        // Without a time-out, so that the server's answers count however busy the machine is.
        _game.Host.Scenes.Create("Globals", _game.Host.Scenes.Survivors).Add<ServerTunablesManager>(static manager => manager.downloadTimeoutSeconds = 0f).OnTunablesLoaded += _announced.Add;
    }

    private void WaitForAnnouncement() => WaitFor(() => _announced.Count > 0);

    /// <summary>
    /// Runs frames until the condition holds. The limit is in real time and is there to end a test
    /// whose answer never comes.
    /// </summary>
    private void WaitFor(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalMinutes < 5, "nothing came within five minutes");
            RunFor(0.001);
        }
    }

    /// <summary>Lets real time pass, which other threads need, on a clock that hardly moves.</summary>
    private void RunFor(double seconds)
    {
        // Each round sleeps at least about a millisecond but moves the game by a tenth of one. Ten
        // real seconds are thus at most about one second of the game, and waiting hardly uses up
        // the time between reloads.
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; Thread.Sleep(1)) _game.Host.RunFrame(0.0001f);
    }
}
