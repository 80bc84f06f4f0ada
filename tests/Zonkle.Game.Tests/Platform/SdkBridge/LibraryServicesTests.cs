/*
 * Tries the bridge to the platform's library from the game's side: stored values, web requests,
 * signing in with Apple, the log, registration for messages and facts about the device. Most
 * answers come through callbacks, so a test starts something, runs frames and then checks what it
 * heard. Where a real server or another thread takes part, the test also sleeps between frames,
 * which is why the class belongs to the real-time collection.
 */
using Zonkle.Engine.Tests.Net;
using Zonkle.Game.App;
using Zonkle.Game.Core;
using Zonkle.Live;
using Zonkle.Services.SdkBridge;
using Storage = Zonkle.Services.SdkBridge.TavrinBridge_Persistence.Storage;

namespace Zonkle.Game.Tests.Platform.SdkBridge;

/// <summary>What the platform's library does for the game: values that last, requests, accounts, its log.</summary>
[Collection(RealTime.Name)]
public sealed class LibraryServicesTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Kept_values_outlast_the_run_until_they_are_wiped()
    {
        // As earlier versions left it.
        File.WriteAllText(Path.Combine(_game.DataFolder, "cacheStorage.json"), """{"govId":"g1"}""");
        using TavrinBridge_Persistence store = TavrinBridge_PersistenceService.GetAppPersistence(Storage.STORAGE_CACHE);
        using TavrinBridge_Persistence same = TavrinBridge_PersistenceService.GetAppPersistence(Storage.STORAGE_CACHE);
        store.SetValue("star", "3");
        // Two handles on the same storage see each other's values at once, without a restart.
        Assert.Equal("3", same.GetStringValue("star"));
        Assert.Null(same.GetStringValue("moon"));

        TavrinBridge_PersistenceService service = TavrinBridge_PersistenceService.GetComponent();
        using TavrinBridge_Persistence outside = service.GetPersistence("../../outside", Storage.STORAGE_DOCUMENT);
        // The name tries to climb out of the data folder. Its values must still be kept inside,
        // which the count of files there confirms.
        outside.AddEntries(new Dictionary<string, string?> { ["a"] = "1", ["b"] = null });
        service.MigratePersistence("../../outside", Storage.STORAGE_DOCUMENT, "inside", TavrinBridge_Persistence.MergePolicy.MERGE_OVERWRITE);
        // Migration moves the entries: afterwards the source no longer has them.
        Assert.Null(outside.GetStringValue("a"));
        Assert.Equal(2, Directory.GetFiles(_game.DataFolder, "documentStorage*.json").Length);

        _game.Start();
        using TavrinBridge_Persistence later = TavrinBridge_PersistenceService.GetAppPersistence(Storage.STORAGE_CACHE);
        // Both the value from the older file and the one set in this test survive a restart, so
        // loading merges nothing away.
        Assert.Equal(("g1", "3"), (later.GetStringValue("govId"), later.GetStringValue("star")));
        File.WriteAllText(_game.SavePath, "{}");
        service.WipeAllDataAndForceTerminate();
        Assert.Null(later.GetStringValue("govId"));
        // Wiping clears the library's storage, even through a handle already open, but leaves the
        // player's save alone.
        Assert.True(File.Exists(_game.SavePath));
    }

    /// <summary>
    /// The last number is how many members the answer has. An empty body counts as an object
    /// without members, a list gives -1 because it cannot be cast to one, and status 500 gives none
    /// together with an error code.
    /// </summary>
    [Theory]
    [InlineData("""{"a":[1,{"b":true}]}""", 200, 1)]
    [InlineData("", 200, 0)]
    [InlineData("[1]", 200, -1)]
    [InlineData("{}", 500, 0)]
    public void Servers_answer_with_an_object_or_with_nothing(string answer, int status, int members)
    {
        using var server = new LocalServer { Reply = _ => answer, Status = status };
        // Means that no answer has come yet; every outcome of the callback sets another value,
        // which ends the waiting loop.
        int found = -2;
        TavrinBridge_Error.Code code = default;
        // The address ends with a slash and the path begins with one, yet the server must see a
        // single "/api". The returned handle is disposed at once, and the callback must still
        // come.
        TavrinBridge_OrvelloNetwork.GetComponent().SendPostRequest(server.Address + "/", "/api", new Dictionary<string, string?> { ["q"] = "a b" }, "{}", connection =>
        {
            using TavrinBridge_OrvelloResponse response = connection.GetResponse();
            using TavrinBridge_Error error = response.GetError();
            code = error.GetCode();
            try
            {
                found = response.GetJsonData().Count;
            }
            catch (InvalidCastException)
            {
                found = -1;
            }
        }).Dispose();
        // The server answers in real time while the game moves by frames, so both are given time,
        // for about 30 seconds at most.
        for (int i = 0; i < 3000 && found == -2; i++)
        {
            Thread.Sleep(10);
            _game.Run(0.02f);
        }
        Assert.Equal(members, found);
        Assert.Equal(status == 200 ? TavrinBridge_Error.Code.NOT_A_ERROR : TavrinBridge_Error.Code.NETWORK_INVALID_SERVER_RESPONSE, code);
        Assert.StartsWith("POST /api", Assert.Single(server.Requests));
    }

    /// <summary>
    /// The callback is heard exactly once either way, and its value must agree with the state asked
    /// for afterwards. Signing out is tried after the failure too, where it has nothing to undo.
    /// </summary>
    [Theory]
    [InlineData("login", true)]
    [InlineData("fail", false)]
    public void Only_an_answer_without_an_error_signs_in_with_Apple(string answer, bool isIn)
    {
        _game.Load("empty");
        ServiceSettings.Set("answers.apple", answer);
        var heard = new List<bool>();
        SharedManagers.gameServiceCenter.AppleSignInCallBack += heard.Add;
        SharedManagers.gameServiceCenter.SignInWithApple();
        _game.Run(0.2f);
        Assert.Equal([isIn], heard);
        Assert.Equal(isIn, SharedManagers.gameServiceCenter.IsAppleSignedIn());
        SharedManagers.gameServiceCenter.SignOutApple();
        Assert.False(SharedManagers.gameServiceCenter.IsAppleSignedIn());
    }

    [Fact]
    public void The_log_tells_once_that_the_game_goes_out_of_sight()
    {
        _game.Load("empty");
        var lines = new List<string?>();
        TavrinBridge_Log.GetComponent().SetCallback((_, _, message) => lines.Add(message));
        // Losing focus and being paused are reported one after the other, but must lead to one
        // suspension, not two.
        _game.Host.NotifyFocus(false);
        _game.Host.NotifyPause(true);
        // The suspending is scheduled on a thread, so its line may arrive late; the loop waits up
        // to about 5 seconds for it.
        for (int i = 0; i < 500 && !lines.Contains("OnPause(): Suspending..."); i++)
        {
            Thread.Sleep(10);
            _game.Run(0.02f);
        }
        Assert.Single(lines, "OnPause(): Suspend scheduled on thread");
        Assert.Single(lines, "OnPause(): Suspending...");
        _game.Host.NotifyPause(false);
        _game.Run(0.02f);
        Assert.Contains("OnPause(): Resuming...", lines);
    }

    [Fact]
    public void The_device_is_registered_for_messages_once()
    {
        _game.Load("empty");
        Assert.False(TavrinBridge_PushQuib.GetComponent().getRegistrationStatus());
        // Called twice before any frame runs, so the second call comes while the first may still
        // be under way. The journal must hold one registration.
        SharedManagers.RegisterTavrinPushQuib(25);
        SharedManagers.RegisterTavrinPushQuib(25);
        _game.Run(0.2f);
        Assert.True(TavrinBridge_PushQuib.GetComponent().getRegistrationStatus());
        Assert.Single(File.ReadAllLines(Path.Combine(_game.DataFolder, "services", "journal.txt")), line => line.Contains("push: registered"));

        string? token = null;
        TavrinBridge_PushQuib.GetComponent().Start("me", 0, false, (_, given) => token = given, null, null, null);
        _game.Run(0.2f);
        // The practice service hands back the user's name as the token.
        Assert.Equal("me", token);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void The_device_is_this_one()
    {
        TavrinBridge_ApplicationEnvironment environment = TavrinBridge_ApplicationEnvironment.GetComponent();
        Assert.Equal($"{Environment.ProcessorCount}", environment.GetParameter(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_CPU_CORE_COUNT));
        Assert.Equal($"{_game.Host.Display.Width}", environment.GetParameter(TavrinBridge_ApplicationEnvironment.TAVRIN_PARAMETER_DISPLAY_WIDTH));
        // A missing parameter name gives null and does not throw.
        Assert.Null(environment.GetParameter(null));
    }
}
