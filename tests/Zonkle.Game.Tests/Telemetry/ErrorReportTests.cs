/*
 * Checks two ways in which trouble is reported: log entries posted to errorLogServer, and crash
 * reports written to a folder and sent by a later run. The first three tests choose an environment
 * with StartOn and read the posts from the local server; the last starts ZibRevSDKManager,
 * switches usage sharing off and on, and reads the report file. Settings come before the scene is
 * loaded, since loading already sends an entry. Where nothing may be sent, a later report that
 * does arrive shows that the wait was long enough.
 */
using System.Text.Json.Nodes;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Tests.Net;
using Zonkle.Screens.Telemetry;
using Zonkle.Services.Local;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Telemetry;

/// <summary>What is left, and sent, when something goes wrong.</summary>
public sealed class ErrorReportTests : IDisposable
{
    private const string Scene = "challenges";

    private readonly TestGame _game = new();
    private readonly LocalServer _server = new() { Reply = _ => "ok" };

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void A_game_under_test_sends_its_start_and_its_first_ten_errors()
    {
        StartOn("test");
        // What the player doesn't share yet takes no place from what he shares later.
        PlayerConsent.Current.Allow("usageSharing", false);
        Log.Error("unshared");
        PlayerConsent.Current.Allow("usageSharing", true);
        Log.Warning("no harm");
        for (int i = 1; i <= 12; i++) Log.Error($"error {i}");
        ZDebug.Notice("stuck ball failsafe");
        // Twelve are the start of the level, ten errors and the notice. The unshared error, the
        // warning and errors 11 and 12 must not be among them; the notice comes after the limit is
        // reached and still goes out.
        _game.WaitFor(() => _server.Requests.Count == 12);

        // A request is kept as one text with the method, path and content type in front, so the
        // JSON begins at the first brace.
        List<JsonObject> entries = [.. _server.Requests.Select(request => JsonNode.Parse(request[request.IndexOf('{')..])!.AsObject())];
        Assert.All(_server.Requests, request =>
            Assert.StartsWith("POST /inputs/2b8d04ae-95c3-4f7e-a8d2-57e6b30f9c14/tag/zonkleMobile/ application/json {", request));
        Assert.All(entries, entry => Assert.Equal(($"{_game.Now:O}", 32), ((string?)entry["timestamp"], ((string)entry["user_id"]!).Length)));
        // The key "level" has two meanings: the name of the scene in the entry for the start, and
        // the kind of entry, such as "Error", in the others.
        Assert.Equal(Scene, (string?)Assert.Single(entries, entry => (string?)entry["event"] == "Level started")["level"]);
        // Both sides are sorted because the posts needn't arrive in the order of the errors.
        Assert.Equal(
            Enumerable.Range(1, 10).Select(i => $"error {i}").Order(),
            entries.Where(entry => (string?)entry["level"] == "Error").Select(entry => (string?)entry["message"]).Order());
    }

    [Fact]
    public void The_released_game_sends_no_errors()
    {
        StartOn("live");
        Log.Error("released");
        ZDebug.Notice("released");
        // Had anything been sent, it would have arrived before a later report.
        _game.Start();
        StartOn("test");
        Log.Error("later");
        _game.WaitFor(() => _server.Requests.Any(static request => request.Contains("later")));
        // The error and the notice carry the same word, so one search covers both.
        Assert.DoesNotContain(_server.Requests, static request => request.Contains("released"));
    }

    [Fact]
    public void An_explanation_belongs_to_the_error_that_follows_at_once()
    {
        StartOn("stage");
        LogManager manager = _game.Host.Scenes.FindComponent<LogManager>()!;
        manager.SetSupplementalInfoString("the bundle was old");
        Log.Error("explained");
        // Follows the explained error at once and must get no explanation, because the first error
        // has used it up.
        Log.Exception(new FormatException("alone"));
        manager.SetSupplementalInfoString("too early");
        // Lets frames pass, after which the explanation is too old for the next error.
        _game.Run(0.05f);
        Log.Error("late");
        _game.WaitFor(() => _server.Requests.Count == 4);
        Assert.EndsWith(", supplemental info: the bundle was old", Find("explained"));
        Assert.DoesNotContain("supplemental", Find("alone"));
        // This exception was never thrown and has no stack trace of its own, so the name of the
        // test can only come from the place where it was logged.
        Assert.Contains(nameof(An_explanation_belongs_to_the_error_that_follows_at_once), Find("alone"));
        Assert.DoesNotContain("supplemental", Find("late"));

        // Fails unless exactly one request holds the message, then returns its extra_data, where
        // the explanation and the trace are.
        string Find(string message)
        {
            string request = Assert.Single(_server.Requests, request => request.Contains(message));
            return (string)JsonNode.Parse(request[request.IndexOf('{')..])!["extra_data"]!;
        }
    }

    [Fact]
    public void Failures_are_described_while_the_player_shares_how_he_plays()
    {
        StartSharing();
        Assert.True(CrashlyticsInit.IsIntialized);
        ZibRevSDKManager.Instance.SetUsageSharingEnabled(false);
        Log.Exception(new InvalidOperationException("kept secret"));
        LocalCrashReporter.Instance.ReportEnd(new InvalidOperationException("kept secret too"));
        // Neither the logged exception nor the one that ends the game may leave a file while
        // sharing is off.
        Assert.Empty(Reports());

        ZibRevSDKManager.Instance.SetUsageSharingEnabled(true);
        Log.Warning("the pegs are loose");
        Log.Exception(new InvalidOperationException("a peg fell"));
        LocalCrashReporter.Instance.ReportEnd(new InvalidOperationException("all fell"));
        // The logged exception and the end of the game share one file, so a second report in the
        // folder fails here.
        string report = File.ReadAllText(Assert.Single(Reports()));
        Assert.DoesNotContain("secret", report);
        // The order matters, and (?s) lets the dots run over line ends. The warning was logged
        // before the exception but stands after it in the report, and the end of the game comes
        // last.
        Assert.Matches(@"(?s)^Zonkle 3\.3\.4 on .*'challenges'.*a peg fell.*the pegs are loose.*ended by this.*all fell", report);

        // The next start sends it, if there is an address.
        _game.Now = _game.Now.AddMinutes(1);
        _game.Start();
        // The run before had no address, so its report stayed in the folder. Now it must be posted
        // once and its file deleted.
        ServiceSettings.Set("crashServer", _server.Address);
        StartSharing();
        _game.WaitFor(() => _server.Requests.Count == 1);
        Assert.Contains("a peg fell", _server.Requests[0]);
        _game.WaitFor(() => Reports().Length == 0);

        void StartSharing()
        {
            ZibRevSDKManager.Instance.InitZibRevSDK("player");
            _game.Load(Scene);
            _game.Run(0.1f);
        }

        // GetFiles throws if the folder is missing, so the game must have made it even when there
        // is no report.
        string[] Reports() => Directory.GetFiles(Path.Combine(_game.DataFolder, "crashes"));
    }

    /// <summary>
    /// Sets the environment and address first, as loading the scene sends the "Level started" entry
    /// by itself; the counts in the tests include it.
    /// </summary>
    private void StartOn(string environment)
    {
        ServiceSettings.Set("serverEnvironment", environment);
        ServiceSettings.Set("errorLogServer", _server.Address);
        _game.Load(Scene);
    }
}
