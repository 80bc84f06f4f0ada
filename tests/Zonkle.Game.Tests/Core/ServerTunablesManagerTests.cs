/*
 * Tests how ServerTunablesManager chooses between the packaged tunables, the copy cached in the
 * data folder and the one a content server publishes. The constructor packages version 10; a test
 * then adds other copies or changes the network, calls Load, and reads the outcome from the static
 * queries, the announced sources and the cache files. Each document names its version in its
 * source field, so "from 12" tells which copy is in force. Answers from the server take real time,
 * which is why the tests wait in loops that keep running frames.
 */
using System.Diagnostics;
using Zonkle.Game.Core;
using Zonkle.Game.Platform;
using Zonkle.Engine.Tests.Net;
using static Zonkle.Game.Core.ServerTunablesManager;

namespace Zonkle.Game.Tests.Core;

public sealed class ServerTunablesManagerTests : IDisposable
{
    /// <summary>
    /// Must equal the folder that the manager asks the server for, or it finds none of the pages
    /// that Publish sets.
    /// </summary>
    private const string RemotePath = "/tunables/android/3.1.1/";
    private const string Refused = "Loaded data did not validate, returning without applying changes";

    private readonly LocalServer server = new();
    private readonly TestDevice device = new();
    private readonly List<TunablesSource> announced = [];
    private readonly TestGame game = new(hasOwnContent: true);

    public ServerTunablesManagerTests()
    {
        // The game has a content folder of its own, so tests that need a scene load must be given
        // a scene to load.
        game.Write("scenes/empty.json", """{ "objects": [] }""");
        Package(10);
        Device.Use(device);
    }

    private string CachedText => Path.Combine(game.DataFolder, "latestTunableData.json");

    private string CachedVersion => Path.Combine(game.DataFolder, "latestTunableDataVersion.txt");

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    [Fact]
    public void The_newest_of_packaged_cached_and_remote_copy_is_in_force_and_cached()
    {
        Cache(12);
        Publish("13");
        var gate = new TaskCompletionSource();
        // Holds the server's answers back. Without it, version 13 could arrive before the test has
        // seen the cached 12 in force.
        server.Gate = gate.Task;
        Load();
        RunFor(0.1);
        Assert.Equal("from 12", QueryString("source", ""));

        gate.SetResult();
        WaitForAnnouncement();
        Assert.Equal([TunablesSource.LiveData], announced);
        Assert.Equal("from 13", QueryString("source", ""));
        Assert.Equal("13", File.ReadAllText(CachedVersion));
        Assert.Equal(Document("13"), File.ReadAllText(CachedText));
    }

    [Fact]
    public void A_cache_behind_the_packaged_copy_is_written_over()
    {
        Cache(9);
        // With no network, only the packaged 10 and the cached 9 compete, and the winner is also
        // written to the cache.
        device.Network = EPlatform_Network_Status.Network_Status_None;
        Load();
        Assert.Equal("from 10", QueryString("source", ""));
        Assert.Equal("10", File.ReadAllText(CachedVersion));
    }

