/*
 * Lets the game ask a local server for pictures and checks what it tells the server, which picture
 * it shows and when it shows none. Most tests fill the server's pages, call Start and show a
 * placement, then wait until a request or the picture has come. Requests and decoding take real
 * time, hence WaitFor in place of a fixed run wherever something must arrive. The class belongs to
 * a test collection, whose tests don't run beside each other.
 */
using System.Numerics;
using Zonkle.Engine;
using Zonkle.Engine.Json;
using Zonkle.Engine.Tests;
using Zonkle.Engine.Tests.Net;
using Zonkle.Engine.Widgets;
using Zonkle.Live.Store.HouseAds;
using Zonkle.Progress.Ui;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Store;

/// <summary>Pictures that a server of the house offers at some places of the game.</summary>
[Collection(RealTime.Name)]
public sealed class HouseAdTests : IDisposable
{
    /// <summary>
    /// Names of the parameters sent whatever the player has chosen. The test compares the full set,
    /// so a parameter that is added to the request fails until it is listed here or below.
    /// </summary>
    private static readonly string[] ToldOfEverybody =
    [
        "GameLocation", "AgeVerified", "TestDeviceParameter", "build", "FormFactor", "OSVersion", "SessionTime", "TimeSinceAd", "Country",
    ];

    /// <summary>
    /// Sent on top of the others, and only while the player allows ads that fit him. A name moved
    /// from here to the list above would be told of everybody.
    /// </summary>
    private static readonly string[] ToldForFittingAds =
    [
        "uuid", "idtype", "DaysSinceInstall", "FBConn",
        "monetized", "TotPrch", "LstPrchDays",
        "FailLstGame", "ConsecutiveLosses", "LstPlayLvl", "CrewGate",
        "EventActive", "EventOptIn",
        "RingOfFire", "GreenPegs", "PurplePegs", "SuperGuide", "MoreBalls",
        "RingOfFireUsed", "GreenPegsUsed", "PurplePegsUsed", "SuperGuideUsed", "MoreBallsUsed", "MoreBallsPOLUsed", "BombsPOLUsed", "EggNetsPOLUsed", "BossRetryUsed",
    ];

    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));
    private readonly LocalServer _server = new();

    public void Dispose()
    {
        // The game goes first, so that it runs no more frames against a server that is gone.
        _game.Dispose();
        _server.Dispose();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_server_hears_of_the_player_only_what_he_allows(bool wantsFittingAds)
    {
        Start();
        ZibRevSDKManager.Instance.SetInternalTargetedAdsEnabled(wantsFittingAds);
        FenlowManager.ShowPlacement("level_start");
        _game.WaitFor(() => _server.Requests.Count > 0);
        string address = _server.Requests[0];
        Assert.StartsWith("GET /2/zonkle/android/en/main", address);
        string[] allowed = wantsFittingAds ? [.. ToldOfEverybody, .. ToldForFittingAds] : ToldOfEverybody;
        // Only the names are compared, sorted on both sides: their order is free, but a name sent
        // twice fails.
        Assert.Equal(allowed.Order(), _server.Queries[0].TrimStart('?').Split('&').Select(static parameter => parameter.Split('=')[0]).Order());
        // The ampersands on both sides make sure that the whole value is compared, in its escaped
        // form.
        Assert.Contains($"&FormFactor={Uri.EscapeDataString(Hardware.Model)}&", _server.Queries[0]);
        Assert.StartsWith(wantsFittingAds ? "?GameLocation=level_start&monetized=False&" : "?GameLocation=level_start&AgeVerified=True&", _server.Queries[0]);
    }

    [Fact]
    public void The_first_picture_that_can_be_shown_is_shown_and_its_click_is_told()
    {
        _server.Pages["/picture"] = "PNG";
        // The first ad has no picture, the second points to a local file and must be passed over.
        // The third is shown although its action is unknown, and its two tracking addresses must
        // still be called.
        _server.Pages["/2/zonkle/android/en/main"] = $$"""
            { "ads": [
              { "provider": "null", "payload": {} },
              { "provider": "fenlow", "payload": { "asset": "file:///etc/passwd" } },
              { "provider": "fenlow", "payload": { "asset": "{{_server.Address}}/picture", "action": "nonsense" }, "view_track": "{{_server.Address}}/seen", "click_track": "{{_server.Address}}/clicked" }
            ] }
            """;
        Start();
        FenlowManager.ShowPlacement("meta_map");
        _game.WaitFor(() => Picture is not null);
        // Asked for while a picture is on the screen. The last line checks that the server never
        // hears of this placement.
        FenlowManager.ShowPlacement("level_end");
        Panel lesson = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("lessons/challenges")).Require<Panel>();
        _game.Run(0.1f);
        // The dialog was opened after the picture and must lie below it all the same.
        Assert.True(Picture!.Node.Require<Panel>().Depth > lesson.Depth);
        Picture.OnPictureClicked();
        _game.WaitFor(() => _server.Requests.Count(request => request.Contains("/seen") || request.Contains("/clicked")) == 2);
        Assert.Null(Picture);
        Assert.DoesNotContain(_server.Queries, query => query.Contains("level_end"));
    }

    [Fact]
    public void However_many_pictures_cannot_be_shown_the_next_one_is()
    {
        _server.Pages["/picture"] = "PNG";
        // These ads have no payload and are skipped. A search that called itself for each skipped
        // ad could run out of stack at 30,000 of them.
        string others = string.Concat(Enumerable.Repeat("""{ "provider": "fenlow" }, """, 30_000));
        _server.Pages["/2/zonkle/android/en/main"] = $$"""{ "ads": [{{others}}{ "provider": "fenlow", "payload": { "asset": "{{_server.Address}}/picture" } }] }""";
        Start();
        FenlowManager.ShowPlacement("meta_map");
        _game.WaitFor(() => Picture is not null);
    }

    [Fact]
    public void An_answer_that_comes_too_late_is_not_shown()
    {
        var gate = new TaskCompletionSource();
        // The server holds its answers back until the gate opens, which is after the four seconds
        // that the game runs.
        _server.Gate = gate.Task;
        _server.Pages["/picture"] = "PNG";
        _server.Pages["/2/zonkle/android/en/main"] = $$"""{ "ads": [{ "provider": "fenlow", "payload": { "asset": "{{_server.Address}}/picture" } }] }""";
        Start();
        FenlowManager.ShowPlacement("meta_map");
        _game.Run(4f);
        gate.SetResult();
        // The second request is the one for the picture. It is still fetched, so the test waits
        // for it and gives the game another half second to show it wrongly.
        _game.WaitFor(() => _server.Requests.Count == 2);
        _game.Run(0.5f);
        Assert.Null(Picture);
    }

    [Fact]
    public void A_picture_that_comes_late_leaves_the_one_on_the_screen()
    {
        _server.Pages["/picture"] = "PNG";
        Start();
        var provider = new FenlowNativeAdProvider(_game.Host, _game.Host.Content.GetTemplate("global/ad-picture"));
        Load().Show(_ => { });
        // This picture arrives while the first is still shown and must report itself as not
        // loaded. Once the first is closed, the same call succeeds again.
        Assert.False(Load().IsLoaded);
        Picture!.HandleBackButton();
        _game.Run(0.1f);
        Assert.True(Load().IsLoaded);

        IAd Load()
        {
            IAd? loaded = null;
            // The callback comes for a refused picture too, so waiting for it ends in both cases
            // and IsLoaded tells them apart.
            provider.CreateAd(new JsonMap { ["asset"] = _server.Address + "/picture" }, ad => loaded = ad);
            _game.WaitFor(() => loaded is not null);
            return loaded!;
        }
    }

    [Fact]
    public void The_map_asks_for_a_picture_when_it_opens_for_the_first_time()
    {
        _server.Pages["/picture"] = "PNG";
        _server.Pages["/2/zonkle/android/en/main"] = $$"""{ "ads": [{ "provider": "fenlow", "payload": { "asset": "{{_server.Address}}/picture" } }] }""";
        using var game = new TestGame();
        ServiceSettings.Set("adServer", _server.Address);
        TestGame.WinLevels(3);
        game.Load("metamap");
        game.WaitFor(() => game.Host.Scenes.FindComponent<AdPicture>() is not null);
        game.Host.Scenes.FindComponent<AdPicture>()!.HandleBackButton();
        game.Run(0.1f);
        game.Load("metamap");
        game.Run(1f);
        // The map was opened twice but may have asked only once.
        Assert.Single(_server.Queries, static query => query.Contains("GameLocation=meta_map"));
    }

    [Fact]
    public void A_picture_is_decoded_beside_the_game()
    {
        _server.Pages["/picture"] = "PNG";
        var display = new RecordingDisplay();
        var host = new EngineHost(new HostSettings { DataFolder = _game.DataFolder, Display = display });
        IAd? loaded = null;
        new FenlowNativeAdProvider(host, host.Content.GetTemplate("kit/text")).CreateAd(new JsonMap { ["asset"] = _server.Address + "/picture" }, ad => loaded = ad);
        // Fetching and decoding take real time on other threads, so each frame is followed by a
        // pause of a millisecond. That allows ten seconds or more before the test gives up.
        for (int i = 0; i < 10_000 && loaded is null; i++, Thread.Sleep(1)) host.RunFrame(1f / 60f);
        Assert.True(loaded!.IsLoaded);
        // The frames run on the test's own thread, so decoding must have happened on a different
        // one.
        Assert.NotEqual(Environment.CurrentManagedThreadId, display.ReadingThread);
    }

    /// <summary>
    /// The smaller of the two factors counts. For 400 by 1000 they are 1080 / 400 = 2.7 and 1920 /
    /// 1000 = 1.92, which gives 768 by 1920; for 540 by 540 they are 2 and 3.56, which gives 1080
    /// by 1080.
    /// </summary>
    [Theory]
    [InlineData(400, 1000, 768, 1920)]
    [InlineData(540, 540, 1080, 1080)]
    public void A_picture_fits_the_window(float width, float height, float shownWidth, float shownHeight) =>
        Assert.Equal(new Vector2(shownWidth, shownHeight), AdPicture.FitPicture(new Vector2(width, height), new Vector2(1080f, 1920f)));

    /// <summary>
    /// Searched anew at each use, so it is null again as soon as the picture has left the scene.
    /// </summary>
    private AdPicture? Picture => _game.Host.Scenes.FindComponent<AdPicture>();

    /// <summary>
    /// Sets the server's address before the SDK is started. Tests fill the pages they need before
    /// they call this.
    /// </summary>
    private void Start()
    {
        _game.Load("empty");
        ServiceSettings.Set("adServer", _server.Address);
        _game.Run(0.1f);
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
    }
}
