/*
 * Drives the bridge's storage, network, log, life cycle and environment services against a real
 * data folder, a local HTTP server and a host without a window. xUnit makes a new instance for
 * each case, so each one begins with its own started TestServices and folder, which Dispose
 * deletes. Work that ends outside the frame loop is awaited by sleeping and running frames in
 * turn, with a limit on the rounds so that a lost answer fails instead of hanging.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Tests.Net;
using Zonkle.Services.SdkBridge;
using Storage = Zonkle.Services.SdkBridge.TavrinBridge_Persistence.Storage;

namespace Zonkle.Services.Tests.SdkBridge;

/// <summary>What the platform's library does for the game: values that last, requests, accounts, its log.</summary>
[Collection(RealTime.Name)]
public sealed class LibraryServicesTests : IDisposable
{
    private readonly TestServices _services = new();

    public void Dispose() => _services.Dispose();

    [Fact]
    public void Kept_values_outlast_the_run_until_they_are_wiped()
    {
        // As earlier versions left it.
        File.WriteAllText(Path.Combine(_services.DataFolder, "cacheStorage.json"), """{"govId":"g1"}""");
        using TavrinBridge_Persistence store = TavrinBridge_PersistenceService.GetAppPersistence(Storage.STORAGE_CACHE);
        using TavrinBridge_Persistence same = TavrinBridge_PersistenceService.GetAppPersistence(Storage.STORAGE_CACHE);
        // Both handles name the same storage, so a value set through one must be readable through
        // the other at once; a key that was not set reads as null.
        store.SetValue("star", "3");
        Assert.Equal("3", same.GetStringValue("star"));
        Assert.Null(same.GetStringValue("moon"));

        // The name tries to climb two folders up. The document storage must still end up as
        // exactly one file directly inside the data folder.
        TavrinBridge_PersistenceService service = TavrinBridge_PersistenceService.GetComponent();
        using TavrinBridge_Persistence outside = service.GetPersistence("../../outside", Storage.STORAGE_DOCUMENT);
        outside.AddEntries(new Dictionary<string, string?> { ["a"] = "1", ["b"] = null });
        Assert.Single(Directory.GetFiles(_services.DataFolder, "documentStorage*.json"));
        // Migration moves the entries to the new name and does not just copy them: the handle on
        // the old name no longer finds "a".
        service.MigratePersistence("../../outside", Storage.STORAGE_DOCUMENT, "inside", TavrinBridge_Persistence.MergePolicy.MERGE_OVERWRITE);
        Assert.Null(outside.GetStringValue("a"));

        // Starting again does not tell the last run, so only what had already reached the disk can
        // be read now: "g1" from the file written by hand, "3" from SetValue.
        _services.Start();
        using TavrinBridge_Persistence later = TavrinBridge_PersistenceService.GetAppPersistence(Storage.STORAGE_CACHE);
        Assert.Equal(("g1", "3"), (later.GetStringValue("govId"), later.GetStringValue("star")));
        string savePath = Path.Combine(_services.DataFolder, "persistedData.json");
        File.WriteAllText(savePath, "{}");
        // The call returns here despite its name. It empties the cache storage even for a handle
        // that is already open, but must leave the game's own save file alone.
        service.WipeAllDataAndForceTerminate();
        Assert.Null(later.GetStringValue("govId"));
        Assert.True(File.Exists(savePath));
    }

    [Theory]
    [InlineData("""{"a":[1,{"b":true}]}""", 200, 1)]
    [InlineData("", 200, 0)]
    [InlineData("[1]", 200, -1)]
    [InlineData("{}", 500, 0)]
    public void Servers_answer_with_an_object_or_with_nothing(string answer, int status, int members)
    {
        using var server = new LocalServer { Reply = _ => answer, Status = status };
        // Here -2 means no answer yet, -1 a body that is not an object, and zero or more the
        // number of top-level members; the first case has one, "a", whatever is nested in it.
        int found = -2;
        string? length = null;
        TavrinBridge_Error.Code code = default;
        // The returned handle is disposed at once, while the answer is still to come; the callback
        // must arrive all the same.
        TavrinBridge_OrvelloNetwork.GetComponent().SendPostRequest(server.Address + "/", "/api", new Dictionary<string, string?> { ["q"] = "a b" }, "{}", connection =>
        {
            using TavrinBridge_OrvelloResponse response = connection.GetResponse();
            using TavrinBridge_Error error = response.GetError();
            code = error.GetCode();
            using TavrinBridge_HttpResponse plain = response.GetHttpResponse();
            length = plain.GetHeaders().GetValueOrDefault("Content-Length");
            try
            {
                // This is set last in the callback, because the loop below stops on it and the
                // checks then read the code and the length too.
                found = response.GetJsonData().Count;
            }
            catch (InvalidCastException)
            {
                found = -1;
            }
        }).Dispose();
        // Each round sleeps 10 ms and runs one frame (0.02 * 60 = 1.2, rounded to 1), so the wait
        // gives up after about thirty seconds.
        for (int i = 0; i < 3000 && found == -2; i++)
        {
            Thread.Sleep(10);
            _services.Run(0.02f);
        }
        Assert.Equal((members, $"{answer.Length}"), (found, length));
        // Only the status decides the error: "[1]" with 200 is no error although it cannot be read
        // as an object, while "{}" with 500 is one.
        Assert.Equal(status == 200 ? TavrinBridge_Error.Code.NOT_A_ERROR : TavrinBridge_Error.Code.NETWORK_INVALID_SERVER_RESPONSE, code);
        // The base address ends with a slash and the path begins with one; the request must carry
        // just one of them.
        Assert.StartsWith("POST /api", Assert.Single(server.Requests));
    }

    [Fact]
    public void The_log_tells_once_that_the_game_goes_out_of_sight()
    {
        var lines = new List<string?>();
        TavrinBridge_Log.GetComponent().SetCallback((_, _, message) => lines.Add(message));
        _services.Host.Scenes.Create("life cycle").Add<TavrinBridge_LifeCycleHelper>();
        // Losing focus and pausing both report the same departure, yet each of the two messages
        // may appear only once.
        _services.Host.NotifyFocus(false);
        _services.Host.NotifyPause(true);
        for (int i = 0; i < 500 && !lines.Contains("OnPause(): Suspending..."); i++)
        {
            Thread.Sleep(10);
            _services.Run(0.02f);
        }
        Assert.Single(lines, "OnPause(): Suspend scheduled on thread");
        Assert.Single(lines, "OnPause(): Suspending...");
        _services.Host.NotifyPause(false);
        _services.Run(0.02f);
        Assert.Contains("OnPause(): Resuming...", lines);
    }

    /// <summary>
    /// An empty level together with a size of -1 leaves both log keys out, whereas a size of 0 is a
    /// real value and is written. The other texts are written even when empty.
    /// </summary>
    [Theory]
    [InlineData("", -1, """{"ApplicationBundleId":"zonkle","ApplicationName":"","ApplicationVersion":"","TavrinConfiguration":"","DefaultTrackingEnableFlag":"","TavrinDefaultTrackingPostFlag":""}""")]
    [InlineData("100", 0, """{"ApplicationBundleId":"zonkle","ApplicationName":"","ApplicationVersion":"","TavrinConfiguration":"","DefaultTrackingEnableFlag":"","TavrinDefaultTrackingPostFlag":"","LogLevel":"100","LogMaxFileSize":0}""")]
    public void The_library_would_be_started_with_what_the_scene_says(string logLevel, int logMaxFileSize, string configuration)
    {
        var helper = _services.Host.Scenes.Create("life cycle").Add<TavrinBridge_LifeCycleHelper>(made => (made.bundleId, made.logLevel, made.logMaxFileSize) = ("zonkle", logLevel, logMaxFileSize));
        Assert.Equal(configuration, JsonText.Write(helper.MakeLaunchConfiguration()));
    }

    [Fact]
    public void The_device_is_this_one()
    {
        TavrinBridge_ApplicationEnvironment environment = TavrinBridge_ApplicationEnvironment.GetComponent();
        // Parameters come back as text, so the numbers are formatted before they are compared.
        Assert.Equal($"{Environment.ProcessorCount}", environment.GetParameter(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CORE_COUNT));
        Assert.Equal($"{_services.Host.Display.Width}", environment.GetParameter(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_WIDTH));
        Assert.Null(environment.GetParameter(null));
    }
}