    /// <summary>
    /// The cases are a text cut short, a text whose version differs from the version file, and a
    /// version that is no number although both files agree. A 99 taken at its word would keep the
    /// published 11 out.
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
        // No frame has run since Load, so the cache must be rejected and rewritten while the
        // component is being added.
        Assert.Equal("from 10", QueryString("source", ""));
        Assert.Equal("10", File.ReadAllText(CachedVersion));
        WaitForAnnouncement();
        Assert.Equal("from 11", QueryString("source", ""));
    }

    [Fact]
    public void A_remote_document_of_another_version_is_refused()
    {
        Publish("13", Document("14"));
        Load();
        WaitForAnnouncement();
        // The source is announced although its document was turned down, so an announcement says
        // that loading has ended, not that values have changed.
        Assert.Equal([TunablesSource.LiveData], announced);
        Assert.Contains(game.Written, entry => entry.Text == Refused);
        Assert.Equal("from 10", QueryString("source", ""));
        // Neither the refused document nor the packaged copy creates a cache where there was none.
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
        Assert.Equal([TunablesSource.Cache], announced);
        // The one request is for the version. The document itself is asked for only when that
        // version is newer than the one in force, which neither an equal nor an empty one is.
        Assert.Single(server.Requests);
    }

    [Fact]
    public void Missing_and_wrong_answers_announce_nothing_and_leave_the_tunables_alone()
    {
        Load();
        // No page is published yet, so the first request meets a missing one. The second, after
        // the scene load, gets a page that is no version.
        WaitFor(() => server.Requests.Count == 1);
        server.Pages[RemotePath + DataVersionFileName] = "<html>please sign in</html>";
        game.Run(31f);
        game.Host.Scenes.LoadNow("empty");
        WaitFor(() => server.Requests.Count == 2);
        // The server counts a request before the game has dealt with the answer, so the test
        // allows some time for a wrong announcement to turn up.
        RunFor(0.2);
        Assert.Empty(announced);
        Assert.Equal("from 10", QueryString("source", ""));
    }

    [Fact]
    public void Without_a_network_or_a_server_the_copy_at_hand_is_announced()
    {
        device.Network = EPlatform_Network_Status.Network_Status_None;
        Load();
        device.Network = EPlatform_Network_Status.Network_Status_OK_WIFI;
        // The second load has a network but no server address. Both ways must end without a
        // request.
        ServiceSettings.Set("contentServer", "");
        game.Run(31f);
        game.Host.Scenes.LoadNow("empty");
        game.Run(0.1f);
        Assert.Equal([TunablesSource.Cache], announced);
        Assert.Empty(server.Requests);
    }

    [Fact]
    public void Scene_loads_reload_only_after_a_while()
    {
        Publish("10");
        Load();
        // The scene load at 20 seconds comes too early to ask again, the one at 31 does not. The
        // wait between them wants exactly one request, so an early reload would make it run out.
        game.Run(20f);
        game.Host.Scenes.LoadNow("empty");
        game.Run(11f);
        WaitFor(() => server.Requests.Count == 1);
        game.Host.Scenes.LoadNow("empty");
        WaitFor(() => server.Requests.Count == 2);
    }

    [Fact]
    public void Queries_convert_or_give_the_default()
    {
        // Replaces the packaged document before Load reads it. The version stays 10 to agree with
        // the version file that the constructor wrote.
        game.Write("tunables/defaultTunableData.json", """
            { "version": "10", "near": "3.0004", "far": 3.5, "word": "abc", "yes": "TRUE", "whole": 5.0, "none": null, "big": 1e15, "list": [1], "map": { "a": 1 } }
            """);
        device.Network = EPlatform_Network_Status.Network_Status_None;
        Load();
        // The text 3.0004 is close enough to a whole number to give 3, and 5.0 gives 5. The
        // default 7 stands in for 3.5, a word, null and 1e15, which is beyond the range of an int.
        Assert.Equal([3, 7, 7, 5, 7, 7], new[] { "near", "far", "word", "whole", "none", "big" }.Select(key => QueryInt(key, 7)));
        Assert.True(QueryBool("yes", false));
        Assert.Equal(3.5f, QueryFloat("far", 0f));
        Assert.Equal("5", QueryString("whole", null));
        // Whole numbers inside a map come out as long, hence 1L. A list is not a map and gives
        // null.
        Assert.Equal(1L, QueryObject("map")!["a"]);
        Assert.Null(QueryObject("list"));
    }

    [Fact]
    public void Queries_before_the_first_document_say_so()
    {
        Assert.Equal(4, QueryInt("maxLives", 4));
        Assert.Contains(game.Written, entry => entry.Text.StartsWith("Server vars not initialized"));
    }

    /// <summary>
    /// With two dollar signs, single braces are plain JSON and double ones are filled in: 13 gives
    /// {"version":"13","source":"from 13"}.
    /// </summary>
    private static string Document(string version) => $$"""{"version":"{{version}}","source":"from {{version}}"}""";

    private void Package(int version)
    {
        game.Write("tunables/defaultTunableData.json", Document($"{version}"));
        game.Write("tunables/defaultTunableDataVersion.txt", $"{version}");
    }

    private void Cache(int version)
    {
        File.WriteAllText(CachedText, Document($"{version}"));
        File.WriteAllText(CachedVersion, $"{version}");
    }

    /// <summary>
    /// Giving a document of its own lets the two pages disagree, as a 13 that leads to a document
    /// of version 14.
    /// </summary>
    private void Publish(string version, string? document = null)
    {
        server.Pages[RemotePath + DataVersionFileName] = version;
        server.Pages[RemotePath + DataFileName] = document ?? Document(version);
    }

    private void Load()
    {
        ServiceSettings.Set("contentServer", server.Address);
        // Placed under Survivors so that the manager outlives the scene loads that some tests
        // make. The handler is added once Add has returned, so it hears only what is announced
        // after that.
        game.Host.Scenes.Create("Globals", game.Host.Scenes.Survivors).Add<ServerTunablesManager>().OnTunablesLoaded += announced.Add;
    }

    private void WaitForAnnouncement() => WaitFor(() => announced.Count > 0);

    /// <summary>
    /// Tests the condition before the first frame, then after each short run. The limit is in real
    /// time, so a missing answer fails the test instead of hanging it.
    /// </summary>
    private void WaitFor(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "nothing came within a minute");
            RunFor(0.001);
        }
    }

    /// <summary>Lets real time pass, which other threads need, on a clock that hardly moves.</summary>
    private void RunFor(double seconds)
    {
        // Sleeping about a millisecond a turn, even a full minute of waiting adds only some 6
        // seconds of game time, too little to reach the pause between reloads.
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; Thread.Sleep(1)) game.Host.RunFrame(0.0001f);
    }
}
